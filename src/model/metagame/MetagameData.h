// The numbers of the player's progress: what things cost, how much there is of them.
#pragma once
#include "gamedata/progression/LevelProgressionPathDefinition.h"
#include "gamedata/progression/MissionDefinition.h"

struct ContractsData {
    std::int32_t XpPerRegularContract = 0;
    std::int32_t MaxContracts = 0;  // of one car at a time
    std::int32_t ContractExpireMinutes = 0;
    CurrencyBundle ContractBaseCost;
    CurrencyBundle DiscountPerActiveContract;  // for each that runs and wasn't free
    FIELDS(ContractsData, XpPerRegularContract, MaxContracts, ContractExpireMinutes, ContractBaseCost,
           DiscountPerActiveContract)
};

class MetagameData : public GameDatabaseElement {
public:
    std::int32_t PerformanceRankFluffyRange = 0;
    std::int32_t PerformanceRankRangeStart = 0, PerformanceRankRangeEnd = 0;
    float MinimumDistanceBetweenSelectedActivities = 0;  // metres
    std::int32_t MinimumNumNeverPlayedActivitiesPerSeries = 0;
    std::int32_t NumberOfDailyMissions = 0;
    std::vector<Ref<MissionDefinition>> GuaranteedDailyMissions;
    CurrencyBundle StartingCurrency;
    std::int32_t RacePassCapacity = 0;  // more than these can be bought, but don't come by themselves
    float RacePassRegenerateMinutes = 0;
    CurrencyBundle RaceEntryCost;
    Ref<LevelProgressionPathDefinition> CarLevelProgressionPath;
    CurrencyBundle WheelChangeCost;
    float MaxReplayUploadSize = 0.5f;  // megabytes
    std::int32_t ChallengeAttemptsToSkip = 0;
    CurrencyBundle ChallengeSkipCost;
    CurrencyBundle ChangeUsernameCost;
    ::ContractsData ContractsData;
    CurrencyBundle BadgeChangeCost;
    FIELDS_OF_DERIVED(MetagameData, GameDatabaseElement, PerformanceRankFluffyRange, PerformanceRankRangeStart,
                      PerformanceRankRangeEnd, MinimumDistanceBetweenSelectedActivities,
                      MinimumNumNeverPlayedActivitiesPerSeries, NumberOfDailyMissions, GuaranteedDailyMissions,
                      StartingCurrency, RacePassCapacity, RacePassRegenerateMinutes, RaceEntryCost,
                      CarLevelProgressionPath, WheelChangeCost, MaxReplayUploadSize, ChallengeAttemptsToSkip,
                      ChallengeSkipCost, ChangeUsernameCost, ContractsData, BadgeChangeCost)
};
