// Buying a car at a dealer.
//
// A car can be bought once, where a dealer sells it and its early access, if it has any, has begun. Its tier may ask
// for cars that the player has driven far enough. It costs less or more during its early access.
#pragma once
#include "model/Refusal.h"
#include "model/player/GameData.h"

class CarPurchase {
public:
    // Nothing where the player may buy the car; what stands in the way of it otherwise, the wallet last.
    static std::optional<Refusal> WhyNot(const CarDefinition& carDefinition, const GameData& gameData, DateTime now);

    static bool IsOnSale(const CarDefinition& carDefinition, DateTime now);
    // Whether the player owns the cars, and has driven them far enough, that the car's tier asks for. Some dealers and
    // some cars are free of that.
    static bool PurchaseRequirementsMet(const CarDefinition& carDefinition, const GameData& gameData);
};
