/*
 * Builds a small game database for driving tests and car builds that fit it. Six cars without
 * differences of their own come from a text in the code, while driving values, sizes and tricks
 * are read from the content folder, so the tests feel changes to those files. MakeTestDatabase has
 * to run first and its result has to be kept, because TestBuild looks everything up in the current
 * database.
 */
#include "cars/tests/TestDefinitions.h"

#include "engine/assets/Assets.h"
#include "engine/assets/FolderSource.h"
#include "engine/services/Files.h"
#include "gamedata/authoring/GameDatabaseReader.h"

// The cars differ in nothing but their driving. Ranks are made of upgrades that bring one each.
static constexpr const char* Cars = R"({
    "for each car": { "nibbet": {}, "rasuno": {}, "drovarr": {}, "skerrel": {}, "yorune": {}, "obelant": {} },
    "CarDefinition": { "{car}": { "TierDefinition": "tier_street" } },
    "TierDefinition": { "tier_street": { "BasePerformanceRank": 150 } },
    "UpgradeDefinition": { "upgrade": { "GrantedPerformanceRank": 1 } },
    "MetagameData": { "metagame": { "PerformanceRankRangeStart": 150, "PerformanceRankRangeEnd": 600 } },
    "SuspensionTypes": { "suspensions": { "Stock": "susp_stock", "Lowered": "susp_low", "Slammed": "susp_slam" } },
    "SuspensionDefinition": { "susp_stock": {}, "susp_low": {}, "susp_slam": {} }
})";

Owned<GameDatabase> MakeTestDatabase() {
    const auto content = MakeFolderSource("content");  // the tricks' names
    Assets::AddSource(content);
    std::vector documents{DefinitionDocument::Read("cars", Cars, DateTime{})};
    for (const std::string path :
         {"cars/driving.json", "cars/driving_factors.json", "cars/sizes.json", "progression/tricks.json"})
        documents.push_back(DefinitionDocument::Read(path, Files::Read("content/definitions/" + path), DateTime{}));
    Owned<GameDatabase> database(GameDatabaseReader::Read(documents));
    Assets::RemoveSource(content.get());
    GameDatabase::SetCurrent(database.get());
    return database;
}

// The street tier gives 150 and each upgrade adds 1, so rank 300 takes 150 copies of the same
// upgrade and rank 150 none. The rank must not be below 150, as the difference becomes an unsigned
// count.
CarBuild TestBuild(const std::string& model, int rank) {
    CarBuild build;
    build.CarDefinition = GameDatabase::Lookup<CarDefinition>(model);
    build.Stance.SuspensionDefinition = GameDatabase::First<SuspensionTypes>().Stock;
    build.InstalledUpgradeDefinitions.assign(std::size_t(rank - 150),
                                             GameDatabase::Lookup<UpgradeDefinition>("upgrade"));
    return build;
}
