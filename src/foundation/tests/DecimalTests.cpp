/*
 * Checks decimal arithmetic by the text of its results, so that a digit too many or a trailing
 * zero shows, and then conversion, comparison and division by zero.
 */
#include "foundation/Decimal.h"

#include <gtest/gtest.h>

TEST(Decimals, AreExact) {
    // Endless fractions stop after 28 digits, the last one rounded: 2/3 ends in 7. Round takes
    // halves to the even neighbour, 2.5 to 2 but 3.5 to 4.
    const struct {
        Decimal value;
        const char* text;
    } cases[] = {
        {Decimal(0.05f), "0.05"},
        {Decimal(0.1f) + Decimal(0.2f), "0.3"},
        {Decimal(1) / 3, "0.3333333333333333333333333333"},
        {Decimal(2) / 3, "0.6666666666666666666666666667"},
        {Decimal(-100) / 8, "-12.5"},
        {Decimal(20) / 4, "5"},
        {Decimal(1000000) * 1000000, "1000000000000"},
        {Decimal(1e-7f), "0.0000001"},
        {Decimal(2.5f).Round(), "2"},
        {Decimal(3.5f).Round(), "4"},
        {Decimal(-2.5f).Round(), "-2"},
        {Decimal(-2.5f).Floor(), "-3"},
        {Decimal(19.9f).Floor(), "19"},
    };
    for (const auto& each : cases) EXPECT_EQ(each.value.ToString(), each.text);
    EXPECT_EQ(Decimal(19.9f).ToInt(), 19);
    EXPECT_FLOAT_EQ((Decimal(1) / 3).ToFloat(), 1 / 3.0f);
    EXPECT_LT(Decimal(0.1f), Decimal(0.2f));
    EXPECT_EQ(Decimal(0.5f), Decimal(1) / 2);
    EXPECT_THROW(Decimal(1) / 0, std::domain_error);
}
