#include "engine/assets/SceneLoading.h"

#include "engine/assets/Template.h"

static const bool IsKindKnown = Assets::RegisterKind(
    "scene", [](const std::string& key, std::string bytes) -> Asset* { return Template::Read(key, bytes); });

Task<Ref<Scene>> LoadScene(std::string key, SceneMode mode, CancelToken token, int urgency) {
    const auto content = co_await Assets::Load<Template>(key, std::move(token), urgency);
    const Ref<Scene> before = mode == SceneMode::Additive ? &Scenes::Active() : nullptr;
    if (mode == SceneMode::Single) Scenes::UnloadAll();
    auto& scene = Scenes::Add(std::move(key));
    Scenes::SetActive(scene);
    ReleaseWith(SceneObject::Create("Content"), content);
    Instantiate(content->Root());
    if (before) Scenes::SetActive(*before);
    co_return Ref<Scene>(&scene);
}
