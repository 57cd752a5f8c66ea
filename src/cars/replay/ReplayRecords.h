// What a drive leaves behind from one frame to another: all of it in a replay, a piece of it on its way to others.
#pragma once
#include "cars/replay/ICarReplay.h"

struct CarReplayEvent {
    FrameIndex Frame;
    CarEventEnvelope EventEnvelope;
    FIELDS(CarReplayEvent, Frame, EventEnvelope)
};

struct ReplayRecords {
    std::vector<CarInput> FrameInputs;  // one for each frame
    // In the order of their frames, and within a frame as things happened.
    std::vector<CarReplayKeyframe> Keyframes;
    std::vector<CarReplayEvent> CarSimulatorEvents;
    std::vector<CarReplayEvent> TrickSimulatorEvents;
    std::vector<CarTeleportation> Teleportations;
    FIELDS(ReplayRecords, FrameInputs, Keyframes, CarSimulatorEvents, TrickSimulatorEvents, Teleportations)

    void AddFrame(FrameIndex frame, const CarInput& input, const std::vector<CarEventEnvelope>& carSimulatorEvents,
                  const std::vector<CarEventEnvelope>& trickSimulatorEvents);
    // Fills the two lists with the frame's events. The first input is that of the first frame.
    CarReplayFrame ReadFrame(FrameIndex frame, FrameIndex first, std::vector<CarEventEnvelope>& carSimulatorEvents,
                             std::vector<CarEventEnvelope>& trickSimulatorEvents) const;
    const CarReplayKeyframe* FindKeyframe(FrameIndex frame) const;
    const CarTeleportation* FindTeleportation(FrameIndex frame) const;

    // Records come from other players. Throws std::invalid_argument where these would break a drive: frames outside
    // their range, numbers that are none, places out of this world.
    void Check(FrameIndex first, FrameIndex end) const;
};

DESCRIBED_IN_SOURCE(ReplayRecords);
