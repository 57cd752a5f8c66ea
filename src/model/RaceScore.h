// What results of races are worth: seconds or points, as the type of the race says.
#pragma once
#include "gamedata/activities/RaceScoring.h"

class RaceScore {
public:
    static ScoreType TypeOf(const RaceDefinition& race);
    // Whether the first of two results is the better one. Players win unless the ghost is ahead of them.
    static bool IsAhead(ScoreType type, float score, float other);

    // Strength is one number for all races and cars: 1 is as well as the house can drive that car there.
    static float StrengthOf(ScoreType type, float score, float best);
    static float Of(ScoreType type, float strength, float best);
};
