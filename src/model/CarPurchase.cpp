/*
 * Decides whether a player may buy a car and, if not, which one refusal to report. The checks run
 * in a fixed order and the first that fails wins, so a player who owns the car and is also short
 * of money hears of the ownership. Nothing is changed here: dealers come from the game database,
 * cars and wallet from the player's data.
 */
#include "model/CarPurchase.h"

#include "foundation/ListUtility.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/CarDealerDefinition.h"

namespace {
bool Holds(const auto& list, const auto* definition) { return ListUtility::IndexOf(list, definition) >= 0; }

const CarDealerDefinition* DealerOf(const CarDefinition& car) {
    // Where several dealers list the car, the first one found stands for it, also when dealers are
    // freed from the requirements.
    for (const auto& dealer : GameDatabase::GetAllElementsNonAlloc<CarDealerDefinition>())
        if (Holds(dealer->SoldCars, &car)) return dealer.Get();
    return nullptr;
}
}  // namespace

std::optional<Refusal> CarPurchase::WhyNot(const CarDefinition& carDefinition, const GameData& gameData, DateTime now) {
    const auto isTheCar = [&](const auto& car) { return car->CarDefinition == &carDefinition; };
    if (std::ranges::any_of(gameData.Cars(), isTheCar)) return Refusal{Refusal::AlreadyOwned};
    if (!IsOnSale(carDefinition, now) || !PurchaseRequirementsMet(carDefinition, gameData))
        return Refusal{Refusal::RequirementsNotMet};
    if (!gameData.Wallet().CanAfford(carDefinition.Cost(now))) return Refusal{Refusal::InsufficientFunds};
    return {};
}

bool CarPurchase::IsOnSale(const CarDefinition& carDefinition, DateTime now) {
    return DealerOf(carDefinition) && carDefinition.EarlyAccess.HasBegun(now);
}

bool CarPurchase::PurchaseRequirementsMet(const CarDefinition& carDefinition, const GameData& gameData) {
    const auto& requirements = carDefinition.TierDefinition->CarPurchaseRequirements;
    if (!requirements.HasRequirements || Holds(requirements.BypassRequirementsForCars, &carDefinition)) return true;
    const auto* dealer = DealerOf(carDefinition);
    if (dealer && Holds(requirements.BypassRequirementsForDealers, dealer)) return true;

    const auto counts = [&](const Owned<Car>& car) {
        // The bound is inclusive: at 4, a car with level index 4 counts and one with 3 does not.
        return car->LevelInfo().LevelIndex() >= requirements.OnlyCountCarsAboveLevelIndex &&
               (requirements.AllowCarsFromAnyTier ||
                Holds(requirements.OnlyCountCarsFromTiers, car->CarDefinition->TierDefinition.Get()));
    };
    // With a RequiredCarCount of 0 this holds even for a player without cars.
    return std::ranges::count_if(gameData.Cars(), counts) >= requirements.RequiredCarCount;
}
