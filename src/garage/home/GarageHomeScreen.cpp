/*
 * Runs the garage's home screen: shows one of the player's cars, lets the arrows step through
 * them, and hands the chosen way on as a Result. _boundCar is the car on the screen and may run
 * ahead of the server's active car: BindCar shows it at once, while Update waits out a pause
 * before MakeBoundCarActive tells the server. ReturnResultAfterWaitingForCarChange holds a result
 * back until that is settled. Camera wishes go through _defaultTarget, which Update passes on each
 * frame unless a car is being spawned.
 */
#include "garage/home/GarageHomeScreen.h"

#include "app/GameplaySettings.h"
#include "engine/core/Waits.h"
#include "engine/services/Build.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/HitTest.h"
#include "foundation/D.h"
#include "foundation/InstancingStage.h"
#include "foundation/ui/TextLocalizer.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "garage/GarageWays.h"
#include "garage/home/LevelRoadScreen.h"
#include "garage/lobby/SelectCruiseLobbyTypeScreen.h"
#include "model/CarUtilities.h"
#include "model/RewardUtility.h"
#include "shell/UiHelper.h"
#include "store/RewardGrant.h"
#include "ui/CommonTemplates.h"
#include "ui/GlobalBack.h"
#include "ui/LoadingIndicator.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(GarageHomeScreen);

namespace {

constexpr float PauseBeforeActiveCarUpdate = 0.5f;  // seconds without another press

void SetActive(const std::vector<Ref<SceneObject>>& objects, bool isActive) {
    for (const auto& object : objects) object->SetActive(isActive);
}

}  // namespace

GarageHomeScreen& GarageHomeScreen::Instantiate(const Ref<GameServerClient>& gameServerClient,
                                                const Ref<GarageState>& garageState,
                                                const std::string& lobbyCodeToTryJoin) {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().GarageHomeScreen.Get(), [&](GarageHomeScreen& copy) {
        copy.Setup(gameServerClient, garageState, lobbyCodeToTryJoin);
    });
}

void GarageHomeScreen::Setup(const Ref<GameServerClient>& gameServerClient, const Ref<GarageState>& garageState,
                             const std::string& lobbyCodeToTryJoin) {
    _gameServerClient = gameServerClient;
    _garageState = garageState;
    _lobbyCodeToTryJoin = lobbyCodeToTryJoin;
    garageState->CameraController().OffsetTarget = _defaultTarget = _cameraOffset;
    _backHandler = GlobalBack::BackHandlerScope([this] { return IsOnTop(); }, [this] { AskToQuit().Forget(); });
    ListenToButtons();  // and perhaps opens the lobbies, whose way back comes first
    PlayIntro();
    _carAdded = Player().OnCarAdded.Subscribe([this](const auto&) { RefreshCycleArrows(); });
    RefreshCycleArrows();
    BindCar(Player().ActiveCar());
}

void GarageHomeScreen::ListenToButtons() {
    const auto& ways = GarageWays::All();
    const auto returns = [this](const Ref<QvrButton>& button, Result result) {
        button->OnClick().Add(this, [this, result] { Return(result); });
    };
    returns(_playButton, Result::Play);
    returns(_customiseButton, Result::Customise);
    // A way that is not there has a null entry, and its button is hidden.
    _customiseButton->Owner().SetActive(ways.Customisation != nullptr);
    returns(_settingsButton, Result::Settings);
    returns(_debugButton, Result::DebugTools);
    _debugButton->Owner().SetActive(Build::IsDevelopment());
    _photoModeButton->OnClick().Add(this, [this] {
        // Update passes this target to the camera, so the move towards photo mode can start before
        // the screen has gone.
        _defaultTarget = _cameraOffsetExitToPhotoMode;
        Return(Result::PhotoMode);
    });
    _photoModeButton->Owner().SetActive(ways.PhotoMode && !GameplaySettings::IsLowQualityForced());
    _changeCarButton->OnClick().Add(this, [this] {
        if (Player().Cars().size() > 1) return Return(Result::ChangeCar);
        UiHelper::ShowInfo({.Body = TextOf(NoOtherCars)}, UiHelper::DialogTheme::Error, DestroyToken()).Forget();
    });
    _levelRoad->OnClick().Add(
        this, [this] { LevelRoadScreen::Show(&Player(), Player().ActiveCar(), DestroyToken()).Forget(); });
    _activeContractListDisplay->OnClicked.Add(this, [this](const auto&) { Return(Result::ContractsRegularMode); });
    _activeContractListDisplay->OnBrowseContractsClick().Add(this, [this] { Return(Result::ContractsActivateMode); });
    _cycleCarLeft->OnClick().Add(this, [this] { CycleCar(-1, *_carDetailsSlideInRight); });
    _cycleCarRight->OnClick().Add(this, [this] { CycleCar(1, *_carDetailsSlideInLeft); });

    _cruiseLobbyButton->Owner().SetActive(GameplaySettings::OnlineFeatures());
    _cruiseLobbyButton->SetIsRandomLobby(!GameplaySettings::UseLobbyCode());
    _cruiseLobbyButton->OnClick().Add(this, [this] { ChooseCruiseLobby().Forget(); });
    // Fires the click event itself, so a lobby code takes the same path as a press. The listener
    // must have been added before this.
    if (!_lobbyCodeToTryJoin.empty()) _cruiseLobbyButton->OnClick()();
}

void GarageHomeScreen::RefreshCycleArrows() {
    for (const auto& arrow : {_cycleCarLeft, _cycleCarRight}) arrow->Owner().SetActive(Player().Cars().size() > 1);
}

Task<> GarageHomeScreen::PreDisposeDestroyAsync() {
    // Back and the car's events are cut off before the outro, so neither can act on a screen that
    // is leaving.
    _backHandler = {};
    _carChanges.clear();
    co_await AnimatedScreen::PreDisposeDestroyAsync();
    if (_activeContractListDisplay) _activeContractListDisplay->CleanUp();  // the scene may have gone before
    _carAdded.End();
}

// ---------------------------------------------------------------------------------------------------------------------
// The car on the screen

void GarageHomeScreen::BindCar(const Ref<Car>& car) {
    if (car == _boundCar) return;
    _boundCar = car;
    _garageState->SetCar(car->Build());
    _activeContractListDisplay->SetupWithCar(car, Player());
    const auto show = [this](const auto&) { ShowProgress(); };
    // Without this the car shown before would still redraw the screen and put its own build into
    // the garage.
    _carChanges.clear();
    // An answer about work that was left may still come.
    _carChanges.push_back(
        car->OnBuildChange.Subscribe([this](const auto& changed) { _garageState->SetCar(changed->Build()); }));
    _carChanges.push_back(car->OnChange.Subscribe(show));
    _carChanges.push_back(car->LevelInfo().OnChange.Subscribe(show));
    _carChanges.push_back(car->CarNewAlerts->OnChange.Subscribe(show));
    ShowProgress();
}

void GarageHomeScreen::ShowProgress() {
    _carDetailDisplay->SetupForCarBuild(_boundCar->Build());
    _rankGauge->Setup(_boundCar->Build());
    _customiseNewAlert->SetActive(_boundCar->CarNewAlerts->AnyNewEarnables());
    ShowLevel(_boundCar->LevelInfo());
    ShowItems(*_boundCar);
}

void GarageHomeScreen::ShowLevel(const LevelInfo& level) {
    TextLocalizerUtility::Localize(*_currentLevel, LevelFormatted, {level.LevelIndex() + 1});
    SetActive(_disableAtFinalLevel, !level.IsAtFinalLevel());
    SetActive(_enableAtFinalLevel, level.IsAtFinalLevel());
    // XP is counted within the level: with 1,250 in all and a level from 1,000 to 1,500, the text
    // reads 250/500 XP.
    _xpProgress->SetText(FormatText("{0:N0}/{1:N0} XP", level.CumulativeXp() - level.LevelXpFrom(),
                                    level.LevelXpTo() - level.LevelXpFrom()));
    _levelProgressSlider->SetValue(level.LevelProgressAsPercent().Value0To1());
}

void GarageHomeScreen::ShowItems(const Car& car) {
    // Items that came with the car and items earned may overlap, so each is counted once. Three
    // included and four earned, one of them in both, make 6; out of 24 the text is 6/24 and the
    // slider stands at 0.25.
    auto owned = CarUtilities::GetAllItemsIncludedWithPurchase(*car.CarDefinition);
    for (const auto& item : car.EarnedDefinitions())
        if (std::ranges::find(owned, item) == owned.end()) owned.push_back(item);
    const auto all = CarUtilities::GetAllCompatibleItems<CarEarnableDefinition>(*car.CarDefinition).size();
    _itemsOwned->SetText(fmt::format("{}/{}", owned.size(), all));
    _itemProgressSlider->SetValue(float(owned.size()) / float(all));
    SetActive(_disableWhenAllItemsOwned, owned.size() < all);
    // owned is not checked against the compatible items, so it could be the larger number; hence
    // >= and not ==.
    SetActive(_enableWhenAllItemsOwned, owned.size() >= all);
}

void GarageHomeScreen::CycleCar(int step, AnimationSequence& slideIn) {
    // Contracts ready to collect on the car shown keep the player from moving on until they are
    // dealt with.
    if (!ContractsToCollect().empty()) return AskToCollectContracts().Forget();
    const auto& cars = Player().Cars();
    const int count = int(cars.size());
    const int bound = int(std::ranges::find(cars, _boundCar.Get(), &Owned<Car>::get) - cars.begin());
    // Adding count keeps the sum from going negative: with three cars, one step left from index 0
    // is (0 - 1 + 3) % 3 = 2, the last car.
    BindCar(cars[std::size_t((bound + step + count) % count)].get());
    UiAnimationUtility::QueueIntroAnimation(Owner(), slideIn);
    // Each press starts the pause again, so quick steps through several cars send the server only
    // the one the player stops at.
    _activeCarUpdateDebounceTimer = PauseBeforeActiveCarUpdate;
}

// ---------------------------------------------------------------------------------------------------------------------
// The active car

void GarageHomeScreen::Update() {
    if (!_garageState) return;  // the garage has ended, and the outro runs on
    _garageState->CameraController().OffsetTarget =
        _garageState->IsSpawningCar() ? _cameraOffsetWhileChangingCars : _defaultTarget;
    // The timer runs only while the two cars differ; coming back to the active car within the
    // pause sends nothing.
    if (Player().ActiveCar() == _boundCar) return;
    _activeCarUpdateDebounceTimer -= Time::DeltaTime();
    UpdateActiveCar();
}

void GarageHomeScreen::UpdateActiveCar() {
    // Called by Update while the cars differ and again when a request succeeds; the flag keeps it
    // to one request at a time.
    if (Player().ActiveCar() == _boundCar || _activeCarUpdateDebounceTimer > 0 || _activeCarUpdateInFlight) return;
    MakeBoundCarActive().Forget();
}

Task<> GarageHomeScreen::MakeBoundCarActive() {
    _activeCarUpdateInFlight = true;
    D::Log("Setting car as active: {0}", _boundCar->CarDefinition->DisplayName());
    const auto update = _gameServerClient->SetCarAsActive(_boundCar);
    // Waits without throwing, so that the flag is cleared after a failure too.
    co_await update.Ended();
    _activeCarUpdateInFlight = false;
    if (!IsAlive() || !_garageState) co_return;
    if (!update.HasFailed()) {
        D::Log("Car set as active: {0}", _boundCar->CarDefinition->DisplayName());
        // The player may have moved on during the request. If so and the pause is over, the next
        // request goes out at once; otherwise Update sends it later.
        UpdateActiveCar();
        co_return;
    }
    // The screen goes back to the car that the server knows, or no button would ever answer.
    update.MarkObserved();
    BindCar(Player().ActiveCar());
    co_await UiHelper::ShowErrorForException(update.Failure(), DestroyToken());
}

Task<> GarageHomeScreen::ReturnResultAfterWaitingForCarChange(Result result) {
    if (IsUpdatingActiveCar()) {
        // Remembered because MakeBoundCarActive, when it fails, binds the server's car again and
        // so ends the wait as well; the comparison tells that from success.
        const Ref<Car> chosen = _boundCar;
        const auto loading =
            LoadingIndicator::Instance()->ShowScope({}, LoadingIndicatorFeature::FullScreenLoadingIndicator);
        co_await WaitWhile([this] { return IsUpdatingActiveCar(); }, DestroyToken());
        if (_boundCar != chosen) co_return;  // it could not be made the active one
    }
    OnActionSelected(result);
}

// ---------------------------------------------------------------------------------------------------------------------
// Questions and overlays

// A link leads home under whatever was open: the chat, or a reward that waits for its tap.
bool GarageHomeScreen::IsOnTop() const {
    // Tests the middle of the play button: back is handled here only if the topmost thing there is
    // part of this screen. Hitting nothing counts as covered.
    const auto& play = *PlayButtonTransform();
    const auto* hit = HitTest::Topmost(play.LocalToScreen(play.GetRect().Centre()));
    return hit && hit->IsChildOf(Owner());
}

Task<> GarageHomeScreen::AskToQuit() {
    if (co_await UiHelper::RequestConfirmation({.Body = TextOf(QuitGameConfirmation), .Ok = TextOf(QuitGameButton)},
                                               UiHelper::Safe::Cancel, DestroyToken()))
        Return(Result::QuitGame);
}

Task<> GarageHomeScreen::ChooseCruiseLobby() {
    // Code and mode are compared as a pair before and after, so the button is refreshed only when
    // the choice has changed.
    const auto choice = [] { return std::pair(GameplaySettings::LobbyCode(), GameplaySettings::UseLobbyCode()); };
    const auto before = choice();
    auto hidden = RuntimeDisableComponentScope(*Owner().GetComponent<Canvas>());  // the car stays in view
    _defaultTarget = _cameraOffsetAtLobbies;
    // exchange empties the code as it is passed on, so a later press does not try the same lobby
    // again.
    co_await SelectCruiseLobbyTypeScreen::Show(_gameServerClient, std::exchange(_lobbyCodeToTryJoin, {}),
                                               DestroyToken());
    _defaultTarget = _cameraOffset;
    // Ended by hand, because the sheen below has to play on a visible canvas.
    hidden.Dispose();
    if (choice() == before) co_return;
    _sheenCruiseLobbyButton->Play();
    _cruiseLobbyButton->SetIsRandomLobby(!GameplaySettings::UseLobbyCode());
}

std::vector<Ref<Contract>> GarageHomeScreen::ContractsToCollect() const {
    // A copy, so the filter below leaves the car's own list alone.
    auto contracts = _boundCar->ContractsInfo().Contracts();
    std::erase_if(contracts, [](const auto& contract) { return contract->State() != ContractState::ReadyToCollect; });
    return contracts;
}

Task<> GarageHomeScreen::AskToCollectContracts() {
    if (!co_await UiHelper::RequestConfirmation(
            {.Body = TextOf(CollectContractsWarning), .Ok = TextOf(CollectContractsButton)}, UiHelper::Safe::Ok,
            DestroyToken()))
        co_return;
    // Gathered after the answer, since the contracts may have changed while the question was open.
    const auto contracts = ContractsToCollect();
    RewardList rewards;
    for (const auto& contract : contracts) std::ranges::copy(contract->Rewards, std::back_inserter(rewards));
    const auto stages = RewardStageInput::GenerateStagesFromUnappliedRewards(
        RewardUtility::CompactRewards(rewards, RewardUtility::CurrencyMergeMode::BundlePerCurrencyType), Player(),
        _boundCar);
    SoundController::Instance()->PlayUiSound(_contractCompleteSound.Get());
    // The work captures the client and the contracts by value and nothing of the screen, so
    // collecting does not depend on the screen still being there.
    co_await RewardGrant::PresentOrTell(
        RewardPresenterScreenBuilder::Create(Player(), stages).WithCarContext(_boundCar),
        [client = _gameServerClient, contracts] { return CollectAll(client, contracts); }, DestroyToken());
}

Task<> GarageHomeScreen::CollectAll(Ref<GameServerClient> gameServerClient, std::vector<Ref<Contract>> contracts) {
    for (const auto& contract : contracts) co_await gameServerClient->CollectAndClearSafe(contract);
}
