/*
 * Puts together an offer of at most one portion for each of three currencies, and works out its
 * price in credits and its yield. TryGenerateOffer chooses the portions, then has GetCreditCost
 * add them up to compare with the wallet.
 */
#include "model/metagame/CurrencyOffer.h"

#include <algorithm>

#include "gamedata/GameDatabase.h"

// Absent portions cost nothing, and a sum below zero counts as zero.
int CurrencyOffer::GetCreditCost() const {
    int cost = 0;
    if (CashPortion) cost += CashPortion->CreditCost;
    if (RacePassPortion) cost += RacePassPortion->CreditCost;
    if (ContractTokenPortion) cost += ContractTokenPortion->CreditCost;
    return std::max(cost, 0);
}

// Counts the portions in full, which can be more than was wanted.
CurrencyBundle CurrencyOffer::GetRewardedCurrency() const {
    const auto& currencies = GameDatabase::First<CurrencyTypes>();
    CurrencyBundle rewarded;
    if (CashPortion) rewarded.Add({currencies.Cash, CashPortion->CashRewarded});
    if (RacePassPortion) rewarded.Add({currencies.RacePasses, RacePassPortion->RacePassRewarded});
    if (ContractTokenPortion) rewarded.Add({currencies.ContractTokens, ContractTokenPortion->ContractTokensRewarded});
    rewarded.ClearEmptyParts();
    return rewarded;
}

// The smallest one that is large enough; none is needed where nothing is wanted.
template<class Portion>
static bool Choose(const std::vector<Ref<Portion>>& options, std::int32_t Portion::* rewarded, std::int32_t wanted,
                   Ref<Portion>& chosen) {
    if (wanted == 0) return true;
    for (const auto& option : options) {
        if (!option || option->Archived || (*option).*rewarded < wanted) continue;
        // With 5 wanted and options of 3, 10 and 6, the 3 is skipped, 10 is taken and 6 then
        // replaces it. Of equal amounts the first stays; the credit cost plays no part.
        if (!chosen || (*option).*rewarded < (*chosen).*rewarded) chosen = option;
    }
    return bool(chosen);
}

// The offer is emptied first. After false it may still hold portions chosen before the failing
// step, so use it only after true.
bool CurrencyOfferData::TryGenerateOffer(const CurrencyBundle& wantsToBuy, const CurrencyBundle& walletContents,
                                         CurrencyOffer& offer) const {
    const auto& currencies = GameDatabase::First<CurrencyTypes>();
    offer = {};
    // The order counts: the price can be read only once all three portions are chosen. Wanting
    // even one credit fails, since credits are what the offer is paid with.
    return Choose(RacePassPortionOptions, &OfferRacePassPortion::RacePassRewarded,
                  wantsToBuy.AmountOf(currencies.RacePasses), offer.RacePassPortion) &&
           Choose(ContractTokenPortionOptions, &OfferContractTokenPortion::ContractTokensRewarded,
                  wantsToBuy.AmountOf(currencies.ContractTokens), offer.ContractTokenPortion) &&
           Choose(CashPortionOptions, &OfferCashPortion::CashRewarded, wantsToBuy.AmountOf(currencies.Cash),
                  offer.CashPortion) &&
           wantsToBuy.AmountOf(currencies.Credits) < 1 &&
           walletContents.AmountOf(currencies.Credits) >= offer.GetCreditCost();
}
