// The challenges of one cruise. It binds those that the active car's contracts ask for, reports each attempt, shows
// what it brought, and lets the player try again or pay.
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "challenges/ChallengeGameplayProcess.h"

class ChallengeGameplayProcessManager final : public Object {
public:
    using Attempt = ChallengeGameplayProcessBase::Attempt;

    // Disabled in a car that isn't the player's: it binds nothing.
    ChallengeGameplayProcessManager(ProceedTcs proceedTcs, const Ref<GameServerClient>& gameServerClient,
                                    std::shared_ptr<const ICarProvider> carProvider, bool disableAll);
    ~ChallengeGameplayProcessManager() override;

    // A cancelled attempt ends as none.
    Event<Attempt> OnChallengeAttemptStarted, OnChallengeAttemptEnded;

    // From the press on play to the end. Meanwhile portals, map and photo mode are closed.
    bool HasActiveChallengeAttempt() const;
    RuntimeDisposeCallback HideChallengeManagersScope();

private:
    struct Binding {
        Ref<ContractChallenge> Challenge;
        Ref<ChallengeGameplayProcessBase> Process;
        Subscription Started, Ended;
    };
    struct FollowedContract {
        Ref<::Contract> Contract;
        Subscription Change;
    };

    void ActiveContractAdded(const Ref<Contract>& contract);
    void ActiveContractRemoved(const Ref<Contract>& contract);
    void SetupContractChallenge(const Ref<ContractChallenge>& contractChallenge);
    void CleanUpContractChallenge(Binding binding);
    void HandOver();
    bool IsAttemptShown() const { return bool(_challengeDefinitionWithActiveAttempt); }
    void RefreshVisibilities();
    void HandleAttemptStart(const Attempt& attempt, const Ref<ContractChallenge>& challenge);
    void HandleAttemptEnded(const Attempt& attempt, const Ref<ContractChallenge>& challenge,
                            ChallengeAttemptEndAction endAction);
    RuntimeDisposeCallback EndAttempt(const Attempt& attempt);

    ProceedTcs _proceedTcs;
    Ref<GameServerClient> _gameServerClient;
    std::shared_ptr<const ICarProvider> _carProvider;
    std::vector<Ref<ChallengeGameplayProcessBase>> _challengeProcesses;
    std::vector<Binding> _activeChallengeProcesses;
    Ref<ChallengeDefinition> _challengeDefinitionWithActiveAttempt;
    RuntimeDisposeCallback _lockContractStateChangeHandle;
    bool _hideChallengeManagers = false;
    bool _disableAll;
    Subscription _contractAdded, _contractRemoved;
    std::vector<FollowedContract> _activeContracts;
};
