// How one race or challenge moved its contract: measured around the report to the server, or predicted so that it can
// be shown at once.
#pragma once
#include "foundation/BeforeAfter.h"
#include "model/player/Contract.h"

struct ContractActivitySubmissionBreakdown {
    IntBeforeAfter RacesCompleted;
    int RaceCount = 0;
    IntBeforeAfter ChallengesCompleted;
    int ChallengeCount = 0;
    BeforeAfter<ContractState> State;
    BeforeAfter<ContractFailureReason> FailureReason;

    void SetBeforeState(const Contract& contract);
    void SetAfterState(const Contract& contract);
    bool AnyChange() const {
        return RacesCompleted.Changed() || ChallengesCompleted.Changed() || State.Changed() || FailureReason.Changed();
    }

    static ContractActivitySubmissionBreakdown Predict(const Contract& contract,
                                                       const Ref<ActivityDefinition>& activityDefinition, bool won);
};
