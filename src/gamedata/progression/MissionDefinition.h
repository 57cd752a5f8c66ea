// Something to do today.
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/LocalizedString.h"
#include "gamedata/contracts/Reward.h"
#include "gamedata/progression/TrackableDefinition.h"

// Describes missions as data: a trackable, the target to reach in it and the rewards. Unlike a
// milestone with its list of levels, a mission has a single target. MissionTypes gives the single
// missions names that code can use.
class Sprite;

class MissionDefinition : public GameDatabaseElement {
public:
    AssetReference<Sprite> Icon;
    Ref<LocalizedString> Title;
    Ref<TrackableDefinition> Trackable;
    // Counted in the units of Trackable; one is enough unless the data says otherwise.
    std::int32_t Target = 1;
    bool Disabled = false;
    // Refers to the mission's own list, so the result must not be kept longer than the mission.
    const RewardList& Rewards() const { return _rewards; }
    FIELDS_OF_DERIVED(MissionDefinition, GameDatabaseElement, Icon, Title, Trackable, Target, Disabled, _rewards)

private:
    RewardList _rewards;
};

class MissionTypes : public EnumLike<MissionDefinition> {
public:
    Ref<MissionDefinition> CompleteSeries, CompleteContracts, WinSprintRaces, WinCircuitRaces, WinDriftAttackRaces,
        WinDriftSprintRaces, InstallMod, PaintBody, AchieveHighSpeeds, PerformDrifts, PerformBigDrifts, Jump, TakePhoto,
        CompleteDriftTrials, CompleteDriftZones, CompleteSprintTrials;
    FIELDS_OF_DERIVED(MissionTypes, EnumLike<MissionDefinition>, CompleteSeries, CompleteContracts, WinSprintRaces,
                      WinCircuitRaces, WinDriftAttackRaces, WinDriftSprintRaces, InstallMod, PaintBody,
                      AchieveHighSpeeds, PerformDrifts, PerformBigDrifts, Jump, TakePhoto, CompleteDriftTrials,
                      CompleteDriftZones, CompleteSprintTrials)
};
