// How a body drives. Speeds are km/h, angles degrees, times seconds; forces act on every car alike, whatever its mass
// (metres per second squared). "Pr" is the build's performance rank, as a share of the game's range of ranks.
//
// Drift assist, the rear wheels' low traction and the grounded angular drag balance each other: change them together.
#pragma once
#include "engine/scene/LayerSet.h"
#include "foundation/Percent.h"
#include "foundation/RangeCurve.h"

struct SpringInfo {
    float Stiffness = 0;
    float Dampening = 0;
    float CurvePow = 1;
    FIELDS(SpringInfo, Stiffness, Dampening, CurvePow)
};

// The grid of rays below the body.
struct AirCushionRaycastInfo {
    int ChecksWidth = 0;  // across the car, two or more
    int ChecksDepth = 0;  // along it, two or more
    FIELDS(AirCushionRaycastInfo, ChecksWidth, ChecksDepth)
};

// How a car gets away from what it touches. A place on the nose runs from -1 at its left end to 1.
struct ObstacleReleaseTuning {
    RangeCurve ForceOverSpeed;
    RangeCurve ShareOverHeadOn;  // over the sine of the angle at which it stands before the nose
    float TurnRate = 0;          // radians per second that it turns away with, and how fast it gets there
    float TurnGain = 0;
    float SlideSpeed = 0;  // metres per second aside
    float SlideGain = 0;
    float MiddleOfNose = 0;       // up to here a touch is on neither side
    float TimeToTryOtherWay = 0;  // without turning
    float TimeToForget = 0;       // the way it turned, after the last touch
    float FreeSpeed = 0;          // forgotten at once from here on
    RangeCurve SteeringIntoTouchedOverSpeed;
    float TimeOfSteeringLoss = 0;  // after a touch on that side
    FIELDS(ObstacleReleaseTuning, ForceOverSpeed, ShareOverHeadOn, TurnRate, TurnGain, SlideSpeed, SlideGain,
           MiddleOfNose, TimeToTryOtherWay, TimeToForget, FreeSpeed, SteeringIntoTouchedOverSpeed, TimeOfSteeringLoss)
};

class BodyTuning {
public:
    FIELDS(BodyTuning, _mass, _groundedDrag, _groundedDragMultiplierOverSpeed, _airborneDrag, _airborneDragNoAccel,
           _groundedAngularDrag, _airborneAngularDrag, _tensor, _centerOfMassYOffset,
           _centerOfMassForwardShiftOverSpeed, _centerOfMassForwardOffset, _sleepThreshold, _driveForce, _reverseForce,
           _brakeForce, _handbrakeForce, _driveForceMultiplierOverSpeedRangeLowPr,
           _driveForceMultiplierOverMaxSpeedRangeHighPr, _maxSpeedOverProgressThroughPrRange,
           _brakeForceMultiplierOverSpeed, _handbrakeForceMultiplierOverTimeHeld,
           _driftModeEnterTimeOverProgressThroughPrRange, _driftModeExitTimeOverProgressThroughPrRange,
           _speedToEnterDriftMode, _mininumTimeInDriftMode, _speedToMaintainDriftMode,
           _angularVelocityToMaintainDriftMode, _driftAngleToMaintainDriftMode, _collisionLayersToTerminateDriftMode,
           _driftFactorMultiplierOverSpeed, _driftSteeringAssistForceOverProgressThroughPrRange,
           _driveForceMultiplierOverDriftAngleInDriftMode, _tipInForceOverProgressThroughPrRange, _tipInGainRate,
           _tipInFactorMultiplierOverSpeed, _airSelfRightForce, _landingRecoveryTime, _speedForMaxLandingFactor,
           _forwardnessForMaxLandingFactor, _downforce, _downforceAirborn, _airCushionRaycastInfo,
           _airCushionSpringInfo, _pointsPerNitroCharge, _collisionLayersToInteruptNitro, _nitroDriveForceMultiplier,
           _nitroChargeActiveTime, _nitroMaxSpeedGain, _obstacleRelease)

protected:
    friend class CarTuner;

    // Mass and drag
    float _mass = 1;
    float _groundedDrag = 0;
    RangeCurve _groundedDragMultiplierOverSpeed;
    float _airborneDrag = 0;  // while accelerating
    float _airborneDragNoAccel = 0;
    float _groundedAngularDrag = 0;
    float _airborneAngularDrag = 0;
    Vec3 _tensor{1};
    float _centerOfMassYOffset = 0;
    RangeCurve _centerOfMassForwardShiftOverSpeed;
    Percent _centerOfMassForwardOffset;  // of half the wheelbase
    float _sleepThreshold = 0.01f;

    // Engine and brakes
    float _driveForce = 0;
    float _reverseForce = 0;
    float _brakeForce = 0;
    float _handbrakeForce = 0;
    RangeCurve _driveForceMultiplierOverSpeedRangeLowPr;      // over speed / top speed, at the lowest rank
    RangeCurve _driveForceMultiplierOverMaxSpeedRangeHighPr;  // at the highest
    RangeCurve _maxSpeedOverProgressThroughPrRange;
    RangeCurve _brakeForceMultiplierOverSpeed;
    RangeCurve _handbrakeForceMultiplierOverTimeHeld;

    // Drifting
    RangeCurve _driftModeEnterTimeOverProgressThroughPrRange;
    RangeCurve _driftModeExitTimeOverProgressThroughPrRange;
    float _speedToEnterDriftMode = 0;
    float _mininumTimeInDriftMode = 0;
    float _speedToMaintainDriftMode = 0;
    float _angularVelocityToMaintainDriftMode = 0;  // radians per second
    float _driftAngleToMaintainDriftMode = 0;
    LayerSet _collisionLayersToTerminateDriftMode;
    RangeCurve _driftFactorMultiplierOverSpeed;
    RangeCurve _driftSteeringAssistForceOverProgressThroughPrRange;
    RangeCurve _driveForceMultiplierOverDriftAngleInDriftMode;
    RangeCurve _tipInForceOverProgressThroughPrRange;
    float _tipInGainRate = 4;
    RangeCurve _tipInFactorMultiplierOverSpeed;

    // In the air and down again
    Vec3 _airSelfRightForce{0};
    float _landingRecoveryTime = 0;
    float _speedForMaxLandingFactor = 0;
    float _forwardnessForMaxLandingFactor = 0;
    float _downforce = 0;
    float _downforceAirborn = 0;
    AirCushionRaycastInfo _airCushionRaycastInfo;
    SpringInfo _airCushionSpringInfo;

    // Nitro
    float _pointsPerNitroCharge = 2500;
    LayerSet _collisionLayersToInteruptNitro;
    float _nitroDriveForceMultiplier = 1;
    float _nitroChargeActiveTime = 1;
    Percent _nitroMaxSpeedGain;

    ObstacleReleaseTuning _obstacleRelease;
};
