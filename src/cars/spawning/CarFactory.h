// The one place where cars come into being and go away.
//
// A car is put together under a hidden, inactive root, over as many frames as it takes; everything in it gets its
// components, its build and its driver before any of it runs. It enters the scene complete, with its livery baked. What
// fails or is cancelled on the way leaves nothing behind.
#pragma once
#include "cars/CarManager.h"
#include "engine/assets/RecentAssets.h"
#include "engine/core/PerRun.h"
#include "foundation/ExpensiveWork.h"
#include "gamedata/carbuild/CarBuild.h"

class DecalManager;
class DecalProjector;
class Template;

class CarFactory {
    using RecentCars = RecentAssets<3>;

public:
    static Task<Ref<CarManager>> Spawn(CarBuild carBuild, bool lockDecalBake, Vec3 position, Quat rotation,
                                       CancelToken ct = {}) {
        return SpawnWithDriver(CarDriver::Default(), std::move(carBuild), lockDecalBake, position, rotation,
                               std::move(ct));
    }
    static Task<Ref<CarManager>> SpawnWithDriver(std::shared_ptr<CarDriver> driver, CarBuild carBuild,
                                                 bool lockDecalBake, Vec3 position, Quat rotation, CancelToken ct = {});
    static void Despawn(const Ref<CarManager>& car);
    static Scope DespawnOnDispose(Ref<CarManager> car);
    static DecalProjector& SpawnDecalProjector(DecalManager& decalManager, const DecalLayer& layer);

private:
    // The templates that one car is made of, held until they are given back: once, whoever does it first.
    struct Loads {
        RecentCars::Group Held;
        void GiveBack();
        void KeepForLater();  // in memory, while the car is one of the last
    };
    // What one car is made of while it is being made.
    struct Assembly {
        std::shared_ptr<Loads> LoadOperations = std::make_shared<Loads>();
        std::vector<Ref<SceneObject>> Created;
        ExpensiveWorkHandle Work;
        CancelToken ct;
        Task<> Pause() const { return Work.YieldIfNecessary(ct); }
    };
    using Mods = std::vector<Ref<ModDefinition>>;

    struct CarRootAssetReferences {
        Ref<::CarManager> CarManager;
        std::shared_ptr<Loads> LoadOperations;
        // Cars also end with their scene.
        std::unique_ptr<std::stop_callback<std::function<void()>>> AtItsEnd;
    };
    static void Track(CarManager& car, std::shared_ptr<Loads> loads);

    static SceneObject& SpawnRoot();
    static Task<Ref<CarManager>> Assemble(std::shared_ptr<Assembly> assembly, std::shared_ptr<CarDriver> driver,
                                          CarBuild build, bool lockDecalBake, Pose pose);
    static Task<Ref<SceneObject>> InstantiateAndPopulateWithMods(std::shared_ptr<Assembly> assembly,
                                                                 AssetReference<Template> original, Mods mods,
                                                                 Ref<SceneObject> parent);
    static Task<> PopulateWithMods(std::shared_ptr<Assembly> assembly, Ref<SceneObject> instance, Mods mods);
    static Task<> SpawnWheels(std::shared_ptr<Assembly> assembly, AssetReference<Template> original,
                              std::vector<Ref<SceneObject>> anchors, bool isFront, Mods mods);
    static void CleanUp(Assembly& assembly);

    static inline std::vector<CarRootAssetReferences> _trackedAssetReferenceses;
    static inline PerRun<RecentCars> _recentCars;
    static inline Ref<SceneObject> _spawnRoot;
};
