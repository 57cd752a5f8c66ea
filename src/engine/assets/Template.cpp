/*
 * Ties a template's stay in memory to its copies: a component on the copy holds the original. A
 * template that goes destroys its tree and releases the assets it held.
 */
#include "engine/assets/Template.h"

#include "engine/assets/Assets.h"

Template::~Template() {
    Destroy(_root);
    for (const auto& asset : _heldAssets) Assets::Release(static_cast<Asset*>(asset.Get()));
}

namespace {
struct LoadedTemplate final : Component {
    HeldAsset<Template> original;
};
}  // namespace

void HoldWith(SceneObject& owner, HeldAsset<Template> loaded) {
    owner.AddComponent<LoadedTemplate>().original = std::move(loaded);
}
SceneObject& InstantiateAsset(const std::string& key, SceneObject* parent) {
    HeldAsset<Template> original(key);
    // Copied first, since the move below empties `original`.
    auto& copy = Instantiate(original->Root(), parent);
    HoldWith(copy, std::move(original));
    return copy;
}
