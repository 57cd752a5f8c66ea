/*
 * Keeps one car on show and the player's others parked around it. SetCar starts a spawn without
 * awaiting it; when that ends, the camera turns to the car, the overrides receive it and
 * CarSpawned is raised, while WaitUntilCarSpawned watches a flag. The last owned model on show
 * links both halves: a parked car that is chosen gives up its place to that one.
 */
#include "garage/GarageState.h"

#include "app/SpawnPoint.h"
#include "cars/input/InputGenerators.h"
#include "engine/assets/Pack.h"
#include "engine/core/FailureCause.h"
#include "engine/core/Waits.h"
#include "engine/scene/Scenes.h"
#include "foundation/InstancingStage.h"
#include "foundation/ListUtility.h"
#include "garage/home/CarOverrideController.h"
#include "shell/UiHelper.h"
#include "ui/CommonTemplates.h"

namespace {

std::vector<PosAndRot> GetExtraCarSpawnPoints() {
    const auto points = ListUtility::OrderBy(Scenes::FindAll<GarageExtraSpawnPoint>(),
                                             [](const auto* point) { return point->SortingOrder; });
    std::vector<PosAndRot> places;
    for (const auto* point : points) places.emplace_back(point->Owner());
    return places;
}

}  // namespace

// Members are set up in the order of their declaration: CreateSpawner reads _gameServerClient and
// _cts, so both must stay declared above _previewCarSpawner.
GarageState::GarageState(const CarBuild& visibleCar, const Ref<GameServerClient>& gameServerClient, CancelToken ct)
    : _gameServerClient(gameServerClient),
      _cts(CancelOnDisposeCts::Create(std::move(ct), DestroyToken())),
      _cameraController(&InstancingStage::Instantiate(CommonTemplates::Cameras().GarageCameraController.Get())),
      _carOverrideController(std::make_unique<CarOverrideController>()),
      _customisationSession(std::make_unique<FileHandle<CustomisationState>>(
          gameServerClient->LocalStorage().LoadOrCreate<CustomisationState>("CustomisationSession.v2"))),
      _previewCarSpawner(
          CreateSpawner({std::make_shared<ForceBrakeInputGenerator>(), std::make_shared<ForceTurnInputGenerator>()})),
      _previewCarSpawnPlacement(SpawnPoint::GetDealerSpawnPoint()),
      _lastOwnedModel(visibleCar.CarDefinition) {
    _previewCarSpawner->SetTimeWarpAllowed(true);
    // _lastOwnedModel already names this car, so SetCar only spawns it and swaps nothing;
    // ParkOtherCars then leaves it out.
    SetCar(visibleCar);
    ParkOtherCars();
}

GarageState::~GarageState() {
    _damage.TryCancel();
    if (_cameraController) Destroy(&_cameraController->Owner());
}

Owned<StationaryCarSpawner> GarageState::CreateSpawner(StationaryCarSpawner::InputModifiers inputModifiers) const {
    auto spawner = MakeOwned<StationaryCarSpawner>(_cts.Token(), std::move(inputModifiers));
    const auto& player = _gameServerClient->Account();
    spawner->SetDriver(CarDriver::Create(player.Id, player.Username(), player.Flair(), true));
    spawner->FadeInOnCarTypeChange(true);
    return spawner;
}

// ---------------------------------------------------------------------------------------------------------------------
// The car that is shown

void GarageState::SetCar(const CarBuild& build) {
    SpawnPreviewCar(build).Forget();
    const auto& model = build.CarDefinition;
    if (model == _lastOwnedModel || !Owns(model)) return;
    // With A shown and B and C parked, choosing B puts A where B stood. After a look at an unowned
    // X, choosing C instead still puts A in C's place. A model without a place leaves the parked
    // cars as they are.
    const auto place = std::ranges::find(_parkedCars, model, &ParkedCar::Model);
    if (place != _parkedCars.end()) Park(*place, _gameServerClient->GameData().GetCar(_lastOwnedModel));
    _lastOwnedModel = model;
}

Task<> GarageState::SpawnPreviewCar(CarBuild build) {
    const int spawn = ++_lastSpawn;
    _spawningCar = true;
    const auto spawned = _previewCarSpawner->SpawnCarWithBuild(build, false, _previewCarSpawnPlacement.Position,
                                                               _previewCarSpawnPlacement.Rotation);
    co_await spawned.Ended();
    spawned.MarkObserved();
    // Only the newest spawn may report. If spawn 1 ends while 2 runs, 1 differs from _lastSpawn
    // and leaves here, so _spawningCar stays true until 2 is done.
    if (spawn != _lastSpawn || _cts.Token().stop_requested()) co_return;
    _spawningCar = false;
    if (GetCar()) {
        FocusCamera();
        _carOverrideController->SetNewCar(build, GetCar());
    }
    CarSpawned(GetCar(), build);
    if (!spawned.HasFailed()) co_return;
    // Damage ends the visit through UnlessDamaged; any other failure is told to the player and the
    // garage stays open.
    if (IsDueTo<DamagedAssetError>(spawned.Failure()))
        _damage.TryFail(spawned.Failure());
    else
        co_await UiHelper::ShowErrorForException(spawned.Failure(), _cts.Token());
}

Task<> GarageState::WaitUntilCarSpawned(Seconds timeout, CancelToken ct) {
    // Zero or less means no limit. With 3 at time 10 the wait ends once the clock passes 13,
    // without a failure, so callers must ask IsSpawningCar whether the spawn is over.
    const double deadline = timeout > 0 ? Time::UnscaledNow() + timeout : std::numeric_limits<double>::infinity();
    if (!IsSpawningCar()) return Finished();
    return WaitWhile(
        [self = Ref(this), deadline] { return self && self->IsSpawningCar() && Time::UnscaledNow() <= deadline; }, ct);
}

void GarageState::SetFocusSlot(const Ref<SlotDefinition>& slot) {
    // Kept, so that a car spawned later is framed on the same slot; null turns the camera to the
    // car itself.
    _focusSlot = slot;
    FocusCamera();
}

void GarageState::FocusCamera() {
    if (_focusSlot)
        _cameraController->FocusOn(GetCar(), _focusSlot);
    else
        _cameraController->FocusOn(GetCar());
}

ICarOverrideController& GarageState::CarOverrides() const { return *_carOverrideController; }

// ---------------------------------------------------------------------------------------------------------------------
// The cars around it

void GarageState::ParkOtherCars() {
    std::vector<Ref<Car>> others;
    for (const auto& car : _gameServerClient->GameData().Cars())
        if (car->CarDefinition != _lastOwnedModel) others.emplace_back(car.get());
    // Chance picks who is parked: with 6 others and 4 places, two random ones get no place.
    ListUtility::Shuffle(others);
    const auto places = GetExtraCarSpawnPoints();
    for (std::size_t i = 0; i < std::min(others.size(), places.size()); ++i)
        Park(_parkedCars.emplace_back(places[i], CreateSpawner({std::make_shared<ForceBrakeInputGenerator>()})),
             *others[i]);
}

void GarageState::Park(ParkedCar& place, const Car& car) {
    place.Model = car.CarDefinition;
    place.Spawner->SpawnCarWithBuild(car.Build(), true, place.Place.Position, place.Place.Rotation).Forget();
}

bool GarageState::Owns(const Ref<CarDefinition>& model) const {
    return std::ranges::any_of(_gameServerClient->GameData().Cars(),
                               [&](const auto& car) { return car->CarDefinition == model; });
}
