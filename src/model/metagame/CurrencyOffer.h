// What the game offers to a player who cannot pay: just enough of what is missing, for credits.
#pragma once
#include "gamedata/currency/Currency.h"

// A portion that is archived is no longer offered.
class OfferRacePassPortion : public GameDatabaseElement {
public:
    std::int32_t RacePassRewarded = 0, CreditCost = 0;
    bool Archived = false;
    FIELDS_OF_DERIVED(OfferRacePassPortion, GameDatabaseElement, RacePassRewarded, CreditCost, Archived)
};
class OfferContractTokenPortion : public GameDatabaseElement {
public:
    std::int32_t ContractTokensRewarded = 0, CreditCost = 0;
    bool Archived = false;
    FIELDS_OF_DERIVED(OfferContractTokenPortion, GameDatabaseElement, ContractTokensRewarded, CreditCost, Archived)
};
class OfferCashPortion : public GameDatabaseElement {
public:
    std::int32_t CashRewarded = 0, CreditCost = 0;
    bool Archived = false;
    FIELDS_OF_DERIVED(OfferCashPortion, GameDatabaseElement, CashRewarded, CreditCost, Archived)
};

class CurrencyOffer {
public:
    Ref<OfferCashPortion> CashPortion;
    Ref<OfferRacePassPortion> RacePassPortion;
    Ref<OfferContractTokenPortion> ContractTokenPortion;

    int GetCreditCost() const;
    CurrencyBundle GetRewardedCurrency() const;
};

class CurrencyOfferData : public GameDatabaseElement {
public:
    std::vector<Ref<OfferCashPortion>> CashPortionOptions;
    std::vector<Ref<OfferRacePassPortion>> RacePassPortionOptions;
    std::vector<Ref<OfferContractTokenPortion>> ContractTokenPortionOptions;

    // The smallest portions that hold what the player wants to buy. False where there are none, or where the wallet
    // cannot pay them.
    bool TryGenerateOffer(const CurrencyBundle& wantsToBuy, const CurrencyBundle& walletContents,
                          CurrencyOffer& offer) const;
    FIELDS_OF_DERIVED(CurrencyOfferData, GameDatabaseElement, CashPortionOptions, RacePassPortionOptions,
                      ContractTokenPortionOptions)
};
