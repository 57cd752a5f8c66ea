// The tricks and the numbers that tune them. Degrees, km/h, seconds and points.
#pragma once
#include "engine/scene/LayerSet.h"
#include "gamedata/EnumLike.h"
#include "gamedata/tricks/TrickDefinition.h"

// What ends a running trick, and for how long none may start after that.
class TrickCollisionCancellationSettings : public Asset {
public:
    LayerSet Layers;
    // Counted in seconds; the default of 0 means no wait.
    float CooldownAfterCollision = 0;
    // Reading and writing go by this list, so a new member has to be named here as well.
    FIELDS(TrickCollisionCancellationSettings, Layers, CooldownAfterCollision)
};

// A drift earns points by the second. The low and high conditions each tie a rate to an angle and
// a speed, and the multipliers for speed and performance rank are tuned apart from them.
class DriftTrickDefinition : public TrickDefinition {
public:
    // One mark on the scale: the points per second that belong to a drift angle in degrees and a
    // speed in km/h.
    struct ScoringCondition {
        float PointsPerSecond = 0, DriftAngle = 0, Speed = 0;
        FIELDS(ScoringCondition, PointsPerSecond, DriftAngle, Speed)
    };
    // A reference to a separate asset: tricks that name the same one share its layers and
    // cooldown, so changing it affects them all.
    Ref<TrickCollisionCancellationSettings> CollisionCancellationSettings;
    float DriftFactorToExit = 0;
    ScoringCondition LowScoringConditions, HighScoringConditions;
    // The power and the top speed in km/h have defaults other than zero, while SpeedMultiplier
    // starts at 0.
    float SpeedMultiplierPow = 2, SpeedMultiplierMaxSpeed = 250, SpeedMultiplier = 0;
    float LowPerformanceRankMultiplier = 0, HighPerformanceRankMultiplier = 0;
    FIELDS_OF_DERIVED(DriftTrickDefinition, TrickDefinition, CollisionCancellationSettings, DriftFactorToExit,
                      LowScoringConditions, HighScoringConditions, SpeedMultiplierPow, SpeedMultiplierMaxSpeed,
                      SpeedMultiplier, LowPerformanceRankMultiplier, HighPerformanceRankMultiplier)
};

class BigDriftTrickDefinition : public TrickDefinition {
public:
    // Both are points: the first is measured against a drift's score, the second is what this
    // trick itself is worth.
    float DriftScoreToTrigger = 0, Score = 0;
    FIELDS_OF_DERIVED(BigDriftTrickDefinition, TrickDefinition, DriftScoreToTrigger, Score)
};

class DriftSwitchTrickDefinition : public TrickDefinition {
public:
    // The angle is in degrees, and the score is a single sum rather than a rate as for the drift.
    float OppositeDriftAngleForSwitchTrigger = 0, ScoreOnTrigger = 0;
    FIELDS_OF_DERIVED(DriftSwitchTrickDefinition, TrickDefinition, OppositeDriftAngleForSwitchTrigger, ScoreOnTrigger)
};

class CleanDrivingTrickDefinition : public TrickDefinition {
public:
    Ref<TrickCollisionCancellationSettings> CollisionCancellationSettings;
    // Seconds, km/h and points, in that order. The score is a fixed sum, not a rate.
    float CleanDrivingTime = 0, SpeedRequirement = 0, Score = 0;
    FIELDS_OF_DERIVED(CleanDrivingTrickDefinition, TrickDefinition, CollisionCancellationSettings, CleanDrivingTime,
                      SpeedRequirement, Score)
};

class DonutTrickDefinition : public TrickDefinition {
public:
    // Shares its name with the drift's condition but is a type of its own: here the rate goes with
    // the seconds that one donut takes, so a smaller time means a faster spin.
    struct ScoringCondition {
        float PointsPerSecond = 0, TimePerDonut = 0;
        FIELDS(ScoringCondition, PointsPerSecond, TimePerDonut)
    };
    Ref<TrickCollisionCancellationSettings> CollisionCancellationSettings;
    // Entering and keeping up the trick have separate limits, so they can be tuned apart. Both are
    // seconds per donut: 2 means turning at 180 degrees per second. The count is a float, so it
    // can also ask for part of a donut.
    float MinTimePerDonutToEnter = 0, MinTimePerDonutToMaintain = 0, CompletedDonutsToTrigger = 0;
    ScoringCondition LowScoringConditions, HighScoringConditions;
    float SpeedMultiplier = 0;
    FIELDS_OF_DERIVED(DonutTrickDefinition, TrickDefinition, CollisionCancellationSettings, MinTimePerDonutToEnter,
                      MinTimePerDonutToMaintain, CompletedDonutsToTrigger, LowScoringConditions, HighScoringConditions,
                      SpeedMultiplier)
};

class HandbrakeTurnTrickDefinition : public TrickDefinition {
public:
    // The donut count may be a fraction: 0.5 stands for half a circle, a turn of 180 degrees. The
    // time limit is in seconds.
    float MaxPermittedTimeInDriftMode = 0, MinDonutCountToCompleteTrackingPhase = 0, Score = 0;
    FIELDS_OF_DERIVED(HandbrakeTurnTrickDefinition, TrickDefinition, MaxPermittedTimeInDriftMode,
                      MinDonutCountToCompleteTrackingPhase, Score)
};

class HighSpeedTrickDefinition : public TrickDefinition {
public:
    Ref<TrickCollisionCancellationSettings> CollisionCancellationSettings;
    // With both rates at their default of 2, quality makes no difference to the points; they have
    // to be set apart for it to count.
    float PointsPerSecondMinimumQuality = 2, PointsPerSecondMaximumQuality = 2;
    // All in km/h. The speed for activation is independent of the two that mark the ends of the
    // quality scale.
    float SpeedRequiredToActivate = 0, SpeedRequiredForMinimumQuality = 0, SpeedRequiredForMaximumQuality = 0;
    FIELDS_OF_DERIVED(HighSpeedTrickDefinition, TrickDefinition, CollisionCancellationSettings,
                      PointsPerSecondMinimumQuality, PointsPerSecondMaximumQuality, SpeedRequiredToActivate,
                      SpeedRequiredForMinimumQuality, SpeedRequiredForMaximumQuality)
};

class JumpTrickDefinition : public TrickDefinition {
public:
    Ref<TrickCollisionCancellationSettings> CollisionCancellationSettings;
    // At the default rate, two seconds in the air come to 30 points. The time for activation is in
    // seconds and starts at 0.
    float PointsPerSecond = 15, AirborneTimeForActivation = 0;
    FIELDS_OF_DERIVED(JumpTrickDefinition, TrickDefinition, CollisionCancellationSettings, PointsPerSecond,
                      AirborneTimeForActivation)
};

class LandIntoDriftTrickDefinition : public TrickDefinition {
public:
    // A fixed sum is all there is to tune: this kind has no threshold and no collision settings of
    // its own.
    float Score = 0;
    FIELDS_OF_DERIVED(LandIntoDriftTrickDefinition, TrickDefinition, Score)
};

class NearMissTrickDefinition : public TrickDefinition {
public:
    Ref<TrickCollisionCancellationSettings> CollisionCancellationSettings;
    float SpeedRequirement = 0, Score = 0, MinTimeBetween = 0;
    // A whole number because it counts steps; the measures that go with it are floats.
    std::int32_t DetectionSteps = 0;
    float DetectionStepSize = 0, DetectionRotation = 0, DetectionDistance = 0, DetectionDistanceBackBias = 0;
    FIELDS_OF_DERIVED(NearMissTrickDefinition, TrickDefinition, CollisionCancellationSettings, SpeedRequirement, Score,
                      MinTimeBetween, DetectionSteps, DetectionStepSize, DetectionRotation, DetectionDistance,
                      DetectionDistanceBackBias)
};

// Gives the kinds of trick a name in code. Each member has the exact type of its kind, so its
// numbers can be reached without a cast from TrickDefinition.
class TrickTypes : public EnumLike<TrickDefinition> {
public:
    Ref<DriftTrickDefinition> Drift;
    Ref<BigDriftTrickDefinition> BigDrift;
    Ref<HighSpeedTrickDefinition> HighSpeed;
    Ref<CleanDrivingTrickDefinition> CleanDriving;
    Ref<DonutTrickDefinition> Donut;
    Ref<HandbrakeTurnTrickDefinition> HandbrakeTurn;
    Ref<NearMissTrickDefinition> NearMiss;
    Ref<JumpTrickDefinition> JumpTrick;
    Ref<DriftSwitchTrickDefinition> DriftSwitch;
    FIELDS_OF_DERIVED(TrickTypes, EnumLike<TrickDefinition>, Drift, BigDrift, HighSpeed, CleanDriving, Donut,
                      HandbrakeTurn, NearMiss, JumpTrick, DriftSwitch)
};
