// What the tricks of a car remember between steps. The names and their order are those of replay files. All zero is a
// car that has just been put down.
#pragma once
#include "engine/data/Fields.h"

struct DriftTrickState {
    friend bool operator==(const DriftTrickState&, const DriftTrickState&) = default;
    FIELDS(DriftTrickState)
};
struct BigDriftTrickState {
    std::int32_t TriggerCount = 0;
    friend bool operator==(const BigDriftTrickState&, const BigDriftTrickState&) = default;
    FIELDS(BigDriftTrickState, TriggerCount)
};
struct DriftSwitchTrickState {
    bool Tracking = false;
    float LastDriftSign = 0;
    friend bool operator==(const DriftSwitchTrickState&, const DriftSwitchTrickState&) = default;
    FIELDS(DriftSwitchTrickState, Tracking, LastDriftSign)
};
struct CleanDrivingTrickState {
    float TimeCleanDriving = 0;
    friend bool operator==(const CleanDrivingTrickState&, const CleanDrivingTrickState&) = default;
    FIELDS(CleanDrivingTrickState, TimeCleanDriving)
};
struct NearMissTrickState {
    float Cooldown = 0;
    bool IsHittingWall = false;
    bool WasHittingWall = false;
    friend bool operator==(const NearMissTrickState&, const NearMissTrickState&) = default;
    FIELDS(NearMissTrickState, Cooldown, IsHittingWall, WasHittingWall)
};
struct DonutTrickState {  // degrees
    float LastAngle = 0;
    float LastAngleDelta = 0;
    float TotalRotation = 0;

    float DonutCount() const { return TotalRotation / 360; }
    bool DonutsInProgress() const { return DonutCount() > 0; }
    float LastDirectionSign() const { return LastAngleDelta >= 0 ? 1.0f : -1.0f; }
    friend bool operator==(const DonutTrickState&, const DonutTrickState&) = default;
    FIELDS(DonutTrickState, LastAngle, LastAngleDelta, TotalRotation, DonutsInProgress, DonutCount, LastDirectionSign)
};
struct HandbrakeTurnTrickState {
    enum class TurnPhase : std::int32_t { Ready, Tracking, ReadyToTrigger, NeedsToStraightenUp, NeedsReset };
    TurnPhase Phase = TurnPhase::Ready;
    friend bool operator==(const HandbrakeTurnTrickState&, const HandbrakeTurnTrickState&) = default;
    FIELDS(HandbrakeTurnTrickState, Phase)
};
struct LandIntoDriftTrickState {
    bool Tracking = false;
    friend bool operator==(const LandIntoDriftTrickState&, const LandIntoDriftTrickState&) = default;
    FIELDS(LandIntoDriftTrickState, Tracking)
};

struct CarTricksSimulatorState {
    DriftTrickState DriftTrickSimulatorState;
    BigDriftTrickState BigDriftTrickSimulatorState;
    DriftSwitchTrickState DriftSwitchTrickSimulatorState;
    CleanDrivingTrickState CleanDrivingTrickSimulatorState;
    NearMissTrickState NearMissTrickSimulatorState;
    DonutTrickState DonutTrickSimulatorState;
    HandbrakeTurnTrickState HandbrakeTurnTrickSimulatorState;
    LandIntoDriftTrickState LandIntoDriftTrickSimulatorState;
    friend bool operator==(const CarTricksSimulatorState&, const CarTricksSimulatorState&) = default;
    FIELDS(CarTricksSimulatorState, DriftTrickSimulatorState, BigDriftTrickSimulatorState,
           DriftSwitchTrickSimulatorState, CleanDrivingTrickSimulatorState, NearMissTrickSimulatorState,
           DonutTrickSimulatorState, HandbrakeTurnTrickSimulatorState, LandIntoDriftTrickSimulatorState)
};
