/*
 * Buffers the chunks of a remote car in the order of their frames and answers playback from them.
 * Playback asks with its own frame, which SenderFrame translates into the sender's before the
 * chunk that holds it is looked up. GetPerFrameData notes where playback reads, and AddChunk uses
 * that to move the offset when playback has lost the buffer.
 */
#include "realtime/streaming/StreamedReplay.h"

#include <algorithm>
#include <stdexcept>

#include "cars/input/InputGenerators.h"

void StreamedReplay::AddChunk(StreamedRecordingChunk chunk) {
    const auto place =
        std::ranges::upper_bound(_chunkBuffer, chunk.StartFrameIndex, {}, &StreamedRecordingChunk::StartFrameIndex);
    _chunkBuffer.insert(place, std::move(chunk));
    // In a full buffer, a chunk older than all the others is sorted to the front and dropped again
    // right here.
    if (_chunkBuffer.size() > CarReplayConsts::ChunkBufferSize) _chunkBuffer.erase(_chunkBuffer.begin());
    if (!_hasStartedReading || _chunkBuffer.size() < CarReplayConsts::ChunkBufferSize) return;
    if (ChunkOf(SenderFrame(_lastReadUnoffsetFrame))) return;
    // Puts the read head at the start of the chunk at the ideal index. If that starts at 480 and
    // frame 100 was read last, the offset becomes 380.
    _offsetFrameIndex =
        _chunkBuffer[CarReplayConsts::ReadHeadIdealChunkIndex].StartFrameIndex.Index - _lastReadUnoffsetFrame.Index;
}

std::vector<StreamedRecordingChunk>::const_iterator StreamedReplay::FirstWithKeyframe() const {
    return std::ranges::find_if(_chunkBuffer, [](const auto& chunk) { return !chunk.Keyframes.empty(); });
}

bool StreamedReplay::IsReadyForPlayback() const {
    // Full is not enough: the first keyframe must lie in the chunk at the ideal index, so those
    // before it have none.
    return _chunkBuffer.size() == CarReplayConsts::ChunkBufferSize &&
           FirstWithKeyframe() - _chunkBuffer.begin() == CarReplayConsts::ReadHeadIdealChunkIndex;
}

FrameIndex StreamedReplay::GetFirstKeyframeFrameIndex() const {
    if (!HasKeyframe()) throw std::logic_error("No keyframes in received data. Unable to get first keyframe.");
    return FirstWithKeyframe()->Keyframes.front().Frame;
}
// With chunks of 24 frames and the first keyframe 10 frames into its chunk, this gives 10 + 6 = 16
// frames. It throws without a keyframe, so IsReadyForPlayback is asked first.
int StreamedReplay::BestDelay() const {
    return GetFirstKeyframeFrameIndex().Index - FirstWithKeyframe()->StartFrameIndex.Index +
           CarReplayConsts::ChunkFrameLength / 4;
}

// The pointer goes into the buffer and is good only until the next AddChunk.
const StreamedRecordingChunk* StreamedReplay::ChunkOf(FrameIndex senderFrame) const {
    const auto found = std::ranges::find_if(_chunkBuffer, [&](const auto& chunk) { return chunk.Holds(senderFrame); });
    return found == _chunkBuffer.end() ? nullptr : &*found;
}

CarReplayFrame StreamedReplay::GetPerFrameData(FrameIndex frameIndex, std::vector<CarEventEnvelope>& carSimulatorEvents,
                                               std::vector<CarEventEnvelope>& tricksSimulatorEvents) const {
    _hasStartedReading = true;
    _lastReadUnoffsetFrame = frameIndex;
    const FrameIndex frame = SenderFrame(frameIndex);
    const auto* chunk = ChunkOf(frame);
    _isReadingOutOfRange = !chunk;
    if (!chunk) return {.Input = ForceBrakeInputGenerator::Brake({})};
    return chunk->ReadFrame(frame, chunk->StartFrameIndex, carSimulatorEvents, tricksSimulatorEvents);
}

const CarTeleportation* StreamedReplay::TryGetTeleportationData(FrameIndex frameIndex) const {
    const auto* chunk = ChunkOf(SenderFrame(frameIndex));
    return chunk ? chunk->FindTeleportation(SenderFrame(frameIndex)) : nullptr;
}
const CarReplayKeyframe* StreamedReplay::TryGetKeyframeData(FrameIndex frameIndex) const {
    const auto* chunk = ChunkOf(SenderFrame(frameIndex));
    return chunk ? chunk->FindKeyframe(SenderFrame(frameIndex)) : nullptr;
}
