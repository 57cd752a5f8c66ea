/*
 * Lets the player drive freely in one district, as a series of legs. DoRun joins the online lobby
 * once and keeps it across the legs. Within a leg, DriveLeg gives the challenges, portals, links,
 * map and HUD the same ProceedTcs, and the request set there ends the leg. DoRun then answers a
 * cruise or photo request for this district itself and returns other requests to the caller.
 */
#include "start/loop/CruiseProcess.h"

#include "app/GameplaySettings.h"
#include "app/navigation/AppMinimizeReloadHandler.h"
#include "app/navigation/WorldMapTravelRequestHandler.h"
#include "cars/input/GlobalInputSystemInputSource.h"
#include "cars/input/InputGenerators.h"
#include "challenges/AprilFoolsCarEnterZoneManager.h"
#include "challenges/RacePortalManager.h"
#include "engine/assets/Template.h"
#include "flows/QuickSettingsScreen.h"
#include "gamedata/GameDatabase.h"
#include "hud/GameplayHudScreen.h"
#include "map/Minimap.h"
#include "model/DistrictUtilities.h"
#include "model/TutorialUtilities.h"
#include "model/metagame/TutorialData.h"
#include "realtime/ChatHub.h"
#include "shell/CommonInboundLinkGameNavHandler.h"
#include "shell/MaintenanceNavigationHandler.h"
#include "shell/PhotoMode.h"
#include "start/loop/CruisePhotoModeProcess.h"
#include "start/loop/ScreenView.h"
#include "store/TrackPresenter.h"
#include "tutorial/MetagameTutorialRaceProcesses.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"
#include "ui/GlobalBack.h"
#include "world/cameras/DrivingCamera.h"
#include "world/sound/SoundController.h"

REGISTER_TYPE(CruiseProcess);

Task<QvrNavigationRequestRef> CruiseProcess::Run(Ref<SessionClients> sessionClients,
                                                 std::shared_ptr<const ICarProvider> carProvider,
                                                 Ref<DistrictDefinition> districtDefinition, CancelToken ct) {
    auto& process = InstancingStage::Instantiate(CommonTemplates::Processes().CruiseProcess.Get());
    process._sessionClients = sessionClients;
    process._carProvider = std::move(carProvider);
    process._district = districtDefinition;
    const auto ends = DisposeAtEnd(process);
    co_return co_await process.DoRun(ct);
}

// A request for the active district counts wherever the player is, while a specific one must name
// this very district. Yes does not mean that DoRun handles it: a race here passes this test too,
// yet is left to the district loop.
bool CruiseProcess::CanPotentiallyHandleNavReqInPlace(const QvrNavigationRequestRef& navigationRequest,
                                                      const Ref<DistrictDefinition>& currentDistrict) {
    const auto inDistrict = RequestAs<BaseDistrictNavReq>(navigationRequest);
    if (!inDistrict) return false;
    const auto* specific = std::get_if<SpecificDistrict>(&inDistrict->TargetDistrict);
    return !specific || specific->DistrictDefinition == currentDistrict;
}

Owned<OnlineCruiseSessionManager> CruiseProcess::JoinOthers() {
    const std::string id = _district->GetId();
    // With a lobby code in the settings the player joins that lobby of the district, otherwise a
    // random one.
    const auto params = GameplaySettings::UseLobbyCode()
                            ? LobbyConnectionParams(ConnectWithLobbyCode{id, GameplaySettings::LobbyCode()})
                            : ConnectToRandomLobby{id};
    auto others = MakeOwned<OnlineCruiseSessionManager>(_district->Name.ToString(), params, *Car().CarBuild(), &Car(),
                                                        _sessionClients->OnlineCruiseClient());
    others->CheatsDetectedForAccountId.Add(this, [this, id](const Uuid& accountId) {
        GameServerClient().ReportCheater(accountId, true, CheatReportContext::Cruise, id);
    });
    // This points into the object being returned, so the caller has to keep that object for as
    // long as the HUD or the chat uses _lobby.
    _lobby = &others->CruiseLobby();
    return others;
}

Task<QvrNavigationRequestRef> CruiseProcess::DoRun(CancelToken ct) {
    // Declared before the chat channel, so that the channel is taken away while its lobby still
    // exists.
    const auto others = JoinOthers();
    const auto chat = ChatHub::AddChannelScope(_lobby.Get(), true, false);
    auto next = co_await DriveLeg(ct);
    // The lobby outlives the single leg, so a fast travel or a photo does not part the player from
    // the others.
    while (CanPotentiallyHandleNavReqInPlace(next, _district)) {
        if (const auto cruise = RequestAs<CruiseNavReq>(next)) {
            // Without a target the next leg starts where the car stands.
            if (cruise->FastTravelTarget)
                co_await DistrictUtilities::MoveCarToFastTravelPosition(Car(), cruise->FastTravelTarget, ct);
            next = co_await DriveLeg(ct);
        } else if (RequestAs<PhotoModeNavReq>(next)) {
            LogScreenView("PhotoMode");
            // What photo mode returns goes through the loop's test again: a cruise here starts a
            // leg, and a call to another place ends the loop.
            next = co_await CruisePhotoModeProcess::Run(&Car(), &GameServerClient(), ct);
        } else {
            break;
        }
    }
    co_return next;
}

void CruiseProcess::OpenMap(const Leg& leg) const {
    // In a lent car the map button ends the loan instead of opening the map. During a challenge
    // attempt it does nothing, which is what LeadsNowhere tells the minimap.
    if (AprilFools::HasCar())
        leg.Proceed.TrySet(std::make_shared<ExitAprilFoolsCruiseNavReq>(_district));
    else if (!leg.Challenges->HasActiveChallengeAttempt())
        IWorldMap::Instance->Open();
}

// The leg comes by value because the caller forgets this task, which may still be waiting after
// the click handler has returned.
Task<> CruiseProcess::TakePhotos(Leg leg, CancelToken ct) {
    // Photos end the leg, and the challenge manager goes with it, so a running attempt comes
    // first.
    if (leg.Challenges->HasActiveChallengeAttempt()) co_return;
    // Held while the check is pending, so the car does not roll on without its driver's attention.
    const auto brake = Car().HoldBrake();
    if (co_await MayTakePhotos(PhotoModeDisabledLocale, ct)) leg.Proceed.TrySet(PhotoModeNavReq::InActiveDistrict());
}

GameplayHudScreen& CruiseProcess::ShowHud(const Leg& leg, CancelToken ct) {
    auto builder = GameplayHudScreenBuilder::Create(&Car());
    builder.WithDistrict(_district).WithChat(_lobby.Get()).WithQuickSettingsButton();
    // The contracts shown are those of the player's own active car, which say nothing about a lent
    // one.
    if (!AprilFools::HasCar())
        builder.WithContractStatusDisplay(&GameServerClient().GameData().ActiveCar()->ContractsInfo());
    if (!GameplaySettings::IsLowQualityForced()) builder.WithPhotoButton();
    auto& hud = builder.Instantiate();
    hud.Minimap().OnClick().Add(this, [this, leg] { OpenMap(leg); });
    hud.Minimap().OnPhotoModeClick().Add(this, [this, leg, ct] { TakePhotos(leg, ct).Forget(); });
    hud.Minimap().LeadsNowhere = [challenges = leg.Challenges] {
        return challenges && challenges->HasActiveChallengeAttempt();
    };
    return hud;
}

// New players are led into their first race, and told where to go on after it.
Task<> CruiseProcess::GiveLessons(Leg leg, Ref<RacePortalManager> portals, CancelToken ct) {
    // At most one lesson is given in a leg. The first one yields a race, which ends the leg
    // through Proceed; the second leaves the player driving.
    const auto& lessons = GameDatabase::First<TutorialData>();
    const auto isDue = [&](const auto& lesson, const auto& process) {
        return TutorialUtilities::IsDue(GameServerClient().GameData(), lesson, process);
    };
    if (isDue(lessons.MetagameLoopInstructions, lessons.MetagameTutorialEnterRaceProcessPrefab)) {
        const auto brake = Car().HoldBrake();
        const auto race =
            co_await MetagameTutorialEnterRaceProcess::Run(portals, &Car(), &GameServerClient(), std::move(ct));
        // Not awaited, so the race does not wait for the server's answer.
        GameServerClient().CompleteTutorialStep(lessons.MetagameLoopInstructions).Forget();
        leg.Proceed.TrySet(race);
    } else if (isDue(lessons.CruiseInstructions, lessons.MetagameTutorialExitRaceProcessPrefab)) {
        const auto brake = Car().HoldBrake();
        co_await MetagameTutorialExitRaceProcess::Run(TutorialUtilities::HasRaced(GameServerClient().GameData()),
                                                      std::move(ct));
        GameServerClient().CompleteTutorialStep(lessons.CruiseInstructions).Forget();
    }
}

Task<QvrNavigationRequestRef> CruiseProcess::DriveLeg(CancelToken ct) {
    // Copies of this share one result, so whichever handler sets it first decides where the player
    // goes next.
    const ProceedTcs proceed;
    const bool isLent = AprilFools::HasCar();
    auto& inputs = Car().InputGeneratorManager();
    // These scopes end with the leg, so the player's controls are off the car while DoRun moves it
    // or takes photos.
    const auto controls = inputs.AddInputGeneratorScope(std::make_shared<GlobalInputSystemInputSource>());
    const auto mapBrake = inputs.AddInputGeneratorScope(std::make_shared<BrakeOnWorldMapOpenInputGenerator>());
    const auto chatBrake = inputs.AddInputGeneratorScope(std::make_shared<BrakeOnChatHubOpenInputGenerator>());

    // The portals, the car zones and the HUD refer to this manager. It is declared before them, so
    // it is destroyed after them.
    const auto challenges =
        MakeOwned<ChallengeGameplayProcessManager>(proceed, &GameServerClient(), _carProvider, isLent);
    const auto portals =
        MakeOwned<RacePortalManager>(proceed, &GameServerClient(), _carProvider, challenges.get(), isLent);
    const auto lentCars =
        isLent ? nullptr : MakeOwned<AprilFoolsCarEnterZoneManager>(proceed, _district, _carProvider, challenges.get());
    // Whoever drives for a challenge is not called away.
    const auto isBusy = [challenges = Ref(challenges.get())] {
        return challenges && challenges->HasActiveChallengeAttempt();  // it is asked while the game quits, too
    };
    const auto maintenance =
        MaintenanceNavigationHandlerBuilder::Create(proceed, GameServerClient()).WithCarManager(Car()).Instantiate();
    const auto maintenanceWaits = maintenance->PauseConditionScope(isBusy);
    const auto links = CommonInboundLinkGameNavHandlerBuilder::Create(proceed, GameServerClient()).Build();
    // Links also wait while the lesson after the first race is due, or one could take the player
    // away before it is given. The session is checked before the game data is read.
    const auto linksWait = links->PauseConditionScope([isBusy, client = Ref(&GameServerClient())] {
        if (isBusy()) return true;
        const auto& lessons = GameDatabase::First<TutorialData>();
        return client && client->HasSession() &&
               TutorialUtilities::IsDue(client->GameData(), lessons.CruiseInstructions,
                                        lessons.MetagameTutorialExitRaceProcessPrefab);
    });
    const AppMinimizeReloadHandler absence(proceed);
    const WorldMapTravelRequestHandler travel(proceed);

    // Cancels the lessons and quick settings, which nobody awaits, when the leg ends. Being
    // declared after the challenges and portals, it does so before they are destroyed.
    const auto leg = CancelOnDisposeCts::Create(ct);
    const auto settings = GlobalBack::BackHandlerScope(
        [car = Ref(&Car()), ct = leg.Token()] { QuickSettingsScreen::ShowToDriver(car, ct).Forget(); });
    const auto hudEnds = DisposeAtEnd(ShowHud({proceed, challenges.get()}, ct));
    const Scoped camera(InstantiateAsset<GameplayCamera>("cameras/GameplayCamera"));
    camera->SetCarProvider(_carProvider);
    // Runs beside the drive: a lesson that leads to a race reports through Proceed like the other
    // handlers.
    GiveLessons({proceed, challenges.get()}, portals.get(), leg.Token()).Forget();
    co_return co_await WithScopes([proceed, ct](this auto, AsyncScopes& scopes) -> Task<QvrNavigationRequestRef> {
        // The cover lifts only now, with the controls, HUD and camera in place.
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        const auto sound = SoundController::Instance()->ActivateScope(SoundChannels::Sfx);
        const auto music = TrackPresenter::PresentScope(ct);
        co_return co_await Attach(proceed.Get(), ct);
    });
}
