// How props fly when a car hits them, shared by all of a kind.
//
// A push forwards, up and to one side, larger the faster the car, and a share of the car's own speed on top. All are
// impulses: light things fly further.
#pragma once
#include "engine/assets/Asset.h"
#include "foundation/RangeCurve.h"

class Collider;
class RigidBody;

// What hit the prop.
struct DestroyingEntityInfo {
    bool Known = false;
    Vec3 Position{0};  // its centre of mass
    Vec3 Velocity{0};

    static DestroyingEntityInfo FromRigidbody(const RigidBody& body);
    static DestroyingEntityInfo TryDetermineFromCollider(const Collider& collider);
    friend bool operator==(const DestroyingEntityInfo&, const DestroyingEntityInfo&) = default;
};

enum class SidewaysForceTypes { RandomSide, CarImpactSide };  // the latter: away from the side that the car came by
ENUM_NAMES(SidewaysForceTypes, RandomSide, CarImpactSide)

class DestroyForceSettings final : public Asset {
public:
    RangeCurve ForceMultiplierOverDestroyerImpactSpeed;  // km/h
    float VelocityInheritance = 0;
    SidewaysForceTypes SidewaysForceType = SidewaysForceTypes::RandomSide;
    float SidewardsForceMin = 0, SidewardsForceMax = 0;
    float SidewardsTorqueMin = 0, SidewardsTorqueMax = 0;
    // x: forwards, y: up, z: sideways.
    Vec3 MinForcePerAxis{0}, MaxForcePerAxis{0};
    Vec3 MinTorquePerAxis{0}, MaxTorquePerAxis{0};
    FIELDS(DestroyForceSettings, ForceMultiplierOverDestroyerImpactSpeed, VelocityInheritance, SidewaysForceType,
           SidewardsForceMin, SidewardsForceMax, SidewardsTorqueMin, SidewardsTorqueMax, MinForcePerAxis,
           MaxForcePerAxis, MinTorquePerAxis, MaxTorquePerAxis)

    void ApplyForces(RigidBody& targetBody, DestroyingEntityInfo destroyingEntity) const;
};
