/*
 * Builds cars from templates over several frames and takes them away again. SpawnWithDriver
 * repairs the build and lets Assemble put the object tree together, while a shared Assembly
 * records the created objects and the loaded templates. On failure CleanUp destroys what was
 * recorded; on success the templates are tied to the car by Track and pass to the list of recent
 * cars when it goes. The steps pause between pieces of work to stay within a common budget, so
 * objects can disappear and cancellation can arrive at those points.
 */
#include "cars/spawning/CarFactory.h"

#include "cars/WhatCarsAsk.h"
#include "cars/spawning/BuildRepair.h"
#include "cars/visuals/BodyEffects.h"
#include "cars/visuals/SlotAnchors.h"
#include "cars/visuals/Wheel.h"
#include "cars/visuals/livery/DecalManager.h"
#include "cars/visuals/livery/DecalProjector.h"
#include "engine/assets/Assets.h"
#include "engine/assets/SceneLoading.h"
#include "engine/assets/Template.h"
#include "engine/core/Waits.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scene.h"
#include "foundation/D.h"
#include "gamedata/cars/CarDefinition.h"

// Made on first use, and again if the reference has become null. It outlives scene changes because
// a car may still be under construction when the scene is replaced.
SceneObject& CarFactory::SpawnRoot() {
    if (!_spawnRoot) {
        _spawnRoot = &SceneObject::Create("CarFactory_SpawnRoot");
        _spawnRoot->SetActive(false);
        _spawnRoot->KeepAcrossScenes();
    }
    return *_spawnRoot;
}

Task<Ref<CarManager>> CarFactory::SpawnWithDriver(std::shared_ptr<CarDriver> driver, CarBuild carBuild,
                                                  bool lockDecalBake, Vec3 position, Quat rotation, CancelToken ct) {
    const ExecutionTimer timer("Car Spawning");
    // This comes before the repair, which dereferences the definition, and before any work is
    // started that would have to be given back.
    if (!carBuild.CarDefinition) throw std::invalid_argument("A build without a car cannot be spawned");
    const auto assembly =
        std::make_shared<Assembly>(Assembly{.Work = ExpensiveWorkCoordinator::StartWork(), .ct = std::move(ct)});
    auto build = RepairBuild(std::move(carBuild));
    D::Log("Spawning in a {}", build.CarDefinition->DisplayName());
    co_await assembly->Pause();

    const auto made = Assemble(assembly, std::move(driver), std::move(build), lockDecalBake, {position, rotation});
    // Ended waits without passing a failure on, so the clean-up and the release of the work handle
    // happen on either outcome. The last co_await then returns the car or throws what went wrong.
    co_await made.Ended();
    if (made.HasFailed()) {
        if (!made.WasCancelled()) D::Error("Car Spawning failed, cleaning up...");
        CleanUp(*assembly);
    } else {
        D::Log("Spawning complete");
    }
    assembly->Work.Dispose();
    co_return co_await made;
}

// The exchange leaves Held empty, so a second call does nothing. That matters because both Despawn
// and the callback at the car's end can get here.
void CarFactory::Loads::KeepForLater() {
    if (!Held.empty()) _recentCars->Keep(std::exchange(Held, {}));
}

// A nested part may already have gone with its parent, hence the check of each reference. The
// templates of a failed spawn are let go and not kept among the recent cars.
void CarFactory::CleanUp(Assembly& assembly) {
    for (const auto& object : assembly.Created)
        if (object) Destroy(object.Get());
    assembly.LoadOperations->Held.clear();
}

void CarFactory::Track(CarManager& car, std::shared_ptr<Loads> loads) {
    // A car that ended with its scene leaves its entry behind; such entries are dropped when the
    // next car is tracked.
    std::erase_if(_trackedAssetReferenceses, [](const auto& tracked) { return !tracked.CarManager; });
    using AtItsEnd = std::stop_callback<std::function<void()>>;
    // The lambda holds its own share of the loads, so moving them into the entry below is fine.
    // The callback sits behind a unique_ptr because std::stop_callback can't be moved, while the
    // entries of a vector must be.
    auto giveBack = std::make_unique<AtItsEnd>(car.Owner().DestroyToken(), [loads] { loads->KeepForLater(); });
    _trackedAssetReferenceses.push_back({&car, std::move(loads), std::move(giveBack)});
}

Task<Ref<CarManager>> CarFactory::Assemble(std::shared_ptr<Assembly> assembly, std::shared_ptr<CarDriver> driver,
                                           CarBuild build, bool lockDecalBake, Pose pose) {
    const Mods& mods = build.InstalledModDefinitions;
    const auto root =
        co_await InstantiateAndPopulateWithMods(assembly, build.CarDefinition->CarTemplate, mods, &SpawnRoot());

    std::vector<Ref<SceneObject>> anchors;
    for (auto* anchor : root->GetAllInChildren<WheelAnchor>(true)) anchors.push_back(&anchor->Owner());
    // Both axles end before either's failure goes on: nothing may still be built when the clean-up runs.
    const auto front =
        SpawnWheels(assembly, build.Wheels.FrontRims().WheelDefinition->WheelTemplate(), anchors, true, mods);
    const auto rear =
        SpawnWheels(assembly, build.Wheels.RearRims().WheelDefinition->WheelTemplate(), anchors, false, mods);
    co_await WhenAll({front, rear});

    const Ref<DecalManager> decals = root->GetInChildren<DecalManager>(true);
    const Ref<CarManager> car = root->GetComponent<CarManager>();
    auto* nitro = root->GetInChildren<NitroEffectManager>(true);
    auto* backfire = root->GetInChildren<BackfireEffectManager>(true);
    // The code below uses these four without another check, so a template that lacks one ends the
    // spawn here.
    if (!decals || !car || !nitro || !backfire)
        throw std::runtime_error("The template of " + build.CarDefinition->DisplayName() +
                                 " lacks a part that every car has");
    // Projectors are created before the renderers and receivers are collected, so whatever they
    // bring along is found by those searches.
    for (const auto& layer : build.DecalLayers) {
        SpawnDecalProjector(*decals, layer);
        co_await assembly->Pause();
    }

    CarComponents components{car, {}};
    for (auto* renderer : root->GetAllInChildren<Renderer>(true)) components.Renderers.push_back(renderer);
    co_await assembly->Pause();
    for (auto* receiver : root->GetAllInChildren<ICarComponentsReceiver>(true)) receiver->SetCarComponents(components);
    nitro->SetNitroEffects(root->GetAllInChildren<INitroEffect>(true));
    backfire->SetBackfireEffects(root->GetAllInChildren<IBackfireEffect>(true));
    // From here on the assembly and the tracked entry share one set of loads. If the spawn still
    // fails, CleanUp and the car's callback empty the same list, and the later one finds nothing.
    Track(*car, assembly->LoadOperations);
    co_await assembly->Pause();
    for (auto* receiver : root->GetAllInChildren<ICarBuildReceiver>(true)) receiver->SetCarBuild(build);
    co_await assembly->Pause();
    for (auto* receiver : root->GetAllInChildren<ICarDriverReceiver>(true)) receiver->SetCarDriver(driver);
    co_await assembly->Pause();

    for (auto* behaviour : decals->Owner().GetAllInChildren<DecalBehaviour>(true)) behaviour->PrepareFromCarFactory();
    decals->PrepareFromFactory(driver->IsLocalPlayer);
    // Baking takes from the same budget: while it runs, the spawn must not count as work, or neither would end.
    while (decals->NeedsToBake() || decals->IsBaking()) {
        const auto next = assembly->Work.Yield(assembly->ct);
        // A failed wait must first stop the bake; the co_await after it then throws. The manager
        // is checked again because it may have been destroyed during the wait.
        co_await next.Ended();
        if (next.HasFailed() && decals) decals->CancelFromFactory();
        co_await next;
    }
    if (lockDecalBake) decals->LockBake();
    // Listeners get a finished car that is still under the spawn root: its pose and scene are set
    // afterwards.
    if (const auto& onSpawned = WhatCarsAsk::All().OnSpawned) onSpawned(driver, car);

    root->SetPose(pose);
    // Waits for at least one PreUpdate, and on while a scene is on its way, so that the car isn't
    // moved into a scene about to be replaced.
    do co_await FramePoint::PreUpdate.Next(assembly->ct);
    while (IsSceneOnItsWay());
    root->MoveToScene(Scene::Active());
    co_return car;
}

Task<Ref<SceneObject>> CarFactory::InstantiateAndPopulateWithMods(std::shared_ptr<Assembly> assembly,
                                                                  AssetReference<Template> original, Mods mods,
                                                                  Ref<SceneObject> parent) {
    const auto loaded = co_await original.Load(assembly->ct);
    assembly->LoadOperations->Held.emplace_back(*loaded);
    co_await assembly->Pause();
    const Ref<SceneObject> instance = &Instantiate(loaded->Root(), parent.Get());
    // Recorded before the cancellation check can throw, otherwise CleanUp wouldn't know of the
    // instance.
    assembly->Created.push_back(instance);
    ThrowIfCancelled(assembly->ct);
    co_await assembly->Pause();
    co_await PopulateWithMods(assembly, instance, mods);
    co_return instance;
}

Task<> CarFactory::PopulateWithMods(std::shared_ptr<Assembly> assembly, Ref<SceneObject> instance, Mods mods) {
    std::vector<Task<>> installations;
    for (auto* anchor : instance->GetAllInChildren<SlotDefinitionAnchor>(true)) {
        const auto& slot = anchor->SlotDefinition;
        // RepairMods leaves each slot to one mod at most, so the first match is the only one.
        const auto mod = std::ranges::find_if(mods, [&](const auto& candidate) {
            return std::ranges::find(candidate->AllOccupiedSlots(), slot) != candidate->AllOccupiedSlots().end();
        });
        if (mod == mods.end()) {
            D::Error(
                "Trying to populate {} with {} type {}, but the car we are spawning does not have a mod specified for "
                "that type of {}.",
                "SlotDefinitionAnchor", "SlotDefinition", slot ? slot->DisplayName() : "", "SlotDefinition");
            continue;
        }
        // A mod over several slots is built once, at the anchor of its primary slot. With slots A
        // (primary) and B, anchor B is passed over without an error, as is a mod that has no
        // template.
        if ((*mod)->PrimarySlot() != slot || !(*mod)->ModTemplate().IsSet()) continue;
        // The list shrinks by one with each level of nesting, so three mods can nest three deep at
        // most. The list of this level stays whole, so two anchors for one slot side by side both
        // get the part.
        auto further = mods;
        std::erase(further, *mod);  // a part with a place for itself would go on without end
        // Turns a task with a result into one without, as the vector needs. The inner task is a
        // parameter because parameters live in the coroutine's frame, whereas a capture would be
        // gone with the temporary lambda.
        installations.push_back([](auto part) -> Task<> {
            co_await part;
        }(InstantiateAndPopulateWithMods(assembly, (*mod)->ModTemplate(), std::move(further), &anchor->Owner())));
    }
    co_await WhenAll(installations);
}

// Loads the template once for the axle and instantiates it at each matching anchor. Every wheel is
// populated from the full list of mods, so a mod for a slot on the wheel appears on each of them.
Task<> CarFactory::SpawnWheels(std::shared_ptr<Assembly> assembly, AssetReference<Template> original,
                               std::vector<Ref<SceneObject>> anchors, bool isFront, Mods mods) {
    const auto loaded = co_await original.Load(assembly->ct);
    assembly->LoadOperations->Held.emplace_back(*loaded);
    co_await assembly->Pause();
    for (const auto& anchor : anchors) {
        if (anchor->GetComponent<WheelAnchor>()->IsFrontWheel != isFront) continue;
        const Ref<SceneObject> instance = &Instantiate(loaded->Root(), anchor.Get());
        assembly->Created.push_back(instance);
        if (auto* wheel = instance->GetComponent<Wheel>()) wheel->SetIsFrontWheel(isFront);
        co_await PopulateWithMods(assembly, instance, mods);
        ThrowIfCancelled(assembly->ct);
        co_await assembly->Pause();
    }
}

void CarFactory::Despawn(const Ref<CarManager>& car) {
    const ExecutionTimer timer("Car Despawning");
    // A null car could otherwise match the entry of a car that has already ended.
    if (!car) return;
    const auto tracked = std::ranges::find(_trackedAssetReferenceses, car, &CarRootAssetReferences::CarManager);
    if (tracked != _trackedAssetReferenceses.end()) {
        // Erasing the entry destroys its share of the loads and unregisters its callback, so a
        // share is kept here to hand the templates over before the car is destroyed.
        const auto loads = tracked->LoadOperations;
        _trackedAssetReferenceses.erase(tracked);
        loads->KeepForLater();
    }
    Destroy(&car->Owner());
}

Scope CarFactory::DespawnOnDispose(Ref<CarManager> car) {
    return Scope([car] { Despawn(car); });
}

DecalProjector& CarFactory::SpawnDecalProjector(DecalManager& decalManager, const DecalLayer& layer) {
    auto& object = SceneObject::Create("DecalProjector", decalManager.DecalProjectorRoot.Get());
    auto& projector = object.AddComponent<DecalProjector>();
    projector.SyncWith(layer);
    return projector;
}
