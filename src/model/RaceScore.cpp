/*
 * Ranks results by the kind of score and converts them to strength and back. StrengthOf and Of
 * undo each other for the same best.
 */
#include "model/RaceScore.h"

#include <cmath>

#include "gamedata/GameDatabase.h"

ScoreType RaceScore::TypeOf(const RaceDefinition& race) {
    for (const auto& scoring : GameDatabase::GetAllElementsNonAlloc<RaceScoring>())
        if (scoring->RaceType == race.RaceType) return scoring->ScoreType;
    // Race types without a scoring entry go by time.
    return ScoreType::Time;
}

bool RaceScore::IsAhead(ScoreType type, float score, float other) {
    // Strict, so equal results put neither ahead.
    return type == ScoreType::Time ? score < other : score > other;
}

// Points grow much faster than skill.
float RaceScore::StrengthOf(ScoreType type, float score, float best) {
    // With a best of 60 s, 75 s gives 0.8. With a best of 1000 points, 125 give 0.5, and Of turns
    // 0.5 back into 125.
    return type == ScoreType::Time ? best / score : std::cbrt(score / best);
}
float RaceScore::Of(ScoreType type, float strength, float best) {
    return type == ScoreType::Time ? best / strength : best * strength * strength * strength;
}
