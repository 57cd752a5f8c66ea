#include "model/ContractActivities.h"

#include "gamedata/GameDatabase.h"

static std::optional<Refusal> WhyNotDrive(const Contract& contract) {
    if (contract.FailureReason() == ContractFailureReason::Expired ||
        (contract.State() == ContractState::Active && contract.IsPastExpireTime()))
        return Refusal{Refusal::ContractExpired};
    if (contract.State() != ContractState::Active) return Refusal{Refusal::RequirementsNotMet};
    return {};
}

std::optional<Refusal> ContractActivities::WhyNotEnter(const ContractRace& race, const Wallet& wallet) {
    if (auto refusal = WhyNotDrive(*race.Contract)) return refusal;
    if (!wallet.CanAfford(race.EntryCost())) return Refusal{Refusal::InsufficientFunds};
    return {};
}

std::optional<Refusal> ContractActivities::WhyNotSkip(const ContractChallenge& challenge, const Wallet& wallet) {
    const auto& metagame = GameDatabase::First<MetagameData>();
    if (challenge.Contract->State() != ContractState::Active || challenge.Completed() ||
        challenge.Attempts() < metagame.ChallengeAttemptsToSkip)
        return Refusal{Refusal::RequirementsNotMet};
    if (!wallet.CanAfford(metagame.ChallengeSkipCost)) return Refusal{Refusal::InsufficientFunds};
    return {};
}
