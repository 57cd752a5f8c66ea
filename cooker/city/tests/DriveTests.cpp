// The game races itself: scripted drivers take every car through the city.
#include <gtest/gtest.h>

#include "cars/drivers/WayDrivers.h"
#include "cars/tests/TestDrive.h"
#include "cooker/city/Courses.h"
#include "cooker/city/DistrictCollision.h"
#include "cooker/city/Roadside.h"
#include "engine/frame/App.h"

namespace {

using namespace cook;

struct DrivenDistrict {
    explicit DrivenDistrict(const std::string& name)
        : plan(LoadDistrictPlan("content/world/" + name + ".district.json")), courses(MakeCourses(shape)) {
        const auto collision = MakeDistrictCollision(plan);
        drivable = MakeOwned<CollisionMesh>(collision.drivable.vertices, collision.drivable.indices);
        wall = MakeOwned<CollisionMesh>(collision.wall.vertices, collision.wall.indices);
        things = MakeOwned<CollisionMesh>(collision.things.vertices, collision.things.indices);
    }
    DistrictPlan plan;
    RoadMap roads{plan};
    GroundShape shape{roads};
    Owned<CollisionMesh> drivable, wall, things;
    DistrictCourses courses;

    Spline Road(const std::string& id) const {
        const auto road = std::ranges::find(roads.Roads(), id, [](const ::cook::Road& road) { return road.plan->Id; });
        std::vector<Vec3> points;
        for (float along = 0; along < road->length - 5; along += 10) {
            const auto at = road->At(along);
            points.emplace_back(at.position.x, at.height, at.position.y);
        }
        return Spline::Through(points, true);
    }
    Spline WayOf(const std::string& course) const {
        for (const auto* list : {&courses.Races, &courses.Challenges})
            for (const auto& found : *list)
                if (found.Id == course) return found.ToSpline();
        throw std::runtime_error("There is no course " + course);
    }
};
const DrivenDistrict& Brinehook() {
    static const DrivenDistrict district("brinehook");
    return district;
}
const DrivenDistrict& Vesperfell() {
    static const DrivenDistrict district("vesperfell");
    return district;
}

struct Drive {
    float seconds = 0;
    float sliding = 0;   // share of the time
    float farthest = 0;  // metres off the way
    int wallSteps = 0;
    float longestFlight = 0;  // seconds without ground
};

template<class Driver>
Drive Follow(const DrivenDistrict& district, const Spline& way, const char* model, float rank, float startSpeed = 0) {
    TestDrive drive(false);
    TestDrive::Add(*district.drivable, Layer::Drivable);
    TestDrive::Add(*district.wall, Layer::Wall);
    TestDrive::Add(*district.things, Layer::Wall);
    const auto first = way.Evaluate(0.0f);
    const Pose start{first.position + Vec3{0, 0.25f, 0}, LookRotation({first.tangent.x, 0, first.tangent.z})};
    auto& car = drive.Spawn(model, rank, start);
    if (startSpeed > 0) drive.RollAt(startSpeed);
    car.Rigidbody().SetPose(start);
    const auto driver = std::make_shared<Driver>(car, way);
    car.InputGeneratorManager().AddInputGenerator(driver);
    Drive result;
    int steps = 0, slidingSteps = 0;
    for (; !driver->HasArrived() && steps < 60 * 150; ++steps) {
        App::Pump();
        const auto state = car.GetCarSimulatorState().Body;
        const auto& body = state.Synced;
        result.longestFlight = std::max(result.longestFlight, body.Grounded ? 0 : state.Dynamic.TimeAirborne);
        slidingSteps += body.Drifting;
        result.wallSteps += body.CollisionLayers != 0;
        if (steps % 10 == 0)
            result.farthest = std::max(result.farthest, way.FindNearest(car.Rigidbody().Position()).distance);
    }
    EXPECT_TRUE(driver->HasArrived()) << model << " is stuck at " << driver->Along() << " m";
    result.seconds = float(steps) / 60;
    result.sliding = float(slidingSteps) / float(steps);
    return result;
}

TEST(DrivingInTheCity, LapsOfCoopersRoundTakeTheirTime) {
    const Spline way = Brinehook().Road("rd_coopers");
    const std::tuple<const char*, float, float> laps[] = {
        {"nibbet", 150, 59.4f},  {"nibbet", 300, 55.0f},  {"nibbet", 600, 49.8f},  {"rasuno", 150, 58.4f},
        {"rasuno", 300, 54.2f},  {"drovarr", 300, 52.1f}, {"drovarr", 450, 49.7f}, {"skerrel", 300, 54.1f},
        {"skerrel", 450, 51.2f}, {"yorune", 450, 51.2f},  {"yorune", 600, 49.2f},  {"obelant", 450, 49.6f},
        {"obelant", 600, 47.9f}};
    for (const auto& [model, rank, seconds] : laps) {
        const auto lap = Follow<RacingDriver>(Brinehook(), way, model, rank);
        EXPECT_NEAR(lap.seconds, seconds, seconds * 0.1f) << model << " at " << rank;
        EXPECT_EQ(lap.wallSteps, 0);
    }
}

TEST(DrivingInTheCity, EveryCarGetsRoundTheLoopsAndThroughTheDriftZones) {
    const std::pair<const DrivenDistrict&, Spline> loops[] = {{Brinehook(), Brinehook().Road("rd_tidewall")},
                                                              {Vesperfell(), Vesperfell().WayOf("race_river_ring")},
                                                              {Vesperfell(), Vesperfell().WayOf("race_crown_drift")}};
    const std::pair<const DrivenDistrict&, Spline> zones[] = {{Brinehook(), Brinehook().WayOf("chal_cannery_zone")},
                                                              {Brinehook(), Brinehook().WayOf("chal_breakwater_zone")},
                                                              {Vesperfell(), Vesperfell().WayOf("chal_hairpin_zone")},
                                                              {Vesperfell(), Vesperfell().WayOf("chal_steeple_zone")}};
    const std::pair<const char*, float> cars[] = {{"nibbet", 150},  {"rasuno", 300}, {"drovarr", 450},
                                                  {"skerrel", 300}, {"yorune", 600}, {"obelant", 600}};
    for (const auto& [model, rank] : cars) {
        for (const auto& [district, way] : loops) Follow<RacingDriver>(district, way, model, rank);
        for (const auto& [district, way] : zones) {
            const auto drift = Follow<SlidingDriver>(district, way, model, rank, 70);
            EXPECT_GT(drift.sliding, 0.9f) << model;
            EXPECT_LT(drift.farthest, 4) << model;
            EXPECT_EQ(drift.wallSteps, 0) << model;
        }
    }
}

// Lamps, trees and parked cars hold whoever drives straight at them.
TEST(DrivingInTheCity, NothingAtTheRoadsideLetsCarsThrough) {
    const auto& district = Vesperfell();
    std::map<ThingKind, int> tried;
    for (const auto& thing : PlaceRoadside(district.shape)) {
        std::vector<RoadHit> hits;
        district.roads.FindNear(thing.place, hits);
        if (thing.half.x <= 0 || hits.empty() || ++tried[thing.kind] > 3) continue;
        const auto nearest = std::ranges::min_element(hits, {}, &RoadHit::distance);
        const auto& road = district.roads.Roads()[std::size_t(nearest->road)];
        const Vec2 way = glm::normalize(thing.place - road.At(nearest->along).position),
                   from = thing.place - way * 9.0f;
        TestDrive drive(false);
        TestDrive::Add(*district.drivable, Layer::Drivable);
        TestDrive::Add(*district.wall, Layer::Wall);
        TestDrive::Add(*district.things, Layer::Wall);
        const Pose start{{from.x, district.shape.Height(from) + 0.25f, from.y}, LookRotation({way.x, 0, way.y})};
        auto& car = drive.Spawn("nibbet", 300, start);
        car.Rigidbody().SetPose(start);
        car.Rigidbody().SetVelocity(Vec3(way.x, 0, way.y) * (90 / 3.6f));
        float nearestToIt = 1e9f;
        for (int i = 0; i < 60; ++i) {
            App::Pump();
            nearestToIt = std::min(nearestToIt, glm::distance(OnGround(car.Rigidbody().Position()), thing.place));
        }
        // Half the width of the car: it may turn aside, but never passes.
        EXPECT_GT(nearestToIt, 0.85f) << int(thing.kind) << " at " << thing.place.x << ", " << thing.place.y;
    }
    EXPECT_GE(tried.size(), 5u);
}

// Roads as they are driven: on the right of the middle, where ramps do not stand, as fast as the bends allow.
TEST(DrivingInTheCity, EveryRoadIsSmoothBothWays) {
    for (const auto* district : {&Brinehook(), &Vesperfell()}) {
        for (const auto& road : district->roads.Roads()) {
            for (const float way : {1.0f, -1.0f}) {
                std::vector<Vec3> points;
                for (float along = 15; along < road.length - 15; along += 10) {
                    const Vec2 here = road.At(along).position, ahead = road.At(along + 1).position;
                    const Vec2 forward = glm::normalize(ahead - here) * way;
                    const Vec2 lane = here + Vec2{forward.y, -forward.x} * (road.plan->Width * 0.33f);
                    points.emplace_back(lane.x, road.At(along).height, lane.y);
                }
                if (way < 0) std::ranges::reverse(points);
                const auto drive = Follow<RacingDriver>(*district, Spline::Through(points, false), "obelant", 600);
                const std::string where = road.plan->Id + (way < 0 ? " backwards" : "");
                EXPECT_LT(drive.farthest, 8) << where;
                // Flat out, a climb that ends at a crossing may lighten the wheels. The Ropewalk is too narrow to pass
                // its ramp.
                if (road.plan->Id != "rd_rope") EXPECT_LT(drive.longestFlight, 0.5f) << where;
            }
        }
    }
}

}  // namespace
