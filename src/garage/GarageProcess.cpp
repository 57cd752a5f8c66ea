/*
 * Runs the player's stay in the garage, from loading the scene to the request that leads
 * elsewhere. Run creates the process, DoRun prepares scene, car and header, and Stay starts the
 * navigation loop again whenever a request leads back into the garage. In the loop, each Do
 * overload carries out one step and yields the next, until an ExitNavReq ends it. The steps share
 * _state, which is valid only while DoRun runs, and _lobbyCodeToTryJoin, which is cleared by the
 * home step that takes it.
 */
#include "garage/GarageProcess.h"

#include "app/links/GameInboundLinks.h"
#include "app/navigation/DistrictNavReqs.h"
#include "app/navigation/SceneFactory.h"
#include "contracts/MilestoneAndMissionsButton.h"
#include "contracts/MissionsAndMilestonesScreen.h"
#include "flows/SettingsProcess.h"
#include "foundation/AsyncTaskUtilities.h"
#include "foundation/D.h"
#include "foundation/InstancingStage.h"
#include "foundation/NavLoop.h"
#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"
#include "garage/GarageWays.h"
#include "garage/PlaceVisit.h"
#include "garage/home/ChangeCarScreen.h"
#include "garage/home/GarageDeveloperMenu.h"
#include "garage/home/GarageHomeScreen.h"
#include "map/WorldMapScreen.h"
#include "model/PerformanceRankUtility.h"
#include "model/TutorialUtilities.h"
#include "model/metagame/TutorialData.h"
#include "shell/PhotoMode.h"
#include "shell/UiHelper.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"
#include "ui/LoadingIndicator.h"
#include "world/sound/MusicPlayer.h"

REGISTER_TYPE(GarageProcess);

static constexpr float FirstLookFrom = 1;  // metres farther out

Task<QvrNavigationRequestRef> GarageProcess::Run(Ref<GameServerClient> client, bool firstLocation,
                                                 std::string buildShareIdToLoad, std::string lobbyCodeToJoin,
                                                 CancelToken ct) {
    auto& process = InstancingStage::Instantiate(CommonTemplates::Processes().GarageProcess.Get());
    // DoRun loads another scene while this object is still at work, so it must not go away with
    // the old one.
    process.Owner().KeepAcrossScenes();
    process._gameServerClient = client;
    // Held in the coroutine's frame, so the process is disposed of whether DoRun returns or
    // throws. That is also why its task is awaited here and not simply handed back.
    const auto ends = DisposeAtEnd(process);
    co_return co_await process.DoRun(firstLocation, buildShareIdToLoad, lobbyCodeToJoin, ct);
}

// ---------------------------------------------------------------------------------------------------------------------
// The stay

Task<QvrNavigationRequestRef> GarageProcess::DoRun(bool firstLocation, std::string buildShareIdToLoad,
                                                   std::string lobbyCodeToJoin, CancelToken ct) {
    {
        const auto& garage = Player().Player().ActiveGarageDefinition();
        const auto& text = firstLocation ? _localizations.Entering : _localizations.TravelingTo;
        // Lasts to the end of the block, so it covers the loading of the scene and nothing after
        // it.
        const auto loading = LoadingIndicator::Instance()->ShowScope(FormatText(TextOf(text), garage->Name));
        co_await SceneFactory::Instance()->LoadAndSetActive(garage, ct);
    }
    _gameServerClient->RetrieveAllMail(ct).MarkObserved();  // the button in the header tells of new letters
    // Owned by this coroutine; _state merely refers to it and must not be used once DoRun has
    // ended.
    const auto state = MakeOwned<GarageState>(ActiveBuild(), _gameServerClient, ct);
    _state = state.get();
    if (auto* map = WorldMapScreen::Instance()) map->EnteredGarage();
    const auto header = HeaderBarShowRequestBuilder::Create().WithStoreButton().WithMailButton().ShowScope();
    // The car has to stand there and the frame rate has to settle before the music starts and the
    // place is shown.
    co_await _state->WaitUntilCarSpawned({}, ct);
    co_await AsyncTaskUtilities::GcAndWaitForStableFrameRate(ct);
    MusicPlayer::Instance()->StartMusicIfNeeded();
    co_return co_await ShowPlace([=, this] { return Stay(buildShareIdToLoad, lobbyCodeToJoin, ct); }, ct);
}

// What leads into the garage itself begins anew with its first screen.
Task<QvrNavigationRequestRef> GarageProcess::Stay(std::string buildShareIdToLoad, std::string lobbyCodeToJoin,
                                                  CancelToken ct) {
    while (true) {
        // Made anew in each round because it copies both strings: one made before the loop would
        // keep repeating the first request.
        const auto screens = [=, this](CancelToken pass) {
            return _state->UnlessDamaged(HandleNavLoop(buildShareIdToLoad, lobbyCodeToJoin, pass));
        };
        const auto next = co_await StayAtPlace(_gameServerClient, screens, ct);
        // A request for the garage is not passed on to the caller. Its build share and lobby code
        // feed the next round; any other request ends the stay.
        const auto here = RequestAs<GarageNavReq>(next);
        if (!here) co_return next;
        buildShareIdToLoad = here->BuildShareId;
        lobbyCodeToJoin = here->LobbyCode;
    }
}

Task<QvrNavigationRequestRef> GarageProcess::HandleNavLoop(std::string buildShareIdToLoad, std::string lobbyCodeToJoin,
                                                           CancelToken ct) {
    // Kept in a member because a shared build may be handled first; the code then waits for the
    // next home step.
    _lobbyCodeToTryJoin = lobbyCodeToJoin;
    BaseNavReq request = HomeNavReq{true};
    // A shared build takes the place of the home screen as the first step.
    if (!buildShareIdToLoad.empty()) request = LoadBuildShareNavReq{buildShareIdToLoad};
    // The type of each request picks the overload of Do. The loop stops at an ExitNavReq, whose
    // inner request is the result.
    const auto exit = co_await NavLoop<ExitNavReq>(request, [=, this](const auto& next) { return Do(next, ct); }, ct);
    co_return exit.QvrNavigationRequest;
}

// ---------------------------------------------------------------------------------------------------------------------
// The home screen

static Scope ShowMissionsButton(Ref<GameServerClient> client, const CancelToken& ct) {
    auto group = HeaderBar::Instance()->CreateDynamicContentGroup();
    auto& button = MilestoneAndMissionsButton::Instantiate(client->GameData());
    // The token belongs to the home step that shows the button, so leaving that step also cancels
    // a missions screen opened from here.
    button.OnClick().Add(&button, [client, ct] { MissionsAndMilestonesScreen::Show(client, ct).Forget(); });
    group.AddContent(button);
    // The button stays in the header for as long as the caller holds this scope.
    return group;
}

Task<GarageProcess::BaseNavReq> GarageProcess::Do(HomeNavReq request, CancelToken ct) {
    // Who comes for a friend is asked about that alone: the work waits for the next time.
    if (_lobbyCodeToTryJoin.empty() && co_await ResumesCustomisation(ct)) co_return CustomiseNavReq{};
    // Checked even when a lobby code is waiting: the lessons go first, and DoTutorialHomeScreen
    // puts the code back in the queue.
    if (NeedsFirstLessons()) co_return co_await DoTutorialHomeScreen(ct);

    using enum GarageHomeScreen::Result;
    // Declared before the button that uses its token, and so disposed of after it.
    const auto stay = CancelOnDisposeCts::Create(ct);
    const auto missions = ShowMissionsButton(_gameServerClient, stay.Token());
    const auto zoom = _state->CameraController().ZoomAllowedScope();
    const auto result = co_await WithScopes([=, this](AsyncScopes& scopes) {
        // The exchange hands over the lobby code and clears it, so that coming back to the home
        // screen does not try to join again.
        auto& screen = scopes.Add(
            GarageHomeScreen::Instantiate(_gameServerClient, _state, std::exchange(_lobbyCodeToTryJoin, {})));
        // Only the first entry gets the camera move; a return from another step leaves the camera
        // as it is.
        if (request.IsInitialEntry) {
            _state->CameraController().SnapToTargetOffset();
            _state->CameraController().ZoomAnimation(FirstLookFrom);
        }
        // Set on the way back from customising, so the screen can run from the old rank to the new
        // one.
        if (request.RankBefore) screen.RunRankFrom(*request.RankBefore);
        return screen.OnActionSelected.Next(ct);
    });
    switch (result) {
        case Play:
            co_return PlayNavReq{};
        case Customise:
            co_return CustomiseNavReq{};
        case ChangeCar:
            co_return ChangeCarNavReq{};
        case DebugTools:
            co_return DebugNavReq{};
        case Settings:
            co_return SettingsNavReq{};
        case PhotoMode:
            co_return PhotoModeNavReq{};
        case QuitGame:
            co_return ExitNavReq{std::make_shared<TerminateNavReq>(true)};
        case ContractsActivateMode:
            co_return RunContractsProcessNavReq{std::make_shared<ActivateContractMode>()};
        case ContractsRegularMode:
            break;
    }
    // ContractsRegularMode comes here through its break, so the function has a return after the
    // switch too.
    co_return RunContractsProcessNavReq{std::make_shared<RegularMode>()};
}

// Work that was left unfinished is either taken up or given up, once its car is back.
Task<bool> GarageProcess::ResumesCustomisation(CancelToken ct) {
    auto& session = _state->CustomisationSessionFileHandle();
    // Work on a car other than the active one is neither offered nor dropped; it stays in the file
    // until that car is back.
    if (!session.Data.IsCustomising || session.Data.WaitsForAnotherCar(ActiveBuild())) co_return false;
    // The session gets the car's present build before it is asked whether it has changes.
    session.Data.ContinueWith(Player().ActiveCar()->Build());
    if (session.Data.HasChanges() && GarageWays::All().Customisation &&
        co_await UiHelper::RequestConfirmation({.Title = TextOf(_localizations.ResumeCustomisationTitle),
                                                .Body = TextOf(_localizations.ResumeCustomisationBody),
                                                .Ok = TextOf(_localizations.ResumeCustomisationButton),
                                                .Cancel = TextOf(_localizations.DiscardCustomisationButton)},
                                               UiHelper::Safe::OnlyOk, ct))
        co_return true;
    // Reached when there are no changes, when there is no way to customise, or when the player
    // declines. Saving the end of the session keeps the question from coming up again.
    session.Data.StopCustomising();
    session.TrySave();
    co_return false;
}

bool GarageProcess::NeedsFirstLessons() const {
    const auto& lessons = GameDatabase::First<TutorialData>();
    if (!GarageWays::All().FirstLessons || !TutorialUtilities::IsDue(Player(), lessons.MetagameLoopInstructions,
                                                                     lessons.MetagameTutorialGarageProcessPrefab))
        return false;
    // Without contracts the lessons can start from the beginning.
    if (Player().ActiveCar()->ContractsInfo().Contracts().empty()) return true;
    // With contracts under way the lessons no longer fit, so both steps are reported as done.
    // Nothing waits for the server's answer.
    for (const auto& step : {lessons.MetagameLoopInstructions, lessons.CruiseInstructions})
        _gameServerClient->CompleteTutorialStep(step).Forget();
    D::Warn(
        "Skipping Metagame tutorial steps due to active contracts - did the player quit the game part way through the "
        "tutorial...?");
    return false;
}

Task<GarageProcess::BaseNavReq> GarageProcess::DoTutorialHomeScreen(CancelToken ct) {
    // Friends meet the player after the lessons.
    if (!_lobbyCodeToTryJoin.empty())
        InboundLinkManager::Requeue(std::make_shared<LobbyCodeInboundLink>(std::exchange(_lobbyCodeToTryJoin, {})));
    // Taking itself by value moves the captures into the coroutine's frame. An ordinary lambda
    // would reach them through the closure, which may be gone after the first suspension.
    return WithScopes([=, this](this auto, AsyncScopes& scopes) -> Task<BaseNavReq> {
        const Ref screen = &scopes.Add(GarageHomeScreen::Instantiate(_gameServerClient, _state, {}));
        _state->CameraController().SnapToTargetOffset();
        _state->CameraController().ZoomAnimation(FirstLookFrom);
        const auto next = co_await GarageWays::All().FirstLessons(screen->PlayButtonTransform(), _gameServerClient, ct);
        // The blackout comes before the screen is destroyed and the map closed, so neither is
        // seen. Its scope lasts until the step has ended.
        scopes.Add(co_await BlackoutScreen::Instance()->ShowScopeAsync());
        co_await DisposeDestroyAsync(screen);
        IWorldMap::Instance->Close(true);
        co_return ExitNavReq{next};
    });
}

// ---------------------------------------------------------------------------------------------------------------------
// The ways on from there

Task<GarageProcess::BaseNavReq> GarageProcess::Do(PlayNavReq, CancelToken ct) {
    co_await ShowMap(ct);
    co_return HomeNavReq{};
}

Task<GarageProcess::BaseNavReq> GarageProcess::Do(ChangeCarNavReq, CancelToken ct) {
    // The handlers hold copies that share one outcome: going back or a successful change completes
    // it, and that ends the step.
    const Completion<> done;
    co_await WithScopes([=, this](AsyncScopes& scopes) {
        auto& screen = scopes.Add(ChangeCarScreen::Instantiate(_gameServerClient, _state));
        // Picking a car only previews its build in the garage; the active car stays the same until
        // the player chooses to drive.
        screen.OnSelectionChange.Add(this, [this](const auto& car) { _state->SetCar(Player().GetCar(car).Build()); });
        screen.OnBackClicked.Add(this, [=, this] {
            // Puts the active car back in place of the one that was previewed.
            _state->SetCar(ActiveBuild());
            done.TrySet();
        });
        screen.OnDriveClick.Add(this, [=, this](const auto& car) { SetAsActiveCar(car, done, ct).Forget(); });
        return Attach(done.Get(), ct);
    });
    co_return HomeNavReq{};
}

Task<> GarageProcess::SetAsActiveCar(Ref<CarDefinition> car, Completion<> done, CancelToken ct) {
    auto loading = LoadingIndicator::Instance()->ShowScope(TextOf(_localizations.ChangingCars),
                                                           LoadingIndicatorFeature::FullScreenLoadingIndicator);
    const auto change = _gameServerClient->SetCarAsActive(&Player().GetCar(car), ct);
    // Waits for the end, whatever the outcome, so the indicator is gone before Attempt deals with
    // it. Only success sets done: after a failure the screen stays open for another choice.
    co_await change.Ended();
    loading.Dispose();
    if (co_await UiHelper::Attempt(change)) done.TrySet();
}

Task<GarageProcess::BaseNavReq> GarageProcess::Do(CustomiseNavReq, CancelToken ct) {
    const auto& session = _state->CustomisationSessionFileHandle().Data;
    // Unfinished work on another car would be lost by starting here, so the player is asked first;
    // a refusal leads back home and keeps it.
    if (session.WaitsForAnotherCar(ActiveBuild()) && !co_await MayReplaceWork(ct)) co_return HomeNavReq{};
    // Worked out before customising, since the build may be a different one afterwards.
    const int rank = PerformanceRankUtility::CalculatePerformanceRank(Player().ActiveCar()->Build());
    co_await GarageWays::All().Customisation(_gameServerClient, _state, ct);
    co_return HomeNavReq{.RankBefore = rank};
}

Task<GarageProcess::BaseNavReq> GarageProcess::Do(SettingsNavReq, CancelToken ct) {
    // Any other result leads back to the home screen.
    if (co_await SettingsProcess::Run(_gameServerClient, _state, ct) == SettingsProcess::Result::RestartGame)
        co_return ExitNavReq{std::make_shared<TerminateNavReq>()};
    co_return HomeNavReq{};
}

Task<GarageProcess::BaseNavReq> GarageProcess::Do(PhotoModeNavReq, CancelToken ct) {
    // Allowed or not, the step ends at the home screen.
    if (co_await MayTakePhotos(_localizations.PhotoModeDisabled, ct))
        co_await GarageWays::All().PhotoMode(_gameServerClient, _state, ct);
    co_return HomeNavReq{};
}

Task<GarageProcess::BaseNavReq> GarageProcess::Do(RunContractsProcessNavReq request, CancelToken ct) {
    co_await ContractsProcess::Run(_gameServerClient, request.Mode, ct);
    co_return HomeNavReq{};
}

Task<GarageProcess::BaseNavReq> GarageProcess::Do(DebugNavReq, CancelToken ct) {
    // The menu is a temporary, but it lives until the awaited Run has finished, as both belong to
    // one full expression.
    co_await GarageDeveloperMenu(_gameServerClient, _state, ct).Run();
    co_return HomeNavReq{};
}
