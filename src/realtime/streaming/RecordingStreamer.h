// Records a car for as long as it drives and gives out what it has every 24 frames.
#pragma once
#include "cars/replay/ICarRecorder.h"
#include "engine/core/Event.h"
#include "realtime/StreamedRecordingChunk.h"

class RecordingStreamer final : public ICarRecorder {
public:
    Event<const StreamedRecordingChunk&> ChunkGenerated;

    void OnStartedRecording() override { StartNextChunk(); }
    FrameIndex GetCurrentRecordingFrame() const override { return _frameIndex; }
    void OnNewPerFrameData(const CarInput& input, const std::vector<CarEventEnvelope>& carSimulatorEvents,
                           const std::vector<CarEventEnvelope>& trickSimulatorEvents) override {
        _currentChunk->AddFrame(_frameIndex, input, carSimulatorEvents, trickSimulatorEvents);
    }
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

    FrameIndex _frameIndex;
    std::optional<StreamedRecordingChunk> _currentChunk;
};
