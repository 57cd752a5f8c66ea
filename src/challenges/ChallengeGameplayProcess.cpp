/*
 * Readies a placed challenge for one contract and runs its attempts one at a time, under a token
 * that CleanUp cancels.
 */
#include "challenges/ChallengeGameplayProcess.h"

#include "gamedata/GameDatabase.h"

void ChallengeGameplayProcessBase::Setup(const Ref<ContractChallenge>& contractChallenge,
                                         std::shared_ptr<const ICarProvider> carProvider,
                                         const Ref<GameServerClient>& gameServerClient) {
    _contractChallenge = contractChallenge;
    _carProvider = std::move(carProvider);
    _gameServerClient = gameServerClient;
    _minimapIcon.Setup(GameDatabase::First<MinimapIconTemplates>().ChallengeActivityIcon, *_challengeDefinition,
                       contractChallenge->Contract->Color);
}

void ChallengeGameplayProcessBase::CleanUp() {
    _attemptCts.Cancel();
    SetVisibility(false);
    SetMinimapIconVisible(false);
}

void ChallengeGameplayProcessBase::SetVisibility(bool visible) { Owner().SetActive(visible); }

Task<> ChallengeGameplayProcessBase::Perform(std::function<Task<>(CancelToken ct)> attempt) {
    // The exchange returns the old flag: the first call gets false and goes on, a second one
    // during the attempt gets true and leaves without raising an event.
    if (std::exchange(_attemptActive, true)) co_return;
    _attemptCts = CancelOnDisposeCts::Create(DestroyToken());
    const auto running = attempt(_attemptCts.Token());
    co_await running.Ended();
    _attemptActive = false;
    // Listeners get an end without a result when the attempt throws, unless this component died
    // meanwhile.
    if (running.HasFailed() && IsAlive()) OnAttemptEnded(nullptr, ChallengeAttemptEndAction::None);
    co_await running;
}
