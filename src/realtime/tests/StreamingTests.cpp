// Drives that travel in pieces: how they are cut, written, read with suspicion and played.
#include <gtest/gtest.h>

#include "cars/events/BodyEvents.h"
#include "cars/tests/TestDrive.h"
#include "engine/frame/App.h"
#include "realtime/streaming/RecordingStreamer.h"
#include "realtime/streaming/StreamedReplay.h"
#include "realtime/wire/CompressableStreamedRecordingChunk.h"
#include "realtime/wire/RunLengthEncodedData.h"
#include "realtime/wire/VectorCompressor.h"

namespace {

using Compressable = CompressableStreamedRecordingChunk;

// Checks drives from recording through the wire form to playback, partly with a simulated car and
// partly with bare pieces built here. Such a piece covers 24 frames, from its start up to but not
// including its end, with idle inputs and with keyframes given by their absolute frame numbers. A
// round trip through the serialised bytes stands in for the network. Playback then gets pieces in
// chosen orders and with gaps, and is asked for single frames.
StreamedRecordingChunk Chunk(int start, std::vector<int> keyframes = {}) {
    StreamedRecordingChunk chunk;
    chunk.StartFrameIndex = FrameIndex(start);
    chunk.EndFrameIndex = FrameIndex(start + 24);
    for (int frame = 0; frame < 24; ++frame) chunk.FrameInputs.push_back({});
    for (const int frame : keyframes) chunk.Keyframes.push_back({FrameIndex(frame), {}});
    return chunk;
}
auto SizeOf(const StreamedRecordingChunk& chunk) { return chunk.ConverToCompressableChunk().Serialise().size(); }
// Writes and reads back in one go, so an exception may come from either direction.
StreamedRecordingChunk Sent(const StreamedRecordingChunk& chunk) {
    return Compressable::Deserialise(chunk.ConverToCompressableChunk().Serialise()).ConvertToRegularChunk();
}

// ---------------------------------------------------------------------------------------------------------- recording

TEST(Streaming, ADriveIsCutIntoPiecesThatArriveAsTheyWere) {
    const auto database = MakeTestDatabase();
    TestDrive drive;
    drive.Spawn("rasuno", 300);
    const auto streamer = std::make_shared<RecordingStreamer>(drive.Car);
    std::vector<StreamedRecordingChunk> chunks;
    streamer->ChunkGenerated.Add([&](const auto& chunk) { chunks.push_back(chunk); });
    {
        // Recording lasts as long as this scope, so the closing brace ends it before the pieces
        // are counted.
        const auto recording = drive.Car->RecorderScope(streamer);
        drive.Held->Throttle = 1;
        App::Pump(24);
        EXPECT_TRUE(chunks.empty()) << "the next step closes it";
        // Brings the drive to 50 steps, so the reset below belongs to frame 50.
        App::Pump(26);
        drive.Car->ResetToLocation({5, 0.19f, 5}, FromEuler({0, 90, 0}));
        App::Pump(150);
    }
    // 200 steps hold eight full pieces of 24, up to frame 191; the 8 steps after them never fill a
    // ninth.
    ASSERT_EQ(chunks.size(), 8u) << "what was begun when the recording ended is dropped";
    for (int i = 0; i < 8; ++i) {
        const auto& chunk = chunks[i];
        EXPECT_EQ(chunk.StartFrameIndex.Index, 24 * i);
        const auto received = Sent(chunk);
        EXPECT_EQ(received.FrameInputs, chunk.FrameInputs);
        EXPECT_EQ(received.CarSimulatorEvents.size(), chunk.CarSimulatorEvents.size());
        ASSERT_EQ(received.Keyframes.size(), chunk.Keyframes.size());
        for (std::size_t k = 0; k < chunk.Keyframes.size(); ++k) {
            const auto &was = chunk.Keyframes[k].CarState, &is = received.Keyframes[k].CarState;
            // Positions and velocities lose precision on the wire and get a tolerance, while
            // inputs and the states compared below must arrive exactly.
            EXPECT_LT(glm::distance(was.RigidbodyState.Position, is.RigidbodyState.Position), 0.03f);
            EXPECT_LT(glm::distance(was.RigidbodyState.Velocity, is.RigidbodyState.Velocity), 0.01f);
            EXPECT_EQ(was.TricksSimulatorState, is.TricksSimulatorState);
            EXPECT_EQ(was.CarSimulatorState.Body.Synced.EngineRunning, is.CarSimulatorState.Body.Synced.EngineRunning);
            EXPECT_EQ(was.CarSimulatorState.RearRightWheel.Synced, is.CarSimulatorState.RearRightWheel.Synced);
        }
    }
    // Frame 50 lies in the third piece, which covers 48 to 71. The jump brings a keyframe of its
    // own on the same frame, so playback need not work it out from inputs.
    EXPECT_EQ(chunks[2].Teleportations.at(0).Frame.Index, 50);
    EXPECT_EQ(chunks[2].Keyframes.at(0).Frame.Index, 50);
    // The regular keyframe: they come every 180 frames, and 180 falls into the piece from 168 to
    // 191.
    EXPECT_EQ(chunks[7].Keyframes.at(0).Frame.Index, 180);
}

TEST(Streaming, OthersLearnWhatCameOfABounce) {
    const auto database = MakeTestDatabase();
    TestDrive drive;
    drive.Spawn("rasuno", 300);
    drive.AddBox({0, 1, 22}, {40, 4, 4}, 20, Layer::Wall);
    const auto streamer = std::make_shared<RecordingStreamer>(drive.Car);
    std::vector<int> touches, keyframes;
    // Touches and keyframes are known only once their piece is closed, so those of the last,
    // unfinished piece are missing from both lists.
    streamer->ChunkGenerated.Add([&](const StreamedRecordingChunk& chunk) {
        for (const auto& event : chunk.CarSimulatorEvents)
            if (dynamic_cast<const BodyCollideChangeEvent*>(event.EventEnvelope.Event.get()))
                touches.push_back(event.Frame.Index);
        for (const auto& keyframe : chunk.Keyframes) keyframes.push_back(keyframe.Frame.Index);
    });
    const auto recording = drive.Car->RecorderScope(streamer);
    drive.Held->Throttle = 1;  // into the wall, and on along it
    App::Pump(600);
    ASSERT_FALSE(touches.empty());
    // The keyframe follows the first touch by 6 frames, and there is just one for it.
    EXPECT_EQ(std::ranges::count(keyframes, touches.front() + 6), 1);
    // Leaves out the regular keyframes, frame 0 included, since they may fall close to one caused
    // by a touch. The remaining ones keep at least 48 frames between them, however often the car
    // scrapes along the wall.
    std::erase_if(keyframes, [](int frame) { return frame % 180 == 0; });
    for (std::size_t i = 1; i < keyframes.size(); ++i) EXPECT_GE(keyframes[i] - keyframes[i - 1], 48);
}

// --------------------------------------------------------------------------------------------------------------- wire

TEST(Streaming, TheWireFormIsFixed) {
    const auto runs = [](std::vector<int> lengths) {
        std::vector<CarInput> inputs;
        for (const int length : lengths)
            inputs.insert(inputs.end(), length, CarInput{.Handbrake = inputs.size() % 2 == 1});
        std::vector<int> found;
        for (const auto& run : RunLengthEncodedCarInput::Encode(inputs)) found.push_back(run.Length);
        EXPECT_EQ(RunLengthEncodedCarInput::Decode(RunLengthEncodedCarInput::Encode(inputs)), inputs);
        return found;
    };
    EXPECT_EQ(runs({}), std::vector<int>{});
    EXPECT_EQ(runs({1, 1, 1}), (std::vector{1, 1, 1}));
    // A run holds at most 255 frames, so 300 equal inputs become 255 and 45.
    EXPECT_EQ(runs({300}), (std::vector{255, 45}));

    // Sizes are checked to the byte because a change of layout would survive a round trip here,
    // yet break the exchange with peers that use the present form.
    EXPECT_EQ(SizeOf(Chunk(0)), 35u);
    auto chunk = Chunk(0, {0});
    EXPECT_EQ(SizeOf(chunk), 35u + 137);
    auto& car = chunk.Keyframes[0].CarState.CarSimulatorState;
    // Contact data travels only for wheels on the ground: two of them add 20 bytes, 10 each.
    car.FrontLeftWheel.Synced.Grounded = car.RearRightWheel.Synced.Grounded = true;
    car.RearRightWheel.Dynamic.GroundContactNormal = {0, 1, 0};
    EXPECT_EQ(SizeOf(chunk), 35u + 137 + 20);
    const auto wheel = Sent(chunk).Keyframes[0].CarState.CarSimulatorState.RearRightWheel.Dynamic;
    EXPECT_NEAR(glm::length(wheel.GroundContactNormal), 1, 1e-5f);
    // A component runs from -1 to 1 in 1023 steps, so one step is 2 / 1023; the length above is
    // restored more closely than that.
    EXPECT_NEAR(wheel.GroundContactNormal.y, 1, 2 / 1023.0f);
    // Whole numbers take more room the further they are from zero. Compared with 100, which adds
    // nothing to the size so far, -121 costs one byte more, 1000 two and 100000 four.
    for (const auto& [layers, bytes] : {std::pair(100, 0u), {-121, 1u}, {1000, 2u}, {100000, 4u}}) {
        car.Body.Synced.CollisionLayers = layers;
        EXPECT_EQ(SizeOf(chunk), 35u + 137 + 20 + bytes) << layers;
        EXPECT_EQ(Sent(chunk).Keyframes[0].CarState.CarSimulatorState.Body.Synced.CollisionLayers, layers);
    }
    chunk.Keyframes[0].CarState.RigidbodyState.Rotation = {-90, 0, 359};
    // Angles come back between 0 and 360, so -90 returns as 270.
    EXPECT_NEAR(Sent(chunk).Keyframes[0].CarState.RigidbodyState.Rotation.x, 270, 0.05f);
}

TEST(Streaming, NumbersStayWithinTheirBits) {
    // Each axis runs from minus to plus its limit. 2000 / 0.01526 is about 131,061 steps and needs
    // 17 bits, 250 / 0.01526 about 16,383 and needs 14, so the sum is 17 + 14 + 17 = 48.
    const Vector3Compressor position({1000, 125, 1000}, Vec3{0.01526f});
    EXPECT_EQ(position.BitCount(), 48);
    const auto packed = [&](Vec3 place) {
        CompactBinary::Bytes bytes;
        position.WriteCompressed(place, bytes);
        return bytes;
    };
    // Bits fill each byte from the lowest up, x first: 17 + 14 = 31 ones give three full bytes and
    // 0x7F, and the lowest z leaves the remaining 17 bits at zero.
    const CompactBinary::Bytes corner{0xFF, 0xFF, 0xFF, 0x7F, 0, 0};  // 17 bits, 14 bits, nothing
    constexpr float inf = std::numeric_limits<float>::infinity();
    EXPECT_EQ(packed({1000, 125, -1000}), corner);
    // Values beyond the limits, infinities included, are held at the nearest limit, and something
    // that is no number is written as the lowest value.
    EXPECT_EQ(packed({5000, inf, -5000}), corner);
    EXPECT_EQ(packed({inf, 1e30f, std::nanf("")}), corner);
    // Cut off in single precision, as peers do it.
    const FloatCompressor share(0, 1, 0.000245f);
    EXPECT_EQ(share.BitCount(), 12);
    // 0.5 * 4095 is 2047.5, which is cut off to 2047 and not rounded up.
    EXPECT_EQ(share.Compress(0.5f), 2047u);
    EXPECT_EQ(share.Decompress(4095), 1);
}

TEST(Streaming, WhatNoFairPeerSendsIsRefused) {
    const auto with = [](auto change) {
        // A sound piece from 48 to 72 with a keyframe at 50, so the change made to it is what gets
        // it refused.
        auto chunk = Chunk(48, {50});
        change(chunk);
        return chunk;
    };
    constexpr int far = std::numeric_limits<int>::max();
    using Any = StreamedRecordingChunk&;
    // Covers ranges of a wrong length or at the edges of the number range, inputs that do not
    // match the 24 frames, lists that are too long and values out of bounds. A keyframe at 72 is
    // refused because the end is exclusive: that frame belongs to the next piece.
    const StreamedRecordingChunk damaged[] = {
        with([](Any chunk) { chunk.EndFrameIndex = FrameIndex(71); }),
        with([](Any chunk) { chunk.StartFrameIndex = FrameIndex(-24), chunk.EndFrameIndex = {}; }),
        with([&](Any chunk) { chunk.StartFrameIndex = FrameIndex(far - 24), chunk.EndFrameIndex = FrameIndex(far); }),
        with([](Any chunk) { chunk.FrameInputs.pop_back(); }),
        with([](Any chunk) { chunk.FrameInputs.resize(1'000'000); }),
        with([](Any chunk) { chunk.Keyframes[0].Frame = FrameIndex(72); }),
        with([](Any chunk) { chunk.Keyframes.resize(25, chunk.Keyframes[0]); }),
        with(
            [](Any chunk) { chunk.Keyframes[0].CarState.CarSimulatorState.Body.Dynamic.TimeGrounded = std::nanf(""); }),
        with([](Any chunk) { chunk.Keyframes[0].CarState.TrickStates.resize(1000); }),
        with([](Any chunk) { chunk.Teleportations.push_back({FrameIndex(50), Vec3{1e20f}, Vec3{0}}); }),
        with([](Any chunk) { chunk.CarSimulatorEvents.resize(1000, {FrameIndex(50), {}}); }),
    };
    // The index is printed on failure, as the pieces have no names.
    for (const auto& chunk : damaged) EXPECT_ANY_THROW(Sent(chunk)) << &chunk - damaged;

    auto bytes = Chunk(48, {50}).ConverToCompressableChunk().Serialise();
    // Every shorter beginning of a valid message, the empty one included, must end in this
    // exception and never in reading past the bytes.
    for (std::size_t length = 0; length < bytes.size(); ++length)
        EXPECT_THROW(Compressable::Deserialise(std::span(bytes).first(length)), CompactBinaryError) << length;
    for (const int members : {0, 6, 8, 255}) {
        // The first byte counts the members that follow; an unexpected count is refused instead of
        // reading the fields on a guess.
        bytes[0] = std::uint8_t(members);
        EXPECT_THROW(Compressable::Deserialise(bytes), CompactBinaryError) << members;
    }
}

// ----------------------------------------------------------------------------------------------------------- playback

struct Playback {
    StreamedReplay replay;
    std::vector<CarEventEnvelope> events, tricks;
    // True when the frame could be served. Out of range, the replay must hand out a braking input
    // instead, which can be told apart because the pieces built here never brake.
    bool Reads(int frame) {
        const auto read = replay.GetPerFrameData(FrameIndex(frame), events, tricks);
        EXPECT_EQ(read.Input.Brake.Activated(), replay.IsReadingOutOfRange());
        return !replay.IsReadingOutOfRange();
    }
};

TEST(Streaming, PlaybackBeginsWithTheKeyframeInTheMiddle) {
    Playback early;
    // Four pieces in a row do not suffice: the only keyframe is in the very first, which has no
    // piece before it.
    for (const int start : {0, 24, 48, 72}) {
        early.replay.AddChunk(Chunk(start, start ? std::vector<int>() : std::vector{0}));
        EXPECT_FALSE(early.replay.IsReadyForPlayback()) << start;
    }
    // Asking for the first keyframe is allowed only once the replay is ready.
    EXPECT_THROW(early.replay.GetFirstKeyframeFrameIndex(), std::logic_error);

    Playback playback;
    // Pieces may arrive in any order. The one from 168 closes the gap between 144 and 192 and
    // brings the keyframe that has a neighbour on both sides.
    playback.replay.AddChunk(Chunk(192));
    playback.replay.AddChunk(Chunk(144));
    EXPECT_FALSE(playback.replay.IsReadyForPlayback());
    playback.replay.AddChunk(Chunk(168, {180}));
    EXPECT_TRUE(playback.replay.IsReadyForPlayback());
    EXPECT_EQ(playback.replay.GetFirstKeyframeFrameIndex().Index, 180);
}

TEST(Streaming, PlaybackFindsItsWayAfterGaps) {
    Playback playback;
    // These cover frames 168 to 239. None has a keyframe, yet their frames can be read.
    for (const int start : {168, 192, 216}) playback.replay.AddChunk(Chunk(start));
    playback.replay.AddChunk(Chunk(96));  // too late: nobody needs it
    EXPECT_TRUE(playback.Reads(168));
    EXPECT_TRUE(playback.Reads(239));
    // The first frame after the last piece, as 216 + 24 = 240.
    EXPECT_FALSE(playback.Reads(240));
    playback.replay.AddChunk(Chunk(240));
    EXPECT_TRUE(playback.Reads(241)) << "it came in time to go on";

    // The latest piece ends at 264, so playback runs dry again, this time by far more than one
    // frame.
    EXPECT_FALSE(playback.Reads(300));
    auto middle = Chunk(400);
    middle.CarSimulatorEvents = {
        {FrameIndex(401), {CarEventSourceId::Body, std::make_shared<EngineStateChangeEvent>()}},
        {FrameIndex(401), {CarEventSourceId::RearLeftWheel, nullptr}}};
    // Three pieces in a row again, far ahead of the frame asked for. Playback jumps into the
    // middle one rather than waiting for frame 376: asked for 301 it reads 401, which the two
    // events placed there prove.
    playback.replay.AddChunk(Chunk(376));
    playback.replay.AddChunk(middle);
    playback.replay.AddChunk(Chunk(424));
    EXPECT_TRUE(playback.Reads(301)) << "laid on frame 401";
    ASSERT_EQ(playback.events.size(), 2u);
    EXPECT_EQ(playback.events[1].SourceId, CarEventSourceId::RearLeftWheel);
    EXPECT_TRUE(playback.Reads(302));
    // Each read replaces the lists, so events are not delivered a second time on the next frame.
    EXPECT_TRUE(playback.events.empty());
}

}  // namespace
