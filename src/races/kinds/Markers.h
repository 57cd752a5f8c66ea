// Places in the world that drivers collect, and what stands on each of them: a part that both see, one for the player
// and one for the opponent's ghost.
#pragma once
#include "engine/scene/SceneObject.h"

class MarkerHuntRunner;

// Told apart by who they are: runners and decorations share those of their race.
struct Marker {
    Vec3 Position{0};
    Quat Rotation = NoRotation;
    FIELDS(Marker, Position, Rotation)
};

class MarkerDecorator final : public Component {
public:
    void UpdateVisibility(bool playerCollected, bool opponentCollected);
    FIELDS(MarkerDecorator, BaseRoot, PlayerRoot, OpponentRoot)

private:
    Ref<SceneObject> BaseRoot, PlayerRoot, OpponentRoot;
};

class MarkerHuntDecorator final : public Component {
public:
    // Without an opponent nothing stands there for one.
    void Setup(const std::vector<Marker>& markers, const Ref<MarkerHuntRunner>& playerRunner,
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
