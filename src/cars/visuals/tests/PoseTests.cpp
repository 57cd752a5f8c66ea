// How a body leans and wheels hang, from what the simulation says.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "cars/tests/TestDrive.h"
#include "cars/visuals/CarVisualiser.h"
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
    // Fast enough that losing 30 within a second never brings the car to a stop.
    state.Dynamic.Speed = 50;
    // Runs 60 frames, a second in all, so speedChange is the change per second. That is ten times
    // the smoothing time of 0.1, long enough for the pose to settle. The state carries over from
    // one call to the next.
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
    // The pitch settles at the scale itself, 3 when slowing by 30 a second and -2 when gaining as
    // much.
    EXPECT_NEAR(after(-30, 0).Pitch, 3, 0.1f);
    EXPECT_NEAR(after(0, 0).Pitch, 0, 0.1f);
    // Full steering gives half of the RollScale of 3.
    EXPECT_NEAR(after(0, 1).Roll, 1.5f, 0.1f);
    // A full drift turns the lean round while the steering stays the same.
    state.Dynamic.DriftAngle = 30, state.Dynamic.DriftFactor = 1;
    EXPECT_NEAR(after(0, 1).Roll, -1.5f, 0.1f);
}

TEST(CarPose, ANoseIsLevelAgainSoonAfterEachGear) {
    const TestDrive drive;
    // The curve rises to 1 at 0.2, swings to the other side at 0.55 and is back at 0 by its end.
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
        // Starts at 0, so the check below passes only if the nose really dipped.
        float most = 0;
        for (int i = 0; i < 60; ++i) {
            App::Pump();
            visualiser.CalculatePose(state);
            most = std::max(most, visualiser.GetPose().Pitch);
        }
        EXPECT_GT(most, 0) << speed;
        // The last frame counts: a second after the shift nothing of it may be left, at any of the
        // speeds.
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
    // One whole step of a wheel. The order matters: the mount is moved before the jobs are set up,
    // the results are fetched only after the jobs are complete, and the pose is worked out from
    // them before it is applied.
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
        // A wheel reaches down by its suspension and its radius, 0.25 + 0.3 = 0.55. Below that
        // height it touches the ground and sprays.
        EXPECT_EQ(spray.IsPlaying(), height < 0.55f) << height;
        return visualiser.GetPose().Extension;
    };
    // The extension is the height less the radius: 0.4 - 0.3 = 0.1. At 0.2 that would be -0.1, and
    // it stops at 0.
    EXPECT_NEAR(extensionAt(0.4f), 0.1f, 0.001f);
    EXPECT_EQ(extensionAt(0.2f), 0);
    // In the air it drops gently.
    EXPECT_NEAR(extensionAt(5), 0.25f * 5 / 60, 0.001f);
    // At about 0.02 a frame, 12 frames would be enough for the full length; 120 show that it goes
    // no further.
    for (int i = 0; i < 120; ++i) extensionAt(5);
    EXPECT_NEAR(extensionAt(5), 0.25f, 0.001f);
}

TEST(CarPose, ACarRisesOutOfGroundThatSwallowsItsWheels) {
    const TestDrive drive;
    // The ground is at 0, and the lower edge of a tyre may sink into it by Swallowed at most.
    constexpr float Radius = 0.3f, Swallowed = 0.1f, AxleZ = 1.25f;
    std::string wheels;
    // Doubled braces are plain ones in the result. Each piece starts with a comma because it
    // follows the body in the list of children, and the first letter of the name decides between
    // the front and the rear axle.
    for (const char* name : {"FrontLeft", "FrontRight", "RearLeft", "RearRight"})
        wheels +=
            fmt::format(R"(, {{ "name": "{}", "position": [0, 0.35, {}], "components": [{{ "type": "WheelVisualiser",
            "WheelRadius": {}, "WheelRoot": "./Root", "WheelSlotAnchorRoot": "./Root/Anchor" }}],
            "children": [{{ "name": "Root", "children": [{{ "name": "Anchor" }}] }}] }})",
                        name, name[0] == 'F' ? AxleZ : -AxleZ, Radius);
    const Owned<Template> car(
        Template::Read("car", R"({ "components": [{ "type": "CarVisualiser", "Body": "Visuals/Body",
        "FrontLeftWheel": "Visuals/FrontLeft", "FrontRightWheel": "Visuals/FrontRight",
        "RearLeftWheel": "Visuals/RearLeft", "RearRightWheel": "Visuals/RearRight" }],
        "children": [{ "name": "Visuals", "children": [{ "name": "Body", "components": [{ "type": "CarLights" },
            { "type": "NitroEffectManager" }, { "type": "BodyVisualiser", "AdjustmentRoot": "./Lean", "Lights": "./",
              "NitroEffectManager": "./" }], "children": [{ "name": "Lean" }] })" +
                                  wheels + "] }] }"));
    auto& visualiser = *Instantiate(car->Root()).GetComponent<CarVisualiser>();
    auto& body = *visualiser.Owner().GetInChildren<BodyVisualiser>();
    body.SetCarBuild(TestBuild("nibbet", 150));
    // The node "Lean", which the body moves against its owner. Its height is therefore how far the
    // car has been lifted.
    const auto& shell = *body.Owner().Children().front();
    // Goes through the same order of calls as for a single wheel, but for the whole car.
    const auto stepAt = [&](float height, float pitch) {
        visualiser.Owner().SetPose({{0, height, 0}, FromEuler({pitch, 0, 0})});
        App::Pump();
        CarPhysicsJobRunner runner(true);
        runner.Setup();
        visualiser.AddPhysicsJobs(runner);
        runner.Schedule(), runner.Complete();
        visualiser.RetrievePhysicsJobResults(runner);
        visualiser.PosePuppet({});
    };
    // Level, with its nose or its tail in the ground, and so deep that its mounts are buried.
    for (const auto& [height, pitch] : {std::pair{-0.25f, 0.0f}, {-0.15f, 6.0f}, {-0.15f, -6.0f}, {-0.4f, 0.0f}}) {
        // Forgets the lift of the previous case, which would otherwise sink back only slowly. For
        // the deepest one, the tyres would reach down to -0.4 + 0.35 - 0.3 = -0.35; as 0.1 is
        // allowed, the car has to rise by 0.25.
        visualiser.ResetVisuals();
        stepAt(height, pitch);
        for (const auto* wheel : visualiser.Owner().GetAllInChildren<WheelVisualiser>()) {
            const auto& tyre = *wheel->Owner().Children().front();
            EXPECT_GT(tyre.Position().y - Radius, -Swallowed - 0.01f) << height << " " << pitch;
            const Vec3 wing{0, 0, wheel->Owner().LocalPosition().z};
            // How far the shell has risen above this axle, along the body's own up axis so that it
            // also holds for a pitched car. It has to rise at least as far as the tyre.
            const float rise = glm::dot(shell.ToWorld(wing) - body.Owner().ToWorld(wing), body.Owner().UpAxis());
            EXPECT_GT(rise, tyre.LocalPosition().y - 0.01f) << "no tyre comes out of its wing";
        }
    }
    // In the air it sinks back gently; what kerbs and landings do moves nothing.
    stepAt(5, 0);
    // The last case left a lift of 0.25, and one frame takes a twelfth of it away.
    EXPECT_NEAR(shell.LocalPosition().y, 0.25f * 11 / 12, 0.001f);
    for (int i = 0; i < 120; ++i) stepAt(5, 0);
    // Now the tyres reach only 0.05 into the ground, less than the 0.1 allowed, so nothing is
    // lifted.
    stepAt(-0.1f, 0);
    EXPECT_NEAR(shell.LocalPosition().y, 0, 0.001f);
}
