#include "model/ContractActivities.h"

#include "gamedata/GameDatabase.h"

static std::optional<Refusal> WhyNotDrive(const Contract& contract) {
    if (contract.FailureReason() == ContractFailureReason::Expired ||
        (contract.State() == ContractState::Active && contract.IsPastExpireTime()))
        return Refusal{Refusal::ContractExpired};
    if (contract.State() != ContractState::Active) return Refusal{Refusal::RequirementsNotMet};
    return {};
}

static bool AreDoneUpTo(const auto& activities, const void* activity) {
    for (const auto& other : activities) {
        if (other.get() == activity) break;
        if (!other->Completed()) return false;
    }
    return true;
}

static bool HasItsTurn(const ContractRace& race) {
    return !race.Contract->Features.Sequential || AreDoneUpTo(race.Contract->Races(), &race);
}
static bool HasItsTurn(const ContractChallenge& challenge) {
    const auto& contract = *challenge.Contract;
    return !contract.Features.Sequential ||
           (AreDoneUpTo(contract.Races(), nullptr) && AreDoneUpTo(contract.Challenges(), &challenge));
}

bool ContractActivities::IsOpen(const ContractRace& race) {
    return !race.Completed() && race.Contract->State() == ContractState::Active && HasItsTurn(race);
}
bool ContractActivities::IsOpen(const ContractChallenge& challenge) {
    return !challenge.Completed() && challenge.Contract->State() == ContractState::Active && HasItsTurn(challenge);
}

std::optional<Refusal> ContractActivities::WhyNotEnter(const ContractRace& race, const Wallet& wallet) {
    if (auto refusal = WhyNotDrive(*race.Contract)) return refusal;
    if (!HasItsTurn(race)) return Refusal{Refusal::RequirementsNotMet};
    if (!wallet.CanAfford(race.EntryCost())) return Refusal{Refusal::InsufficientFunds};
    return {};
}

std::optional<Refusal> ContractActivities::WhyNotAttempt(const ContractChallenge& challenge) {
    if (!HasItsTurn(challenge)) return Refusal{Refusal::RequirementsNotMet};
    return {};
}

std::optional<Refusal> ContractActivities::WhyNotSkip(const ContractChallenge& challenge, const Wallet& wallet) {
    if (auto refusal = WhyNotAttempt(challenge)) return refusal;
    const auto& metagame = GameDatabase::First<MetagameData>();
    if (challenge.Contract->State() != ContractState::Active || challenge.Completed() ||
        challenge.Attempts() < metagame.ChallengeAttemptsToSkip)
        return Refusal{Refusal::RequirementsNotMet};
    if (!wallet.CanAfford(metagame.ChallengeSkipCost)) return Refusal{Refusal::InsufficientFunds};
    return {};
}
