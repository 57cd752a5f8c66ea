#include "backend/ContractActivitySubmissionBreakdown.h"

#include <algorithm>

using Breakdown = ContractActivitySubmissionBreakdown;

static int CountCompleted(const auto& activities) {
    return int(std::ranges::count_if(activities, [](const auto& activity) { return activity->Completed(); }));
}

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
    breakdown.SetAfterState(contract);
    breakdown.FailureReason = {};
    const auto countNew = [&](const auto& activities, auto definition) {
        return int(std::ranges::count_if(activities, [&](const auto& activity) {
            return won && !activity->Completed() && (*activity).*definition == activityDefinition;
        }));
    };
    breakdown.RacesCompleted.After += countNew(contract.Races(), &ContractRace::RaceDefinition);
    breakdown.ChallengesCompleted.After += countNew(contract.Challenges(), &ContractChallenge::ChallengeDefinition);

    if (contract.State() != ContractState::Active) return breakdown;
    const auto fail = [&](ContractFailureReason reason) {
        breakdown.State.After = ContractState::Failed;
        breakdown.FailureReason.After = reason;
    };
    const bool isDone = breakdown.RacesCompleted.After == breakdown.RaceCount &&
                        breakdown.ChallengesCompleted.After == breakdown.ChallengeCount;
    if (isDone)
        breakdown.State.After = ContractState::ReadyToCollect;
    else if (contract.IsPastExpireTime())
        fail(ContractFailureReason::Expired);
    else if (!won && contract.Features.SuddenDeath)
        fail(ContractFailureReason::SuddenDeath);
    return breakdown;
}
