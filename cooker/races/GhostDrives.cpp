#include "cooker/races/GhostDrives.h"

#include <filesystem>

#include "cooker/races/Track.h"
#include "engine/services/Files.h"
#include "engine/services/Folders.h"
#include "foundation/D.h"

namespace cook {

// All drives of a race, each car's best one first.
class GhostDriver {
public:
    explicit GhostDriver(const RaceToDrive& race)
        : _track(race), _race(GameDatabase::Lookup<RaceDefinition>(race.course.Id)) {
        if (!_race) throw std::runtime_error("No definition tells of the race \"" + race.course.Id + "\"");
    }

    HouseGhost Drive(const HouseDriver& driver, const std::string& car, bool hasAllUpgrades) {
        HouseGhost ghost{driver.Name, _race, GameDatabase::Lookup<CarDefinition>(car), hasAllUpgrades};
        const auto build = ghost.Build();
        auto& best = _bests[{car, hasAllUpgrades}];
        if (!best.Recording) best = _track.Run(build);
        const auto drive = driver.Strength < 1 ? _track.RunWith(driver.Strength, build, best) : best;
        D::Log("{}: {} at best, {} as a ghost", ghost.Driver, best.ScoringValue, drive.ScoringValue);
        ghost.BestValue = best.ScoringValue;
        ghost.ScoringValue = drive.ScoringValue;
        ghost.FinishLineCrossedAt = float(drive.Seconds);
        ghost.StartLinePosition = StartLinePosition::Left;
        ghost.Replay = *drive.Recording;
        return ghost;
    }

private:
    Track _track;
    const Ref<RaceDefinition> _race;
    std::map<std::pair<std::string, bool>, Track::Drive> _bests;
};

static std::string DriveAll(RaceToDrive& race) {
    GhostDriver wheel(race);
    std::vector<HouseGhost> ghosts;
    for (const auto& driver : race.job.Document<std::vector<HouseDriver>>("races/house.drivers.json")) {
        for (const auto& car : driver.Stock) ghosts.push_back(wheel.Drive(driver, car, false));
        for (const auto& car : driver.Full) ghosts.push_back(wheel.Drive(driver, car, true));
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
