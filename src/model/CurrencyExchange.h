// One currency for another, in the store or where a player runs short of something.
#pragma once
#include "model/Refusal.h"
#include "model/metagame/CurrencyOffer.h"
#include "model/metagame/CurrencyPurchase.h"
#include "model/player/Wallet.h"

class CurrencyExchange {
public:
    static std::optional<Refusal> WhyNot(const SingleCurrencyRegularPurchase& purchase, const Wallet& wallet);
    static std::optional<Refusal> WhyNot(const CurrencyBundlePurchase& purchase, const Wallet& wallet);
    static std::optional<Refusal> WhyNot(const CurrencyOffer& offer, const Wallet& wallet);

    static CurrencyBundle CostOf(const CurrencyOffer& offer);
};
