#include "realtime/streaming/RecordingStreamer.h"

void RecordingStreamer::OnProgressFrame() {
    _frameIndex = _frameIndex.Next();
    if (_frameIndex == _currentChunk->EndFrameIndex) StartNextChunk();
}

void RecordingStreamer::StartNextChunk() {
    const auto finished = std::exchange(_currentChunk, StreamedRecordingChunk());
    _currentChunk->StartFrameIndex = _frameIndex;
    _currentChunk->EndFrameIndex = FrameIndex(_frameIndex.Index + CarReplayConsts::ChunkFrameLength);
    if (finished) ChunkGenerated(*finished);
}
