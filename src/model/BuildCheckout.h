// Changing a car's build: what the customisation's checkout asks and the server decides.
//
// The price is that of the way from the build that the car has to the new one, so a change that has arrived already
// costs nothing more. Every item must be the car's own, and the livery one that a car can carry. What the build had
// before may stay, wherever it came from.
#pragma once
#include "model/CarBuildDelta.h"
#include "model/Refusal.h"
#include "model/player/GameData.h"

class BuildCheckout {
public:
    static std::optional<Refusal> WhyNot(const CarBuild& build, const GameData& gameData);
    static std::optional<Refusal> WhyNotCarry(const CarBuildDelta& livery);  // the new one; the old one may stay
};
