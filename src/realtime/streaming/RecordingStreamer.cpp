/*
 * Cuts the recording of a car into chunks and hands each to ChunkGenerated once it is full.
 * OnStartedRecording has to come first, since frames, keyframes and teleportations are written
 * into the chunk it opens. Besides the keyframes that come from outside, IsBehindBounce asks for
 * extra ones shortly after the body touched something.
 */
#include "realtime/streaming/RecordingStreamer.h"

#include "cars/events/BodyEvents.h"

void RecordingStreamer::OnNewPerFrameData(const CarInput& input,
                                          const std::vector<CarEventEnvelope>& carSimulatorEvents,
                                          const std::vector<CarEventEnvelope>& trickSimulatorEvents) {
    _currentChunk->AddFrame(_frameIndex, input, carSimulatorEvents, trickSimulatorEvents);
    if (IsBehindBounce(carSimulatorEvents)) OnNewKeyframeData(_car->GetCarState());
}

bool RecordingStreamer::IsBehindBounce(const std::vector<CarEventEnvelope>& events) {
    constexpr int whileItLasts = 6;
    // Others begin to play with the first keyframe behind a chunk that has none: there must always be such chunks.
    constexpr int between = 2 * CarReplayConsts::ChunkFrameLength;
    const int frame = _frameIndex.Index;
    const auto isTouch = [](const auto& event) {
        return dynamic_cast<const BodyCollideChangeEvent*>(event.Event.get()) != nullptr;
    };
    if (!_bounce && std::ranges::any_of(events, isTouch)) _bounce = frame;
    // A touch at frame 100 gives a keyframe at 106, unless a regular one falls there. With chunks
    // of 24 frames the next is due no earlier than 154, so a touch at 120 is answered at 154 and
    // not at 126.
    if (!_bounce || frame < *_bounce + whileItLasts || frame < _nextKeyframe) return false;
    _bounce.reset();
    if (frame % CarReplayConsts::KeyframeInterval == 0) return false;  // there is one anyway
    _nextKeyframe = frame + between;
    return true;
}

void RecordingStreamer::OnProgressFrame() {
    _frameIndex = _frameIndex.Next();
    // The end is exclusive: a chunk from 48 to 72 holds frames 48 to 71, and 72 opens the next.
    if (_frameIndex == _currentChunk->EndFrameIndex) StartNextChunk();
}

void RecordingStreamer::StartNextChunk() {
    const auto finished = std::exchange(_currentChunk, StreamedRecordingChunk());
    _currentChunk->StartFrameIndex = _frameIndex;
    _currentChunk->EndFrameIndex = FrameIndex(_frameIndex.Index + CarReplayConsts::ChunkFrameLength);
    if (finished) ChunkGenerated(*finished);
}
