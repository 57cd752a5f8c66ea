/*
 * Makes the ghosts of one race as JSON and keeps them for the next time. DriveGhosts looks for a
 * file named after the hash of the race, and lets DriveAll drive each driver of the house only
 * when there is none.
 */
#include "cooker/races/GhostDrives.h"

#include <filesystem>

#include "cooker/races/Track.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "foundation/D.h"

namespace cook {

static std::string DriveAll(RaceToDrive& race) {
    Track track(race);
    const Ref definition = GameDatabase::Lookup<RaceDefinition>(race.course.Id);
    if (!definition) throw std::runtime_error("No definition tells of the race \"" + race.course.Id + "\"");
    std::vector<HouseGhost> ghosts;
    for (const auto& driver : race.job.Document<std::vector<HouseDriver>>("races/house.drivers.json")) {
        // The best drive is made first, because RunShare takes it as its input.
        const auto best = track.Run(driver.Car), drive = track.RunShare(driver.Car, best, driver.Share);
        D::Log("{}: {} at best, {} as a ghost", driver.Name, best.ScoringValue, drive.ScoringValue);
        ghosts.push_back({driver.Name, definition, GameDatabase::Lookup<CarDefinition>(driver.Car), drive.ScoringValue,
                          float(drive.Seconds), StartLinePosition::Left, *drive.Recording});
    }
    return JsonSerialisation::Serialise(ghosts);
}

std::string DriveGhosts(const std::string& contentFolder, const std::string& race) {
    RaceToDrive toDrive(contentFolder, race);
    // Another hash means another file, so a changed race never meets an outdated answer.
    const auto kept = Folders::TemporaryCache() + "/ghosts/" + toDrive.Hash();
    if (std::filesystem::exists(kept)) return Files::Read(kept);
    auto ghosts = DriveAll(toDrive);
    std::filesystem::create_directories(std::filesystem::path(kept).parent_path());
    Files::Save(kept, ghosts);
    return ghosts;
}

}  // namespace cook
