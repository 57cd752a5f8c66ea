/*
 * Looks up the rigid body above a collider and sets its contact spin share: reduced on adding,
 * back to 1 on removal.
 */
#include "cars/simulation/CarCollisionModifier.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"

// Does nothing without a collider or body.
static void SetContactSpin(Collider* collider, float share) {
    auto* body = collider ? collider->Owner().GetInParents<RigidBody>() : nullptr;
    if (body) body->ContactSpin = share;
}

void CarCollisionModifier::AddCarCollider(Collider* collider) { SetContactSpin(collider, InverseInertiaScale); }
void CarCollisionModifier::RemoveCarCollider(Collider* collider) { SetContactSpin(collider, 1); }
