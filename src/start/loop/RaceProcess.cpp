/*
 * Takes a contract race from paying for the entry to the request for the next place. Execute buys
 * the entry, looks for an opponent, spawns the race process and the ghost, and gathers them in a
 * Race, which is copied into each later stage: Introduce, FaceOff and at last RunRace, which
 * drives and reports. The order matters: the race process supplies the start pose for those
 * stages, and both car providers must be set before the first of them, since they are dereferenced
 * without a check. What Execute spawns belongs to its local scopes and goes when it ends.
 */
#include "start/loop/RaceProcess.h"

#include "app/TempCarProvider.h"
#include "cameras/Cutscenes.h"
#include "cars/spawning/CarFactory.h"
#include "cars/visuals/WheelVisualiser.h"
#include "engine/core/Waits.h"
#include "flows/Answers.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/D.h"
#include "foundation/ScopedSceneObjects.h"
#include "hud/RaceScreens.h"
#include "map/PlayerNameOverlaySystem.h"
#include "model/CarSettling.h"
#include "races/RaceGameplayProcess.h"
#include "shell/UiHelper.h"
#include "start/loop/CruisePhotoModeProcess.h"
#include "start/loop/RaceFaceOffProcess.h"
#include "store/TrackPresenter.h"
#include "ui/BlackoutScreen.h"
#include "ui/CommonTemplates.h"
#include "ui/LoadingIndicator.h"
#include "world/cameras/DrivingCamera.h"
#include "world/props/DestructibleBase.h"
#include "world/sound/MusicPlayer.h"
#include "world/sound/SoundController.h"

namespace {

using CarProvider = std::shared_ptr<const ICarProvider>;

// The screen is black meanwhile, and the server may take long.
template<class T>
Task<T> TellingToWait(Task<T> call) {
    return WhileLoading(std::move(call), {}, LoadingIndicatorFeature::None);
}

// What stays the same from the introduction to the result.
struct Race {
    Ref<ContractRace> contractRace;
    Ref<GameServerClient> client;
    RaceOpponent opponent;
    Ref<RaceGameplayProcessBase> process;
    PosAndRot start;
    CarProvider player, ghost;  // the ghost's has no car where nobody was found
};

// Null means that nobody was found; Execute then gives the race an EmptyCarProvider.
Task<Ref<CarManager>> SpawnGhost(RaceOpponent opponent, CancelToken ct) {
    if (!opponent.OpponentFound) co_return nullptr;
    const auto driver =
        CarDriver::Create(opponent.Account->Id, opponent.Account->Username(), opponent.Account->Flair(), false);
    // The origin is only a first place: the face-off and PutOnStartLine move the car to where it
    // belongs.
    const auto car = co_await CarFactory::SpawnWithDriver(driver, *opponent.CarBuild, true, Vec3(0), NoRotation, ct);
    D::Log("Opponent spawned in");
    constexpr float smoke = 0.3f;  // so that the player sees the road
    for (auto* wheel : car->Owner().GetAllInChildren<WheelVisualiser>(true)) wheel->SetWheelSmokeMultiplier(smoke);
    co_return car;
}

Task<> Introduce(Race race, CancelToken ct) {
    MusicPlayer::Instance()->NextSong();
    D::Log("Performing intro cutscene");
    const auto noNames = PlayerNameOverlaySystem::Instance().SetVisibleFlagsScope(PlayerNameOverlayType::None);
    const Scoped cutscene(Instantiate(CommonTemplates::Cameras().RaceIntroCutscene.Get()));
    cutscene->Owner().SetPose(race.start);
    // The cutscene is prepared before the cover is lifted, so the player does not see it being set
    // up.
    co_await cutscene->PrePlaySetup(race.player, race.ghost, ct);
    auto& screen = RaceIntroScreen::Instantiate(race.contractRace->RaceDefinition, race.contractRace->Contract->Color);
    const auto screenEnds = DisposeAtEnd(screen);
    co_await WithScopes(
        [cutscene = Ref(cutscene.Get()), screen = Ref(&screen), ct](this auto, AsyncScopes& scopes) -> Task<> {
            scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
            const auto music = TrackPresenter::PresentScope(ct);
            const auto sound = SoundController::Instance()->ActivateScope(SoundChannels::Sfx);
            const auto operation = cutscene->Play(ct);
            // Both waits below use this token, so the one that has not ended is cancelled with the
            // block instead of running on.
            const auto waits = CancelOnDisposeCts::Create(ct);
            constexpr float cutToTheCars = 1;  // seconds before the end, so that the cover hides it
            // A cutscene of 10 seconds counts as seen shortly after its ninth; the last second
            // plays on while the cover comes back.
            const auto isSeen = WaitUntil([=] { return operation.RemainingTime() < cutToTheCars; }, waits.Token());
            co_await WhenAny(isSeen, screen->OnSkip().Next(waits.Token()));
            // Cancelled waits can end WhenAny too. Without this check a cancelled introduction
            // would pass for one that was seen or skipped.
            ThrowIfCancelled(ct);
        });
    // Stopped only after the scopes above have ended, so that the cover is back before the picture
    // stops.
    cutscene->Stop();
}

Task<RaceFaceOffResult> FaceOff(Race race, CancelToken ct) {
    const Scoped faceOff(Instantiate(CommonTemplates::Processes().RaceFaceOffProcess.Get()));
    faceOff->Owner().SetPose(race.start);
    const auto step = race.contractRace->RaceDefinition->RaceType->InstructionsTutorialStep;
    // Asked before the next line completes the step; afterwards the first race of this type could
    // no longer be told from later ones, and the instructions would not open by themselves.
    const bool isFirst = race.client->GameData().Tutorial().NeedsToCompleteStep(step);
    race.client->CompleteTutorialStep(step).Forget();
    co_return co_await faceOff->Execute(race.opponent, race.client, race.contractRace, race.player, race.ghost, isFirst,
                                        ct);
}

// The player takes the side that the opponent leaves free: an opponent on the right puts the
// player on the left, one on the left puts the player on the right. With no opponent the player
// stands on the right, whatever StartLinePosition says.
StartLinePosition SideOfPlayer(const RaceOpponent& opponent) {
    return opponent.OpponentFound && opponent.StartLinePosition == StartLinePosition::Right ? StartLinePosition::Left
                                                                                            : StartLinePosition::Right;
}

void PutOnStartLine(const ICarProvider& provider, const PosAndRot& start, StartLinePosition side) {
    if (!provider.HasActiveCar()) return;
    constexpr float aside = 1.5f;  // metres
    // The offset is turned with the start, so left and right are those of a driver facing down the
    // road. Two cars end up 3 m apart, 1.5 m to each side of the start.
    const Vec3 way = start.Rotation * Right * (side == StartLinePosition::Left ? -aside : aside);
    provider.ActiveCar().ResetToLocation(start.Position + way, start.Rotation);
}

Scope Brake(const ICarProvider& provider) {
    return provider.HasActiveCar() ? provider.ActiveCar().HoldBrake() : Scope();
}

Task<RaceResult> Drive(Race race, CancelToken ct) {
    auto config = RaceGameplayProcessConfig::Create(race.client, race.contractRace, &race.player->ActiveCar());
    // The ghost's ActiveCar may be asked for only behind this check, because its provider is empty
    // where nobody was found.
    if (race.opponent.OpponentFound) config = std::move(config).WithOpponent(race.opponent, &race.ghost->ActiveCar());
    const auto result = co_await race.process->Run(std::move(config), ct);
    // Null unless the race was driven to its end. A replay is submitted only for a completed race,
    // and only if it is valid.
    const auto* complete = std::get_if<RaceComplete>(&result);
    // It goes on while the player does.
    if (const auto* valid = complete ? std::get_if<ReplayValid>(&complete->ReplayResult) : nullptr)
        race.client
            ->SubmitContractRaceReplay(race.contractRace, valid->Replay, SideOfPlayer(race.opponent),
                                       complete->PlayerScoringValue, float(TotalSeconds(complete->PlayerFinishTime)))
            .Forget();
    D::Log("Race Gameplay Completed: {}", race.contractRace->RaceDefinition->GetId());
    // The check follows the submission, so a race finished just as the loop is cancelled still has
    // its replay sent off.
    ThrowIfCancelled(ct);
    co_return result;
}

// Tells the server, and says where the player goes. Whoever has won does not race again.
Task<QvrNavigationRequestRef> Report(Race race, RaceResult result, CancelToken ct) {
    const auto* complete = std::get_if<RaceComplete>(&result);
    const bool hasWon = complete && complete->DidPlayerWin;
    // Each kind of result carries WantsToPlayAgain, so the visitor need not tell them apart.
    const bool again = !hasWon && std::visit([](const auto& any) { return any.WantsToPlayAgain; }, result);
    race.player->ActiveCar().ResetInPlaceImmediate();
    // Stays empty where the race was not completed; the server is then told that the player has
    // given up.
    const auto reached = complete ? std::optional(complete->PlayerScoringValue) : std::nullopt;
    const auto report = [](this auto, Race race, bool hasWon, bool hasGivenUp, auto reached) -> Task<> {
        co_await race.client->ReportContractRaceResult(race.contractRace, hasWon, hasGivenUp, reached);
    };
    const bool isReported = co_await UiHelper::Report(report(race, hasWon, !complete, reached), ct);
    // A rerun needs the player's wish, a report that went through and a contract that is still
    // active. The state is read after the report, so it is the one the result has left behind. If
    // a loser wants another try but the report fails, the way leads on to the checks below.
    if (again && isReported && race.contractRace->Contract->State() == ContractState::Active)
        co_return RaceNavReq::ForContractRace(race.contractRace);
    if (race.client->IsMaintenanceScheduledOrActive()) co_return std::make_shared<const TerminateNavReq>();
    co_return CruiseNavReq::InActiveDistrict();
}

Task<QvrNavigationRequestRef> RunRace(Race race, CancelToken ct) {
    return WithScopes([race, ct](this auto, AsyncScopes& scopes) -> Task<QvrNavigationRequestRef> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        const Scoped camera(Instantiate(CommonTemplates::Cameras().GameplayCamera.Get()));
        camera->SetCarProvider(race.player);
        const auto music = TrackPresenter::PresentScope(ct);
        const auto sound = SoundController::Instance()->ActivateScope(SoundChannels::Sfx);
        const auto result = co_await Drive(race, ct);
        // Taken in the outer coroutine, so both cars stay braked while the inner one covers the
        // screen and reports.
        const auto playerStands = Brake(*race.player), ghostStands = Brake(*race.ghost);
        co_return co_await WithScopes([=](this auto, AsyncScopes& scopes) -> Task<QvrNavigationRequestRef> {
            scopes.Add(co_await BlackoutScreen::Instance()->ShowScopeAsync());
            // The race's own scope for these sounds is still open, so they have to be turned off
            // separately while the report runs under the cover.
            const auto silence = SoundController::Instance()->DeactivateScope(SoundChannels::Sfx);
            co_return co_await Report(race, result, ct);
        });
    });
}

}  // namespace

Task<QvrNavigationRequestRef> RaceProcess::Execute(Ref<ContractRace> contractRace,
                                                   Ref<GameServerClient> gameServerClient,
                                                   std::shared_ptr<const ICarProvider> playerCarProvider,
                                                   CancelToken ct) {
    const ExecutionTimer timer("RaceProcess: Execute");
    const auto lock = gameServerClient->LockContractStateChange(contractRace->Contract);
    DestructibleUtility::ResetAll();
    // Without an entry the player is sent back to the city before anything is spawned.
    if (!co_await UiHelper::Attempt(TellingToWait(gameServerClient->PurchaseEntryCode(contractRace, ct))))
        co_return CruiseNavReq::InActiveDistrict();
    D::Log("Purchased race entry code");
    // The lambda below captures by copy, so it hands its answer out through a shared pointer. Each
    // new attempt writes to the same place.
    const auto opponent = std::make_shared<RaceOpponent>(RaceOpponent::NotFound());
    const bool isKnown = co_await UiHelper::Insist(
        [=](this auto) -> Task<> {
            *opponent = co_await TellingToWait(gameServerClient->FindOpponent(contractRace, ct));
        },
        ct);
    // This is not the case in which nobody was found: that is a valid answer, and the player then
    // races alone. Here the search itself brought no answer.
    if (!isKnown) co_return CruiseNavReq::InActiveDistrict();
    // The entry is used only after the search, so a player who leaves because it failed has not
    // used it.
    gameServerClient->UseEntry(*contractRace);
    Race race{contractRace, gameServerClient, *opponent};
    D::Log("Opponent data loaded and entry token purchased");

    D::Log("Spawning in Race");
    race.process = co_await RaceGameplayProcessFactory::Spawn(contractRace->RaceDefinition, ct);
    const auto processEnds = RaceGameplayProcessFactory::DespawnOnDispose(*race.process);
    race.start = race.process->GetSpawnPoint();
    D::Log("Spawning in opponent if needed...");
    const auto ghost = co_await SpawnGhost(race.opponent, ct);
    // Declared after processEnds and therefore destroyed before it: the ghost goes first, then the
    // race process.
    const auto ghostEnds = CarFactory::DespawnOnDispose(ghost);
    race.player = std::move(playerCarProvider);
    if (ghost)
        race.ghost = std::make_shared<TempCarProvider>(*ghost);
    else
        race.ghost = std::make_shared<EmptyCarProvider>();

    co_await Introduce(race, ct);
    D::Log("Performing Face off");
    // Each round builds a new face-off, which parks the cars again after photo mode.
    while (co_await FaceOff(race, ct) == RaceFaceOffResult::PhotoMode) {
        const auto next = co_await CruisePhotoModeProcess::Run(&race.player->ActiveCar(), gameServerClient, ct);
        // Whoever merely leaves photo mode is back at the face-off.
        const auto cruise = RequestAs<CruiseNavReq>(next);
        // A cruise request for the active district means that the player stays, so the loop goes
        // round. A request for another district, or of another kind, is passed on, and the race is
        // not driven.
        if (!cruise || !std::holds_alternative<ActiveDistrict>(cruise->TargetDistrict)) co_return next;
    }
    D::Log("Proceeding to play race");
    // The face-off left the cars at its own places, so they are put on the line now, on opposite
    // sides. The call for the ghost does nothing where it has no car.
    PutOnStartLine(*race.player, race.start, SideOfPlayer(race.opponent));
    PutOnStartLine(*race.ghost, race.start, race.opponent.StartLinePosition);
    // Both cars have just been moved and must come to rest before the race process takes them
    // over.
    co_await CarSettling::WaitForCarsToSettle(false, ct);
    co_return co_await RunRace(race, ct);
}
