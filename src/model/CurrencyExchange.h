// One currency for another, in the store or where a player runs short of something. Who has no car yet keeps the cash
// for one.
#pragma once
#include "model/Refusal.h"
#include "model/metagame/CurrencyOffer.h"
#include "model/metagame/CurrencyPurchase.h"
#include "model/player/GameData.h"

class CurrencyExchange {
public:
    static std::optional<Refusal> WhyNot(const SingleCurrencyRegularPurchase& purchase, const GameData& player);
    static std::optional<Refusal> WhyNot(const CurrencyBundlePurchase& purchase, const GameData& player);
    static std::optional<Refusal> WhyNot(const CurrencyOffer& offer, const GameData& player);

    static CurrencyBundle CostOf(const CurrencyOffer& offer);
};
