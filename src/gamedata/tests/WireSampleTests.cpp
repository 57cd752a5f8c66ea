// What the game's own types look like on every wire: documents written by hand from the conventions.
#include <gtest/gtest.h>

#include "engine/services/Files.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "gamedata/carbuild/CarBuild.h"
#include "gamedata/cars/CarDefinition.h"
#include "gamedata/contracts/Reward.h"
#include "gamedata/contracts/StaticContractBlueprint.h"
#include "gamedata/currency/Currency.h"
#include "gamedata/json/JsonSerialisation.h"
#include "gamedata/tests/Element.h"

namespace {

// Reads a sample into T and expects writing it to give the same text, so the order of keys, the
// spacing and the form of numbers all count.
template<class T>
void ReadAndWriteAgain(const std::string& name) {
    auto text = Files::Read("src/gamedata/tests/samples/" + name);
    // Drops the last character, the newline at the end of the file, as the serialiser's output
    // must match without it. The sample may not be empty, since pop_back needs a character.
    text.pop_back();
    EXPECT_EQ(JsonSerialisation::Serialise(JsonSerialisation::Deserialize<T>(text)), text) << name;
}

TEST(WireSamples, AreReadAndWrittenAlike) {
    const auto database = MakeOwned<GameDatabase>(std::vector<GameDatabaseElement*>{
        Element<CarDefinition>("nibbet"), Element<ModDefinition>("nibbet_hood_vent"),
        Element<ModDefinition>("nibbet_spoiler_lip"), Element<UpgradeDefinition>("up_engine"),
        Element<PaintFinishDefinition>("pf_solid"), Element<DecalDefinition>("dc_gull"),
        Element<CamberDefinition>("ca_stock"), Element<SuspensionDefinition>("su_lowered"),
        Element<NeonLayoutDefinition>("ne_under"), Element<WheelDefinition>("wheel_fork"),
        Element<TireDefinition>("ty_street"), Element<CurrencyDefinition>("Cash"),
        Element<CurrencyDefinition>("Credits"), Element<DistrictDefinition>("vesperfell")});
    // Made current before the first sample is read, so that the names in it can be resolved.
    GameDatabase::SetCurrent(database.get());
    ReadAndWriteAgain<CarBuild>("car_build.json");
    // The list holds base pointers, so each reward must come back as its own derived type to be
    // written alike.
    ReadAndWriteAgain<std::vector<std::shared_ptr<RewardBase>>>("rewards.json");
    ReadAndWriteAgain<StaticContractBlueprint>("blueprint.json");
}

}  // namespace
