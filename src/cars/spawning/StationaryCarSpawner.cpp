/*
 * Keeps one car on display and replaces it on request. SpawnCarWithBuild cancels the running
 * request, returns early if the car already matches, and otherwise has SpawnAndSettle fetch a new
 * car from CarFactory and swap it in. CleanSpawnedCar saves the physical state of a settled car
 * before removing it, and a successor of the same model takes that state over instead of going
 * through Settle.
 */
#include "cars/spawning/StationaryCarSpawner.h"

#include "cars/visuals/CarLights.h"
#include "cars/visuals/VisibilityManager.h"
#include "cars/visuals/livery/DecalProjector.h"
#include "engine/render/Renderer.h"
#include "foundation/D.h"
#include "model/CarBuildDelta.h"
#include "model/CarUtilities.h"

REGISTER_TYPE(StockCarSpawner);

Task<> StationaryCarSpawner::SpawnCarWithBuild(CarBuild carBuild, bool lockDecalBake, Vec3 position, Quat rotation) {
    if (_isDisposed) throw std::logic_error("Cannot access a disposed object: StationaryCarSpawner");
    // Cancels the request before it, even if the comparison below then finds nothing to do.
    _activeSpawnOperationCts = {};
    // The stored build knows nothing of edits made on the car itself, so the livery is compared
    // separately.
    if (_spawnedCarManager && !IsRepainted() && !CarBuildDelta::Calculate(_spawnedBuild, carBuild).AnyChanges())
        co_return;
    _activeSpawnOperationCts = CancelOnDisposeCts::Create(_ct, DestroyToken());
    // The old car stays visible until the new one is there, where both are of one model.
    if (_spawnedCarManager && _spawnedBuild.CarDefinition != carBuild.CarDefinition) CleanSpawnedCar();
    const auto spawned =
        SpawnAndSettle(std::move(carBuild), lockDecalBake, {position, rotation}, _activeSpawnOperationCts.Token());
    co_await spawned.Ended();
    if (spawned.WasCancelled()) D::Log("Spawn Car Cancelled");
    co_await spawned;
}

Task<> StationaryCarSpawner::SpawnAndSettle(CarBuild carBuild, bool lockDecalBake, ::Pose place, CancelToken ct) {
    // The build is copied because it is stored below as it was requested, not as repaired. The
    // same request made again then compares as unchanged.
    const auto car =
        co_await CarFactory::SpawnWithDriver(_driver, carBuild, lockDecalBake, place.position, place.rotation, ct);
    car->SetEngineState(false);
    for (const auto& modifier : _inputModifiers) car->InputGeneratorManager().AddInputGenerator(modifier);
    // Height stays free so that the car can sink onto its springs, while it can't roll away.
    car->Rigidbody().Constraints = Freeze::PositionX | Freeze::PositionZ;
    // Must come before the new car is stored: it saves the old car's state, despawns it and clears
    // these fields.
    CleanSpawnedCar();
    _spawnedCarManager = car;
    _spawnedBuild = std::move(carBuild);
    _spawnedLivery = Livery();
    if (_stored && _stored->Model == _spawnedBuild.CarDefinition) {
        car->SetRigidbodyState(_stored->Rigidbody);
        car->SetCarSimulatorState(_stored->CarSimulator);
        car->SetCarPose(_stored->Pose);
    } else {
        co_await Settle(car, ct);
    }
    // Not reached if settling was cancelled, so the state of a car still in motion is never saved
    // for the next one.
    _isSettled = true;
}

Task<> StationaryCarSpawner::Settle(Ref<CarManager> car, CancelToken ct) {
    {
        // Undone on every way out: a car that is asked for again while it settles must not stay hidden.
        std::vector<Ref<Renderer>> hidden;
        // Notes the renderers that are enabled now. They are held as references and checked on
        // use, since the car may be gone by the time the hiding is undone.
        for (auto* renderer : car->Owner().GetAllInChildren<Renderer>())
            if (renderer->IsEnabled()) hidden.emplace_back(renderer);
        const auto hide = [hidden, lights = Ref(car->Owner().GetInChildren<CarLights>(true))](bool isHidden) {
            for (const auto& renderer : hidden)
                if (renderer) renderer->SetForcedOff(isHidden);
            if (lights) lights->SetEnabled(!isHidden);
        };
        const RuntimeSetupCleanUpScope hiding([&] { hide(true); }, [hide] { hide(false); });
        co_await CarUtilities::WaitForCarsToSettle(_allowTimeWarp, ct);
    }
    ThrowIfCancelled(ct);  // in the last frame of it the car is gone, too
    if (!_fadeInOnCarTypeChange) co_return;
    if (auto* visibility = car->Owner().GetInChildren<VisibilityManager>(true)) {
        visibility->DoFadeIn();
        D::Log("Fading in car");
    }
}

Task<> StationaryCarSpawner::SpawnStockCar(Ref<CarDefinition> carDefinition, Colour color, Vec3 position,
                                           Quat rotation) {
    return SpawnCarWithBuild(CarBuild::StockWithColor(carDefinition, color), true, position, rotation);
}

// Reads the layers back from the projectors on the car. The car must exist; the callers here see
// to that.
std::vector<DecalLayer> StationaryCarSpawner::Livery() const {
    std::vector<DecalLayer> layers;
    for (const auto* projector : _spawnedCarManager->Owner().GetAllInChildren<DecalProjector>(true))
        layers.emplace_back().SyncWith(*projector);
    return layers;
}

// Layers are compared pairwise in order, so an added, removed or moved layer counts as a repaint
// too.
bool StationaryCarSpawner::IsRepainted() const {
    return !std::ranges::equal(_spawnedLivery, Livery(),
                               [](const auto& a, const auto& b) { return a.IsApproxSameStyle(b); });
}

void StationaryCarSpawner::CleanSpawnedCar() {
    // An unsettled car leaves the earlier saved state as it is.
    if (_spawnedCarManager && _isSettled)
        _stored = {_spawnedBuild.CarDefinition, _spawnedCarManager->GetRigidbodyState(),
                   _spawnedCarManager->GetCarSimulatorState(), _spawnedCarManager->GetCarPose()};
    if (_spawnedCarManager) CarFactory::Despawn(_spawnedCarManager);
    _spawnedCarManager = nullptr;
    _spawnedBuild = {};
    _isSettled = false;
}

void StationaryCarSpawner::Dispose() {
    // The destructor calls this as well, so a second call must do nothing.
    if (std::exchange(_isDisposed, true)) return;
    _activeSpawnOperationCts = {};
    CleanSpawnedCar();
}

void StockCarSpawner::OnEnable() {
    // Enabling makes a fresh spawner, and OnDisable destroys it, which cancels the spawn and
    // removes the car.
    _spawner = MakeOwned<StationaryCarSpawner>();
    _spawner->SpawnStockCar(CarDefinition, BodyColor, Owner().Position(), Owner().Rotation()).Forget();
}
