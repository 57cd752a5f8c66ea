// How targets follow a player's results. The server works them out.
#pragma once
#include "foundation/Percent.h"
#include "gamedata/GameDatabaseElement.h"

// One pair of offsets; DynamicDifficultyData holds three such pairs, for easy, medium and hard.
struct DynamicDifficultyOffsetData {
    Percent ChallengeOffset, RaceOffset;
    FIELDS(DynamicDifficultyOffsetData, ChallengeOffset, RaceOffset)
};

class DynamicDifficultyData : public GameDatabaseElement {
public:
    float DaysToBecomeInactive = 0;
    float RaceResultHistoryLength = 0;
    Percent RaceWinDifficultyTargetOffset, RaceLossDifficultyTargetOffset;
    // As a lerp factor, 0 stays at the start, 1 reaches the target and 0.5 goes halfway: from 40
    // towards 60 gives 50.
    float DifficultyRatingLerpFactor = 0.5f;
    // Bounds of a clamp: the lower one must not exceed the upper, or no rating fits between them.
    Percent DifficultyRatingLowerClamp, DifficultyRatingUpperClamp;
    Percent DifficultyOffsetOnInactivity, DifficultyOffsetOnCarPurchase;
    DynamicDifficultyOffsetData EasyOffsetData, MediumOffsetData, HardOffsetData;
    FIELDS_OF_DERIVED(DynamicDifficultyData, GameDatabaseElement, DaysToBecomeInactive, RaceResultHistoryLength,
                      RaceWinDifficultyTargetOffset, RaceLossDifficultyTargetOffset, DifficultyRatingLerpFactor,
                      DifficultyRatingLowerClamp, DifficultyRatingUpperClamp, DifficultyOffsetOnInactivity,
                      DifficultyOffsetOnCarPurchase, EasyOffsetData, MediumOffsetData, HardOffsetData)
};
