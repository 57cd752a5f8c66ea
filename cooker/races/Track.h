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
#include "engine/physics/CollisionMesh.h"
#include "gamedata/GameDatabase.h"
#include "localserver/races/HouseGhosts.h"
#include "races/RaceKind.h"

namespace cook {

// All that decides about a drive.
struct RaceToDrive {
    RaceToDrive(const std::string& contentFolder, const std::string& race);
    std::string Hash();
    bool IsForPoints() const { return plan.Type.starts_with("Drift"); }  // else for time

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
    // In a stock car. Throws where it gets stuck or misses a checkpoint, and where a ghost does not finish.
    Drive Run(const std::string& model, const std::vector<float>& best = {}, float share = 1);
    Drive RunShare(const std::string& model, const Drive& best, float share);  // only as well as that
    Drive PlayBack(const HouseGhost& ghost);

private:
    void AddGround(const CollisionPart& part, Layer layer);
    CarManager& Spawn(const std::string& model) const;
    std::shared_ptr<WayDriver> AtWheel(const CarManager& car, const RaceRunner& runner) const;

    std::shared_ptr<AssetSource> _content;
    bool _isForPoints;
    Spline _way;
    Owned<GameDatabase> _definitions;
    std::vector<Owned<CollisionMesh>> _meshes;
    Ref<RaceKind> _race;
};

}  // namespace cook
