/*
 * Writes a chunk of a streamed recording to bytes and reads it back with checks. Serialise puts
 * down a member count and then the members in a fixed order, the inputs as runs and the keyframes
 * through their own formatter. Deserialise takes them in the same order from a span that shrinks
 * with each read, and passes the result through CheckFairness before returning it. Total size and
 * run lengths are limited before the data is expanded, the other counts and the frame range
 * afterwards.
 */
#include "realtime/wire/CompressableStreamedRecordingChunk.h"

#include "realtime/wire/CompressableCarReplayKeyframeFormatter.h"
#include "realtime/wire/RunLengthEncodedData.h"

namespace {

constexpr std::uint8_t MemberCount = 7, RunMemberCount = 2;
constexpr int LastStart = 1 << 30;  // months of driving; what is added to it must stay a frame
constexpr std::size_t MostEvents = 32 * CarReplayConsts::ChunkFrameLength, MostTricks = 64;

// What the recorder of a peer's car can have made.
void CheckFairness(const StreamedRecordingChunk& chunk) {
    const auto demand = [](bool isFair, const char* what) {
        if (!isFair) throw std::invalid_argument(std::string("The chunk is damaged: ") + what);
    };
    const auto start = chunk.StartFrameIndex.Index;
    constexpr std::size_t frames = CarReplayConsts::ChunkFrameLength;
    // The bounds of start are tested first, so the sum is formed only from a start of at most 1 <<
    // 30, about half of what an int holds.
    demand(start >= 0 && start <= LastStart && chunk.EndFrameIndex.Index == start + int(frames), "its range");
    // Exactly one input for each frame. ReadRuns stops only a total that is too long; one that
    // falls short is found here.
    demand(chunk.FrameInputs.size() == frames, "its inputs");
    demand(chunk.Keyframes.size() <= frames && chunk.Teleportations.size() <= frames, "its keyframes");
    demand(chunk.CarSimulatorEvents.size() <= MostEvents && chunk.TrickSimulatorEvents.size() <= MostEvents,
           "its events");
    for (const auto& keyframe : chunk.Keyframes)
        demand(keyframe.CarState.TrickStates.size() <= MostTricks, "its tricks");
    chunk.ReplayRecords::Check(chunk.StartFrameIndex, chunk.EndFrameIndex);
}

// Reads a count, then for each run its member count, length and packed value. A count of zero or
// less gives no runs. The lengths are added up as they come, so an oversized list is stopped
// before Decode expands it.
std::vector<RunLengthEncodedCarInput> ReadRuns(std::span<const std::uint8_t>& bytes) {
    std::vector<RunLengthEncodedCarInput> runs;
    int frames = 0;
    for (auto left = CompactBinary::Take<std::int32_t>(bytes); left > 0; --left) {
        if (CompactBinary::Take<std::uint8_t>(bytes) != RunMemberCount) throw CompactBinaryError("This is no run");
        auto& run = runs.emplace_back();
        run.Length = CompactBinary::Take<std::uint8_t>(bytes);
        run._packedValue = CompactBinary::Take<std::int32_t>(bytes);
        // A few bytes would become millions of inputs.
        if ((frames += run.Length) > CarReplayConsts::ChunkFrameLength) throw CompactBinaryError("A run is too long");
    }
    return runs;
}

}  // namespace

// The derived type adds no fields, so this is a plain copy of the chunk.
CompressableStreamedRecordingChunk StreamedRecordingChunk::ConverToCompressableChunk() const { return {*this}; }

CompactBinary::Bytes CompressableStreamedRecordingChunk::Serialise() const {
    CompactBinary::Bytes bytes{MemberCount};
    const auto write = [&]<class T>(const T& value) { CompactBinary::Write(TableOf<T>(), &value, bytes); };
    write(StartFrameIndex);
    write(EndFrameIndex);
    write(CarSimulatorEvents);
    write(TrickSimulatorEvents);
    write(Teleportations);

    // 300 equal inputs in a row become two runs, of 255 and 45.
    const auto runs = RunLengthEncodedCarInput::Encode(FrameInputs);
    CompactBinary::Put(bytes, std::int32_t(runs.size()));
    for (const auto& run : runs) {
        bytes.insert(bytes.end(), {RunMemberCount, run.Length});
        CompactBinary::Put(bytes, run._packedValue);
    }
    CompactBinary::Put(bytes, std::int32_t(Keyframes.size()));
    for (const auto& keyframe : Keyframes) CompressableCarReplayKeyframeFormatter::Serialize(keyframe, bytes);
    return bytes;
}

CompressableStreamedRecordingChunk CompressableStreamedRecordingChunk::Deserialise(
    std::span<const std::uint8_t> bytes) {
    if (bytes.size() > LargestChunk) throw CompactBinaryError("The chunk is too large");
    const auto members = CompactBinary::Take<std::uint8_t>(bytes);
    if (members != MemberCount) throw CompactBinaryError("A chunk has 7 members, not " + std::to_string(int(members)));
    CompressableStreamedRecordingChunk chunk;
    // bytes is this function's own span, and each read moves its start on, so the calls must keep
    // the order of Serialise.
    const auto read = [&]<class T>(T& value) { CompactBinary::Read(TableOf<T>(), &value, bytes); };
    read(chunk.StartFrameIndex);
    read(chunk.EndFrameIndex);
    read(chunk.CarSimulatorEvents);
    read(chunk.TrickSimulatorEvents);
    read(chunk.Teleportations);
    chunk.FrameInputs = RunLengthEncodedCarInput::Decode(ReadRuns(bytes));
    for (auto left = CompactBinary::Take<std::int32_t>(bytes); left > 0; --left)
        chunk.Keyframes.push_back(CompressableCarReplayKeyframeFormatter::Deserialize(bytes));
    CheckFairness(chunk);
    return chunk;
}
