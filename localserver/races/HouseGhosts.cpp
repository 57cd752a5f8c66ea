#include "localserver/races/HouseGhosts.h"

#include <boost/json/serialize.hpp>

#include "cars/replay/CarReplaySerialiser.h"
#include "engine/data/Hash.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/activities/HouseLivery.h"
#include "gamedata/items/CarItems.h"
#include "localserver/Service.h"

CarBuild HouseGhost::Build() const {
    auto build = HouseLivery::BuildFor(Driver, CarDefinition, RaceDefinition);
    if (HasAllUpgrades)
        build.InstalledUpgradeDefinitions = CarItems::GetAllCompatibleItems<UpgradeDefinition>(*CarDefinition);
    return build;
}

// All but the drive, which takes long to read.
static HouseGhost ReadHead(const std::string& text) {
    auto head = ParseJson(text).as_object();
    head.erase("replay");
    return JsonSerialisation::Deserialize<HouseGhost>(boost::json::serialize(head));
}

void UnpackDriveOf(const Ghost& ghost, const Service& service) {
    if (!ghost.account.empty() || !service.files.ReadKept(ghost.id).empty()) return;
    const auto key = HouseGhost::KeyOf(ghost.race->GetId(), ghost.driver, ghost.build.CarDefinition->GetId());
    for (const auto* asset : service.packs.AssetsIn(key)) {
        const auto house = JsonSerialisation::Deserialize<HouseGhost>(service.packs.Read(*asset));
        const auto replay = CarReplaySerialiser::Serialize(house.Replay);
        service.files.Add(ghost.id, {reinterpret_cast<const char*>(replay.data()), replay.size()});
    }
}

void WelcomeHouseGhosts(Service& service) {
    const auto assets = service.packs.AssetsIn(HouseGhost::Folder);
    std::string hashes;
    for (const auto* asset : assets) hashes += asset->Hash;
    for (const auto& livery : GameDatabase::GetAllElements<HouseLivery>())
        hashes += JsonSerialisation::Serialise(livery->Colours) + JsonSerialisation::Serialise(livery->DecalLayers);
    if (service.settings.Get("house_ghosts") == HashOf(hashes)) return;

    Sqlite::Transaction transaction(service.database);
    service.ghosts.RemoveHouseGhosts();
    bool isWhole = true;  // else they are asked again at the next start
    for (const auto* asset : assets) {
        const auto house = ReadHead(service.packs.Read(*asset));
        if (!house.RaceDefinition || !house.CarDefinition) {
            service.Say("{} drives what the content lacks", asset->Key);
            isWhole = false;
            continue;
        }
        const Ghost ghost{Uuid::Random(),
                          {},
                          house.Driver,
                          house.RaceDefinition,
                          house.Build(),
                          house.ScoringValue,
                          house.FinishLineCrossedAt,
                          house.StartLinePosition,
                          house.BestValue};
        service.ghosts.Add(ghost, service.Now());
    }
    if (isWhole) service.settings.Set("house_ghosts", HashOf(hashes));
    transaction.Commit();
}
