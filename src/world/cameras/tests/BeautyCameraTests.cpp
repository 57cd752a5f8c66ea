/*
 * Checks how BeautyCamera corrects a placement: the pitch is brought within its limit, and the
 * distance shrinks before a wall but not below a minimum. One wanted placement serves all three
 * calls, and only the wall changes between them.
 */
#include <gtest/gtest.h>

#include "engine/frame/App.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "world/cameras/BeautyCamera.h"

namespace {

class OrbitCamera : public testing::Test {
protected:
    void SetUp() override { App::Reset(); }
    void TearDown() override { App::Reset(); }
};

TEST_F(OrbitCamera, StaysWithinItsLimitsAndOutOfTheScenery) {
    auto& camera = SceneObject::Create("camera").AddComponent<BeautyCamera>();
    CameraPlacement corrected;
    PosAndRot pose;
    Vec3 pivot;
    const CameraPlacement wanted{{0, 1, 0}, {2, 90}, {0, 0}, 12};
    camera.ComputePlacementInfo(wanted, corrected, pose, pivot);
    EXPECT_EQ(corrected.PitchAndYaw, Vec2(5, 90));
    // The pitch of 2 came back as 5, so of the 12 metres about 11.95 lie along x.
    EXPECT_NEAR(pose.Position.x, -12 * std::cos(glm::radians(5.0f)), 1e-3)
        << "it looks along x, so it stands before it";

    // A wall at x = -8, one metre thick.
    auto& wall = SceneObject::Create("wall");
    // It stays inactive until its layer, place and size are set.
    wall.SetActive(false);
    wall.SetLayer(Layer::Wall);
    wall.SetPosition({-8, 0, 0});
    wall.AddComponent<BoxCollider>().Size = {1, 20, 20};
    wall.SetActive(true);
    App::Pump();
    camera.ComputePlacementInfo(wanted, corrected, pose, pivot);
    // The wall's near face is at x = -7.5 and the eye should stop 0.1 before it. Along the sloping
    // line of sight 7.4 becomes about 7.43.
    EXPECT_NEAR(corrected.Distance, 7.4f / std::cos(glm::radians(5.0f)), 0.05f);

    wall.SetPosition({-2, 0, 0});
    App::Pump();
    camera.ComputePlacementInfo(wanted, corrected, pose, pivot);
    // The face is now at -1.5, nearer than the least distance, so 5 wins over the wall.
    EXPECT_EQ(corrected.Distance, 5) << "never closer than the least distance";
}

}  // namespace
