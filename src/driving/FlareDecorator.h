// Burning flares to both sides of a road, in the colour of a contract: they mark checkpoints and drift zones.
#pragma once
#include "driving/RacePathEntityTracker.h"
#include "engine/assets/Assets.h"
#include "engine/assets/DataAsset.h"
#include "model/wire/ContractDto.h"

class Template;

struct FlarePlacement {
    Vec3 Left{0}, Right{0};
    float PaddedWidth = 0;  // from flare to flare
    Vec3 Center{0}, Up{0}, Tangent{0}, BiTangent{0};
    float Width = 0;
};

// What hangs between two flares.
class FlareConnector : public Component {
public:
    virtual void Setup(Vec3 left, Vec3 right) = 0;
    virtual void SetPassed(bool isPassed) {}  // it goes when somebody drives through
};

class FlareDecoratorSettings final : public DataAsset {
public:
    AssetReference<Template> OrangeFlareTemplate, BlueFlareTemplate, PinkFlareTemplate;
    AssetReference<Template> OrangeFlareConnector, BlueFlareConnector, PinkFlareConnector;
    LayerSet WallLayers, GroundLayers;
    float WallPadding = 0;  // metres

    // Between the walls beside a point of a way, on the ground.
    FlarePlacement EvaluateFlarePlacement(float maxWidth, Vec3 position, Vec3 tangent, Vec3 up,
                                          float raycastInsetWidth) const;
    std::pair<Ref<SceneObject>, Ref<SceneObject>> SpawnFlares(const FlarePlacement& placement, ContractColor color,
                                                              SceneObject* parent) const;
    Ref<FlareConnector> TrySpawnConnector(const FlarePlacement& placement, ContractColor color,
                                          SceneObject* parent) const;
    FIELDS(FlareDecoratorSettings, OrangeFlareTemplate, BlueFlareTemplate, PinkFlareTemplate, OrangeFlareConnector,
           BlueFlareConnector, PinkFlareConnector, WallLayers, GroundLayers, WallPadding)
};

// The flares of all checkpoints of a way. Once it has a tracker, only those near the car's progress burn.
class RacePathFlareDecorator final : public Component {
public:
    void Setup(const Ref<RacePath>& racePath, ContractColor color);  // before the tracker is bound
    void BindRacePathEntityTracker(const Ref<RacePathEntityTracker>& tracker);
    void UpdateDecorators();
    void CleanUp();  // puts all of them out; it can be set up again
    FIELDS(RacePathFlareDecorator, _settings)

private:
    struct Decoration {
        std::vector<Ref<SceneObject>> Objects;
        Ref<FlareConnector> Connector;
        void Show(bool isShown, float strength) const;
    };
    void Pass();

    AssetReference<FlareDecoratorSettings> _settings{"driving/way/Flares"};
    HeldAsset<FlareDecoratorSettings> _held;
    Ref<RacePath> _racePath;
    Ref<RacePathEntityTracker> _entityTracker;
    std::vector<Decoration> _decorations;  // of each checkpoint
    std::vector<Subscription> _subscriptions;
};
