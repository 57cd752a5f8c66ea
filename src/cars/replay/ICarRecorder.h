// Takes down a drive, step by step. The event lists are reused: keep what is in them, not the lists.
#pragma once
#include "cars/CarState.h"
#include "cars/events/CarEvent.h"
#include "cars/replay/FrameIndex.h"

class ICarRecorder {
public:
    virtual ~ICarRecorder() = default;
    virtual void OnStartedRecording() = 0;
    virtual FrameIndex GetCurrentRecordingFrame() const = 0;
    virtual void OnNewPerFrameData(const CarInput& input, const std::vector<CarEventEnvelope>& carSimulatorEvents,
                                   const std::vector<CarEventEnvelope>& trickSimulatorEvents) = 0;
    virtual void OnNewKeyframeData(const CarState& carState) = 0;
    virtual void OnTeleportation(const PosAndRot& target) = 0;
    virtual void OnProgressFrame() = 0;
    virtual void OnStoppedRecording() = 0;
};
