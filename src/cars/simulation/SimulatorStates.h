// The complete state of a car's body and wheels, as recordings, visuals, sound and cameras know it.
//
// Synced values are facts that only events change, so that a replay has the same ones. Dynamic values follow in each
// step from the rigid body, the input and the synced ones.
//
// Speeds are km/h, angles degrees, times seconds. The names and their order are those of replay files.
#pragma once
#include "cars/simulation/CarInput.h"

enum class WheelIdentifier : std::int32_t { FrontLeft, FrontRight, RearLeft, RearRight };
ENUM_NAMES(WheelIdentifier, FrontLeft, FrontRight, RearLeft, RearRight)

struct BodySimulatorState {
    struct SyncedState {
        bool EngineRunning = false;
        bool Sleeping = false;
        bool Drifting = false;
        float DriftFactorOnDriftChange = 0;
        std::int32_t CollisionLayers = 0;  // what the body touches: bit n stands for layer n
        bool Grounded = false;             // at least one wheel is
        float LastLandingForwardness = 0;  // 0 to 1: how well the car pointed where it went
        friend bool operator==(const SyncedState&, const SyncedState&) = default;
        FIELDS(SyncedState, EngineRunning, Sleeping, Drifting, DriftFactorOnDriftChange, CollisionLayers, Grounded,
               LastLandingForwardness)
    };
    struct DynamicState {
        float DriftAngle = 0;  // from the nose to the way it goes, positive to the right; 0 when it hardly moves
        float Speed = 0;       // negative backwards
        float TimeGrounded = 0;
        float TimeAirborne = 0;
        float TimeSinceDriftStateChange = 0;
        float TipInFactor = 0;
        float TimeSinceCollision = 0;
        float DriftFactor = 0;    // how far a drift has developed, 0 to 1
        float LandingFactor = 0;  // how much the last landing still disturbs it, 0 to 1
        Percent NitroChargeAmount;
        Percent NitroActiveAmount;  // what is left to burn
        bool Nitro = false;
        float BottomScrapeFactor = 0;  // the share of the air cushion that touches the ground
        float Steering = 0;            // -1 full left, 1 full right
        CarInput Input;
        float HandbrakeDownTime = 0;
        bool HasReleasedDriftInputSinceDrift = false;
        friend bool operator==(const DynamicState&, const DynamicState&) = default;
        FIELDS(DynamicState, DriftAngle, Speed, TimeGrounded, TimeAirborne, TimeSinceDriftStateChange, TipInFactor,
               TimeSinceCollision, DriftFactor, LandingFactor, NitroChargeAmount, NitroActiveAmount, Nitro,
               BottomScrapeFactor, Steering, Input, HandbrakeDownTime, HasReleasedDriftInputSinceDrift)
    };
    SyncedState Synced;
    DynamicState Dynamic;
    friend bool operator==(const BodySimulatorState&, const BodySimulatorState&) = default;
    FIELDS(BodySimulatorState, Synced, Dynamic)
};

struct WheelSimulatorState {
    struct SyncedState {
        bool Grounded = false;
        friend bool operator==(const SyncedState&, const SyncedState&) = default;
        FIELDS(SyncedState, Grounded)
    };
    struct DynamicState {
        float SteeringFactor = 0;  // -1 to 1, times what speed, brake and landings leave of it
        float Compression = 0;     // 0 to 1
        float Slip = 0;            // 0 to 1
        Vec3 GroundContactPosition{0};
        Vec3 GroundContactNormal{0};
        friend bool operator==(const DynamicState&, const DynamicState&) = default;
        FIELDS(DynamicState, SteeringFactor, Compression, Slip, GroundContactPosition, GroundContactNormal)
    };
    SyncedState Synced;
    DynamicState Dynamic;
    friend bool operator==(const WheelSimulatorState&, const WheelSimulatorState&) = default;
    FIELDS(WheelSimulatorState, Synced, Dynamic)
};

struct CarSimulatorState {
    BodySimulatorState Body;
    WheelSimulatorState FrontLeftWheel, FrontRightWheel, RearLeftWheel, RearRightWheel;
    friend bool operator==(const CarSimulatorState&, const CarSimulatorState&) = default;
    FIELDS(CarSimulatorState, Body, FrontLeftWheel, FrontRightWheel, RearLeftWheel, RearRightWheel)
};
