// When a recorded drive was at the finish of its race: others meet it as one that takes so long.
#pragma once
#include <optional>

#include "cars/replay/CarReplay.h"
#include "gamedata/activities/RaceDefinition.h"

class FinishTime {
public:
    // Seconds since the start; endless where it never got there. None where the content does not say where that is.
    static std::optional<float> Of(const CarReplay& drive, const RaceDefinition& race);
};
