// Buying items and packs of items for a car at the black market: whatever it has for the car at its level. Each can be
// bought once.
#pragma once
#include "model/Refusal.h"
#include "model/player/GameData.h"

class BlackmarketPurchase {
public:
    static std::optional<Refusal> WhyNot(const EarnableDefinition& offer, const Car& car, const Wallet& wallet);
    static CurrencyBundle CostOf(const EarnableDefinition& offer, const CarDefinition& car);
    // Body parts, wheels, tyres and neons: no other item shows on the car, and none is sold there.
    static bool CanBeTried(const EarnableDefinition& item);
};
