// Something to do again and again over a player's whole time, with a reward at each level.
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/LocalizedString.h"
#include "gamedata/contracts/Reward.h"
#include "gamedata/progression/TrackableDefinition.h"

// Describes milestones as data: levels with their thresholds and rewards, the texts and icon to
// show, and the trackable whose count they refer to. MilestoneTypes gives the single milestones
// names that code can use. The FIELDS lists repeat the members, so a renamed or removed member has
// to be changed there too.
class Sprite;

struct MilestoneLevel {
    // A total and not a step: with levels at 10 and 30, the second takes 20 more after the first.
    std::int32_t CumulativeProgressToFinish = 0;  // counted from the very start
    RewardList Rewards;
    FIELDS(MilestoneLevel, CumulativeProgressToFinish, Rewards)
};

class MilestoneDefinition : public GameDatabaseElement {
public:
    std::vector<MilestoneLevel> Levels;
    Ref<LocalizedString> Title;
    AssetReference<Sprite> Icon;
    Ref<TrackableDefinition> Trackable;
    bool Visible = true;
    FIELDS_OF_DERIVED(MilestoneDefinition, GameDatabaseElement, Levels, Title, Icon, Trackable, Visible)
};

// The names differ from those in TrackableTypes, such as CarsPurchased here and CarPurchase there,
// so the link is each milestone's Trackable and not its name.
class MilestoneTypes : public EnumLike<MilestoneDefinition> {
public:
    Ref<MilestoneDefinition> CashEarned, CarsPurchased, LeveledUp, DistrictsUnlocked, CircuitRaces, SprintRaces,
        DriftSprintRaces, DriftAttackRaces, MarkerHuntRaces, DriftZones, DriftTrials, SprintTrials, RacesPlayed,
        RacesWon, Challenges, Missions, SeriesCompleted, ContractsCompleted, UpgradesInstalled, ModsInstalled,
        BigDrifts, HighSpeeds, Jumps;
    FIELDS_OF_DERIVED(MilestoneTypes, EnumLike<MilestoneDefinition>, CashEarned, CarsPurchased, LeveledUp,
                      DistrictsUnlocked, CircuitRaces, SprintRaces, DriftSprintRaces, DriftAttackRaces, MarkerHuntRaces,
                      DriftZones, DriftTrials, SprintTrials, RacesPlayed, RacesWon, Challenges, Missions,
                      SeriesCompleted, ContractsCompleted, UpgradesInstalled, ModsInstalled, BigDrifts, HighSpeeds,
                      Jumps)
};
