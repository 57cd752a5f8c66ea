/*
 * Tells whether an offer of the black market can be bought for a car, and at what price. WhyNot
 * returns the first obstacle it meets, or nothing if the purchase may go ahead, and takes the
 * price from CostOf.
 */
#include "model/BlackmarketPurchase.h"

#include "gamedata/items/CarItems.h"

CurrencyBundle BlackmarketPurchase::CostOf(const EarnableDefinition& offer, const CarDefinition& car) {
    if (const auto* pack = dynamic_cast<const CarItemPackPurchaseDefinition*>(&offer)) return pack->Cost;
    // A single item is priced by the car's own compatibility entry, so its price can differ
    // between cars.
    for (const auto* entry : car.ItemCompatibility->GetAllCompatibilities())
        if (entry->Item().Get() == &offer) return entry->BlackmarketCost;
    return {};
}

template<class... Kinds>
static bool IsAnyOf(const EarnableDefinition& item) {
    return (dynamic_cast<const Kinds*>(&item) || ...);
}

bool BlackmarketPurchase::CanBeTried(const EarnableDefinition& item) {
    return IsAnyOf<ModDefinition, NeonLayoutDefinition, NeonPulseStyleDefinition, NeonDualColorStyleDefinition,
                   WheelDefinition, TireDefinition>(item);
}

std::optional<Refusal> BlackmarketPurchase::WhyNot(const EarnableDefinition& offer, const Car& car,
                                                   const Wallet& wallet) {
    const auto isIn = [&](const auto& list) {
        return std::ranges::any_of(list, [&](const auto& entry) { return entry.Get() == &offer; });
    };
    if (isIn(car.EarnedDefinitions()) || isIn(car.PurchasedItemPacks())) return Refusal{Refusal::AlreadyOwned};
    // This has to come before the price, since CostOf returns an empty bundle for an offer it does
    // not find.
    if (!isIn(car.PurchasableFromBlackmarket())) return Refusal{Refusal::RequirementsNotMet};
    if (!wallet.CanAfford(CostOf(offer, *car.CarDefinition))) return Refusal{Refusal::InsufficientFunds};
    return {};
}
