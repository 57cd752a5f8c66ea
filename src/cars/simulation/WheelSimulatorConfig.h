// How the wheels of an axle grip, steer and spring. Speeds are km/h, angles degrees.
#pragma once
#include "cars/simulation/BodyTuning.h"
#include "model/SuspensionTypeValue.h"

struct WheelSteeringConfig {
    float MaxAngle = 0;  // at full steering
    RangeCurve SteeringAngleMultiplierOverSpeed;
    float SteeringMultiplierWhileBraking = 1;  // at full brake
    float MaxLandingSteeringLoss = 0;          // the share lost right after the worst landing
    FIELDS(WheelSteeringConfig, MaxAngle, SteeringAngleMultiplierOverSpeed, SteeringMultiplierWhileBraking,
           MaxLandingSteeringLoss)
};

struct WheelSimulatorConfig {
    bool Steering = false;
    WheelSteeringConfig SteeringConfig;
    float HighTraction = 0;  // sideways grip without slip. Above 9 cars climb walls and roll.
    float LowTraction = 0;   // in a full drift
    // For these seconds a car that slides has as little grip as in a drift, so that it gets off the wall.
    RangeCurve SlipOverDriftAngleAfterCollision;
    float TimeOfSlipAfterCollision = 0;
    RangeCurve FrictionMultiplierOverSpeed;
    float ReverseTraction = 0;  // at full reverse throttle
    float RollingResistance = 0;
    float RollingResistanceFalloffSpeed = 0;  // gone from here on
    SuspensionTypeValue<SpringInfo> SpringInfo;
    float AntiRollForce = 0;  // pushes the compressed side down: a negative value holds the car level
    FIELDS(WheelSimulatorConfig, Steering, SteeringConfig, HighTraction, LowTraction, SlipOverDriftAngleAfterCollision,
           TimeOfSlipAfterCollision, FrictionMultiplierOverSpeed, ReverseTraction, RollingResistance,
           RollingResistanceFalloffSpeed, SpringInfo, AntiRollForce)
};
