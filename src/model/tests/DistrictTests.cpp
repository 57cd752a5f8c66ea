/*
 * Checks which activities a district holds, which district an activity belongs to and where fast
 * travel puts a car. The districts come from a small JSON database, while portal and ground are
 * built as scene objects. App is reset before and after each test, so that one test's scene does
 * not reach the next.
 */
#include <gtest/gtest.h>

#include "engine/frame/App.h"
#include "engine/physics/Collider.h"
#include "gamedata/tests/TestDatabase.h"
#include "model/DistrictUtilities.h"

namespace {

class Portal final : public Component, public IActivityStart {
public:
    const ActivityDefinition* Race = nullptr;
    const ActivityDefinition* Activity() const override { return Race; }
};

// Offers the one call that this travel makes on a car; an empty place means that the car was not
// moved.
class PlacedCar {
public:
    std::optional<Vec3> place;
    void ResetToLocation(Vec3 position, Quat) { place = position; }
};

class Districts : public testing::Test {
protected:
    void SetUp() override { App::Reset(); }
    void TearDown() override { App::Reset(); }
    TestDatabase _database{R"({
        "RaceDefinition": { "ring": {}, "quay": {}, "lost": {} },
        "ChallengeDefinition": { "drift": {} },
        "DistrictDefinition": {
            "a_hill": { "RaceDefinitions": ["ring"] },
            "b_harbour": { "RaceDefinitions": ["ring", "quay", "quay"], "ChallengeDefinitions": ["drift"] }
        }
    })"};
    RaceDefinition& _ring = *GameDatabase::Lookup<RaceDefinition>("ring");
};

TEST_F(Districts, HoldActivities) {
    const auto& harbour = *GameDatabase::Lookup<DistrictDefinition>("b_harbour");
    // quay is listed twice but counted once, which leaves ring, quay and drift.
    EXPECT_EQ(DistrictUtilities::GetActivities<ActivityDefinition>(harbour).size(), 3u);
    EXPECT_EQ(DistrictUtilities::GetActivities<RaceDefinition>(harbour).size(), 2u);
    EXPECT_EQ(DistrictUtilities::GetDistrictForActivity(_ring).GetId(), "a_hill");
    EXPECT_THROW(DistrictUtilities::GetDistrictForActivity(*GameDatabase::Lookup<RaceDefinition>("lost")),
                 std::runtime_error);
}

TEST_F(Districts, CarsTravelToTheGroundBehindAPortal) {
    auto& portal = SceneObject::Create("Portal");
    portal.AddComponent<Portal>().Race = &_ring;
    portal.SetPose({{0, 2, 10}, FromEuler({0, 90, 0})});
    // An inactive portal has to be found as well.
    portal.SetActive(false);
    EXPECT_EQ(DistrictUtilities::TryGetPosAndRotForFastTravel(&_ring)->Position.y, 2);  // no ground below

    auto& ground = SceneObject::Create("Ground");
    ground.SetLayer(Layer::Drivable);
    ground.SetActive(false);
    auto& box = ground.AddComponent<BoxCollider>();
    // The top of the box lies at y = -1 + 2 / 2 = 0.
    box.Centre = {0, -1, 0};
    box.Size = {100, 2, 100};
    ground.SetActive(true);
    PlacedCar car;
    const auto travel = DistrictUtilities::MoveCarToFastTravelPosition(car, &_ring, {});
    ASSERT_TRUE(car.place);
    // Turned by 90 degrees the portal faces +x, so five units behind it is x = -5, and the ground
    // lowers y from 2 to 0.
    EXPECT_NEAR(glm::distance(*car.place, Vec3(-5, 0, 10)), 0, 0.01f);
    // The car is in place before the first pump; the pumps only let the travel finish.
    App::Pump(30 + 15 + 18 + 4);
    EXPECT_TRUE(travel.IsDone());
    EXPECT_FALSE(DistrictUtilities::TryGetPosAndRotForFastTravel(nullptr));
}

}  // namespace
