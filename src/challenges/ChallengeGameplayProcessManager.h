// The challenges of one cruise. It binds those that the active car's contracts ask for, reports each attempt, shows
// what it brought, and lets the player try again or pay.
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "challenges/ChallengeGameplayProcess.h"

class ChallengeGameplayProcessManager final : public Object {
public:
    // Disabled in a car that isn't the player's: it binds nothing.
    ChallengeGameplayProcessManager(ProceedTcs proceedTcs, const Ref<GameServerClient>& gameServerClient,
                                    std::shared_ptr<const ICarProvider> carProvider, bool disableAll);
    ~ChallengeGameplayProcessManager() override;

    Event<ChallengeGameplayProcessBase::Attempt> OnChallengeAttemptStarted, OnChallengeAttemptEnded;

    // Meanwhile portals, map and photo mode are closed.
    bool HasActiveChallengeAttempt() const;
    RuntimeDisposeCallback HideChallengeManagersScope();

private:
    struct State;
    std::shared_ptr<State> _state;
};
