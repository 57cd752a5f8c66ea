/*
 * Keeps one spawned car for each model that could be made, at one shared spot, and brings the
 * selected one into view. The constructor starts SetUp without waiting for it, and _ready tells
 * the waiters how it ended. Until a car is made Find gives null for it, so a selection can be
 * stored and announced with nothing in view. SetSelection paints the car, turns the camera to it,
 * and either shows it or starts the reel. The token of _cts goes to the spawning, the settling and
 * the reel.
 */
#include "garage/dealer/CarDealerState.h"

#include "app/GameplaySettings.h"
#include "cars/input/InputGenerators.h"
#include "cars/spawning/CarFactory.h"
#include "cars/visuals/VisibilityManager.h"
#include "cars/visuals/livery/DecalManager.h"
#include "model/CarUtilities.h"
#include "ui/CommonTemplates.h"

static constexpr std::size_t HypeBuilds = 3;

std::vector<CarBuild> CarDealerState::HypeCarBuilds(const Ref<CarDefinition>& car) {
    auto builds = car->HypeReelCars;
    for (const auto& colour : car->StockColorOptions) builds.push_back(CarBuild::StockWithColorOption(car, colour));
    // The car's own reel builds come first: two of them and four colours make six, of which the
    // two and the first colour remain.
    if (builds.size() > HypeBuilds) builds.resize(HypeBuilds);
    // These are copies, so the definition keeps its decals.
    if (GameplaySettings::LowQuality())
        for (auto& build : builds) build.DecalLayers.clear();
    return builds;
}

CarDealerState::CarDealerState(std::vector<Ref<CarDefinition>> carDefinitions,
                               CarDealerPurchaseSelection initialSelection, CancelToken ct)
    : _selection(initialSelection),
      _cameraController(InstancingStage::Instantiate(CommonTemplates::Cameras().GarageCameraController.Get())),
      _hypeCamSequence(InstancingStage::Instantiate(CommonTemplates::Cameras().GarageHypeCamSequence.Get())),
      _allSolid(VisibilityManager::DisableGhostingScope()),
      _cts(CancelOnDisposeCts::Create(ct, DestroyToken())) {
    // Started in the body, when the members it uses have been initialised.
    SetUp(std::move(carDefinitions), initialSelection).Forget();
}

CarDealerState::~CarDealerState() {
    // Cancelled first, so that spawns and reels are told to stop before the cars go.
    _cts.Cancel();
    for (const auto& car : _stockCars) CarFactory::Despawn(car.Instance);
}

// ----------------------------------------------------------------------------------------------------- the stock cars

Task<> CarDealerState::SetUp(std::vector<Ref<CarDefinition>> carDefinitions,
                             CarDealerPurchaseSelection initialSelection) {
    const auto made = MakeStockCars(carDefinitions);
    // Ended waits without throwing, so that a failure can be passed on to those who wait for
    // _ready.
    co_await made.Ended();
    if (made.HasFailed()) {
        made.MarkObserved();
        _ready.TryFail(made.Failure());
        co_return;
    }
    // Searches the given list, because _stockCars is in the order in which the spawns finished.
    const auto first = std::ranges::find_if(carDefinitions, [this](const auto& car) { return HasStockCar(car); });
    SetSelection(HasStockCar(initialSelection.CarDefinition) ? initialSelection : CarDealerPurchaseSelection(*first),
                 false);
    // Comes after SetSelection, so that whoever was waiting finds a selected car.
    _ready.TrySet();
}

Task<> CarDealerState::MakeStockCars(std::vector<Ref<CarDefinition>> cars) {
    const auto moreTime = ExpensiveWorkCoordinator::MultiplierScope(500);
    std::vector<Task<>> making;
    for (const auto& car : cars) making.push_back(MakeStockCar(car));
    // One failed car must not keep the others from being made, so the outcome is not thrown here.
    // That hides a cancellation too, hence the check that follows.
    for (const auto& one : making) co_await one.Ended();
    ThrowIfCancelled(_cts.Token());
    // A car that cannot be made is in the log, and the others are for sale.
    if (_stockCars.empty()) co_await WhenAll(std::move(making));
    co_await CarUtilities::WaitForCarsToSettle(true, _cts.Token());
    // Hidden only now, as the cars had to settle first.
    HideStockCars();
}

Task<> CarDealerState::MakeStockCar(Ref<CarDefinition> car) {
    const auto place = _previewCarSpawnPlacement;
    const auto made = co_await CarFactory::Spawn(CarDealerPurchaseSelection(car).Build(), false, place.Position,
                                                 place.Rotation, _cts.Token());
    made->SetEngineState(false);
    // The car can still move up and down to settle, but cannot drift from its spot.
    made->Rigidbody().Constraints = Freeze::PositionX | Freeze::PositionZ;
    made->InputGeneratorManager().AddInputGenerator(std::make_shared<ForceBrakeInputGenerator>());
    made->InputGeneratorManager().AddInputGenerator(std::make_shared<ForceTurnInputGenerator>());
    made->Owner().GetInChildren<DecalManager>(true)->SetAsyncBake(false);
    // Added last, so a car whose spawn failed leaves no entry.
    _stockCars.push_back({car, HypeCarBuilds(car), made});
}

void CarDealerState::StockCar::Paint(const CarDealerPurchaseSelection& selection) const {
    const auto build = selection.Build();
    for (auto* part : Instance->Owner().GetAllInChildren<ICarBuildReceiver>(true)) part->SetCarBuild(build);
    // The decals of the previous paint go before the new ones are spawned, or they would pile up
    // with each change of colour.
    for (auto* projector : Instance->Owner().GetAllInChildren<DecalProjector>(true)) {
        projector->Owner().SetActive(false);
        Destroy(&projector->Owner());
    }
    auto& decals = *Instance->Owner().GetInChildren<DecalManager>(true);
    for (const auto& layer : build.DecalLayers) CarFactory::SpawnDecalProjector(decals, layer);
}

const CarDealerState::StockCar* CarDealerState::Find(const Ref<CarDefinition>& car) const {
    const auto found = std::ranges::find(_stockCars, car, &StockCar::CarDefinition);
    // Points into _stockCars, so it must not be kept while cars are still being added.
    return found == _stockCars.end() ? nullptr : &*found;
}

void CarDealerState::HideStockCars() const {
    for (const auto& car : _stockCars) car.Instance->Owner().SetActive(false);
}

// -------------------------------------------------------------------------------------------------------- selection

void CarDealerState::SetSelection(const CarDealerPurchaseSelection& selection, bool showHypeReel) {
    // Compared before _selection is overwritten. A new colour on the same car therefore shows at
    // once, without a reel.
    const bool isOtherCar = selection.CarDefinition != _selection.CarDefinition;
    _selection = selection;
    HideStockCars();
    if (const auto* car = Find(selection.CarDefinition)) {
        // Painted while hidden, so the former colour is not seen.
        car->Paint(selection);
        _cameraController->FocusOn(car->Instance);
        if (showHypeReel && isOtherCar)
            PlayHypeReelForSelection();
        else
            car->Instance->Owner().SetActive(true);
    }
    SelectionChanged(selection);
}

void CarDealerState::EndHypeReel() {
    if (!_hypeCamSequence->Running()) return;
    _hypeCamSequence->CleanUp();
    // The stock cars were hidden when the reel began, so the selected one has to be brought back.
    if (const auto* car = Find(_selection.CarDefinition)) car->Instance->Owner().SetActive(true);
}

void CarDealerState::PlayHypeReelForSelection() {
    HideStockCars();
    if (const auto* car = Find(_selection.CarDefinition))
        _hypeCamSequence->Run(_cameraController.Get(), car->HypeCarBuilds, car->Instance, _cts.Token()).Forget();
}
