#include "challenges/ChallengeGameplayProcess.h"

#include "gamedata/GameDatabase.h"

void ChallengeGameplayProcessBase::Setup(const Ref<ContractChallenge>& contractChallenge,
                                         std::shared_ptr<const ICarProvider> carProvider,
                                         const Ref<GameServerClient>& gameServerClient) {
    _contractChallenge = contractChallenge;
    _carProvider = std::move(carProvider);
    _gameServerClient = gameServerClient;
    const auto& icons = GameDatabase::First<MinimapIconTemplates>().ChallengeActivityIcon;
    _minimapIconEntry = std::make_shared<MinimapIconCollection::IconEntry>(
        icons.GetIcon(contractChallenge->Contract->Color),
        std::make_shared<StaticMinimapIconLocationProvider>(_challengeDefinition->WorldLocation, false, NoRotation),
        MinimapIconCollection::Visibility::Minimap);
}

void ChallengeGameplayProcessBase::CleanUp() {
    _attemptCts.Cancel();
    SetVisibility(false);
    SetMinimapIconVisible(false);
}

void ChallengeGameplayProcessBase::SetVisibility(bool visible) { Owner().SetActive(visible); }

void ChallengeGameplayProcessBase::SetMinimapIconVisible(bool visible) {
    if (!_minimapIconEntry) return;
    auto& icons = MinimapIconCollection::Instance();
    visible ? icons.Add(_minimapIconEntry) : icons.Remove(_minimapIconEntry);
}

Task<> ChallengeGameplayProcessBase::Perform(std::function<Task<>(CancelToken ct)> attempt) {
    if (std::exchange(_attemptActive, true)) co_return;
    _attemptCts = CancelOnDisposeCts::Create(DestroyToken());
    const auto running = attempt(_attemptCts.Token());
    co_await running.Ended();
    _attemptActive = false;
    if (running.HasFailed() && IsAlive()) OnAttemptEnded(nullptr, ChallengeAttemptEndAction::None);
    co_await running;
}
