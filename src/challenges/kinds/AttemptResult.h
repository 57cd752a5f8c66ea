// After an attempt: tells the server, shows how the contract moved, and does what the player wants next.
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "challenges/ChallengeGameplayProcess.h"

struct AttemptResult {
    Ref<ContractChallenge> Challenge;
    bool Succeeded = false;
    ChallengeAttemptEndAction EndAction = ChallengeAttemptEndAction::None;
    PreApprovalResult SkipApproval;  // keeps the turn to buy until the server has answered
    Ref<GameServerClient> Client;
    std::shared_ptr<const ICarProvider> CarProvider;
    ProceedTcs Proceed;

    // Another try ends the cruise; the rest happens within it. The scopes are held until all is done.
    Task<> Submit(RuntimeDisposeCallback contractLock, RuntimeDisposeCallback hiddenChallenges) const;

private:
    static Task<> Submit(AttemptResult result, RuntimeDisposeCallback contractLock,
                         RuntimeDisposeCallback hiddenChallenges);
    ContractActivitySubmissionBreakdown Predict(bool succeeded) const;
    static Task<> Reveal(AttemptResult result, ContractActivitySubmissionBreakdown change);
    static Task<> Retry(AttemptResult result, Task<> report);
    static Task<> Skip(AttemptResult result, Task<> report);
    static Task<> Send(AttemptResult result);
    static Task<bool> IsAccepted(AttemptResult result, Task<bool> answer);
};
