// Driving for a contract: what a start of a race costs, and when a challenge may be bought off.
#pragma once
#include "model/Refusal.h"
#include "model/player/Contract.h"
#include "model/player/Wallet.h"

class ContractActivities {
public:
    // Still to drive. Where a contract goes in order, everything before it must be done: races first.
    static bool IsOpen(const ContractRace& race);
    static bool IsOpen(const ContractChallenge& challenge);
    static std::optional<Refusal> WhyNotEnter(const ContractRace& race, const Wallet& wallet);
    static std::optional<Refusal> WhyNotAttempt(const ContractChallenge& challenge);
    // After some attempts, for a price.
    static std::optional<Refusal> WhyNotSkip(const ContractChallenge& challenge, const Wallet& wallet);
};
