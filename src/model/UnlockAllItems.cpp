/*
 * Prices and checks the purchase of a car's missing regular items, counted anew at each call.
 */
#include "model/UnlockAllItems.h"

CurrencyBundle UnlockAllItems::CostFor(const Car& car) {
    const auto missing = car.GetUnlockAllRegularItemsOfferItems().size();
    return car.CarDefinition->UnlockAllRegularItemsCostConfig.GetCost(int(missing));
}

std::optional<Refusal> UnlockAllItems::WhyNot(const Car& car, const Wallet& wallet) {
    // Comes before the price, so that a car with nothing missing is never refused for lack of
    // funds.
    if (!car.AnyRegularItemsToUnlock()) return Refusal{Refusal::AlreadyOwned};
    if (!wallet.CanAfford(CostFor(car))) return Refusal{Refusal::InsufficientFunds};
    return {};
}
