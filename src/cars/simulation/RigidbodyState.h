// A car's rigid body at one moment, as recordings keep it.
#pragma once
#include "engine/data/Fields.h"
#include "foundation/PosAndRot.h"

class RigidBody;

struct RigidbodyState {
    bool Sleeping = false;
    Vec3 Position{0};
    Vec3 Rotation{0};  // degrees, each from 0 up to 360
    Vec3 Velocity{0};
    Vec3 AngularVelocity{0};  // radians per second

    RigidbodyState() = default;
    explicit RigidbodyState(const RigidBody& body);
    explicit RigidbodyState(const PosAndRot& restingPlace);  // awake, without any motion
    void Restore(RigidBody& body) const;

    friend bool operator==(const RigidbodyState&, const RigidbodyState&) = default;
    FIELDS(RigidbodyState, Sleeping, Position, Rotation, Velocity, AngularVelocity)
};
