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

class Content : public testing::Test {
    ContentDatabase _content;
};

TEST_F(Content, EveryCarLeavesTheFactoryWhole) {
    const auto cars = GameDatabase::GetAllElements<CarDefinition>();
    EXPECT_EQ(cars.size(), 6u);
    for (const auto& car : cars) {
        SCOPED_TRACE(car->GetId());
        const auto build = CarBuild::StockWithColorOption(car, car->StockColorOptions.front());
        EXPECT_EQ(build.InstalledModDefinitions.size(), 5u);
        EXPECT_TRUE(build.Wheels.FrontRims().WheelDefinition);
        EXPECT_TRUE(build.Wheels.RearTires().TireDefinition);
        EXPECT_GT(car->CostRegular().AmountOf(GameDatabase::Lookup<CurrencyDefinition>("cur_cash")), 0);
        EXPECT_EQ(PerformanceRankUtility::CalculatePerformanceRank(build), car->TierDefinition->BasePerformanceRank);

        const auto json = JsonSerialisation::Serialise(build);
        const auto read = JsonSerialisation::Deserialize<CarBuild>(json);
        EXPECT_EQ(JsonSerialisation::Serialise(read), json);
        EXPECT_FALSE(CarBuildDelta::Calculate(build, read).AnyChanges());

        // With every upgrade it is as fast as a car of the next tier, and everything that fits it has a price.
        auto full = build;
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
            EXPECT_EQ(entry->AcquireMethod == ItemAcquireMethod::Blackmarket, !entry->BlackmarketCost.IsEmptyOrZero());
            // Items that a contract earns have one, with their own name on it.
            EXPECT_EQ(entry->ContractBlueprint.SourceId, "CarItem_" + entry->Item()->GetId());
            if (entry->AcquireMethod == ItemAcquireMethod::Contract)
                EXPECT_TRUE(entry->Item()->ContractBlueprintGenerator);
        }
}

TEST_F(Content, ChatAndNamesHaveRules) {
    const auto& chat = GameDatabase::First<ChatSettings>();
    EXPECT_NE(chat.CensoredPhrases.Substitute("oh shit", false, "#"), "oh shit");
    const auto& names = GameDatabase::First<UsernameValidationRules>();
    EXPECT_TRUE(names.AllowedCharacters().IsMatch("night-owl_7") && !names.AllowedCharacters().IsMatch("a b"));
    EXPECT_TRUE(names.DisallowedPhrases().IsMatch("Admin"));
    const auto& codes = GameDatabase::First<LobbyCodeValidationRules>();
    EXPECT_TRUE(codes.IsValid(codes.GenerateRandom()));
}

}  // namespace
