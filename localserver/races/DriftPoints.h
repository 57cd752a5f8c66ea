// What a recorded drive has earned by drifts: others meet it as one that reaches so many points.
#pragma once
#include "cars/replay/CarReplay.h"
#include "gamedata/activities/RaceDefinition.h"

class DriftPoints {
public:
    // At least, as games count them: drifts that were completed or still ran at the finish, while the car kept to the
    // way. Endless where the recording hides that.
    static float Of(const CarReplay& drive, const RaceDefinition& race);
};
