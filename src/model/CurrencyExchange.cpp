/*
 * Gives the reason why a currency purchase is refused, or nothing if it may go ahead. The three
 * kinds of purchase differ only in how they tell that they are on sale and what they cost; both
 * answers go to one shared check, which looks at the wallet last.
 */
#include "model/CurrencyExchange.h"

#include "gamedata/GameDatabase.h"

static std::optional<Refusal> WhyNotPay(bool isOnSale, const CurrencyBundle& cost, const GameData& player) {
    // Without a car, any cost that includes cash is refused, however much the player has. Costs
    // without cash go on to the wallet check.
    const bool isForFirstCar = player.Cars().empty() && cost.AmountOf(GameDatabase::First<CurrencyTypes>().Cash) > 0;
    if (!isOnSale || isForFirstCar) return Refusal{Refusal::RequirementsNotMet};
    if (!player.Wallet().CanAfford(cost)) return Refusal{Refusal::InsufficientFunds};
    return {};
}

std::optional<Refusal> CurrencyExchange::WhyNot(const SingleCurrencyRegularPurchase& purchase, const GameData& player) {
    return WhyNotPay(!purchase.Archived, purchase.Cost(), player);
}
std::optional<Refusal> CurrencyExchange::WhyNot(const CurrencyBundlePurchase& purchase, const GameData& player) {
    return WhyNotPay(!purchase.Archived, purchase.Cost, player);
}

// An empty offer sells nothing.
std::optional<Refusal> CurrencyExchange::WhyNot(const CurrencyOffer& offer, const GameData& player) {
    const auto& [cash, passes, tokens] = offer;
    const auto isArchived = [](const auto& portion) { return portion && portion->Archived; };
    // One archived portion takes the whole offer off sale, even if the others are current.
    const bool isOnSale = (cash || passes || tokens) && !isArchived(cash) && !isArchived(passes) && !isArchived(tokens);
    return WhyNotPay(isOnSale, CostOf(offer), player);
}

CurrencyBundle CurrencyExchange::CostOf(const CurrencyOffer& offer) {
    return GameDatabase::First<CurrencyTypes>().Credits->CreateBundle(offer.GetCreditCost());
}
