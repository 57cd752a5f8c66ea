#pragma once
#include "model/player/GameData.h"

class CarPurchase {
public:
    // Whether the player owns the cars, and has driven them far enough, that the car's tier asks for. Some dealers and
    // some cars are free of that.
    static bool PurchaseRequirementsMet(const CarDefinition& carDefinition, const GameData& gameData);
};
