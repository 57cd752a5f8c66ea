// The authored content as a whole.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "gamedata/json/JsonSerialisation.h"
#include "gamedata/tests/ContentDatabase.h"
#include "model/CarBuildDelta.h"
#include "model/CarUtilities.h"
#include "model/ChatSettings.h"
#include "model/NameRules.h"
#include "model/PerformanceRankUtility.h"

namespace {

// Google Test builds a new fixture for each test, so the content is there before a body makes its
// first GameDatabase query and is released when the body is done.
class Content : public testing::Test {
    ContentDatabase _content;
};

TEST_F(Content, EveryCarLeavesTheFactoryWhole) {
    const auto cars = GameDatabase::GetAllElements<CarDefinition>();
    // The exact count also keeps the loop from passing on an empty list; it has to change with the
    // number of cars.
    EXPECT_EQ(cars.size(), 6u);
    for (const auto& car : cars) {
        SCOPED_TRACE(car->GetId());
        // front() presumes that the car has at least one stock colour.
        const auto build = CarBuild::StockWithColorOption(car, car->StockColorOptions.front());
        EXPECT_EQ(build.InstalledModDefinitions.size(), 5u);
        EXPECT_TRUE(build.Wheels.FrontRims().WheelDefinition);
        EXPECT_TRUE(build.Wheels.RearTires().TireDefinition);
        EXPECT_GT(car->CostRegular().AmountOf(GameDatabase::Lookup<CurrencyDefinition>("cur_cash")), 0);
        EXPECT_EQ(PerformanceRankUtility::CalculatePerformanceRank(build), car->TierDefinition->BasePerformanceRank);

        const auto json = JsonSerialisation::Serialise(build);
        const auto read = JsonSerialisation::Deserialize<CarBuild>(json);
        // Comparing the text catches a field that reading drops or alters, while the delta below
        // asks whether the game itself sees the two builds as equal.
        EXPECT_EQ(JsonSerialisation::Serialise(read), json);
        EXPECT_FALSE(CarBuildDelta::Calculate(build, read).AnyChanges());

        // With every upgrade it is as fast as a car of the next tier, and everything that fits it has a price.
        auto full = build;
        // The upgrades go onto a copy because the delta below needs the stock build as its
        // starting point.
        full.LoadAllUpgrades();
        EXPECT_EQ(PerformanceRankUtility::CalculatePerformanceRank(full),
                  car->TierDefinition->BasePerformanceRank + 150);
        EXPECT_FALSE(CarBuildDelta::Calculate(build, full).CalculateCostToApply().IsEmptyOrZero());
    }
}

TEST_F(Content, EveryItemCanBeHad) {
    for (const auto& car : GameDatabase::GetAllElements<CarDefinition>())
        for (const auto* entry : car->ItemCompatibility->GetAllCompatibilities()) {
            SCOPED_TRACE(car->GetId() + ": " + entry->Item()->GetId());
            // The equality works both ways: a black market item without a price fails, and so does
            // a black market price on an item that is had by other means.
            EXPECT_EQ(entry->AcquireMethod == ItemAcquireMethod::Blackmarket, !entry->BlackmarketCost.IsEmptyOrZero());
            // Items that a contract earns have one, with their own name on it.
            EXPECT_EQ(entry->ContractBlueprint.SourceId, "CarItem_" + entry->Item()->GetId());
            if (entry->AcquireMethod == ItemAcquireMethod::Contract)
                EXPECT_TRUE(entry->Item()->ContractBlueprintGenerator);
        }
}

// What the pace of the game relies on.
TEST_F(Content, PlayersAlwaysGetOn) {
    // One moment serves all cars, so sale and price are not judged at different times.
    const auto now = DeviceUtcNow();
    const auto& currencies = GameDatabase::First<CurrencyTypes>();
    for (const auto& car : GameDatabase::GetAllElements<CarDefinition>()) {
        SCOPED_TRACE(car->GetId());
        EXPECT_TRUE(CarPurchase::IsOnSale(*car, now));
        const auto& price = car->Cost(now);
        EXPECT_TRUE(price.AmountOf(currencies.Cash) > 0 && price.AmountOf(currencies.Credits) == 0);
        const auto factory = CarItems::GetAllItemsIncludedWithPurchase(*car);
        for (const auto& pack : car->CarItemPackPurchaseDefinitions)
            for (const auto& reward : pack->Rewards)
                if (const auto* item = dynamic_cast<const CarItemReward*>(reward.get())) {
                    // A negative index means not found: a pack must not sell what the car already
                    // comes with. The cast skips rewards that are not car items.
                    EXPECT_LT(ListUtility::IndexOf(factory, item->ItemDefinition), 0) << pack->GetId();
                    EXPECT_FALSE(pack->Cost.IsEmptyOrZero()) << pack->GetId();
                }
    }
    // Rich players can still sign for money, and who misses passes for them.
    EXPECT_GT(currencies.Cash->ContractData.MaxAmountInWallet, 1'000'000);
    // With a lower limit the wallet could not hold a full set of passes.
    EXPECT_LE(GameDatabase::First<MetagameData>().RacePassCapacity,
              currencies.RacePasses->ContractData.MaxAmountInWallet);
}

TEST_F(Content, ChatAndNamesHaveRules) {
    const auto& chat = GameDatabase::First<ChatSettings>();
    EXPECT_NE(chat.CensoredPhrases.Substitute("oh shit", false, "#"), "oh shit");
    const auto& names = GameDatabase::First<UsernameValidationRules>();
    // Both halves are needed, since a pattern that is content with part of a name would also
    // accept "a b".
    EXPECT_TRUE(names.AllowedCharacters().IsMatch("night-owl_7") && !names.AllowedCharacters().IsMatch("a b"));
    EXPECT_TRUE(names.DisallowedPhrases().IsMatch("Admin"));
    const auto& codes = GameDatabase::First<LobbyCodeValidationRules>();
    // Generator and check have to agree; each run tries one random code.
    EXPECT_TRUE(codes.IsValid(codes.GenerateRandom()));
}

}  // namespace
