// What happens to a car's body and wheels.
#pragma once
#include "cars/events/CarEvent.h"
#include "foundation/Percent.h"

// The layers that the body touches changed: bit n stands for layer n.
class BodyCollideChangeEvent final : public CarEvent {
public:
    BodyCollideChangeEvent() = default;
    explicit BodyCollideChangeEvent(int collisionLayers) : CollisionLayers(collisionLayers) {}
    std::int32_t CollisionLayers = 0;
    FIELDS_OF_DERIVED(BodyCollideChangeEvent, CarEvent, CollisionLayers)
};

class BodyDriftChangeEvent final : public CarEvent {
public:
    BodyDriftChangeEvent() = default;
    BodyDriftChangeEvent(bool driftActive, float driftFactor) : DriftActive(driftActive), DriftFactor(driftFactor) {}
    bool DriftActive = false;
    float DriftFactor = 0;  // at that moment
    FIELDS_OF_DERIVED(BodyDriftChangeEvent, CarEvent, DriftActive, DriftFactor)
};

// No wheel touches the ground any more.
class BodyGroundedEndEvent final : public CarEvent {
public:
    FIELDS_OF_DERIVED(BodyGroundedEndEvent, CarEvent)
};

class BodyGroundedStartEvent final : public CarEvent {
public:
    BodyGroundedStartEvent() = default;
    explicit BodyGroundedStartEvent(float landingForwardness) : LandingForwardness(landingForwardness) {}
    float LandingForwardness = 0;  // 0 to 1: how well the car pointed where it went
    FIELDS_OF_DERIVED(BodyGroundedStartEvent, CarEvent, LandingForwardness)
};

class BodySleepChangeEvent final : public CarEvent {
public:
    BodySleepChangeEvent() = default;
    explicit BodySleepChangeEvent(bool sleep) : Sleep(sleep) {}
    bool Sleep = false;
    FIELDS_OF_DERIVED(BodySleepChangeEvent, CarEvent, Sleep)
};

class EngineStateChangeEvent final : public CarEvent {
public:
    EngineStateChangeEvent() = default;
    explicit EngineStateChangeEvent(bool isRunning) : IsRunning(isRunning) {}
    bool IsRunning = false;
    FIELDS_OF_DERIVED(EngineStateChangeEvent, CarEvent, IsRunning)
};

// The nitro as it is from now on: 0 and 0 where a wall emptied it, 0 and 100 where a full charge was fired.
class NitroSyncEvent final : public CarEvent {
public:
    NitroSyncEvent() = default;
    NitroSyncEvent(Percent chargedAmount, Percent activeAmount)
        : ChargedAmount(chargedAmount), ActiveAmount(activeAmount) {}
    Percent ChargedAmount, ActiveAmount;
    FIELDS_OF_DERIVED(NitroSyncEvent, CarEvent, ChargedAmount, ActiveAmount)
};

class WheelGroundedChangeEvent final : public CarEvent {
public:
    WheelGroundedChangeEvent() = default;
    explicit WheelGroundedChangeEvent(bool isGrounded) : IsGrounded(isGrounded) {}
    bool IsGrounded = false;
    FIELDS_OF_DERIVED(WheelGroundedChangeEvent, CarEvent, IsGrounded)
};
