/*
 * Takes a race from its finish to its result, which tells whether the player won, lost or
 * forfeited and wants to race again. RaceEndSequence runs the steps in order: report a cheating
 * ghost, show the finish, show the results, show the contract's progress, go to black. ShowResults
 * first waits for both runners where the race asks for it and judges them after that, as a forfeit
 * during the wait changes the outcome. Cancelling the token ends the sequence without a result.
 */
#include "contracts/ContractProgressScreenBuilder.h"
#include "contracts/RaceEntry.h"
#include "engine/core/Waits.h"
#include "foundation/CancelOnDisposeCts.h"
#include "hud/RaceScreens.h"
#include "model/RaceScore.h"
#include "races/RaceGameplayProcess.h"
#include "shell/HeaderBarShowRequestBuilder.h"
#include "shell/UiHelper.h"
#include "ui/BlackoutScreen.h"
#include "world/sound/SoundController.h"

namespace {

using Config = RaceGameplayProcessConfig;

void ReportCheatingGhost(const Config& config) {
    const auto& opponent = config.Opponent;
    // Tested first, as the account and the replay belong to an opponent that may not be there.
    if (!opponent.OpponentFound || !config.OpponentCar->IsCheater()) return;
    config.GameServerClient->ReportCheater(opponent.Account->Id, true, CheatReportContext::Race,
                                           opponent.RaceReplayId.ToString());
}

RaceResultsScreenBuilder ResultsOf(const Config& config, const Ref<RaceRunnerBase>& player,
                                   const Ref<RaceRunnerBase>& opponent, ScoreType scoreType) {
    const auto& client = *config.GameServerClient;
    auto results = RaceResultsScreenBuilder::Create(config.ContractRace, scoreType);
    results.AddParticipant({client.Account().Username(), client.Account().Flair(), true,
                            config.GameServerClient->GameData().ActiveCar()->Build(), player});
    // Without an opponent there is one participant, and the other's account and build must not be
    // followed.
    if (config.HasOpponent())
        results.AddParticipant({config.Opponent.Account->Username(), config.Opponent.Account->Flair(), false,
                                *config.Opponent.CarBuild, opponent});
    return results;
}

// Who is level with the ghost has won.
PlayerResult ResultOf(const RaceRunnerBase& player, const Ref<RaceRunnerBase>& opponent, ScoreType scoreType) {
    using enum RaceRunnerBase::States;
    // The player's own forfeit is tested first, so it counts even where the opponent gave up too
    // or there is none.
    if (player.State() == Forfeit) return PlayerResult::Forfeit;
    if (!opponent || opponent->State() == Forfeit) return PlayerResult::Won;
    // Asks whether the opponent is ahead, not the player: with 350 points each nobody is, and the
    // player has won.
    return RaceScore::IsAhead(scoreType, opponent->ScoringValue(), player.ScoringValue()) ? PlayerResult::Lost
                                                                                          : PlayerResult::Won;
}

// Ends the wait for an opponent who still drives, too.
Task<> WaitForBoth(Ref<RaceResultsScreen> screen, Ref<RaceRunnerBase> player, Ref<RaceRunnerBase> opponent,
                   CancelToken ct) {
    // On leaving, this cancels whichever wait is still open.
    const auto waits = CancelOnDisposeCts::Create(ct);
    const auto finished =
        WaitUntil([player, opponent] { return player->Finished() && opponent->Finished(); }, waits.Token());
    const auto forfeit = screen->ForfeitClick.Next(waits.Token());
    const auto first = co_await WhenAny(finished, forfeit);
    // Comes before the index is used, so that a cancelled wait is not taken for a click on
    // forfeit.
    ThrowIfCancelled(ct);
    if (first == 1) player->ForfeitRace();
}

// Whether the player races again. Who cannot stays and is asked anew.
Task<bool> AskForAnotherTry(Ref<RaceResultsScreen> screen, Ref<GameServerClient> client, Ref<ContractRace> race,
                            CancelToken ct) {
    const auto header = HeaderBarShowRequestBuilder::Create().WithStoreButton().ShowScope();
    const auto waits = CancelOnDisposeCts::Create(ct);
    const Completion<> retries;
    const DisposeCallback nobodyWaits([&] { retries.TryCancel(); });
    // Shared, because an attempt is started without being awaited and may outlast this function.
    const auto isAsking = std::make_shared<bool>(false);
    // The lambda takes itself by value, so the running coroutine owns a copy of the captures and
    // does not depend on the lambda object that started it.
    const auto ask = [=, ct = waits.Token()](this auto) -> Task<> {
        // Runs however the attempt ends, even by an exception; otherwise a refused player could
        // not try again.
        const Scope asksAgain([isAsking] { *isAsking = false; });
        const auto mayEnter = co_await UiHelper::AttemptOrReject(AskForRaceEntry(client, race, ct), retries);
        if (mayEnter && *mayEnter) retries.TrySet();
    };
    const auto clicks = screen->RetryClick.Subscribe([ask, isAsking] {
        // The exchange sets the flag and gives its old value, so clicks during an attempt are
        // ignored.
        if (!std::exchange(*isAsking, true)) ask().Forget();
    });
    const auto first = co_await WhenAny(screen->QuitClick.Next(waits.Token()), retries.Get());
    ThrowIfCancelled(ct);
    co_return first == 1;
}

RaceComplete CompleteOf(const RaceRunnerBase& player, bool hasWon, bool wantsToPlayAgain) {
    // Can be null; the result then carries NoReplay.
    const auto recording = player.GetRecording();
    return {hasWon, player.ScoringValue(), player.TimeTaken(),
            recording ? std::variant<NoReplay, ReplayValid>(ReplayValid{recording}) : NoReplay{}, wantsToPlayAgain};
}

Task<RaceResult> ShowResults(Config config, Ref<RaceRunnerBase> player, Ref<RaceRunnerBase> opponent,
                             ScoreType scoreType, RaceEndCondition endCondition, CancelToken ct) {
    auto results = ResultsOf(config, player, opponent, scoreType);
    const auto* waitsForAll = std::get_if<EndWhenAllPlayersFinish>(&endCondition);
    if (waitsForAll) results.WithRemainingTime(waitsForAll->RemainingTimeValueProvider());
    // ShowResults is no coroutine, so its endCondition may be gone while the lambda still runs.
    // The pointer into it is therefore used up above, and the lambda keeps just a bool.
    return WithScopes([=, waits = waitsForAll != nullptr](this auto, AsyncScopes& scopes) -> Task<RaceResult> {
        const Ref screen = &scopes.Add(results.Instantiate());
        // A player who gave up or raced alone does not wait for anybody.
        if (waits && opponent && player->State() != RaceRunnerBase::States::Forfeit)
            co_await WaitForBoth(screen, player, opponent, ct);
        const auto result = ResultOf(*player, opponent, scoreType);
        screen->ShowPlayerResultAndActions(result);
        if (result == PlayerResult::Won) {
            co_await screen->ContinueClick.Next(ct);
            co_return CompleteOf(*player, true, false);
        }
        const bool again = co_await AskForAnotherTry(screen, config.GameServerClient, config.ContractRace, ct);
        if (result == PlayerResult::Forfeit) co_return RaceForfeit{again};
        co_return CompleteOf(*player, false, again);
    });
}

// Before the server knows of the result: it is told when the race has ended.
Task<> ShowContractProgress(Config config, bool hasWon, CancelToken ct) {
    const auto& race = *config.ContractRace;
    const auto progress = ContractActivitySubmissionBreakdown::Predict(*race.Contract, race.RaceDefinition, hasWon);
    // Where the race changes nothing on the contract, no screen is shown.
    if (!progress.AnyChange()) co_return;
    co_await ContractProgressScreenBuilder::Create(config.GameServerClient->GameData(), race.Contract, progress)
        .ShowForRace(ct);
}

}  // namespace

Task<RaceResult> RaceGameplayProcessBase::RaceEndSequence(Ref<RaceRunnerBase> playerRunner,
                                                          Ref<RaceRunnerBase> opponentRunner, ScoreType scoreType,
                                                          RaceEndCondition endCondition, CancelToken ct) {
    ReportCheatingGhost(Config);
    // The muffled sound and the backdrop last until this function ends, so they span all the
    // screens below.
    const auto muffled = SoundController::Instance()->MuffleScope();
    const auto backdrop = DisposeAtEnd(RaceResultsBackdropScreen::Instantiate());
    co_await Attach(RaceFinishedScreen::Show(playerRunner->State() == RaceRunnerBase::States::Forfeit), ct);
    const auto result = co_await ShowResults(Config, playerRunner, opponentRunner, scoreType, endCondition, ct);
    // Null after a forfeit, which thus counts as not won for the contract.
    const auto* complete = std::get_if<RaceComplete>(&result);
    co_await ShowContractProgress(Config, complete && complete->DidPlayerWin, ct);
    // Goes to black before the return, as that takes down the backdrop and would bare what is
    // behind it.
    const auto cover = co_await BlackoutScreen::Instance()->ShowScopeAsync(true, false);
    // Lifting the blackout is not awaited, so it does not hold up the result.
    cover.DisposeAsync().Forget();
    // The blackout is shown without the token, so a cancel during it is noticed here.
    ThrowIfCancelled(ct);
    co_return result;
}
