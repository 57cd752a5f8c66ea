// A race as far as cars touch it: the ground, the walls and what counts, without anything to see. Drivers of the
// project take their cars through it.
//
// It needs the physics world for itself: one at a time, and no game beside it.
#pragma once
#include "cars/drivers/WayDrivers.h"
#include "cooker/Generator.h"
#include "cooker/city/Courses.h"
#include "cooker/city/DistrictCollision.h"
#include "cooker/races/RacePlan.h"
#include "gamedata/GameDatabase.h"
#include "localserver/races/HouseGhosts.h"
#include "races/RaceKind.h"

namespace cook {

// All that decides about a drive.
struct RaceToDrive {
    // Sprint trials are driven like sprints.
    RaceToDrive(const std::string& contentFolder, const std::string& raceOrTrial);
    std::string Hash();

    Job job;
    RacePlan plan;
    DistrictPlan district;
    DistrictCourses courses;
    const Course& course;
    DistrictCollision ground;
    std::string definitions;
};

class Track {
public:
    explicit Track(const RaceToDrive& race);
    ~Track();

    struct Drive {
        std::vector<float> Reached;  // at each metre: see WayDriver
        float ScoringValue = 0;
        double Seconds = 0;
        std::shared_ptr<const CarReplay> Recording;
    };
    // As well as it can be done. Throws where the car gets stuck or misses a checkpoint, and where a ghost does not
    // finish.
    Drive Run(const CarBuild& build, const std::vector<float>& best = {}, float share = 1);
    Drive RunWith(float strength, const CarBuild& build, const Drive& best);
    Drive PlayBack(const HouseGhost& ghost);
    ::ScoreType ScoreType() const { return _scoreType; }

private:
    CarManager& Spawn(const CarBuild& build) const;
    std::shared_ptr<WayDriver> AtWheel(const CarManager& car, const RaceRunner& runner) const;

    std::shared_ptr<AssetSource> _content;
    Spline _way;
    Owned<GameDatabase> _definitions;
    ::ScoreType _scoreType = ScoreType::Time;
    std::vector<Owned<CollisionMesh>> _ground;
    Ref<RaceKind> _race;
};

}  // namespace cook
