// How a body leans and wheels hang, from what the simulation says.
#include <gtest/gtest.h>

#include "cars/tests/TestDrive.h"
#include "cars/visuals/BodyVisualiser.h"
#include "cars/visuals/WheelVisualiser.h"
#include "engine/assets/Template.h"
#include "engine/frame/App.h"

TEST(CarPose, BodiesLeanAgainstWhatMovesThem) {
    const TestDrive drive;
    const Owned<Template> body(Template::Read("body", R"({ "components": [{ "type": "BodyVisualiser",
        "PitchAndRollInfo": { "Stock": { "RollScale": 3, "RollSmoothTime": 0.1, "PitchSmoothTime": 0.1,
                                         "PitchScaleAccelerating": -2, "PitchScaleDecelerating": 3 } } }] })"));
    auto& visualiser = *Instantiate(body->Root()).GetComponent<BodyVisualiser>();
    visualiser.SetCarBuild(TestBuild("nibbet", 150));
    BodySimulatorState state;
    state.Dynamic.Speed = 50;
    const auto after = [&](float speedChange, float steering) {
        state.Dynamic.Steering = steering;
        for (int i = 0; i < 60; ++i) {
            state.Dynamic.Speed += speedChange / 60;
            App::Pump();
            visualiser.CalculatePose(state);
        }
        return visualiser.GetPose();
    };
    // Degrees; a nose that rises counts below 0, a body that leans to the left above.
    EXPECT_NEAR(after(30, 0).Pitch, -2, 0.1f);
    EXPECT_NEAR(after(-30, 0).Pitch, 3, 0.1f);
    EXPECT_NEAR(after(0, 0).Pitch, 0, 0.1f);
    EXPECT_NEAR(after(0, 1).Roll, 1.5f, 0.1f);
    state.Dynamic.DriftAngle = 30, state.Dynamic.DriftFactor = 1;
    EXPECT_NEAR(after(0, 1).Roll, -1.5f, 0.1f);
}

TEST(CarPose, ANoseIsLevelAgainSoonAfterEachGear) {
    const TestDrive drive;
    const Owned<Template> body(Template::Read("body", R"({ "components": [{ "type": "CarSoundSystem" },
        { "type": "BodyVisualiser", "SoundSystem": "./", "GearShiftUpAmount": 0.5,
          "ShiftRockCurve": [[0, 0], [0.2, 1], [0.55, -0.35], [1, 0]] }] })"));
    auto& car = Instantiate(body->Root());
    auto& visualiser = *car.GetComponent<BodyVisualiser>();
    visualiser.SetCarBuild(TestBuild("nibbet", 150));
    for (const float speed : {15.0f, 20.0f, 40.0f, 100.0f}) {
        BodySimulatorState state;
        state.Dynamic.Speed = speed;
        car.GetComponent<CarSoundSystem>()->OnShiftUp();
        float most = 0;
        for (int i = 0; i < 60; ++i) {
            App::Pump();
            visualiser.CalculatePose(state);
            most = std::max(most, visualiser.GetPose().Pitch);
        }
        EXPECT_GT(most, 0) << speed;
        EXPECT_NEAR(visualiser.GetPose().Pitch, 0, 0.05f) << speed;
    }
}

TEST(CarPose, WheelsStandOnTheGroundAndNeverAboveTheirMount) {
    const TestDrive drive;
    const Owned<Template> mount(Template::Read("mount", R"({ "components": [{ "type": "WheelVisualiser",
        "WheelRadius": 0.3, "SuspensionLength": 0.25, "WheelRoot": "Root", "WheelSlotAnchorRoot": "Root", "Spray": "Root" }],
        "children": [{ "name": "Root", "components": [{ "type": "ParticleEffect" }] }] })"));
    auto& visualiser = *Instantiate(mount->Root()).GetComponent<WheelVisualiser>();
    const auto& spray = *visualiser.Owner().GetInChildren<ParticleEffect>();
    const auto extensionAt = [&](float height) {
        visualiser.Owner().SetPosition({0, height, 0});
        App::Pump();
        CarPhysicsJobRunner runner(true);
        runner.Setup();
        visualiser.SchedulePhysicsJobs(runner);
        runner.Schedule(), runner.Complete();
        visualiser.RetrievePhysicsJobResults(runner);
        visualiser.CalculatePose({}, {});
        visualiser.ApplyPose();
        EXPECT_EQ(spray.IsPlaying(), height < 0.55f) << height;
        return visualiser.GetPose().Extension;
    };
    EXPECT_NEAR(extensionAt(0.4f), 0.1f, 0.001f);
    EXPECT_EQ(extensionAt(0.2f), 0);
    // In the air it drops gently.
    EXPECT_NEAR(extensionAt(5), 0.25f * 5 / 60, 0.001f);
    for (int i = 0; i < 120; ++i) extensionAt(5);
    EXPECT_NEAR(extensionAt(5), 0.25f, 0.001f);
}
