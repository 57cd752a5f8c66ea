/*
 * Answers what may be driven, entered or skipped under a contract, and whether a result ends it.
 * The answers are built from two questions: whether the contract is active, and whether an
 * activity has its turn in a sequential contract. Nothing is charged or recorded here; callers act
 * on the refusal or reason they get.
 */
#include "model/ContractActivities.h"

#include "gamedata/GameDatabase.h"

static std::optional<Refusal> WhyNotDrive(const Contract& contract) {
    // A contract can be past its time while its state is still Active, so the clock is asked as
    // well. Both cases give the same refusal.
    if (contract.FailureReason() == ContractFailureReason::Expired ||
        (contract.State() == ContractState::Active && contract.IsPastExpireTime()))
        return Refusal{Refusal::ContractExpired};
    if (contract.State() != ContractState::Active) return Refusal{Refusal::RequirementsNotMet};
    return {};
}

// Checks the activities in front of the given one, by address. A null pointer matches none of
// them, so the whole list must be completed.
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
    // With two races and three challenges, the second challenge needs both races and the first
    // challenge completed.
    return !contract.Features.Sequential ||
           (AreDoneUpTo(contract.Races(), nullptr) && AreDoneUpTo(contract.Challenges(), &challenge));
}

bool ContractActivities::IsOpen(const ContractRace& race) { return IsToDo(race) && HasItsTurn(race); }
bool ContractActivities::IsOpen(const ContractChallenge& challenge) {
    return IsToDo(challenge) && HasItsTurn(challenge);
}

// A completed race is not refused here; IsOpen is the check that leaves it out.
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

bool ContractActivities::IsSkippable(const ContractChallenge& challenge) {
    // The bound is inclusive: at 3, the third attempt already makes an open challenge skippable.
    return IsOpen(challenge) && challenge.Attempts() >= GameDatabase::First<MetagameData>().ChallengeAttemptsToSkip;
}

std::optional<Refusal> ContractActivities::WhyNotSkip(const ContractChallenge& challenge, const Wallet& wallet) {
    if (!IsSkippable(challenge)) return Refusal{Refusal::RequirementsNotMet};
    if (!wallet.CanAfford(GameDatabase::First<MetagameData>().ChallengeSkipCost))
        return Refusal{Refusal::InsufficientFunds};
    return {};
}

ContractFailureReason ContractActivities::FailureAfter(const Contract& contract, bool won) {
    // Time comes first: even a win returns Expired once the contract is past it, and a loss then
    // does not count as SuddenDeath.
    if (contract.IsPastExpireTime()) return ContractFailureReason::Expired;
    return !won && contract.Features.SuddenDeath ? ContractFailureReason::SuddenDeath : ContractFailureReason::None;
}
