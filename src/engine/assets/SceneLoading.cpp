/*
 * Loads a scene as a template and copies its tree into a new scene. Loads that replace all others
 * are counted while they run.
 */
#include "engine/assets/SceneLoading.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/scene/Scenes.h"

static const bool IsKindKnown = Assets::RegisterKind(
    "scene", [](const std::string& key, std::string bytes) -> Asset* { return Template::Read(key, bytes); });

namespace {
int onTheirWay = 0;
// Counts down in its destructor, so a load that fails is also taken off.
struct Journey {
    const int count;
    explicit Journey(SceneMode mode) : count(mode == SceneMode::Single ? 1 : 0) { onTheirWay += count; }
    ~Journey() { onTheirWay -= count; }
};
}  // namespace

bool IsSceneOnItsWay() { return onTheirWay > 0; }

Task<Ref<Scene>> LoadScene(std::string key, SceneMode mode, CancelToken token, int urgency) {
    const Journey journey(mode);
    const auto content = co_await Assets::Load<Template>(key, std::move(token), urgency);
    const Ref<Scene> before = mode == SceneMode::Additive ? &Scene::Active() : nullptr;
    // Comes after the wait, so a failed load leaves the present scenes alone.
    if (mode == SceneMode::Single) Scenes::UnloadAll();
    auto& scene = Scene::Add(std::move(key));
    // Active while the content is created, so that it lands here; an additive load then restores
    // the former one.
    Scene::SetActive(scene);
    HoldWith(SceneObject::Create("Content"), content);
    Instantiate(content->Root());
    if (before) Scene::SetActive(*before);
    co_return Ref<Scene>(&scene);
}
