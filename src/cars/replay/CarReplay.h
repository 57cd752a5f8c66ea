// A drive in full: a ghost, the player's own race, a test drive.
#pragma once
#include "cars/replay/ICarRecorder.h"
#include "cars/replay/ReplayRecords.h"

class CarReplay final : public ICarReplay, public ReplayRecords {
public:
    int Frames() const { return int(FrameInputs.size()); }
    FIELDS_OF_DERIVED(CarReplay, ReplayRecords, Frames)

    // Throws std::invalid_argument where this one would break a drive.
    void Validate() const;

    FrameIndex GetFirstKeyframeFrameIndex() const override;
    CarReplayFrame GetPerFrameData(FrameIndex frameIndex, std::vector<CarEventEnvelope>& carSimulatorEvents,
                                   std::vector<CarEventEnvelope>& tricksSimulatorEvents) const override;
    const CarTeleportation* TryGetTeleportationData(FrameIndex frameIndex) const override;
    const CarReplayKeyframe* TryGetKeyframeData(FrameIndex frameIndex) const override;
    bool IsFinalFrame(FrameIndex frame) const override { return frame.Index >= Frames() - 1; }
};

DESCRIBED_IN_SOURCE(CarReplay);

// Builds a replay while a car drives. Each start begins a new one.
class CarReplayGenerator final : public ICarRecorder {
public:
    const std::shared_ptr<CarReplay>& GetGeneratedReplay() const { return _replay; }  // none before the first start
    bool IsRecording() const { return _isRecording; }

    void OnStartedRecording() override;
    FrameIndex GetCurrentRecordingFrame() const override { return _recordingFrame; }
    void OnNewPerFrameData(const CarInput& input, const std::vector<CarEventEnvelope>& carSimulatorEvents,
                           const std::vector<CarEventEnvelope>& trickSimulatorEvents) override;
    void OnNewKeyframeData(const CarState& carState) override;
    void OnTeleportation(const PosAndRot& target) override;
    void OnProgressFrame() override { _recordingFrame = _recordingFrame.Next(); }
    void OnStoppedRecording() override;

private:
    bool _isRecording = false;
    FrameIndex _recordingFrame;
    std::shared_ptr<CarReplay> _replay;
};
