// The game races itself: scripted drivers take every car through the city.
#include <gtest/gtest.h>

#include "cars/drivers/WayDrivers.h"
#include "cars/tests/TestDrive.h"
#include "cooker/city/Courses.h"
#include "cooker/city/DistrictCollision.h"
#include "cooker/city/Ramps.h"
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

    void AddTo(TestDrive&) const {
        TestDrive::Add(*drivable, Layer::Drivable);
        for (auto* standing : {wall.get(), things.get()}) TestDrive::Add(*standing, Layer::Wall);
    }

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
    // How far they move a second: 1 is all the way, up or down.
    float triggers = 0, stick = 0;
};
float Moved(SmoothInput before, SmoothInput now) { return std::abs(float(now.Value()) - float(before.Value())) / 15; }

template<class Driver>
Drive Follow(const DrivenDistrict& district, const Spline& way, const char* model, float rank, float startSpeed = 0) {
    TestDrive drive(false);
    district.AddTo(drive);
    const auto first = way.Evaluate(0.0f);
    const Pose start{first.position + Vec3{0, 0.25f, 0}, LookRotation({first.tangent.x, 0, first.tangent.z})};
    auto& car = drive.Spawn(model, rank, start);
    if (startSpeed > 0) drive.RollAt(startSpeed);
    car.Rigidbody().SetPose(start);
    const auto driver = std::make_shared<Driver>(car, way);
    car.InputGeneratorManager().AddInputGenerator(driver);
    Drive result;
    int steps = 0, slidingSteps = 0;
    CarInput last;
    for (; !driver->HasArrived() && steps < 60 * 150; ++steps) {
        App::Pump();
        const auto state = car.GetCarSimulatorState().Body;
        const auto& body = state.Synced;
        result.longestFlight = std::max(result.longestFlight, body.Grounded ? 0 : state.Dynamic.TimeAirborne);
        slidingSteps += body.Drifting;
        result.wallSteps += body.CollisionLayers != 0;
        const auto& input = state.Dynamic.Input;
        result.triggers += Moved(last.Acceleration, input.Acceleration) + Moved(last.Brake, input.Brake);
        result.stick += Moved(last.Left, input.Left) + Moved(last.Right, input.Right);
        last = input;
        if (steps % 10 == 0)
            result.farthest = std::max(result.farthest, way.FindNearest(car.Rigidbody().Position()).distance);
    }
    EXPECT_TRUE(driver->HasArrived()) << model << " is stuck at " << driver->Along() << " m";
    result.seconds = float(steps) / 60;
    result.sliding = float(slidingSteps) / float(steps);
    result.triggers /= result.seconds, result.stick /= result.seconds;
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
        EXPECT_LT(lap.triggers, 1) << model;
        EXPECT_LT(lap.stick, 0.5f) << model;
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
            EXPECT_LT(drift.farthest, 5) << model;
            EXPECT_EQ(drift.wallSteps, 0) << model;
            EXPECT_LT(drift.triggers, 2) << model;
            EXPECT_LT(drift.stick, 4) << model;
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
        district.AddTo(drive);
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

// From behind and from the side a ramp is a wall: nobody ends up inside, whatever their speed, and nobody stays there.
TEST(DrivingInTheCity, RampsTurnAsideWhoComesFromTheWrongSide) {
    for (const auto* district : {&Brinehook(), &Vesperfell()})
        for (const auto& ramp : PlaceRamps(district->roads))
            for (const float from : {0.0f, 90.0f, 270.0f})  // from behind, from the sides
                for (const float kmh : {40.0f, 90.0f, 200.0f}) {
                    const float heading = glm::degrees(std::atan2(ramp.direction.x, ramp.direction.y)) + 180 + from;
                    const Quat rotation = FromEuler({0, heading, 0});
                    const Vec3 ahead = rotation * Forward;
                    const Vec2 start = ramp.place - Vec2(ahead.x, ahead.z) * (from == 0 ? 8.0f : 7.0f);
                    if (district->shape.Kerb(start) > -1) continue;  // a lane has no room beside it
                    TestDrive drive(false);
                    district->AddTo(drive);
                    const Pose pose{{start.x, district->shape.Height(start) + 0.2f, start.y}, rotation};
                    auto& car = drive.Spawn("rasuno", 300, pose);
                    car.Rigidbody().SetPose(pose);
                    car.Rigidbody().SetVelocity(ahead * (kmh / 3.6f));
                    drive.Held->Throttle = 1;
                    int inside = 0, slow = 0;
                    for (int i = 0; i < 300; ++i) {
                        App::Pump();
                        const Vec2 off = OnGround(car.Rigidbody().Position()) - ramp.place;
                        const float along = glm::dot(off, ramp.direction);
                        const float slope = (along / Ramp::Length + 0.5f) * Ramp::Height;
                        inside +=
                            std::abs(along) < Ramp::Length / 2 - 0.5f && slope > 0.5f &&
                            std::abs(glm::dot(off, RightOf(ramp.direction))) < Ramp::Width / 2 - 0.5f &&
                            car.Rigidbody().Position().y < district->shape.Height(ramp.place + off) + slope - 0.5f;
                        slow += std::abs(drive.Speed()) < 15;
                    }
                    EXPECT_LT(inside, 10) << kmh << " km/h from " << from << " at " << ramp.place.x;
                    EXPECT_LT(slow, 180) << kmh << " km/h from " << from << " at " << ramp.place.x;
                }
}

TEST(DrivingInTheCity, WhoJumpsARampTouchesNoneOfItsWalls) {
    for (const auto* district : {&Brinehook(), &Vesperfell()})
        for (const auto& ramp : PlaceRamps(district->roads))
            for (const float kmh : {30.0f, 90.0f, 130.0f})
                for (const float aside : {0.0f, 1.8f}) {
                    const Vec2 start = ramp.place - ramp.direction * 12.0f + RightOf(ramp.direction) * aside;
                    const Vec3 ahead{ramp.direction.x, 0, ramp.direction.y};
                    TestDrive drive(false);
                    district->AddTo(drive);
                    const Pose pose{{start.x, district->shape.Height(start) + 0.2f, start.y}, LookRotation(ahead)};
                    auto& car = drive.Spawn("nibbet", 300, pose);
                    car.Rigidbody().SetPose(pose);
                    car.Rigidbody().SetVelocity(ahead * (kmh / 3.6f));
                    drive.Held->Throttle = 1;
                    int touches = 0;
                    while (glm::dot(OnGround(car.Rigidbody().Position()) - ramp.place, ramp.direction) < 9) {
                        App::Pump();
                        const LayerMask touched(car.GetCarSimulatorState().Body.Synced.CollisionLayers);
                        touches += (touched & MaskOf(Layer::Wall)) != 0;
                    }
                    EXPECT_EQ(touches, 0) << kmh << " km/h, " << aside << " m aside, at " << ramp.place.x;
                }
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
                EXPECT_LT(drive.farthest, 3) << where;
                if (road.plan->Id == "rd_rope") continue;  // too narrow to pass its ramp
                EXPECT_EQ(drive.wallSteps, 0) << where;
                // Flat out, a climb that ends at a crossing may lighten the wheels.
                EXPECT_LT(drive.longestFlight, 0.5f) << where;
            }
        }
    }
}

}  // namespace
