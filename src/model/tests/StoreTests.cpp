/*
 * Checks which offer is made for missing currency, using a small database of portions and their
 * prices in credits. One offer object is passed to each attempt, so the last one also shows that
 * an empty wish leaves a cost of zero in an object used before. A purchase with nothing set is
 * expected to be empty and free.
 */
#include <gtest/gtest.h>

#include "gamedata/tests/TestDatabase.h"
#include "model/metagame/CurrencyOffer.h"
#include "model/metagame/CurrencyPurchase.h"

TEST(CurrencyOffer, HoldsJustEnoughOfWhatIsMissing) {
    const TestDatabase database(R"({
        "CurrencyDefinition": { "pass": {}, "token": {}, "cash": {}, "credit": {} },
        "CurrencyTypes": { "c": { "RacePasses": "pass", "ContractTokens": "token", "Cash": "cash", "Credits": "credit" } },
        "OfferRacePassPortion": {
            "ten": { "RacePassRewarded": 10, "CreditCost": 9 }, "one": { "RacePassRewarded": 1, "CreditCost": 1 },
            "old": { "RacePassRewarded": 4, "CreditCost": 1, "Archived": true },
            "five": { "RacePassRewarded": 5, "CreditCost": 5 }
        },
        "OfferCashPortion": { "cash_portion": { "CashRewarded": 100, "CreditCost": 2 } },
        "CurrencyOfferData": { "offers": {
            "RacePassPortionOptions": ["ten", "one", "old", "five"], "CashPortionOptions": ["cash_portion"]
        } }
    })");
    const auto& c = GameDatabase::First<CurrencyTypes>();
    const auto& data = GameDatabase::First<CurrencyOfferData>();
    CurrencyOffer offer;
    const auto wanted = c.RacePasses->CreateBundle(3) + c.Cash->CreateBundle(50);
    // One portion is picked per currency: five passes are the fewest that cover 3, since the
    // portion of four is archived, and 100 cash cover 50. That costs 5 + 2 = 7 credits, exactly
    // what is there.
    EXPECT_TRUE(data.TryGenerateOffer(wanted, c.Credits->CreateBundle(7), offer));
    EXPECT_EQ(offer.GetCreditCost(), 7);
    EXPECT_TRUE(offer.GetRewardedCurrency().HasSameContents(c.RacePasses->CreateBundle(5) + c.Cash->CreateBundle(100)));
    EXPECT_FALSE(data.TryGenerateOffer(wanted, c.Credits->CreateBundle(6), offer));
    // Portions are not combined: ten and one would make 11, yet there is no offer.
    EXPECT_FALSE(data.TryGenerateOffer(c.RacePasses->CreateBundle(11), c.Credits->CreateBundle(99), offer));
    // Credits are what offers are paid with, and no portion here gives them.
    EXPECT_FALSE(data.TryGenerateOffer(c.Credits->CreateBundle(1), c.Credits->CreateBundle(99), offer));
    EXPECT_TRUE(data.TryGenerateOffer({}, {}, offer));
    EXPECT_EQ(offer.GetCreditCost(), 0);

    const auto purchase = MakeOwned<SingleCurrencyRegularPurchase>();
    EXPECT_TRUE(purchase->Contents().IsEmptyOrZero() && purchase->Cost().IsEmptyOrZero());
}
