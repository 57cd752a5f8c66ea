/*
 * Throws a destroyed prop away from what hit it. DestroyingEntityInfo takes the place and velocity
 * of the hitter from a car or a moving body, and ApplyForces turns them into one impulse and one
 * torque, drawn at random between the set limits.
 */
#include "world/props/DestroyForceSettings.h"

#include "cars/CarManager.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Content.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"

namespace {

const bool IsKindKnown = Assets::RegisterKind("destroyforce", [](const std::string& key, std::string text) -> Asset* {
    auto* settings = Object::New<DestroyForceSettings>();
    try {
        ContentInput().Read(*settings, ParseJson(text, true));
    } catch (const std::exception& error) {
        // The half-read object is retired before the error goes on under the asset's key.
        settings->Retire();
        throw AssetError(key, error.what());
    }
    return settings;
});

// Normalizing a vector of no length would divide by zero, so standstill gives no direction.
Vec3 DirectionOf(Vec3 way) { return glm::length(way) > 1e-5f ? glm::normalize(way) : Vec3{0}; }
Vec3 Flat(Vec3 way) { return {way.x, 0, way.z}; }

Vec3 Between(Vec3 low, Vec3 high) {
    // Drawn in separate statements because C++ leaves the order of evaluating a call's arguments
    // open.
    const float x = Random::Value(), y = Random::Value(), z = Random::Value();  // in this order
    return glm::mix(low, high, Vec3(x, y, z));
}

}  // namespace

DestroyingEntityInfo DestroyingEntityInfo::FromRigidbody(const RigidBody& body) {
    return {true, Pose{body.Position(), body.Rotation()} * body.CentreOfMass(), body.Velocity()};
}

DestroyingEntityInfo DestroyingEntityInfo::TryDetermineFromCollider(const Collider& collider) {
    // The car is tried first, so a collider below it counts with the car's body even if it has
    // another.
    if (const auto* car = collider.Owner().GetInParents<CarManager>()) return FromRigidbody(car->Rigidbody());
    if (const auto* body = collider.Body(); body && !body->IsKinematic) return FromRigidbody(*body);
    return {};
}

void DestroyForceSettings::ApplyForces(RigidBody& targetBody, DestroyingEntityInfo hitter) const {
    // Without a known hitter the velocity is zero, so the forward and sideways pushes vanish and
    // only the upward force and the torque remain.
    if (!hitter.Known) hitter = {true, targetBody.Position(), Vec3{0}};
    const Vec3 forwards = DirectionOf(hitter.Velocity), aside = glm::cross(forwards, Up);
    float side = 1;
    if (SidewaysForceType == SidewaysForceTypes::RandomSide) {
        side = Random::Value() < 0.5f ? 1.0f : -1.0f;
    } else {
        const Vec3 target = Pose{targetBody.Position(), targetBody.Rotation()} * targetBody.CentreOfMass();
        // The sign of turn.y tells on which side of the path the target lies. Moving along z with
        // the target towards +x, turn.y is positive and side stays 1; aside is then -x, so
        // subtracting it pushes the target on towards +x. Dead ahead also gives 1.
        const Vec3 turn = glm::cross(DirectionOf(Flat(forwards)), DirectionOf(Flat(target - hitter.Position)));
        if (turn.y < 0) side = -1;
    }
    const Vec3 force = Between(MinForcePerAxis, MaxForcePerAxis);
    const float sidewardsForce = glm::mix(SidewardsForceMin, SidewardsForceMax, Random::Value());
    const Vec3 torque = Between(MinTorquePerAxis, MaxTorquePerAxis);
    const float sidewardsTorque = glm::mix(SidewardsTorqueMin, SidewardsTorqueMax, Random::Value());
    // The curve is read in km/h: 20 metres a second is looked up at 72.
    const float multiplier = ForceMultiplierOverDestroyerImpactSpeed.Evaluate(glm::length(hitter.Velocity) * 3.6f);

    // The inherited velocity stands outside the multiplier, so the curve does not scale it.
    targetBody.AddForce(
        (forwards * force.x + Up * force.y + aside * force.z - aside * (sidewardsForce * side)) * multiplier +
            hitter.Velocity * VelocityInheritance,
        ForceMode::Impulse);
    targetBody.AddTorque((torque + Up * (side * sidewardsTorque)) * multiplier, ForceMode::Impulse);
    targetBody.WakeUp();
}
