// Where a recorded car was. A recording tells its place every three seconds, where it was put somewhere else, and at
// its end; between those it is worked out from the speed.
#pragma once
#include <optional>
#include <vector>

#include "cars/replay/CarReplay.h"

struct Moment {
    int frame = 0;
    Vec2 place{0};                                // x and z
    const CarReplayKeyframe* keyframe = nullptr;  // where there is one

    float Seconds() const { return float(frame) / CarReplayConsts::FramesPerSecond; }
};

class Trail {
public:
    // None where the recording says too little: its car could have been anywhere.
    static std::optional<std::vector<Moment>> Of(const CarReplay& drive);
};
