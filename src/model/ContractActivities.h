// Driving for a contract: what is still to be driven, what a start of a race costs, when a challenge may be bought off,
// and what a result does to the contract.
#pragma once
#include "model/Refusal.h"
#include "model/player/Contract.h"
#include "model/player/Wallet.h"

class ContractActivities {
public:
    // All that is written for races and challenges alike goes through these two.
    template<class Activity>
    static const std::vector<Owned<Activity>>& Of(const Contract& contract) {
        if constexpr (std::is_same_v<Activity, ContractRace>)
            return contract.Races();
        else
            return contract.Challenges();
    }
    static Ref<ActivityDefinition> DefinitionOf(const auto& activity) {
        if constexpr (requires { activity.RaceDefinition; })
            return activity.RaceDefinition;
        else
            return activity.ChallengeDefinition;
    }

    static bool IsToDo(const ContractRace& race) { return IsToDo(*race.Contract, race.Completed()); }
    static bool IsToDo(const ContractChallenge& challenge) {
        return IsToDo(*challenge.Contract, challenge.Completed());
    }
    // Still to drive, and now. Where a contract goes in order, everything before it must be done: races first.
    static bool IsOpen(const ContractRace& race);
    static bool IsOpen(const ContractChallenge& challenge);
    static std::optional<Refusal> WhyNotEnter(const ContractRace& race, const Wallet& wallet);
    static std::optional<Refusal> WhyNotAttempt(const ContractChallenge& challenge);
    // After some attempts, for a price.
    static bool IsSkippable(const ContractChallenge& challenge);
    static std::optional<Refusal> WhyNotSkip(const ContractChallenge& challenge, const Wallet& wallet);
    // Of a contract with something left to drive: why a result is its last one.
    static ContractFailureReason FailureAfter(const Contract& contract, bool won);

private:
    static bool IsToDo(const Contract& contract, bool isCompleted) {
        return !isCompleted && contract.State() == ContractState::Active;
    }
};
