/*
 * Checks how store offers are worded as an amount per price, and the rounding beneath that. Labels
 * turns sales into inputs, has them worded with one pattern and joins the results, so a test
 * compares a single string that shows number, order and wording at once. No scene is needed.
 */
#include <gtest/gtest.h>

#include "ui/texts/StoreLocalization.h"

namespace {

class PriceRatios : public testing::Test {
protected:
    struct Sale {
        int quantity;
        float price;
    };
    std::string Labels(std::initializer_list<Sale> sales, const RatioRounding& rounding = {}, bool isNeat = true) {
        StoreLocalization::Inputs inputs;
        for (const auto& sale : sales)
            inputs.push_back({sale.quantity, "nuts", Decimal(sale.price),
                              [](const Decimal& units) { return "$" + units.ToString(); }});
        std::vector<std::string> texts;
        StoreLocalization().GroupedQuantityToGenericPriceRatioDisplays(inputs, texts, isNeat, rounding,
                                                                       _texts->Find("Ratio"), 0);
        std::string all;
        for (const auto& text : texts) all += text + "; ";
        return all;
    }
    Owned<TextGroup> _texts{TextGroup::Read("texts/T", R"({ "Ratio": "{0} {1} per {2}" })")};
};

TEST_F(PriceRatios, SpeakOfOneUnitThatBuysSomethingEverywhere) {
    // 100 / 5 = 20, 250 / 10 = 25 and 600 / 20 = 30, each for one dollar.
    EXPECT_EQ(Labels({{100, 5}, {250, 10}, {600, 20}}), "20 nuts per $1; 25 nuts per $1; 30 nuts per $1; ");
    // One dollar would buy only 0.03 of the first, so both are told per $100, and 20 for $1
    // becomes 2,000.
    EXPECT_EQ(Labels({{3, 100}, {20, 1}}), "3 nuts per $100; 2,000 nuts per $100; ");
    EXPECT_EQ(Labels({{10, 3}}, {}, false), "3.33 nuts per $1; ");
    // A price of zero gives infinity instead of a failed division.
    EXPECT_EQ(Labels({{5, 0}, {0, 2}}), "∞ nuts per $0; 0 nuts per $1; ");
}

TEST_F(PriceRatios, AreRoundedToTheLargestStepThatIsNearEnough) {
    const RatioRounding rounding{{10, 5, 1}, Percent::FromZeroToOneHundred(5)};
    // 19.6 is within 5 percent of 20, a multiple of 10. 24.3 is too far from 20 but near enough to
    // 25, so it takes step 5.
    EXPECT_EQ(Labels({{196, 10}, {243, 10}}, rounding), "20 nuts per $1; ~ 25 nuts per $1; ");
    // The nearest multiple of 10 to 1.3 is 0, far beyond 5 percent, so the number stays as it is.
    EXPECT_EQ(Labels({{13, 10}}, {{10}, Percent::FromZeroToOneHundred(5)}, false), "1.30 nuts per $1; ");
}

TEST_F(PriceRatios, RoundHalvesToTheEvenNeighbour) {
    const struct {
        float value, step;
        // 0.975 / 0.05 = 19.5 goes up to 20 steps, and 0.925 / 0.05 = 18.5 goes down to 18. A step
        // of 0 leaves the value alone.
        const char* rounded;
    } cases[] = {{4.99f, 0.05f, "5"}, {0.975f, 0.05f, "1"}, {0.925f, 0.05f, "0.9"}, {7.3f, 0, "7.3"}};
    for (const auto& each : cases)
        EXPECT_EQ(StoreLocalization::RoundToNearest(Decimal(each.value), each.step), Decimal(std::stof(each.rounded)));
    EXPECT_TRUE(StoreLocalization::IsSingleUnit(Decimal(1.02f), true));
    EXPECT_TRUE(StoreLocalization::IsSingleUnit(Decimal(1.02f), false));
    EXPECT_FALSE(StoreLocalization::IsSingleUnit(Decimal(1.1f), true));
}

}  // namespace
