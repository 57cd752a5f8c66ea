// Records a car for as long as it drives and gives out what it has every 24 frames.
//
// No two games reckon a bounce alike: the others would see the car drive on metres beside its way, and slide over with
// the next keyframe. So there is one more behind each bounce.
#pragma once
#include "cars/CarManager.h"
#include "engine/core/Event.h"
#include "realtime/StreamedRecordingChunk.h"

class RecordingStreamer final : public ICarRecorder {
public:
    explicit RecordingStreamer(const Ref<CarManager>& car) : _car(car) {}
    Event<const StreamedRecordingChunk&> ChunkGenerated;

    void OnStartedRecording() override { StartNextChunk(); }
    FrameIndex GetCurrentRecordingFrame() const override { return _frameIndex; }
    void OnNewPerFrameData(const CarInput& input, const std::vector<CarEventEnvelope>& carSimulatorEvents,
                           const std::vector<CarEventEnvelope>& trickSimulatorEvents) override;
    void OnNewKeyframeData(const CarState& carState) override {
        _currentChunk->Keyframes.push_back({_frameIndex, carState});
    }
    void OnTeleportation(const PosAndRot& target) override {
        _currentChunk->Teleportations.emplace_back(_frameIndex, target);
    }
    void OnProgressFrame() override;
    void OnStoppedRecording() override {}  // the piece that was begun goes with the recording

private:
    void StartNextChunk();
    bool IsBehindBounce(const std::vector<CarEventEnvelope>& events);

    const Ref<CarManager> _car;
    FrameIndex _frameIndex;
    std::optional<StreamedRecordingChunk> _currentChunk;
    std::optional<int> _bounce;  // its frame, until the others get to know what came of it
    int _nextKeyframe = 0;       // behind a bounce, at the earliest
};
