/*
 * Pins down how lists of rewards are merged, put into words, compared and ranked. The fixture
 * fills a small database with two currencies and a mod, and its helpers look these up, so they
 * need that database to be there. The tests set lists written by hand against what RewardUtility
 * makes of them.
 */
#include <gtest/gtest.h>

#include "gamedata/currency/Currency.h"
#include "gamedata/items/EarnableDefinition.h"
#include "gamedata/tests/TestDatabase.h"
#include "model/RewardUtility.h"

namespace {

class Rewards : public testing::Test {
protected:
    using Reward = std::shared_ptr<RewardBase>;
    static Reward Xp(int amount) {
        auto reward = std::make_shared<CarXpReward>();
        reward->Amount = amount;
        return reward;
    }
    static Reward Money(int cash, int gold = 0) {
        CurrencyBundle money;
        // An amount of zero adds no entry, so Money(0, 1) holds gold alone.
        if (cash != 0) money.Add({GameDatabase::Lookup<CurrencyDefinition>("cash"), cash});
        if (gold != 0) money.Add({GameDatabase::Lookup<CurrencyDefinition>("gold"), gold});
        return std::make_shared<CurrencyReward>(money);
    }
    static Reward Hood() {
        auto reward = std::make_shared<CarItemReward>();
        reward->ItemDefinition = GameDatabase::Lookup<CarEarnableDefinition>("hood");
        return reward;
    }
    TestDatabase _database{R"({
        "CurrencyDefinition": { "cash": { "TextIcon": "c" }, "gold": { "TextIcon": "g" } },
        "ModDefinition": { "hood": {} }
    })"};
};

TEST_F(Rewards, AreCondensed) {
    using enum RewardUtility::CurrencyMergeMode;
    const RewardList given{Xp(100), Money(50), Xp(20), Hood(), Money(10, 1)};
    const auto isSame = &RewardUtility::RewardListsAreTheSame;
    // Merged rewards take the place of the first of their kind: 100 + 20 XP, then 50 + 10 cash
    // together with the gold, and the hood moves to the end.
    EXPECT_TRUE(isSame(RewardUtility::CompactRewards(given, SingleBundle), {Xp(120), Money(60, 1), Hood()}));
    // Here gold has a place of its own, behind the hood, where it first turned up.
    EXPECT_TRUE(
        isSame(RewardUtility::CompactRewards(given, BundlePerCurrencyType), {Xp(120), Money(60), Hood(), Money(0, 1)}));
    // 50 - 50 cash leaves nothing, so that currency goes instead of staying as a zero.
    EXPECT_TRUE(
        isSame(RewardUtility::UngroupCurrencyBundleRewards({Money(50), Hood(), Money(-50, 2)}), {Hood(), Money(0, 2)}));
    EXPECT_TRUE(isSame(given, {Xp(100), Money(50), Xp(20), Hood(), Money(10, 1)}));  // never changed
    EXPECT_EQ(RewardUtility::FormatRewards(given, "; "), "+120 XP; 60x [c], 1x [g]; Mod [hood]");
    EXPECT_EQ(RewardUtility::FormatRewards({}, "; "), "No Rewards");
}

TEST_F(Rewards, AreComparedInOrder) {
    EXPECT_FALSE(RewardUtility::RewardListsAreTheSame({Xp(10), Money(5)}, {Money(5), Xp(10)}));
    EXPECT_FALSE(RewardUtility::RewardListsAreTheSame({Xp(10)}, {nullptr}));
    // A null against a reward just differs, but two nulls in the same place throw.
    EXPECT_THROW(RewardUtility::RewardListsAreTheSame({nullptr}, {nullptr}), std::out_of_range);
    const RewardList list{Xp(1), Money(5), Hood()};
    // The very object from the list is given back; XP alone yields null.
    EXPECT_EQ(RewardUtility::GetMostImportantReward(list), list[2]);
    EXPECT_EQ(RewardUtility::GetMostImportantReward({Xp(1)}), nullptr);
}

}  // namespace
