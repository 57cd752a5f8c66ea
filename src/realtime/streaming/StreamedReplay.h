// Plays a drive while it still arrives, from the last three chunks. Playback runs one to two chunks behind the newest
// data; where that is missing, the car brakes.
//
// Playback counts its own frames. After a gap they are laid anew on those of the sender.
#pragma once
#include "realtime/StreamedRecordingChunk.h"

class StreamedReplay final : public ICarReplay {
public:
    void AddChunk(StreamedRecordingChunk chunk);
    // Whether the first keyframe lies in the middle chunk, so that there is data on both sides of it.
    bool IsReadyForPlayback() const;
    bool HasKeyframe() const { return FirstWithKeyframe() != _chunkBuffer.end(); }
    // How many frames after it is ready playback best begins. Wherever the keyframe lies in its chunk, there is then
    // half a second in hand for data that comes late.
    int BestDelay() const;
    bool HasStartedReading() const { return _hasStartedReading; }
    bool IsReadingOutOfRange() const { return _isReadingOutOfRange; }

    FrameIndex GetFirstKeyframeFrameIndex() const override;
    CarReplayFrame GetPerFrameData(FrameIndex frameIndex, std::vector<CarEventEnvelope>& carSimulatorEvents,
                                   std::vector<CarEventEnvelope>& tricksSimulatorEvents) const override;
    const CarTeleportation* TryGetTeleportationData(FrameIndex frameIndex) const override;
    const CarReplayKeyframe* TryGetKeyframeData(FrameIndex frameIndex) const override;
    bool IsFinalFrame(FrameIndex) const override { return false; }

private:
    FrameIndex SenderFrame(FrameIndex frame) const { return FrameIndex(frame.Index + _offsetFrameIndex); }
    const StreamedRecordingChunk* ChunkOf(FrameIndex senderFrame) const;
    std::vector<StreamedRecordingChunk>::const_iterator FirstWithKeyframe() const;

    std::vector<StreamedRecordingChunk> _chunkBuffer;  // the oldest first
    int _offsetFrameIndex = 0;
    // Reading is what moves playback on.
    mutable bool _hasStartedReading = false, _isReadingOutOfRange = false;
    mutable FrameIndex _lastReadUnoffsetFrame;
};
