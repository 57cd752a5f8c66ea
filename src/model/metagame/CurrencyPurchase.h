// What the store sells for the game's own money: one currency for another.
#pragma once
#include "gamedata/contracts/Reward.h"
#include "gamedata/currency/Currency.h"

enum class StoreBadgeColors { Red, Gray };
ENUM_NAMES(StoreBadgeColors, Red, Gray)

class SingleCurrencyBasePurchase : public GameDatabaseElement {
public:
    bool Archived = false;
    Ref<CurrencyDefinition> Currency;
    // The bonus comes on top of the base: 1000 and 200 give 1200 in TotalAmount, Contents and
    // Reward alike.
    std::int32_t BaseAmount = 0, BonusAmount = 0;
    Ref<LocalizedString> BadgeText;
    StoreBadgeColors BadgeColor = StoreBadgeColors::Red;

    std::int32_t TotalAmount() const { return BaseAmount + BonusAmount; }
    // Without a currency the bundle is empty, whatever the amounts say.
    CurrencyBundle Contents() const { return Currency ? Currency->CreateBundle(TotalAmount()) : CurrencyBundle{}; }
    CurrencyReward Reward() const { return CurrencyReward(Contents()); }
    FIELDS_OF_DERIVED(SingleCurrencyBasePurchase, GameDatabaseElement, Archived, Currency, BaseAmount, BonusAmount,
                      BadgeText, BadgeColor)

protected:
    // Protected, so that a purchase is created only as a derived type, which adds what it costs.
    SingleCurrencyBasePurchase() = default;
};

// Paid in a single currency, which is set apart from the one bought.
class SingleCurrencyRegularPurchase : public SingleCurrencyBasePurchase {
public:
    Ref<CurrencyDefinition> CostCurrency;
    std::int32_t CostAmount = 0;

    // CostAmount counts only together with CostCurrency; without it the cost is an empty bundle.
    CurrencyBundle Cost() const { return CostCurrency ? CostCurrency->CreateBundle(CostAmount) : CurrencyBundle{}; }
    FIELDS_OF_DERIVED(SingleCurrencyRegularPurchase, SingleCurrencyBasePurchase, CostCurrency, CostAmount)
};

// Both sides are whole bundles here, so either can mix currencies, and there is no split into base
// and bonus.
class CurrencyBundlePurchase : public GameDatabaseElement {
public:
    CurrencyBundle Contents, Cost;
    bool Archived = false;
    FIELDS_OF_DERIVED(CurrencyBundlePurchase, GameDatabaseElement, Contents, Cost, Archived)
};
