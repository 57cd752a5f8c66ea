// Makes varied contracts: a budget of points, larger the further the car has come, is spread over three buckets, which
// decide how many races and challenges the contract holds, how hard it is and whether one failure ends it.
#pragma once
#include <array>

#include "gamedata/contracts/ContractBlueprintGenerator.h"

class RandomContractBlueprintGenerator final : public ContractBlueprintGenerator {
public:
    // Each pair of values holds at the start and at the end of the levels that the contract serves.
    std::int32_t LowLevelMinPoints = 0, LowLevelMaxPoints = 0;
    std::int32_t HighLevelMinPoints = 0, HighLevelMaxPoints = 0;
    Percent LowLevelChanceForFreeRaces, HighLevelChanceForFreeRaces;
    std::int32_t LowLevelActivityRatioRaces = 0, LowLevelActivityRatioChallenge = 0;
    std::int32_t HighLevelActivityRatioRaces = 0, HighLevelActivityRatioChallenge = 0;
    std::int32_t LowLevelNumActivitiesMin = 0, LowLevelNumActivitiesMax = 0;
    std::int32_t HighLevelNumActivitiesMin = 0, HighLevelNumActivitiesMax = 0;

    StaticContractBlueprint Generate(const std::string& sourceId, Percent levelRangeProgress) override;

    struct ActivityCount {
        int Races, Challenges;
    };
    int GetRandomPointsForLevelRangeProgress(Percent levelRangeProgress) const;
    ActivityCount GetActivityCountForLevelRangeProgress(Percent fill, Percent levelRangeProgress) const;

    FIELDS_OF_DERIVED(RandomContractBlueprintGenerator, ContractBlueprintGenerator, LowLevelMinPoints,
                      LowLevelMaxPoints, HighLevelMinPoints, HighLevelMaxPoints, LowLevelChanceForFreeRaces,
                      HighLevelChanceForFreeRaces, LowLevelActivityRatioRaces, LowLevelActivityRatioChallenge,
                      HighLevelActivityRatioRaces, HighLevelActivityRatioChallenge, LowLevelNumActivitiesMin,
                      LowLevelNumActivitiesMax, HighLevelNumActivitiesMin, HighLevelNumActivitiesMax)

private:
    struct Bucket;
};
