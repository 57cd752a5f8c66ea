#include "engine/assets/Template.h"

Template::~Template() {
    Destroy(_root);
    for (const auto& asset : _heldAssets) Assets::Release(static_cast<Asset*>(asset.Get()));
}

namespace {
struct LoadedTemplate final : Component {
    Ref<Template> original;
    ~LoadedTemplate() override { Assets::Release(original.Get()); }
};
}  // namespace

void ReleaseWith(SceneObject& owner, Ref<Template> loaded) {
    owner.AddComponent<LoadedTemplate>().original = std::move(loaded);
}
SceneObject& InstantiateAsset(const std::string& key, SceneObject* parent) {
    auto& original = Assets::LoadNow<Template>(key);
    auto& copy = Instantiate(original.Root(), parent);
    ReleaseWith(copy, &original);
    return copy;
}
