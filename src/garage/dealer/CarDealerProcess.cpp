#include "garage/CarDealerProcess.h"

#include "app/SpawnPoint.h"
#include "app/navigation/DistrictNavReqs.h"
#include "app/navigation/IWorldMap.h"
#include "app/navigation/SceneFactory.h"
#include "cameras/CameraTracks.h"
#include "cars/input/InputGenerators.h"
#include "cars/spawning/StationaryCarSpawner.h"
#include "engine/ui/Canvas.h"
#include "foundation/AsyncTaskUtilities.h"
#include "foundation/NavLoop.h"
#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"
#include "garage/PlaceVisit.h"
#include "garage/dealer/CarDealerHomeScreen.h"
#include "garage/dealer/CarDealerPurchaseScreen.h"
#include "map/WorldMapScreen.h"
#include "model/CarPurchase.h"
#include "realtime/ChatHub.h"
#include "shell/HeaderBar.h"
#include "shell/TutorialDialogueScreenBuilder.h"
#include "shell/UiHelper.h"
#include "store/TransactionHandler.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"
#include "ui/LoadingIndicator.h"
#include "world/sound/MusicPlayer.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(CarDealerProcess);

namespace {

// The player bought a car: it is celebrated, then the garage comes.
struct CarPurchaseCelebrationNavReq final : QvrNavigationRequest {
    explicit CarPurchaseCelebrationNavReq(Ref<::Car> car) : Car(car) {}
    Ref<::Car> Car;
};

}  // namespace

std::vector<Ref<CarDefinition>> CarDealerProcess::CarsOnSale(DateTime now) {
    std::vector<Ref<CarDefinition>> cars;
    for (const auto& dealer : GameDatabase::GetAllElements<CarDealerDefinition>())
        std::ranges::copy_if(dealer->SoldCars, std::back_inserter(cars),
                             [&](const auto& car) { return car->EarlyAccess.HasBegun(now); });
    const auto& credits = GameDatabase::First<CurrencyTypes>().Credits;
    return ListUtility::OrderBy(std::move(cars), [&](const auto& car) {
        return std::pair(car->TierDefinition->TierIndex(), car->Cost(now).AmountOf(credits) > 0);
    });
}

Task<QvrNavigationRequestRef> CarDealerProcess::Run(Ref<SessionClients> sessionClients, Ref<CarDealerDefinition> dealer,
                                                    Ref<CarDefinition> deepLinkedCar, CancelToken ct) {
    auto& process = InstancingStage::Instantiate(CommonTemplates::Processes().CarDealerProcess.Get());
    process.Owner().KeepAcrossScenes();
    process._gameServerClient = &sessionClients->GameServerClient();
    process._carMeetClient = &sessionClients->CarMeetClient();
    process._carDealerDefinition = dealer;
    process._allPurchasableCars = CarsOnSale(QvrTime::UtcNow());
    const auto ends = DisposeAtEnd(process);
    co_return co_await process.DoRun(deepLinkedCar, ct);
}

Task<QvrNavigationRequestRef> CarDealerProcess::DoRun(Ref<CarDefinition> deepLinkedCar, CancelToken ct) {
    const auto next = co_await Visit(deepLinkedCar, ct);
    const auto bought = RequestAs<CarPurchaseCelebrationNavReq>(next);
    if (!bought) co_return next;
    co_await DoCarPurchaseCelebration(bought->Car, ct);
    co_return std::make_shared<GarageNavReq>();
}

// ----------------------------------------------------------------------------------------------------------- the visit

Task<QvrNavigationRequestRef> CarDealerProcess::Visit(Ref<CarDefinition> deepLinkedCar, CancelToken ct) {
    Owned<CarDealerState> state;
    {
        const auto loading = LoadingIndicator::Instance()->ShowScope(
            FormatText(TextOf(_travelingToLocation), TextOf(_carDealerDefinition->Name)));
        co_await SceneFactory::Instance()->LoadAndSetActive(_carDealerDefinition, ct);
        if (_allPurchasableCars.empty()) throw std::runtime_error("No car is on sale");
        // Links may name cars that are not on sale, or not yet.
        if (std::ranges::count(_allPurchasableCars, deepLinkedCar) == 0) deepLinkedCar = nullptr;
        const auto& first = deepLinkedCar ? deepLinkedCar : _allPurchasableCars.front();
        state = MakeOwned<CarDealerState>(_allPurchasableCars, CarDealerPurchaseSelection(first), ct);
        _state = state.get();
        co_await state->WaitUntilSetup(ct);
        std::erase_if(_allPurchasableCars, [&](const auto& car) { return !state->HasStockCar(car); });
        co_await AsyncTaskUtilities::GcAndWaitForStableFrameRate(ct);
    }
    const auto others =
        MakeOwned<CarMeetSessionManager>(TextOf(_carDealerDefinition->Name), _carDealerDefinition->GetId(),
                                         state->ActiveSelectionBuild(), *_carMeetClient);
    _carMeetSession = others.get();
    const auto chat = ChatHub::AddChannelScope(&others->CarMeetLobby(), true, false);
    state->SelectionChanged.Add(
        others.get(), [this](const auto&) { _carMeetSession->UpdateCarBuild(_state->ActiveSelectionBuild()); });
    const auto header = HeaderBarShowRequestBuilder::Create().WithStoreButton().ShowScope();
    if (auto* map = WorldMapScreen::Instance()) map->EnteredCarDealer(*_carDealerDefinition);
    MusicPlayer::Instance()->StartMusicIfNeeded();
    const BaseNavReq first = deepLinkedCar ? BaseNavReq(BrowseCarsNavReq{}) : BaseNavReq(HomeNavReq{true});
    const auto screens = [this, first](CancelToken stay) { return HandleNavLoop(first, stay); };
    co_return co_await ShowPlace([=, this] { return StayAtPlace(_gameServerClient, screens, ct); }, ct);
}

Task<QvrNavigationRequestRef> CarDealerProcess::HandleNavLoop(BaseNavReq request, CancelToken ct) {
    const auto exit = co_await NavLoop<ExitNavReq>(request, [=, this](const auto& next) { return Do(next, ct); }, ct);
    co_return exit.QvrNavigationRequest;
}

Task<CarDealerProcess::BaseNavReq> CarDealerProcess::Do(HomeNavReq home, CancelToken ct) {
    const auto bubble = ChatHub::HideBubbleScope();
    const auto action = co_await WithScopes([&](AsyncScopes& scopes) {
        auto& screen = scopes.Add(
            CarDealerHomeScreen::Instantiate(*_state, *_carDealerDefinition, &_carMeetSession->CarMeetLobby()));
        if (home.InitialEntry) {
            _state->CameraController().SnapToTargetOffset();
            _state->CameraController().ZoomAnimation(1);
        }
        return screen.OnActionSelected.Next(ct);
    });
    if (action == CarDealerHomeScreen::Result::BrowseCars) co_return BrowseCarsNavReq{};
    if (!_gameServerClient->GameData().Cars().empty()) co_return LeaveNavReq{};
    co_await TutorialDialogueScreenBuilder::Create(TextOf(_needToMakeAPurchaseDialogue))
        .SplitDialogueUp()
        .SetCharacterBackwardsOnLastStep()
        .WithBlackout(true, true)
        .AddOptions(_needToMakeAPurchaseDialogueChoices)
        .Show(ct);
    co_return HomeNavReq{};
}

Task<CarDealerProcess::BaseNavReq> CarDealerProcess::Do(LeaveNavReq, CancelToken ct) {
    if (!IWorldMap::Instance) co_return ExitNavReq{std::make_shared<GarageNavReq>()};  // it comes after the first car
    co_await ShowMap(ct);
    co_return HomeNavReq{};
}

// ------------------------------------------------------------------------------------------------------------- buying

Task<CarDealerProcess::BaseNavReq> CarDealerProcess::Do(BrowseCarsNavReq, CancelToken ct) {
    using enum ItemDisplayFeatures;
    const auto step = CancelOnDisposeCts::Create(ct);
    const Answer answer;
    co_return co_await WithScopes([&](AsyncScopes& scopes) {
        const auto resolver = std::make_shared<GameDataItemDisplayQueryResolver>(
            _gameServerClient->GameData(), nullptr, New | Owned | Locked | Cost | EarlyAccess);
        auto& screen = scopes.Add(CarDealerPurchaseScreenBuilder::Create(_carDealerDefinition, _state)
                                      .WithQueryResolver(resolver)
                                      .WithInitialSelection(_state->Selection())
                                      .WithOverridenCarList(_allPurchasableCars)
                                      .Instantiate());
        screen.OnSelectionChange.Add(this,
                                     [state = _state](const auto& selection) { state->SetSelection(selection, true); });
        screen.OnBuyClick.Add(this, [=, this, screen = Ref(&screen), ct = step.Token()] { Buy(screen, answer, ct); });
        screen.OnBackClicked.Add(this, [answer] { answer.TrySet(HomeNavReq{}); });
        scopes.Add([state = _state] {
            if (state) state->EndHypeReel();
            return Finished();
        });
        return Attach(answer.Get(), ct);
    });
}

void CarDealerProcess::Buy(const Ref<CarDealerPurchaseScreen>& screen, const Answer& answer, const CancelToken& ct) {
    const auto selection = _state->Selection();
    const auto reward = std::make_shared<CarReward>();
    reward->CarDefinition = selection.CarDefinition;
    reward->StockColorIndex = selection.StockColorIndex;
    const auto client = _gameServerClient;
    const bool isOwned =
        Refusal::IsOwned(CarPurchase::WhyNot(*selection.CarDefinition, client->GameData(), QvrTime::UtcNow()));
    const auto aside = std::make_shared<Scope>();  // the screen, once the car is the player's to look at
    TransactionHandler::Create(*client)
        .SetStandsInView()
        .SetCost(isOwned ? CurrencyBundle() : selection.CarDefinition->Cost())
        .SetProductAndOutcome(reward)
        .SetLoadingScreenText(TextOf(_purchasing))
        .OnExecute([client, selection, isOwned, ct, screen, aside] {
            *aside = RuntimeDisableComponentScope(*screen->Owner().GetComponent<Canvas>());
            return [client, selection, isOwned, ct](this auto) -> Task<> {
                if (!isOwned) co_await client->PurchaseCar(selection.CarDefinition, selection.StockColorOption(), ct);
                // The car is the player's, whatever comes of this. What covers the screen would cover a dialog, too.
                const auto activation = client->SetCarAsActive(&client->GameData().GetCar(selection.CarDefinition), ct);
                co_await activation.Ended();
                activation.MarkObserved();
            }();
        })
        .OnSucceeded([client, selection, answer, aside] {
            aside->Release();  // it goes unseen
            answer.TrySet(ExitNavReq{
                std::make_shared<CarPurchaseCelebrationNavReq>(&client->GameData().GetCar(selection.CarDefinition))});
        })
        .RunOrTell(ct)
        .Forget();
}

// -------------------------------------------------------------------------------------------------------- celebration

Task<> CarDealerProcess::DoCarPurchaseCelebration(Ref<Car> car, CancelToken ct) {
    const auto silence = SoundController::Instance()->DeactivateScope(SoundChannels::Music);
    co_await WithScopes([&](AsyncScopes& scopes) { return ShowOff(scopes, car, ct); });
}

static Task<> Reveal(AsyncScopes& scopes, Task<> play, CancelToken ct) {
    scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
    co_await Attach(play, ct);
}

Task<> CarDealerProcess::ShowOff(AsyncScopes& scopes, Ref<Car> car, CancelToken ct) {
    scopes.Add(co_await BlackoutScreen::Instance()->ShowScopeAsync());
    UiHelper::CloseAllOverlays();
    const auto header = HeaderBar::Instance()->HideScope();
    const auto bubble = ChatHub::HideBubbleScope();
    const auto spawner = MakeOwned<StationaryCarSpawner>(
        ct, StationaryCarSpawner::InputModifiers{std::make_shared<ForceBrakeInputGenerator>(),
                                                 std::make_shared<ForceTurnInputGenerator>()});
    const auto place = SpawnPoint::GetDealerSpawnPoint();
    co_await spawner->SpawnCarWithBuild(car->Build(), true, place.Position, place.Rotation);
    co_await Delay(0.5, Clock::Scaled, ct);
    const auto camera =
        InstancingStage::InstantiateScoped(CommonTemplates::Cameras().CarPurchaseCelebrationCamera.Get());
    const auto play = camera->Play();
    SoundController::Instance()->PlayUiSound(_carBoughtSound.Get());
    co_await WithScopes([&](AsyncScopes& shown) { return Reveal(shown, play, ct); });
    co_await Delay(1, Clock::Scaled, ct);
}
