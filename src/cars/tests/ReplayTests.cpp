// Recording a drive, playing it back, and its two written forms.
#include <gtest/gtest.h>

#include "cars/events/BodyEvents.h"
#include "cars/events/TrickEvents.h"
#include "cars/replay/CarReplaySerialiser.h"
#include "cars/replay/CompactBinary.h"
#include "cars/tests/TestDrive.h"
#include "engine/frame/App.h"

namespace {

// Slides, meets a wall, is put back on the road and drives on.
std::shared_ptr<CarReplay> RecordDrive(int rank = 300, const char* model = "rasuno") {
    // The roll begins before the recorder is attached, so the first keyframe already holds a
    // moving car. The scene and the driver live only as long as this function; what outlives it is
    // the replay.
    TestDrive drive;
    drive.AddBox({30, 2, 80}, {400, 4, 1}, 60, Layer::Wall);
    drive.Spawn(model, float(rank));
    drive.RollAt(80);
    const auto recorder = std::make_shared<CarReplayGenerator>();
    {
        const auto recording = drive.Car->RecorderScope(recorder);
        // Frames pass in here too. The three drives before the reset make 99 + 90 + 60 = 249
        // frames at 60 a second, while the tests find the teleport at frame 270, which leaves 21
        // for the start of the slide.
        drive.BeginSlide();
        TestDrive::Drive(1.65f);
        drive.Held->Steer = -1;
        TestDrive::Drive(1.5f);
        drive.Held->Steer = 0;
        TestDrive::Drive(1);
        // Leaves a teleportation in the replay at frame 270, and the three seconds after it add
        // 180 frames, up to 450. Tests that name 270, 449 or 450 rest on these durations and have
        // to change with them.
        drive.Car->ResetToLocation({-100, 0.19f, 0}, FromEuler({0, 270, 0}));
        TestDrive::Drive(3);
    }
    return recorder->GetGeneratedReplay();
}

// Reduces a list to its frame numbers, so that tests can compare when things happened without
// comparing the entries themselves. Keyframes, teleportations and events fit alike, as their
// entries carry a Frame.
std::vector<int> FramesOf(const auto& list) {
    std::vector<int> frames;
    for (const auto& entry : list) frames.push_back(entry.Frame.Index);
    return frames;
}

// Two minutes without mercy: from the middle over a ramp into a wall, and back for the next one. The smallest
// difference grows, for the driver answers to it.
std::shared_ptr<CarReplay> RecordLongDrive() {
    TestDrive drive;
    std::vector<Vec3> goals;
    // Each pass builds one side of the arena: a wall 90 from the middle, a ramp across the way to
    // it and two goals. The ramp rises from 0 at 36 to 1.2 at 43 and is down again at 50. The
    // goals alternate between a point 5 short of the wall's middle line and the centre, which
    // makes eight in all.
    for (const float yaw : {0.0f, 90.0f, 180.0f, 270.0f}) {
        const Quat turned = FromEuler({0, yaw, 0});
        drive.AddBox(turned * Vec3{0, 2, 90}, {180, 4, 1}, yaw, Layer::Wall);
        std::vector<Vec3> ramp{{-25, 0, 36}, {25, 0, 36}, {-25, 1.2f, 43}, {25, 1.2f, 43}, {-25, 0, 50}, {25, 0, 50}};
        for (Vec3& corner : ramp) corner = turned * corner;
        drive.Add(std::move(ramp), {0, 2, 3, 0, 3, 1, 2, 4, 5, 2, 5, 3});
        goals.insert(goals.end(), {turned * Vec3{0, 0, 85}, Vec3{0}});
    }
    drive.Spawn("yorune", 600);
    const auto recorder = std::make_shared<CarReplayGenerator>();
    const auto recording = drive.Car->RecorderScope(recorder);
    drive.Held->Throttle = 1;
    // The driver decides once for three frames, so 7200 frames take 2400 decisions. The count has
    // to stay a multiple of three, or the last pump would run past it.
    for (int frame = 0, goal = 0; frame < 7200; frame += 3) {
        const Vec3 way = goals[std::size_t(goal)] - drive.Car->Rigidbody().Position();
        // About the sine of the angle to the goal: positive when it lies to the right, near 0 when
        // it is straight ahead. Below 0.1 either way the wheel stays centred, so the car does not
        // twitch on a straight.
        const float side = glm::dot(glm::normalize(way), drive.Car->Rigidbody().Rotation() * Right);
        drive.Held->Steer = side > 0.1f ? 1 : side < -0.1f ? -1 : 0;
        // On sharp turns the handbrake is held at frames 0, 3, 6 and 9 of each 60, thus for a
        // fifth of every second, which throws the car into slides without stopping it for good.
        drive.Held->Handbrake = std::abs(side) > 0.7f && frame % 60 < 12;
        drive.Held->Nitro = frame % 600 == 0;
        // Moving on at a distance of 15 keeps the way to the goal far from zero length, for which
        // normalize would give NaN. The remainder leads from the eighth goal back to the first.
        if (glm::length(way) < 15) goal = (goal + 1) % int(goals.size());
        App::Pump(3);
    }
    return recorder->GetGeneratedReplay();
}

TEST(Replays, TheSameInputGivesTheSameDriveOnEveryMachine) {
    const auto drive = RecordLongDrive();
    ASSERT_EQ(drive->Frames(), 7200);
    int slides = 0, walls = 0, jumps = 0;
    for (const auto& event : drive->CarSimulatorEvents) {
        // A dynamic_cast of a null pointer gives null, so an envelope without an event counts as
        // nothing. A drift event adds 1 when the drift starts and 0 when it ends, so each slide
        // counts once.
        const auto* told = event.EventEnvelope.Event.get();
        if (const auto* drift = dynamic_cast<const BodyDriftChangeEvent*>(told)) slides += drift->DriftActive;
        if (const auto* touch = dynamic_cast<const BodyCollideChangeEvent*>(told))
            walls += (touch->CollisionLayers >> int(Layer::Wall) & 1);
        jumps += dynamic_cast<const BodyGroundedEndEvent*>(told) != nullptr;
    }
    // The rarest of the three must still come more than 20 times. Otherwise the hash could go on
    // matching over a drive that hardly tests sliding, contact or landing.
    EXPECT_GT(std::min({slides, walls, jumps}), 20)
        << slides << " slides, " << walls << " walls, " << jumps << " jumps";
    // Another value here means that ghosts drive differently from now on: in this build, on this machine, or since a
    // change.
    std::uint64_t hash = 14695981039346656037u;
    // Bit patterns are hashed and not values, so the last bit of one float is enough to change the
    // result, and 0 differs from -0. Since xor comes before the multiplication, order counts as
    // well: keyframe, then vector, then axis. Rearranging these loops changes the expected number
    // even if the car drives the same.
    for (const auto& keyframe : drive->Keyframes) {
        const auto& body = keyframe.CarState.RigidbodyState;
        for (const Vec3& vector : {body.Position, body.Rotation, body.Velocity, body.AngularVelocity})
            for (int axis = 0; axis < 3; ++axis)
                hash = (hash ^ std::bit_cast<std::uint32_t>(vector[axis])) * 1099511628211u;
    }
    EXPECT_EQ(hash, 9470131974593392813u);
}

TEST(Replays, KeyframesStandAtTheirFramesAndPlaybackFollowsThem) {
    // Held until the test ends, because GameDatabase::SetCurrent is given a raw pointer to it. The
    // tricks in the recording refer to its definitions.
    const auto database = MakeTestDatabase();
    const auto replay = RecordDrive();
    // A keyframe comes every 180 frames, at the teleport and at the last frame. The one at 270
    // does not shift the rhythm: the next is 360, not 450.
    EXPECT_EQ(FramesOf(replay->Keyframes), (std::vector{0, 180, 270, 360, 449}));
    EXPECT_EQ(FramesOf(replay->Teleportations), std::vector{270});

    TestDrive drive;
    drive.AddBox({30, 2, 80}, {400, 4, 1}, 60, Layer::Wall);
    // This car gets a pose of its own instead of the default that RecordDrive uses. Frame 0 is
    // compared below like the other keyframes, so StartPlayback has to bring the car to the
    // recorded start before the first pump.
    drive.Spawn("rasuno", 300, {{50, 0.19f, 50}, NoRotation});
    int teleports = 0;
    drive.Car->Teleported.Add([&] { ++teleports; });
    const auto again = std::make_shared<CarReplayGenerator>();
    {
        const auto recording = drive.Car->RecorderScope(again);
        drive.Car->StartPlayback(replay);
        for (int frame = 0; frame < replay->Frames(); ++frame) {
            ASSERT_TRUE(drive.Car->IsPlayingBack()) << frame;
            const Vec3 before = drive.Car->Rigidbody().Position();
            App::Pump();
            const auto* keyframe = replay->TryGetKeyframeData(FrameIndex(frame));
            // Between keyframes there is nothing to compare with. Frame 270 is left out because
            // the car jumps there, and its old position plus one step of velocity says nothing
            // about the new one.
            if (!keyframe || frame == 270) continue;
            // What the keyframe had to mend is less than the eye sees.
            const Vec3 expected = before + drive.Car->Rigidbody().Velocity() * TestDrive::Step;
            EXPECT_LT(glm::distance(expected, drive.Car->Rigidbody().Position()), 0.02f) << frame;
            EXPECT_EQ(drive.Car->GetCarState().TrickStates, keyframe->CarState.TrickStates) << frame;
        }
    }
    // The loop demands playback before every pump, the last included, so it must end with exactly
    // the 450th frame, neither earlier nor later.
    EXPECT_FALSE(drive.Car->IsPlayingBack()) << "it ends by itself";
    EXPECT_EQ(teleports, 1);
    // A recorder on the car in playback sees the replayed inputs as if a driver gave them, so
    // recording a playback yields the same inputs again.
    EXPECT_EQ(again->GetGeneratedReplay()->FrameInputs, replay->FrameInputs);
    EXPECT_TRUE(again->GetGeneratedReplay()->CarSimulatorEvents.empty()) << "a car in playback raises no events";
}

TEST(Replays, RecordersCountTheirOwnFrames) {
    TestDrive drive;
    drive.Spawn("nibbet", 150);
    const auto first = std::make_shared<CarReplayGenerator>(), second = std::make_shared<CarReplayGenerator>();
    drive.Car->StartRecorder(first);
    App::Pump(50);
    drive.Car->StartRecorder(second);
    // A recorder that is already running cannot be started again, and one that has stopped cannot
    // be stopped again. Both are mistakes of the caller and raise std::logic_error.
    EXPECT_THROW(drive.Car->StartRecorder(second), std::logic_error);
    App::Pump(181);
    drive.Car->StopRecorder(first);
    drive.Car->StopRecorder(second);
    EXPECT_THROW(drive.Car->StopRecorder(second), std::logic_error);
    // The first recorder saw 50 + 181 = 231 frames, so its last keyframe stands at 230. The second
    // saw 181, whose last index is 180; there the regular keyframe and the closing one coincide
    // and are stored once.
    EXPECT_EQ(FramesOf(first->GetGeneratedReplay()->Keyframes), (std::vector{0, 180, 230}));
    EXPECT_EQ(FramesOf(second->GetGeneratedReplay()->Keyframes), (std::vector{0, 180}));
}

TEST(Replays, FilesHoldAllOfIt) {
    const auto database = MakeTestDatabase();
    const auto replay = RecordDrive();
    const auto read = CarReplaySerialiser::Deserialize(CarReplaySerialiser::Serialize(*replay), 1);
    EXPECT_EQ(read->FrameInputs, replay->FrameInputs);
    ASSERT_EQ(read->Keyframes.size(), replay->Keyframes.size());
    for (std::size_t i = 0; i < read->Keyframes.size(); ++i) {
        const auto &found = read->Keyframes[i].CarState, &wanted = replay->Keyframes[i].CarState;
        EXPECT_EQ(found.RigidbodyState, wanted.RigidbodyState);
        EXPECT_EQ(found.CarSimulatorState, wanted.CarSimulatorState);
        EXPECT_EQ(found.TricksSimulatorState, wanted.TricksSimulatorState);
        EXPECT_EQ(found.TrickStates, wanted.TrickStates);
    }
    EXPECT_EQ(FramesOf(read->CarSimulatorEvents), FramesOf(replay->CarSimulatorEvents));
    EXPECT_EQ(FramesOf(read->Teleportations), FramesOf(replay->Teleportations));
    // Events are written with the id of their definition and find it again in the current
    // database. Comparing with the looked-up definition shows that the reference came back whole,
    // which frame numbers alone would not.
    const auto started = std::ranges::count_if(read->TrickSimulatorEvents, [](const CarReplayEvent& event) {
        const auto* start = dynamic_cast<const TrickOngoingStartedEvent*>(event.EventEnvelope.Event.get());
        return start && start->TrickDefinition == GameDatabase::Lookup<TrickDefinition>("trick_drift");
    });
    EXPECT_GT(started, 0);

    // The JSON is made from the copy that was read back, so these checks cover both forms in a
    // row. An event carries the name of its class as eventType, followed by its members.
    const std::string json = JsonSerialisation::Serialise(*read);
    EXPECT_TRUE(json.starts_with(R"({"frameInputs":[)")) << json.substr(0, 40);
    EXPECT_NE(json.find(R"("eventEnvelope":{"sourceId":0,"event":{"eventType":"BodyDriftChangeEvent","driftActive":)"),
              json.npos);
    EXPECT_NE(json.find(R"("lastDirectionSign":)"), json.npos);
    EXPECT_NE(json.find(R"("frames":450})"), json.npos);
    EXPECT_THROW(CarReplaySerialiser::Deserialize({}, 2), std::invalid_argument);
}

TEST(Replays, WhatWouldHarmADriveIsRefused) {
    const auto good = RecordDrive();
    // Each harm is done to a fresh copy, so the cases do not add up. Writing and reading both
    // stand inside the expectation, and an exception from either one passes.
    const auto expectRefused = [&](const char* what, auto harm) {
        CarReplay bad = *good;
        harm(bad);
        EXPECT_THROW(CarReplaySerialiser::Deserialize(CarReplaySerialiser::Serialize(bad), 1), std::exception) << what;
    };
    expectRefused("no keyframe", [](CarReplay& bad) { bad.Keyframes.clear(); });
    expectRefused("a keyframe beyond the end", [](CarReplay& bad) { bad.Keyframes[0].Frame = FrameIndex(100'000); });
    expectRefused("a frame before the start", [](CarReplay& bad) { bad.Teleportations[0].Frame = FrameIndex(-1); });
    // Frames then run 180, 0, 270 and so on, while each one by itself lies within the recording.
    // Only their order is wrong.
    expectRefused("time that goes back", [](CarReplay& bad) { std::swap(bad.Keyframes[0], bad.Keyframes[1]); });
    expectRefused("more teleports than frames",
                  [](CarReplay& bad) { bad.Teleportations.resize(std::size_t(bad.Frames()) + 2); });
    expectRefused("no inputs", [](CarReplay& bad) { bad.FrameInputs.clear(); });
    // 1e30 is still a finite number, so a check for NaN and infinity would let it pass; it takes a
    // limit on the size of the world.
    expectRefused("out of this world", [](CarReplay& bad) { bad.Teleportations[0].Position.x = 1e30f; });
    expectRefused("faster than anything",
                  [](CarReplay& bad) { bad.Keyframes[1].CarState.RigidbodyState.Velocity.z = 1e9f; });
    // Calls Validate directly to get at the wording. Only std::invalid_argument is caught, so an
    // exception of another type leaves the lambda and fails the test.
    const auto messageOf = [&](auto harm) -> std::string {
        CarReplay bad = *good;
        harm(bad.Keyframes[1].CarState);
        try {
            bad.Validate();
        } catch (const std::invalid_argument& error) {
            return error.what();
        }
        return "accepted";
    };
    // The message has to name the full path of the member and its value, so that a damaged
    // recording can be traced to one field.
    EXPECT_EQ(messageOf([](CarState& car) { car.CarSimulatorState.RearLeftWheel.Dynamic.Compression = 3; }),
              "The recording is damaged: CarState.CarSimulatorState.RearLeftWheel.Dynamic.Compression is 3.000000");
    // NaN compares false with everything, so a check of the form "below the minimum or above the
    // maximum" would accept it.
    EXPECT_NE(messageOf([](CarState& car) { car.CarSimulatorState.Body.Dynamic.DriftFactor = NAN; }), "accepted");
    EXPECT_NE(
        messageOf([](CarState& car) { car.TricksSimulatorState.BigDriftTrickSimulatorState.TriggerCount = INT_MAX; }),
        "accepted");
    // A few kilobytes would otherwise become gigabytes.
    std::string empty = R"({"frameInputs":[0],"keyframes":[{})";
    // Together with the one above this makes 3001 keyframes for a single frame of input, in about
    // nine kilobytes of text.
    for (int i = 0; i < 3000; ++i) empty += ",{}";
    EXPECT_THROW(JsonSerialisation::Deserialize<CarReplay>(empty + "]}"), JsonShapeError);
    // CarDefinition is the name of a real type, but not of an event. The name in the text must not
    // be enough to have an object of that type made.
    const std::string unknown = R"({"frameInputs":[0],"keyframes":[{"frame":0,"carState":{}}],"carSimulatorEvents":[
        {"frame":0,"eventEnvelope":{"sourceId":0,"event":{"eventType":"CarDefinition"}}}]})";
    EXPECT_THROW(JsonSerialisation::Deserialize<CarReplay>(unknown), std::exception);
}

// A replay that fails while it plays.
class EndingReplay final : public ICarReplay {
public:
    explicit EndingReplay(std::shared_ptr<CarReplay> good) : _good(std::move(good)) {}
    FrameIndex GetFirstKeyframeFrameIndex() const override { return FrameIndex::Zero; }
    CarReplayFrame GetPerFrameData(FrameIndex frame, std::vector<CarEventEnvelope>& car,
                                   std::vector<CarEventEnvelope>& tricks) const override {
        // Frames 0 to 9 are passed on from the good replay, so playback is well under way when
        // this is thrown out of the car's own update.
        if (frame.Index == 10) throw std::out_of_range("the stream broke off");
        return _good->GetPerFrameData(frame, car, tricks);
    }
    const CarTeleportation* TryGetTeleportationData(FrameIndex) const override { return nullptr; }
    const CarReplayKeyframe* TryGetKeyframeData(FrameIndex frame) const override {
        return _good->TryGetKeyframeData(frame);
    }
    // Never final, so the only way for playback to end is the exception.
    bool IsFinalFrame(FrameIndex) const override { return false; }

private:
    std::shared_ptr<CarReplay> _good;
};

TEST(Replays, OneThatFailsStopsAndTheCarDrivesOn) {
    const auto good = RecordDrive();
    TestDrive drive;
    drive.ExpectsErrors = true;
    drive.Spawn("rasuno", 300);
    drive.Car->StartPlayback(std::make_shared<EndingReplay>(good));
    // Ten frames play, the eleventh throws, and the nine left over show that the failed replay is
    // not asked again: one more attempt would log the text a second time.
    App::Pump(20);
    EXPECT_FALSE(drive.Car->IsPlayingBack());
    EXPECT_EQ(drive.Logged, "the stream broke off; ") << "once";
    // The input held here reaches the car only if playback has let go of it, which the gain in
    // speed proves.
    drive.Held->Throttle = 1;
    const float speed = drive.Speed();
    App::Pump(30);
    EXPECT_GT(drive.Speed(), speed);
}

// -------------------------------------------------------------------------------------------------------- compact form

std::string Hex(const CompactBinary::Bytes& bytes) {
    std::string text;
    for (const auto byte : bytes) text += fmt::format("{:02X} ", byte);
    return text;
}
// The inverse of Hex: three characters stand for a byte, two digits and a space. The space after
// the last byte may be missing, and a single character left over is ignored.
CompactBinary::Bytes Bytes(std::string_view hex) {
    CompactBinary::Bytes bytes;
    for (std::size_t i = 0; i + 1 < hex.size(); i += 3)
        bytes.push_back(std::uint8_t(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16)));
    return bytes;
}

TEST(CompactForm, IsFixedByteByByte) {
    const auto database = MakeTestDatabase();
    auto* drift = GameDatabase::Lookup<TrickDefinition>("trick_drift");
    const auto envelope = [](CarEventSourceId source, CarEventRef event) {
        return Hex(CompactBinary::Serialise(CarEventEnvelope{source, std::move(event)}));
    };
    // An envelope starts with its member count, 02, then the source as four bytes, low byte first,
    // then a tag for the kind of event and that event's own member count. Here 01 is true and 00
    // 00 00 3F is 0.5.
    EXPECT_EQ(envelope(CarEventSourceId::Body, std::make_shared<BodyDriftChangeEvent>(true, 0.5f)),
              "02 00 00 00 00 01 02 01 00 00 00 3F ");
    EXPECT_EQ(envelope(CarEventSourceId::Body, std::make_shared<BodyGroundedEndEvent>()), "02 00 00 00 00 02 00 ");
    EXPECT_EQ(envelope(CarEventSourceId::Body, nullptr), "02 00 00 00 00 FF ");
    EXPECT_EQ(envelope(CarEventSourceId::Body, std::make_shared<NitroSyncEvent>(Percent::Zero, Percent::OneHundred)),
              "02 00 00 00 00 06 02 00 00 00 00 00 00 C8 42 ");
    // A definition is stored as its id. The text has two lengths in front: F4 FF FF FF is -12, the
    // bitwise complement of its 11 bytes, then 0B for its 11 characters.
    EXPECT_EQ(envelope(CarEventSourceId::DriftTrick, std::make_shared<TrickOngoingStartedEvent>(7, drift)),
              "02 05 00 00 00 09 02 07 00 00 00 01 F4 FF FF FF 0B 00 00 00 74 72 69 63 6B 5F 64 72 69 66 74 ");
    // A missing definition is a single 00, unlike a missing event, which is FF.
    EXPECT_EQ(Hex(CompactBinary::Serialise(TrickState{3, nullptr, TrickPhase::Completed, 1, 0})),
              "05 03 00 00 00 00 02 00 00 00 00 00 80 3F 00 00 00 00 ");
    EXPECT_EQ(Hex(CompactBinary::Serialise(CarTeleportation(FrameIndex(2), Vec3{1, 0, 0}, Vec3{0, 90, 0}))),
              "03 02 00 00 00 00 00 80 3F 00 00 00 00 00 00 00 00 00 00 00 00 00 00 B4 42 00 00 00 00 ");
}

TEST(CompactForm, ReadsOlderAndNewerPeersAndRefusesDamage) {
    const auto database = MakeTestDatabase();
    const auto event = [](std::string_view hex) {
        return CompactBinary::Deserialise<CarEventEnvelope>(Bytes(hex)).Event;
    };
    // This event has two members where ours has three. The absent Score becomes 0, so data from
    // before a member was added stays readable.
    const auto short_ = std::dynamic_pointer_cast<TrickOneShotEvent>(
        event("02 08 00 00 00 07 02 09 00 00 00 01 F4 FF FF FF 0B 00 00 00 74 72 69 63 6B 5F 64 72 69 66 74 "));
    ASSERT_TRUE(short_);
    EXPECT_EQ(short_->Id, 9);
    EXPECT_EQ(short_->TrickDefinition.Get(), GameDatabase::Lookup("trick_drift"));
    EXPECT_EQ(short_->Score, 0);
    EXPECT_FALSE(event("02 00 00 00 00 FF "));
    // The same id in the other form of texts, then one of another kind of definition.
    const auto wide = std::dynamic_pointer_cast<TrickOngoingStartedEvent>(
        event("02 05 00 00 00 09 02 07 00 00 00 01 06 00 00 00 6E 00 69 00 62 00 62 00 65 00 74 00 "));
    ASSERT_TRUE(wide);
    EXPECT_FALSE(wide->TrickDefinition);
    for (const auto* damaged : {"02 00 00 00 00 0B 00 ",                              // no such event
                                "03 00 00 00 00 02 00 00 ",                           // too many members
                                "02 00 00 00 00 01 02 01 00 00 ",                     // too short
                                "02 05 00 00 00 09 02 07 00 00 00 01 01 00 00 80 "})  // a text without end
        EXPECT_THROW(event(damaged), CompactBinaryError) << damaged;
    // The bytes announce 2147483647 elements and then end. It has to fail as damage, not by trying
    // to reserve room for them.
    EXPECT_THROW(CompactBinary::Deserialise<std::vector<TrickState>>(Bytes("FF FF FF 7F ")), CompactBinaryError);
}

}  // namespace
