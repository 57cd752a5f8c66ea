/*
 * Compares a contract before and after an activity by counting its completed races and challenges.
 * Around a real report, SetBeforeState and SetAfterState each read the contract; Predict reads it
 * once and works out the second half without changing it.
 */
#include "backend/ContractActivitySubmissionBreakdown.h"

#include <algorithm>

#include "model/ContractActivities.h"

using Breakdown = ContractActivitySubmissionBreakdown;

static int CountCompleted(const auto& activities) {
    return int(std::ranges::count_if(activities, [](const auto& activity) { return activity->Completed(); }));
}

// Also takes the totals, which SetAfterState leaves alone, so this has to run as well.
void Breakdown::SetBeforeState(const Contract& contract) {
    RaceCount = int(contract.Races().size());
    ChallengeCount = int(contract.Challenges().size());
    RacesCompleted.Before = CountCompleted(contract.Races());
    ChallengesCompleted.Before = CountCompleted(contract.Challenges());
    State.Before = contract.State();
    FailureReason.Before = contract.FailureReason();
}

void Breakdown::SetAfterState(const Contract& contract) {
    RacesCompleted.After = CountCompleted(contract.Races());
    ChallengesCompleted.After = CountCompleted(contract.Challenges());
    State.After = contract.State();
    FailureReason.After = contract.FailureReason();
}

Breakdown Breakdown::Predict(const Contract& contract, const Ref<ActivityDefinition>& activityDefinition, bool won) {
    Breakdown breakdown;
    breakdown.SetBeforeState(contract);
    // Both halves start out equal, so what is added below is all that counts as a change.
    breakdown.SetAfterState(contract);
    breakdown.FailureReason = {};
    const auto countNew = [&](const auto& activities) {
        return int(std::ranges::count_if(activities, [&](const auto& activity) {
            // A loss completes nothing, and an activity already completed is not counted twice.
            // With 1 of 3 races completed, winning another gives 2.
            return won && !activity->Completed() && ContractActivities::DefinitionOf(*activity) == activityDefinition;
        }));
    };
    breakdown.RacesCompleted.After += countNew(contract.Races());
    breakdown.ChallengesCompleted.After += countNew(contract.Challenges());

    // In other states the counts may still move, but the state stays.
    if (contract.State() != ContractState::Active) return breakdown;
    // Completion is checked first, so a contract whose last activity was just won cannot fail.
    if (breakdown.RacesCompleted.After == breakdown.RaceCount &&
        breakdown.ChallengesCompleted.After == breakdown.ChallengeCount) {
        breakdown.State.After = ContractState::ReadyToCollect;
    } else if (const auto reason = ContractActivities::FailureAfter(contract, won);
               reason != ContractFailureReason::None) {
        breakdown.State.After = ContractState::Failed;
        breakdown.FailureReason.After = reason;
    }
    return breakdown;
}
