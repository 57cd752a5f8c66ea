// The challenges of one cruise. It binds those that the active car's contracts ask for, reports each attempt, shows
// what it brought, and lets the player try again or pay.
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "challenges/ChallengeGameplayProcess.h"
#include "challenges/ContractPlaces.h"

class ChallengeGameplayProcessManager final : public ContractPlaces<ContractChallenge, ChallengeGameplayProcessBase> {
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
    void SetUp(Binding& binding) override;
    void ShowPlaces() override;
    bool MayChangeHands() const override { return !IsAttemptShown() && !_hideChallengeManagers; }
    void WasReleased(ChallengeGameplayProcessBase& process) override;
    bool IsAttemptShown() const { return bool(_challengeDefinitionWithActiveAttempt); }
    void HandleAttemptStart(const Attempt& attempt, const Ref<ContractChallenge>& challenge);
    void HandleAttemptEnded(const Attempt& attempt, const Ref<ContractChallenge>& challenge,
                            ChallengeAttemptEndAction endAction);
    RuntimeDisposeCallback EndAttempt(const Attempt& attempt);

    ProceedTcs _proceedTcs;
    Ref<GameServerClient> _gameServerClient;
    std::shared_ptr<const ICarProvider> _carProvider;
    Ref<ChallengeDefinition> _challengeDefinitionWithActiveAttempt;
    RuntimeDisposeCallback _lockContractStateChangeHandle;
    bool _hideChallengeManagers = false;  // until an attempt is dealt with
};
