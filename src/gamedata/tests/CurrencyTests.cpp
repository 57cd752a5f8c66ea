/*
 * Checks the arithmetic, comparison, wording and JSON form of currency bundles against a database
 * of two currencies, made anew for each test. Cash and Gems build bundles of one currency, which
 * the tests combine with operators. In comparisons a missing currency equals an amount of zero,
 * yet a part with amount zero can still be present and shown.
 */
#include <gtest/gtest.h>

#include "engine/glyphs/RichText.h"
#include "engine/glyphs/Sprite.h"
#include "foundation/Culture.h"
#include "gamedata/currency/Currency.h"
#include "gamedata/json/JsonSerialisation.h"
#include "gamedata/tests/TestDatabase.h"

namespace {

struct Currency : testing::Test {
    TestDatabase database{R"({
        "CurrencyDefinition": { "cash": { "TextIcon": "cash" }, "gem": { "TextIcon": "gem" } }
    })"};
    // These references point into the database, so it has to be declared, and thus built, before
    // them.
    CurrencyDefinition& cash = *GameDatabase::Lookup<CurrencyDefinition>("cash");
    CurrencyDefinition& gem = *GameDatabase::Lookup<CurrencyDefinition>("gem");
    CurrencyBundle Cash(int amount) { return cash.CreateBundle(amount); }
    CurrencyBundle Gems(int amount) { return gem.CreateBundle(amount); }
};

TEST_F(Currency, AddsUpAndRounds) {
    EXPECT_EQ((Cash(5) - Cash(7)).AmountOf(&cash), -2);
    auto some = Cash(5);
    // With false the result stops at zero, where the minus operator above goes down to -2.
    some.Subtract(cash.CreatePart(7), false);
    EXPECT_EQ(some.AmountOf(&cash), 0);
    // Halves go to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
    EXPECT_EQ((Cash(5) * 0.5f).AmountOf(&cash), 2);
    EXPECT_EQ((Cash(7) * 0.5f).AmountOf(&cash), 4);
    EXPECT_EQ((Cash(10) / 4).AmountOf(&cash), 2);
    // Overflow wraps round to the smallest int instead of stopping or throwing.
    EXPECT_EQ((Cash(std::numeric_limits<int>::max()) + Cash(1)).AmountOf(&cash), std::numeric_limits<int>::min());
    EXPECT_THROW(some.Add(CurrencyBundlePart{}), std::invalid_argument);
}

TEST_F(Currency, ComparesWhatIsMissingAsNothing) {
    const auto cost = Cash(150) + Gems(0);
    EXPECT_FALSE(Cash(100).HasAsMuchOrMoreThan(cost));
    // 150 - 100 leaves 50 cash; no gems are lacking, so they are not listed.
    EXPECT_EQ(Cash(100).CalculateShortfall(cost).ToString(), "50x [cash]");
    EXPECT_TRUE(Cash(0).HasSameContents({}));
    EXPECT_TRUE(Cash(0).HasPart(&cash));
    EXPECT_TRUE((CurrencyBundleBeforeAfter{Cash(10), Cash(4)}.Changed()));
}

TEST_F(Currency, ReadsLikeAPrice) {
    Culture::SetCurrent(Culture("en-US"));
    EXPECT_EQ((Cash(1234) + Gems(2)).ToString(), "1,234x [cash], 2x [gem]");
    EXPECT_EQ(CurrencyBundle{}.ToString(), "No Currency");
    EXPECT_EQ(CurrencyBundle{}.ToString(true), "Free");
    EXPECT_EQ(Cash(0).ToString(), "0x [cash]");
    EXPECT_EQ(Cash(0).ToString(true), "Free");
}

TEST_F(Currency, CountsTowardsABalance) {
    // At progress 0 the count already shows 1 rather than the starting 0.
    EXPECT_EQ(CurrencyBundle::Lerp(Cash(0), Cash(100), 0).AmountOf(&cash), 1);
    EXPECT_EQ(CurrencyBundle::Lerp(Cash(0), Cash(100), 0.5f).AmountOf(&cash), 50);
    EXPECT_EQ(CurrencyBundle::Lerp(Cash(0), Cash(100), 1).AmountOf(&cash), 100);
    // Cash runs from 10 to 0 and gems from 0 to 4, so halfway is 5 and 2.
    EXPECT_TRUE(CurrencyBundle::Lerp(Cash(10), Gems(4), 0.5f).HasSameContents(Cash(5) + Gems(2)));
}

TEST_F(Currency, TravelsWithoutEmptyParts) {
    EXPECT_EQ(JsonSerialisation::Serialise(Cash(3) + Gems(0)),
              R"({"contents":[{"currencyDefinitionId":"cash","amount":3}]})");
    const auto read = JsonSerialisation::Deserialize<CurrencyBundle>(
        R"({"contents":[{"currencyDefinitionId":"cash","amount":3},{"currencyDefinitionId":"cash","amount":4}]})");
    EXPECT_TRUE(read.HasSameContents(Cash(7)));
    const auto newer = JsonSerialisation::Deserialize<CurrencyBundle>(
        R"({"contents":[{"currencyDefinitionId":"pearls","amount":3},{"currencyDefinitionId":"cash","amount":4}]})");
    EXPECT_TRUE(newer.HasSameContents(Cash(4))) << "a currency that this build does not know is left out";
}

TEST_F(Currency, AmountsShowTheirIcon) {
    Assets::Add("ui/icons/cash", Sprite::Read("ui/icons/cash", "<svg/>"));
    const auto text = RichText::Parse(cash.FormatAmount(600) + " [then]", true, false, "");
    // Removed before the assertions, since a failing ASSERT leaves the test at once and the icon
    // would stay behind.
    Assets::Remove("ui/icons/cash");
    // The pieces are the amount, the icon and the rest, in which [then] stays plain text.
    ASSERT_EQ(text.pieces.size(), 3u);
    EXPECT_EQ(text.pieces[1].sprite, "cash");
    EXPECT_EQ(text.text, std::u16string(u"600x ") + RichText::Placeholder + u" [then]");
}

}  // namespace
