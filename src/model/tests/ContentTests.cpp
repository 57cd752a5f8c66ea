// The authored content as a whole.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "gamedata/authoring/GameDatabaseReader.h"
#include "gamedata/json/JsonSerialisation.h"
#include "model/CarBuildDelta.h"
#include "model/CarUtilities.h"
#include "model/ChatSettings.h"
#include "model/NameRules.h"
#include "model/PerformanceRankUtility.h"

namespace {

class Content : public testing::Test {
protected:
    Content() {
        Assets::AddSource(_source);
        _database.reset(GameDatabaseReader::ReadFolder("content/definitions"));
        GameDatabase::SetCurrent(_database.get());
    }
    ~Content() override {
        _database.reset();
        Assets::RemoveSource(_source.get());
    }

private:
    std::shared_ptr<AssetSource> _source = MakeFolderSource("content");
    Owned<GameDatabase> _database;
};

TEST_F(Content, EveryCarLeavesTheFactoryPricedRankedAndWrittenDown) {
    const auto cars = GameDatabase::GetAllElements<CarDefinition>();
    EXPECT_EQ(cars.size(), 6u);
    for (const auto& car : cars) {
        const auto stock = CarBuild::Stock(car);
        EXPECT_FALSE(stock.InstalledModDefinitions.empty()) << car->GetId();
        EXPECT_TRUE(stock.Wheels.FrontRims().WheelDefinition && stock.Wheels.FrontTires().TireDefinition);
        const auto [rank, most] = PerformanceRankUtility::ComputeStockAndMaxPrForCar(*car);
        EXPECT_EQ(PerformanceRankUtility::CalculatePerformanceRank(stock), rank);
        EXPECT_GT(most, rank) << car->GetId();

        auto tuned = stock;
        tuned.LoadAllUpgrades();
        EXPECT_FALSE(CarBuildDelta::Calculate(stock, tuned).CalculateCostToApply().IsEmptyOrZero()) << car->GetId();
        const auto written = JsonSerialisation::Serialise(tuned);
        const auto read = JsonSerialisation::Deserialize<CarBuild>(written);
        EXPECT_EQ(JsonSerialisation::Serialise(read), written);
        EXPECT_FALSE(CarBuildDelta::Calculate(tuned, read).AnyChanges()) << car->GetId();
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
