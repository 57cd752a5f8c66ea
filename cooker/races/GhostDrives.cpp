#include "cooker/races/GhostDrives.h"

#include <filesystem>

#include "cooker/races/Track.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "foundation/D.h"

namespace cook {

// Slides come in whole ones: who missed the share tries again, a little bolder or calmer.
static Track::Drive DriveShare(Track& track, const HouseDriver& driver, bool isForPoints) {
    const auto best = track.Run(driver.Car);
    const float wanted = isForPoints ? best.ScoringValue * driver.Share : best.ScoringValue / driver.Share;
    Track::Drive nearest;
    float share = driver.Share, miss = 1e9f;
    for (int tries = 0; tries < 5 && miss > 0.03f; ++tries) {
        auto drive = track.Run(driver.Car, best.Reached, share);
        const float reached = drive.ScoringValue / wanted;
        share *= isForPoints ? 1 / reached : reached;
        if (std::abs(reached - 1) > miss) continue;
        miss = std::abs(reached - 1);
        nearest = std::move(drive);
    }
    D::Log("{}: {} at best, {} as a ghost", driver.Name, best.ScoringValue, nearest.ScoringValue);
    return nearest;
}

static std::string DriveAll(RaceToDrive& race) {
    Track track(race);
    std::vector<HouseGhost> ghosts;
    for (const auto& driver : race.job.Document<std::vector<HouseDriver>>("races/house.drivers.json")) {
        const auto drive = DriveShare(track, driver, race.IsForPoints());
        ghosts.push_back({driver.Name, GameDatabase::Lookup<RaceDefinition>(race.course.Id),
                          GameDatabase::Lookup<CarDefinition>(driver.Car), drive.ScoringValue, float(drive.Seconds),
                          StartLinePosition::Left, *drive.Recording});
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
