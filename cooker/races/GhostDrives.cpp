#include "cooker/races/GhostDrives.h"

#include <filesystem>

#include "cooker/races/Track.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "foundation/D.h"

namespace cook {

static std::string DriveAll(RaceToDrive& race) {
    Track track(race);
    std::vector<HouseGhost> ghosts;
    for (const auto& [name, car, share] : race.job.Document<std::vector<HouseDriver>>("races/house.drivers.json")) {
        const auto best = track.Run(car);
        const auto ghost = track.Run(car, best.Reached, share);
        D::Log("{}, {}: {} at best, {} as a ghost", race.course.Id, name, best.ScoringValue, ghost.ScoringValue);
        ghosts.push_back({name, GameDatabase::Lookup<RaceDefinition>(race.course.Id),
                          GameDatabase::Lookup<CarDefinition>(car), ghost.ScoringValue, float(ghost.Seconds),
                          StartLinePosition::Left, *ghost.Recording});
    }
    return JsonSerialisation::Serialise(ghosts);
}

std::string DriveGhosts(const std::string& contentFolder, const std::string& race) {
    RaceToDrive toDrive(contentFolder, race);
    const auto kept = Folders::TemporaryCache() + "/ghosts/" + toDrive.Hash();
    if (std::filesystem::exists(kept)) return Files::Read(kept);
    auto ghosts = DriveAll(toDrive);
    std::filesystem::create_directories(std::filesystem::path(kept).parent_path());
    Files::Save(kept, ghosts);
    return ghosts;
}

}  // namespace cook
