// What a car does beyond its manoeuvres: rest, teleports, tricks, nitro.
#include <gtest/gtest.h>

#include "cars/CarDestroyerCollider.h"
#include "cars/events/BodyEvents.h"
#include "cars/tests/TestDrive.h"
#include "engine/frame/App.h"
#include "engine/scene/Scenes.h"
#include "engine/tests/PumpUntil.h"

namespace {

TEST(Cars, SensorsFillTheCarsVolume) {
    TestDrive drive;
    drive.Spawn("nibbet", 150);
    const auto& sensors = *drive.Car->Owner().GetInChildren<CarSensors>();
    const auto box = sensors.GetBoxColliderOffsetAndSize(), cushion = sensors.GetAirCushionOffsetAndSize();
    // Centre minus and plus half the height give the box's bottom at 0.254 and its top at 1.27.
    // The air cushion is as high as the gap below the box.
    EXPECT_NEAR(box.Offset.y - box.Size.y / 2, 0.254f, 1e-4f);
    EXPECT_NEAR(box.Offset.y + box.Size.y / 2, 1.27f, 1e-4f);
    EXPECT_NEAR(cushion.Size.y, 0.254f, 1e-4f);
    const auto wheel = sensors.GetWheelDetectorOriginAndLength(WheelIdentifier::RearLeft);
    EXPECT_NEAR(wheel.Origin.x, -0.765f, 1e-4f);
    EXPECT_NEAR(wheel.Origin.z, -1.225f, 1e-4f) << "half the wheelbase";
    EXPECT_THROW(sensors.GetWheelDetectorOriginAndLength(WheelIdentifier(4)), std::out_of_range);
}

TEST(Cars, RaysComeBackInOrderWithAndWithoutThreads) {
    TestDrive drive;
    const auto ground = MaskOf(Layer::Drivable);
    for (const bool useJobs : {false, true}) {
        CarPhysicsJobRunner runner(useJobs);
        runner.Setup();
        std::vector<CarPhysicsJobTicket> tickets;
        // The three rays have different answers, so a mix-up in the order would show: ground at 3,
        // nothing above, ground at 1.
        runner.AddRaycastJobs({{{0, 3, 0}, -Up, 9, ground}, {{0, 3, 0}, Up, 9, ground}, {{0, 1, 0}, -Up, 9, ground}},
                              tickets);
        runner.Schedule();
        runner.Complete();
        std::vector<RaycastHit> hits;
        runner.GetJobResults(tickets, hits);
        // An assertion and not an expectation, because the lines below index the hits.
        ASSERT_EQ(hits.size(), 3u);
        EXPECT_FLOAT_EQ(hits[0].distance, 3);
        EXPECT_FALSE(hits[1]);
        EXPECT_FLOAT_EQ(hits[2].distance, 1);
    }
}

class BrokenVisualiser final : public Component, public ICarVisualiser {
public:
    // Queues one ray before it throws, so the runner is left with a job whose owner has failed.
    // The remaining overrides do nothing.
    void AddPhysicsJobs(CarPhysicsJobRunner& runner) override {
        runner.AddRaycastJob({{0, 3, 0}, -Up, 9, MaskOf(Layer::Drivable)});
        throw std::runtime_error("no wheels");
    }
    void RetrievePhysicsJobResults(const CarPhysicsJobRunner&) override {}
    void PosePuppet(const CarSimulatorState&) override {}
    CarVisualPose GetPose() const override { return {}; }
    void SetPose(const CarVisualPose&) override {}
    void ResetVisuals() override {}
    void PrepareForErrorCorrection() override {}
    void StartErrorCorrection() override {}
};

TEST(Cars, DriveOnWhenTheirRaysCannotBeQueued) {
    TestDrive drive;
    drive.ExpectsErrors = true;
    drive.Spawn("nibbet", 150);
    App::Pump();
    // The table of reflected fields is used to put the broken visualiser in place of the car's
    // own, after a first frame with the working one.
    auto& broken = drive.Car->Owner().AddComponent<BrokenVisualiser>();
    for (const auto& field : TableOf<CarManager>().fields)
        if (field.name == "_visualiser") field.type().reference.set(field.in(drive.Car), &broken);
    App::Pump(2);
    // Two pumps give two messages: the first failure didn't stop the car from being asked again.
    EXPECT_EQ(drive.Logged, "no wheels; no wheels; ");
}

TEST(Cars, RestOnASlopeUntilWoken) {
    TestDrive drive(false);
    // The ground rises from -15 to 15 over a length of 200, which is 0.15 or about 8.5 degrees,
    // the pitch that the car is spawned with.
    drive.Add({{-50, -15, -100}, {-50, 15, 100}, {50, 15, 100}, {50, -15, -100}}, {0, 1, 2, 0, 2, 3});
    drive.Spawn("nibbet", 150, {{0, 0.2f, 0}, FromEuler({-8.5f, 0, 0})});
    drive.Held->Brake = true;
    TestDrive::Drive(1.5f);
    // Reads the state anew on each call, so the same check serves before and after waking.
    const auto sleeps = [&] { return drive.Car->GetCarSimulatorState().Body.Synced.Sleeping; };
    ASSERT_TRUE(sleeps());
    const Vec3 place = drive.Car->Rigidbody().Position();
    EXPECT_NEAR(place.z, 0, 0.1f);
    TestDrive::Drive(5);
    // Compared exactly: a sleeping car must not creep at all in these five seconds.
    EXPECT_EQ(drive.Car->Rigidbody().Position(), place);
    drive.Car->WakeUp();
    // The brake is still held, so the check comes soon after waking; earlier, 1.5 seconds on the
    // brake were enough to fall asleep.
    TestDrive::Drive(0.4f);
    EXPECT_FALSE(sleeps());
    drive.Held->Brake = false;
    drive.Held->Throttle = 1;
    TestDrive::Drive(2);
    EXPECT_GT(drive.Speed(), 15) << "away uphill";
}

TEST(Cars, SlideAlongASmoothWallWhereverTheyMeetIt) {
    // Moving the wall by 0.1 at a time changes where between two steps the car touches it, so that
    // contact is tried at about twenty offsets.
    for (float wall = 38; wall < 40; wall += 0.1f) {
        TestDrive drive;
        // Turned by 80 degrees, the long side lies about 10 degrees off the car's path, so the car
        // meets it at a shallow angle.
        drive.AddBox({0, 2, wall}, {800, 4, 1}, 80, Layer::Wall);
        drive.Spawn("yorune", 400);
        drive.RollAt(80);
        // The car is put back at the origin after RollAt, so its distance to the wall depends on
        // the loop value alone.
        drive.Car->Rigidbody().SetPose({{0, 0.19f, 0}, NoRotation});
        drive.Held->Throttle = 1;
        for (int i = 0; i < 180; ++i) {
            App::Pump();
            // Rolling at 80 with full throttle, the car may never drop to 75 in any of the 180
            // steps; checking just the end would miss a brief snag.
            ASSERT_GT(drive.Speed(), 75) << wall << " m away, after " << i << " steps";
        }
    }
}

TEST(Cars, TeleportsHappenOnceAtTheNextStep) {
    TestDrive drive;
    drive.Spawn("nibbet", 150);
    drive.RollAt(100);
    int teleports = 0;
    drive.Car->Teleported.Add([&] { ++teleports; });
    // Two requests are made before a single step. The later one wins, the event fires once, and
    // the place 5 to the side is never taken.
    drive.Car->ResetToLocation({5, 0.19f, 0}, NoRotation);
    const auto second = drive.Car->ResetToLocationAsync({0, 0.19f, 90}, FromEuler({0, -90, 0}));
    App::Pump();
    EXPECT_TRUE(second.IsDone());
    EXPECT_EQ(teleports, 1);
    EXPECT_NEAR(drive.Car->Rigidbody().Position().z, 90, 0.01f);
    // The yaw was given as -90 and is read back as 270, the same direction.
    EXPECT_NEAR(drive.Car->GetRigidbodyState().Rotation.y, 270, 0.1f);
    EXPECT_LT(drive.Speed(), 1);

    CancelSource cancel;
    const auto cancelled = drive.Car->ResetToLocationAsync({0, 0.19f, 0}, NoRotation, cancel.get_token());
    // Cancelling ends the task at once, before any step has run, yet the step that follows still
    // carries out the teleport.
    cancel.request_stop();
    EXPECT_TRUE(cancelled.WasCancelled());
    App::Pump();
    EXPECT_EQ(teleports, 2) << "the wait ended, not the teleport";
}

// Where they last drove freely, or at the place before that.
TEST(Cars, ComeBackFromWhereTheyCannotGoOn) {
    struct Case {
        const char* what;
        Vec3 place;
        float seconds;  // until then it may have come free by itself
    };
    // The post is 2 high and the car is set down above it at 2.5. The four walls leave a space 3
    // wide, from -1.5 to 1.5, and 6 long, from 87 to 93.
    for (const auto& [what, place, seconds] : {Case{"below the ground", {0, -3, 30}, 5},
                                               {"on a post", {0, 2.5f, 60}, 4},
                                               {"between four walls", {0, 0.2f, 90}, 8}}) {
        TestDrive drive;
        drive.AddBox({0, 1, 60}, {1, 2, 1}, 0, Layer::Wall);
        for (const float side : {-1.0f, 1.0f}) {
            drive.AddBox({side * 2, 2, 90}, {1, 4, 8}, 0, Layer::Wall);
            drive.AddBox({0, 2, 90 + side * 3.5f}, {5, 4, 1}, 0, Layer::Wall);
        }
        auto& car = drive.Spawn("nibbet", 150);
        car.ResetToLocation({0, 0.19f, -60}, NoRotation);
        drive.Held->Throttle = 1;
        // Four seconds of free driving give the car places to return to. The run must end before
        // 20, short of the first test place at 30.
        TestDrive::Drive(4);
        const float before = car.Rigidbody().Position().z;
        ASSERT_LT(before, 20);
        int teleports = 0;
        car.Teleported.Add([&] { ++teleports; });
        // Done twice, so that the return itself must leave the car with somewhere to go back to.
        for (int time = 0; time < 2; ++time) {
            car.Rigidbody().SetPose({place, NoRotation});
            car.Rigidbody().SetVelocity(Vec3{0});
            // Stops at the first teleport and allows 60 steps for each second, so 300 steps for
            // the 5 seconds below the ground.
            for (int i = 0; i < int(seconds * 60) && teleports == time; ++i) App::Pump();
            ASSERT_EQ(teleports, time + 1) << what;
            // The car has to come back behind the point it had reached, by less than 30, and at
            // its normal height.
            EXPECT_GT(car.Rigidbody().Position().z, before - 30) << what;
            EXPECT_LT(car.Rigidbody().Position().z, before) << what;
            EXPECT_NEAR(car.Rigidbody().Position().y, 0.19f, 0.1f) << what;
        }
    }
}

TEST(Cars, EarnTricksAndNitroByDriving) {
    TestDrive drive;
    // The box is 1 wide around 1.9, so its near side is at 1.4, close beside a car driving along
    // the middle.
    drive.AddBox({1.9f, 1, 500}, {1, 2, 3}, 0, Layer::Wall);
    // A ramp 6 wide that rises 2.2 over a length of 12, about 10 degrees, and ends in a drop.
    drive.Add({{-3, 0, 700}, {3, 0, 700}, {-3, 2.2f, 712}, {3, 2.2f, 712}}, {0, 2, 3, 0, 3, 1});
    drive.Spawn("rasuno", 600);
    // Looks through the whole log, so a trick may have been registered at any time before the
    // check.
    const auto registered = [&](const char* trick) {
        return drive.Logged.find(std::string(trick) + ": Trick Registered") != std::string::npos;
    };
    drive.Held->Throttle = 1;
    // Waits until the car is 20 past the box, to give the near miss time to be registered.
    PumpUntil([&] { return drive.Car->Rigidbody().Position().z >= 520; });
    EXPECT_TRUE(registered("trick_nearmiss"));
    PumpUntil([&] { return drive.Car->Rigidbody().Position().z >= 900; });
    EXPECT_TRUE(registered("trick_jump"));
    TestDrive::Drive(8);
    EXPECT_TRUE(registered("trick_clean"));
    std::vector<TrickState> tricks;
    drive.Car->GetTrickStates(tricks);
    // By now the jump and the clean drive are finished, and the high speed trick alone is still
    // going on.
    ASSERT_EQ(tricks.size(), 1u);
    EXPECT_EQ(tricks[0].TrickDefinition->GetId(), "trick_highspeed");
    EXPECT_EQ(tricks[0].Phase, TrickPhase::Ongoing);
    EXPECT_GT(tricks[0].Quality, 0.9f);

    const float charge = drive.Car->GetCarSimulatorState().Body.Dynamic.NitroChargeAmount.Value0To100();
    EXPECT_GT(charge, 40);
    const auto nitro = [&] { return drive.Car->GetCarSimulatorState().Body.Dynamic; };
    // The car keeps driving while it charges. Asking for nitro in each step below 100 percent must
    // not start it.
    while (nitro().NitroChargeAmount < Percent::OneHundred) {
        drive.Held->Nitro = true;  // too early: nothing happens
        App::Pump();
        ASSERT_FALSE(nitro().Nitro);
    }
    const float speed = drive.Speed();
    drive.Held->Nitro = true;
    // Nitro still burns after 1.5 seconds and is out after another 1.6, so it lasts between 1.5
    // and 3.1 seconds.
    TestDrive::Drive(1.5f);
    EXPECT_TRUE(nitro().Nitro);
    EXPECT_GT(drive.Speed(), speed + 10);
    TestDrive::Drive(1.6f);
    EXPECT_FALSE(nitro().Nitro);
    // Nitro charged by driving must not raise the suspicion that the test with forced charges
    // below provokes.
    EXPECT_FALSE(drive.Car->IsCheater());
}

TEST(Cars, TurningTricksFollowTheWheel) {
    TestDrive drive;
    drive.Spawn("rasuno", 300);
    drive.RollAt(60);
    // A short pull of the handbrake with full steering, then steering the other way under
    // throttle, which has to end and register the handbrake turn.
    drive.Held->Steer = 1;
    drive.Held->Handbrake = true;
    TestDrive::Drive(0.5f);
    drive.Held->Handbrake = false;
    drive.Held->Throttle = 1;
    TestDrive::Drive(0.6f);
    drive.Held->Steer = -1;
    TestDrive::Drive(1.5f);
    EXPECT_NE(drive.Logged.find("trick_handbrake: Trick Registered"), std::string::npos);
    // Slower this time and with the steering held. The throttle is still on from before, so the
    // car goes on circling after the handbrake is released.
    drive.RollAt(45);
    drive.Held->Steer = 1;
    drive.Held->Handbrake = true;
    TestDrive::Drive(0.33f);
    drive.Held->Handbrake = false;
    TestDrive::Drive(5);
    std::vector<TrickState> tricks;
    drive.Car->GetTrickStates(tricks);
    ASSERT_FALSE(tricks.empty());
    EXPECT_EQ(tricks[0].TrickDefinition->GetId(), "trick_donut");
    // The donut is still among the current tricks while the wheel is turned; straightening it ends
    // the trick and has it registered.
    drive.Held->Steer = 0;
    TestDrive::Drive(2);
    EXPECT_NE(drive.Logged.find("trick_donut: Trick Registered"), std::string::npos);
}

TEST(Cars, NitroThatCannotBeEarnedMakesACheater) {
    TestDrive drive;
    drive.Spawn("nibbet", 150);
    auto& body = *drive.Car->Owner().GetInChildren<BodySimulator>();
    // Each round fills the nitro and empties it with no step in between, so none of it can come
    // from driving. The check precedes the round: six rounds are tolerated and the seventh makes
    // the car a cheater.
    for (int i = 0; i < 7; ++i) {
        EXPECT_FALSE(drive.Car->IsCheater()) << i;
        const NitroSyncEvent full(Percent::OneHundred, Percent::Zero), none(Percent::Zero, Percent::Zero);
        body.ProcessCarEvent(&full);
        body.ProcessCarEvent(&none);
    }
    EXPECT_TRUE(drive.Car->IsCheater());
    // A reset clears the verdict, which shows after the next step.
    drive.Car->ResetInPlaceImmediate();
    App::Pump();
    EXPECT_FALSE(drive.Car->IsCheater());
}

TEST(Cars, ABodyOfItsOwnBreaksProps) {
    TestDrive drive;
    auto& car = drive.Spawn("nibbet", 150);
    // Five points of a pyramid with a base of 2 by 4 and a height of 1, and no indices.
    const auto shape = MakeOwned<CollisionMesh>(
        std::vector<Vec3>{{-1, 0, -2}, {1, 0, -2}, {-1, 0, 2}, {1, 0, 2}, {0, 1, 0}}, std::vector<std::uint32_t>{});
    auto& object = SceneObject::Create("destroyer", &car.Owner());
    // The object is inactive while its fields are filled in, so the component starts with its mesh
    // and its car already set.
    object.SetActive(false);
    auto& destroyer = object.AddComponent<CarDestroyerCollider>();
    // The fields are addressed by position, the mesh first and the car second. The casts take
    // whatever is there, so reordering the component's fields would break this unnoticed by the
    // compiler.
    const auto& fields = destroyer.Type().fields;
    *static_cast<Ref<CollisionMesh>*>(fields[0].in(&destroyer)) = shape.get();
    *static_cast<Ref<CarManager>*>(fields[1].in(&destroyer)) = &car;
    object.SetActive(true);
    // The body is looked up afresh each time through the destroyer's own Manages, so null means
    // that no such body exists at that moment.
    const auto find = [&]() -> RigidBody* {
        for (auto* body : Scenes::FindAll<RigidBody>())
            if (destroyer.Manages(*body)) return body;
        return nullptr;
    };
    drive.RollAt(90);
    ASSERT_TRUE(find());
    // While the car is moving the body may trail it a little, by less than 0.5.
    EXPECT_LT(glm::distance(find()->Position(), car.Rigidbody().Position()), 0.5f);
    car.ResetToLocation({50, 0.19f, 0}, NoRotation);
    App::Pump();
    // After a teleport the body must be at the new place within the same step, not drawn there
    // gradually.
    EXPECT_NEAR(find()->Position().x, 50, 0.01f);
    object.SetActive(false);
    // Deactivating the object takes its body out of the scene.
    EXPECT_FALSE(find());
}

}  // namespace
