#include "model/CurrencyExchange.h"

#include "gamedata/GameDatabase.h"

static std::optional<Refusal> WhyNotPay(bool isOnSale, const CurrencyBundle& cost, const Wallet& wallet) {
    if (!isOnSale) return Refusal{Refusal::RequirementsNotMet};
    if (!wallet.CanAfford(cost)) return Refusal{Refusal::InsufficientFunds};
    return {};
}

std::optional<Refusal> CurrencyExchange::WhyNot(const SingleCurrencyRegularPurchase& purchase, const Wallet& wallet) {
    return WhyNotPay(!purchase.Archived, purchase.Cost(), wallet);
}
std::optional<Refusal> CurrencyExchange::WhyNot(const CurrencyBundlePurchase& purchase, const Wallet& wallet) {
    return WhyNotPay(!purchase.Archived, purchase.Cost, wallet);
}

// An empty offer sells nothing.
std::optional<Refusal> CurrencyExchange::WhyNot(const CurrencyOffer& offer, const Wallet& wallet) {
    const auto& [cash, passes, tokens] = offer;
    const auto isArchived = [](const auto& portion) { return portion && portion->Archived; };
    const bool isOnSale = (cash || passes || tokens) && !isArchived(cash) && !isArchived(passes) && !isArchived(tokens);
    return WhyNotPay(isOnSale, CostOf(offer), wallet);
}

CurrencyBundle CurrencyExchange::CostOf(const CurrencyOffer& offer) {
    return GameDatabase::First<CurrencyTypes>().Credits->CreateBundle(offer.GetCreditCost());
}
