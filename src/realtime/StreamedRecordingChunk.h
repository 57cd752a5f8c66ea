// A short piece of a drive on its way to the other players of a cruise. Its frames count on from chunk to chunk.
#pragma once
#include "cars/replay/CarReplay.h"

struct StreamedRecordingChunk {
    FrameIndex StartFrameIndex, EndFrameIndex;  // the last is the next one's first
    std::vector<CarInput> FrameInputs;          // one for each frame
    std::vector<CarReplayKeyframe> Keyframes;
    std::vector<CarReplayEvent> CarSimulatorEvents, TrickSimulatorEvents;
    std::vector<CarTeleportation> Teleportations;
    FIELDS(StreamedRecordingChunk, StartFrameIndex, EndFrameIndex, FrameInputs, Keyframes, CarSimulatorEvents,
           TrickSimulatorEvents, Teleportations)
};
