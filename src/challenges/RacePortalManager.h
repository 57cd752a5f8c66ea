// The races of one cruise that the active car's contracts ask for: where each begins stands a portal. Near it the
// player can pay and start, which ends the cruise with the race.
#pragma once
#include "challenges/ChallengeGameplayProcessManager.h"

class RacePortal;

class RacePortalManager final : public Object {
public:
    RacePortalManager(ProceedTcs proceedTcs, const Ref<GameServerClient>& gameServerClient,
                      std::shared_ptr<const ICarProvider> carProvider,
                      const Ref<ChallengeGameplayProcessManager>& challengeGameplayProcessManager, bool disableAll);
    ~RacePortalManager() override;

    std::vector<Ref<RacePortal>> ActivePortals() const;  // those that are bound

private:
    struct Binding {
        Ref<ContractRace> Race;
        Ref<RacePortal> Portal;
    };
    struct FollowedContract {
        Ref<::Contract> Contract;
        Subscription Change;
    };

    void ContractAdded(const Ref<Contract>& contract);
    void ContractRemoved(const Ref<Contract>& contract);
    void Refresh();
    void Bind(const Ref<ContractRace>& race);
    void Release(const std::function<bool(const ContractRace&)>& isMeant);
    void Play(const Ref<ContractRace>& contractRace);

    ProceedTcs _proceedTcs;
    Ref<GameServerClient> _gameServerClient;
    std::shared_ptr<const ICarProvider> _carProvider;
    Ref<ChallengeGameplayProcessManager> _challengeGameplayProcessManager;
    std::vector<Ref<RacePortal>> _portals;
    std::vector<Binding> _activePortals;
    std::vector<FollowedContract> _activeContracts;
    CancelOnDisposeCts _cts = CancelOnDisposeCts::Create();
    bool _disableAll;
    Subscription _contractAdded, _contractRemoved, _attemptStarted, _attemptEnded;
};
