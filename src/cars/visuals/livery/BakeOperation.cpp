/*
 * Loads the textures of a bake, one load per decal definition however many projectors share it,
 * and runs the bake's steps in order, one per call.
 */
#include "cars/visuals/livery/BakeOperation.h"

#include <algorithm>
#include <stdexcept>

bool DecalTextureBank::HasTexture(const DecalProjector& projector) {
    const auto& definition = projector.DecalDefinition();
    return definition && definition->DecalTexture.IsSet();
}

DecalTextureBank::DecalTextureBank(const std::vector<Ref<DecalProjector>>& projectors) {
    for (const auto& projector : projectors) {
        if (!HasTexture(*projector)) continue;
        const auto& definition = projector->DecalDefinition();
        if (!_loadOps.contains(definition.Get())) _loadOps.emplace(definition.Get(), definition->DecalTexture.Load());
    }
}

bool DecalTextureBank::HasFinishedLoading() const {
    // True for an empty bank, so a bake without textures need not wait.
    return std::ranges::all_of(_loadOps, [](const auto& entry) { return entry.second.IsDone(); });
}

Texture* DecalTextureBank::Get(const Ref<DecalDefinition>& decalDefinition) {
    if (!decalDefinition) return nullptr;
    const auto found = _loadOps.find(decalDefinition.Get());
    // A definition without a texture was never loaded and ends here too, so callers must ask
    // HasTexture first.
    if (found == _loadOps.end())
        throw std::out_of_range("Decal Definition is not in bank... " + decalDefinition->AssetName());
    if (found->second.IsDone()) return found->second.Result().Get();
    // Kept in _loadedNow, since the returned raw pointer does not hold the texture itself.
    return _loadedNow.emplace_back(decalDefinition->DecalTexture.Key).Get();
}

void BakeOperation::EnqueueStep(BakeStep step) {
    if (_state != State::Setup) throw std::logic_error("Bake operation is underway, you can not add more steps.");
    _bakeSteps.push_back(std::move(step));
}

void BakeOperation::ExecuteNextStep(CommandBuffer& cmd) {
    if (_state != State::Finished && _currentStep < _bakeSteps.size()) {
        _state = State::Running;
        _bakeSteps[_currentStep++](cmd);
    }
    // The call that runs the last step also finishes the operation, and one without steps finishes
    // on its first call.
    if (_currentStep == _bakeSteps.size()) _state = State::Finished;
}
