#include "localserver/races/HouseGhosts.h"

#include "cars/replay/CarReplaySerialiser.h"
#include "engine/data/Hash.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/activities/HouseLivery.h"
#include "localserver/Service.h"

void WelcomeHouseGhosts(Service& service) {
    const auto assets = service.packs.AssetsIn(HouseGhost::Folder);
    std::string hashes;
    for (const auto* asset : assets) hashes += asset->Hash;
    for (const auto& livery : GameDatabase::GetAllElements<HouseLivery>())
        hashes += JsonSerialisation::Serialise(livery->Colours) + JsonSerialisation::Serialise(livery->DecalLayers);
    if (service.settings.Get("house_ghosts") == HashOf(hashes)) return;

    Sqlite::Transaction transaction(service.database);
    service.ghosts.RemoveHouseGhosts();
    for (const auto* asset : assets) {
        const auto house = JsonSerialisation::Deserialize<HouseGhost>(service.packs.Read(*asset));
        if (!house.RaceDefinition || !house.CarDefinition) {
            service.Say("{} drives what the content lacks", asset->Key);
            continue;
        }
        const Ghost ghost{Uuid::Random(),
                          {},
                          house.Driver,
                          house.RaceDefinition,
                          HouseLivery::BuildFor(house.Driver, house.CarDefinition, house.RaceDefinition),
                          house.ScoringValue,
                          house.FinishLineCrossedAt,
                          house.StartLinePosition};
        const auto replay = CarReplaySerialiser::Serialize(house.Replay);
        service.files.Add(ghost.id, {reinterpret_cast<const char*>(replay.data()), replay.size()});
        service.ghosts.Add(ghost, service.Now());
    }
    service.settings.Set("house_ghosts", HashOf(hashes));
    transaction.Commit();
}
