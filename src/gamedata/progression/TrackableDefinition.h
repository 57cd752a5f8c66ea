// Something that players do and that is counted.
#pragma once
#include "gamedata/EnumLike.h"

// Defines what can be counted, pairs a trackable with a count in TrackableProgress, and names the
// single trackables in TrackableTypes. Missions and milestones refer to these definitions instead
// of describing the activity themselves, so several of them can share one trackable.
class TrackableDefinition : public GameDatabaseElement {
public:
    bool TrackedByClient = false;  // the server sees all others by itself
    FIELDS_OF_DERIVED(TrackableDefinition, GameDatabaseElement, TrackedByClient)
};

struct TrackableProgress {
    // The leading "::" is needed because the member has the same name as its type and would
    // otherwise hide it inside the struct.
    Ref<::TrackableDefinition> TrackableDefinition;
    std::int32_t Progress = 0;
    FIELDS(TrackableProgress, TrackableDefinition, Progress)
};

// Races have general entries, RacePlayed and RaceWon, beside those for the single kinds of race,
// and playing and winning are separate trackables.
class TrackableTypes : public EnumLike<TrackableDefinition> {
public:
    Ref<TrackableDefinition> CashEarned, CarPurchase, CarLevelUp, DistrictUnlock, RacePlayed, RaceWon, CircuitPlayed,
        SprintPlayed, DriftSprintPlayed, DriftAttackPlayed, MarkerHuntPlayed, SprintWon, CircuitWon, DriftSprintWon,
        DriftAttackWon, MarkerHuntWon, ChallengeComplete, MissionComplete, SeriesComplete, ContractComplete,
        UpgradeInstalled, ModInstalled, BodyPaintChanged, DriftPerformed, BigDriftPerformed, HighSpeedPerformed,
        JumpPerformed, DriftZoneCompleted, SprintTrialCompleted, DriftTrialCompleted, PhotoTaken;
    FIELDS_OF_DERIVED(TrackableTypes, EnumLike<TrackableDefinition>, CashEarned, CarPurchase, CarLevelUp,
                      DistrictUnlock, RacePlayed, RaceWon, CircuitPlayed, SprintPlayed, DriftSprintPlayed,
                      DriftAttackPlayed, MarkerHuntPlayed, SprintWon, CircuitWon, DriftSprintWon, DriftAttackWon,
                      MarkerHuntWon, ChallengeComplete, MissionComplete, SeriesComplete, ContractComplete,
                      UpgradeInstalled, ModInstalled, BodyPaintChanged, DriftPerformed, BigDriftPerformed,
                      HighSpeedPerformed, JumpPerformed, DriftZoneCompleted, SprintTrialCompleted, DriftTrialCompleted,
                      PhotoTaken)
};
