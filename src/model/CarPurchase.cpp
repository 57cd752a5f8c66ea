#include "model/CarPurchase.h"

#include "foundation/ListUtility.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/cars/CarDealerDefinition.h"

bool CarPurchase::PurchaseRequirementsMet(const CarDefinition& carDefinition, const GameData& gameData) {
    const auto& requirements = carDefinition.TierDefinition->CarPurchaseRequirements;
    const auto holds = [](const auto& list, const auto* definition) {
        return ListUtility::IndexOf(list, definition) >= 0;
    };
    const auto& dealers = GameDatabase::GetAllElementsNonAlloc<CarDealerDefinition>();
    const auto dealer =
        std::ranges::find_if(dealers, [&](const auto& dealer) { return holds(dealer->SoldCars, &carDefinition); });
    if (!requirements.HasRequirements || holds(requirements.BypassRequirementsForCars, &carDefinition)) return true;
    if (dealer != dealers.end() && holds(requirements.BypassRequirementsForDealers, dealer->Get())) return true;

    const auto counts = [&](const Owned<Car>& car) {
        return car->LevelInfo().LevelIndex() >= requirements.OnlyCountCarsAboveLevelIndex &&
               (requirements.AllowCarsFromAnyTier ||
                holds(requirements.OnlyCountCarsFromTiers, car->CarDefinition->TierDefinition.Get()));
    };
    return std::ranges::count_if(gameData.Cars(), counts) >= requirements.RequiredCarCount;
}
