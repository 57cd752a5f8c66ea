// What cars touch costs speed, and never holds whoever wants to drive.
#include <gtest/gtest.h>

#include "cars/tests/TestDrive.h"
#include "engine/frame/App.h"

namespace {

// At 80 km/h straight into something that stands 20 m ahead, on the throttle all the time.
class RunningInto : public testing::TestWithParam<std::pair<const char*, float>> {
protected:
    void Spawn() {
        drive.Spawn(GetParam().first, GetParam().second);
        drive.RollAt(80);
        drive.Car->Rigidbody().SetPose({{0, 0.19f, 0}, NoRotation});
        drive.Held->Throttle = 1;
    }
    float SecondsHeld() {
        int slow = 0;
        for (int i = 0; i < 300; ++i) App::Pump(), slow += std::abs(drive.Speed()) < 15;
        return float(slow) * TestDrive::Step;
    }
    TestDrive drive;
};

TEST_P(RunningInto, AHouseTurnsTheCarAlongItsFront) {
    drive.AddBox({0, 2, 20}, {400, 4, 1}, 0, Layer::Wall);
    Spawn();
    const float held = SecondsHeld();
    EXPECT_GT(held, 0.4f);
    EXPECT_LT(held, 0.85f);
    EXPECT_GT(drive.Speed(), 50);
}

TEST_P(RunningInto, ALampTurnsItAside) {
    drive.AddBox({0, 2, 20}, {0.4f, 5, 0.4f}, 0, Layer::Wall);
    Spawn();
    const float held = SecondsHeld();
    EXPECT_GT(held, 0.4f);
    EXPECT_LT(held, 0.9f);
    EXPECT_GT(drive.Car->Rigidbody().Position().z, 30) << "it drives on past the lamp";
}

// Otherwise a held key lets it crawl along the wall.
TEST_P(RunningInto, AWallIsLeftBehindWithTheSteeringHeldIntoIt) {
    drive.AddBox({0, 2, 20}, {400, 4, 1}, 70, Layer::Wall);
    Spawn();
    drive.Held->Steer = 1;
    EXPECT_LT(SecondsHeld(), 0.2f);
    EXPECT_GT(drive.Speed(), 40);
}

// Only the driver's throttle frees a car: nothing turns one that rolls against a wall or backs off.
TEST_P(RunningInto, WithoutThrottleItStandsWhereItStopped) {
    drive.AddBox({0, 2, 20}, {400, 4, 1}, 0, Layer::Wall);
    Spawn();
    drive.Held->Throttle = 0;
    TestDrive::Drive(4);
    EXPECT_LT(std::abs(std::remainder(ToEuler(drive.Car->Rigidbody().Rotation()).y, 360.0f)), 10);
}

INSTANTIATE_TEST_SUITE_P(Cars, RunningInto,
                         testing::Values(std::pair{"nibbet", 150.0f}, std::pair{"rasuno", 300.0f},
                                         std::pair{"drovarr", 450.0f}, std::pair{"obelant", 600.0f}));

}  // namespace
