// The races of one cruise that the active car's contracts ask for: where each begins stands a portal. Near it the
// player can pay and start, which ends the cruise with the race.
#pragma once
#include "challenges/ChallengeGameplayProcessManager.h"

class RacePortal;

class RacePortalManager final : public ContractPlaces<ContractRace, RacePortal> {
public:
    RacePortalManager(ProceedTcs proceedTcs, const Ref<GameServerClient>& gameServerClient,
                      std::shared_ptr<const ICarProvider> carProvider,
                      const Ref<ChallengeGameplayProcessManager>& challengeGameplayProcessManager, bool disableAll);
    ~RacePortalManager() override;

    std::vector<Ref<RacePortal>> ActivePortals() const;  // those that are bound

private:
    void SetUp(Binding& binding) override;
    void ShowPlaces() override;
    void Play(const Ref<ContractRace>& contractRace);

    ProceedTcs _proceedTcs;
    Ref<GameServerClient> _gameServerClient;
    std::shared_ptr<const ICarProvider> _carProvider;
    Ref<ChallengeGameplayProcessManager> _challengeGameplayProcessManager;
    CancelOnDisposeCts _cts = CancelOnDisposeCts::Create();
    Subscription _attemptStarted, _attemptEnded;
};
