// What stands on each marker: a part that both drivers see, one for the player and one for the opponent's ghost.
#pragma once
#include "engine/graphics/Material.h"
#include "model/wire/ContractDto.h"
#include "races/kinds/MarkerHuntRunner.h"

class MarkerDecorator final : public Component {
public:
    void Setup(ContractColor color);
    void UpdateVisibility(bool playerCollected, bool opponentCollected);
    FIELDS(MarkerDecorator, BaseRoot, PlayerRoot, OpponentRoot, Orange, Blue, Pink)

private:
    Ref<Material> Orange, Blue, Pink;  // of what shines there, except for the opponent's
    Ref<SceneObject> BaseRoot, PlayerRoot, OpponentRoot;
};

class MarkerHuntDecorator final : public Component {
public:
    // Without an opponent nothing stands there for one.
    void Setup(const std::vector<Marker>& markers, ContractColor color, const Ref<MarkerHuntRunner>& playerRunner,
               const Ref<MarkerHuntRunner>& opponentRunner);

    void Update() override;
    FIELDS(MarkerHuntDecorator, _markerDecorator)

private:
    struct Decoration {
        const Marker* Marker;
        Ref<MarkerDecorator> Decorator;
    };
    Ref<MarkerDecorator> _markerDecorator;  // the template
    Ref<MarkerHuntRunner> _markerHuntPlayerRunner, _markerHuntOpponentReplayRunner;
    std::vector<Decoration> _spawnedDecorations;
};
