// Buying at once all items that contracts and levels would still bring a car.
#pragma once
#include "model/Refusal.h"
#include "model/player/GameData.h"

class UnlockAllItems {
public:
    static std::optional<Refusal> WhyNot(const Car& car, const Wallet& wallet);
    static CurrencyBundle CostFor(const Car& car);
};
