/*
 * Shows at each marker of a hunt who still has to collect it. Setup places one decorator per
 * marker and keeps a pointer to that marker; every Update then asks the runners what they have
 * collected and switches the parts to match.
 */
#include "races/kinds/MarkerDecorators.h"

#include "engine/render/Renderer.h"
#include "model/ByContractColor.h"

REGISTER_TYPE(MarkerDecorator);
REGISTER_TYPE(MarkerHuntDecorator);

void MarkerDecorator::Setup(ContractColor color) {
    for (const auto& root : {BaseRoot, PlayerRoot})
        for (auto* light : root ? root->GetAllInChildren<Renderer>(true) : std::vector<Renderer*>())
            light->Materials = {ByContractColor(color, Orange, Blue, Pink)};
}

void MarkerDecorator::UpdateVisibility(bool playerCollected, bool opponentCollected) {
    // The shared part stays until both have collected: if only the player has, it still stands
    // beside the opponent's.
    if (BaseRoot) BaseRoot->SetActive(!playerCollected || !opponentCollected);
    if (PlayerRoot) PlayerRoot->SetActive(!playerCollected);
    if (OpponentRoot) OpponentRoot->SetActive(!opponentCollected);
}

void MarkerHuntDecorator::Setup(const std::vector<Marker>& markers, ContractColor color,
                                const Ref<MarkerHuntRunner>& playerRunner,
                                const Ref<MarkerHuntRunner>& opponentRunner) {
    _markerHuntPlayerRunner = playerRunner;
    _markerHuntOpponentReplayRunner = opponentRunner;
    for (const auto& marker : markers) {
        auto& decorator = Instantiate(*_markerDecorator, &Owner());
        decorator.Owner().SetPose({marker.Position, marker.Rotation});
        decorator.Setup(color);
        _spawnedDecorations.push_back({&marker, &decorator});
    }
    // Applies the right visibility at once instead of leaving the template's state until the next
    // update.
    Update();
}

void MarkerHuntDecorator::Update() {
    if (!_markerHuntPlayerRunner) return;
    for (const auto& [marker, decorator] : _spawnedDecorations)
        decorator->UpdateVisibility(
            _markerHuntPlayerRunner->HasCollectedMarker(*marker),
            !_markerHuntOpponentReplayRunner || _markerHuntOpponentReplayRunner->HasCollectedMarker(*marker));
}
