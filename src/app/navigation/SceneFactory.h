// Loads the places of the game, one at a time: whatever was loaded goes first. One factory serves the game's loop and
// goes with it, which leaves an empty scene.
#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "engine/core/PerRun.h"
#include "foundation/Scopes.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "gamedata/cars/CarDealerDefinition.h"
#include "gamedata/cars/GarageDefinition.h"

class SceneFactory final : public Object {
public:
    static Scope InitializeSceneFactory();
    static SceneFactory* Instance() { return _instance->get(); }  // none outside that scope
    ~SceneFactory() override { UnloadScenes(); }

    // The place's scene is awake and the active one at the end. They throw before anything goes where there is no such
    // place.
    Task<> LoadAndSetActive(Ref<DistrictDefinition> districtDefinition, CancelToken ct);
    Task<> LoadAndSetActive(Ref<GarageDefinition> garageDefinition, CancelToken ct);
    Task<> LoadAndSetActive(Ref<CarDealerDefinition> carDealerDefinition, CancelToken ct);
    Task<> LoadAndSetBlackmarketActive(CancelToken ct);

    void UnloadScenes();

private:
    Task<> LoadAndSetActive(std::string scene, CancelToken ct);
    HeldAsset<Template> _lastCity;  // stays in memory
    static inline PerRun<Owned<SceneFactory>> _instance;
};
