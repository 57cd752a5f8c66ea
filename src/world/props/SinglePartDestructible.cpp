/*
 * Turns a still trigger into a solid, flying body and back. A hit frees the body before it is
 * pushed; the reset undoes both changes and restores the pose noted at the start.
 */
#include "world/props/SinglePartDestructible.h"

#include "engine/physics/Collider.h"

REGISTER_TYPE(SinglePartDestructible);

void SinglePartDestructible::RememberPlace() {
    _startPosition = Owner().Position();
    _startRotation = Owner().Rotation();
    _rigidbody = Owner().GetComponent<RigidBody>();
    for (auto* collider : Owner().GetAllInChildren<Collider>(true)) _colliders.push_back(collider);
}

void SinglePartDestructible::OnDestructibleBroken() {
    for (const auto& collider : _colliders)
        if (collider) collider->SetTrigger(false);
    // Has to come before ApplyForces, since impulses do not move a kinematic body.
    _rigidbody->IsKinematic = false;
    if (DestroySound) DestroySound->TriggerSound(1);
    DestroyForceSettings->ApplyForces(*_rigidbody, _destroyingEntityInfo);
}

void SinglePartDestructible::OnDestructibleReset() {
    for (const auto& collider : _colliders)
        if (collider) collider->SetTrigger(true);
    _rigidbody->IsKinematic = true;
    Owner().SetPose({_startPosition, _startRotation});
}
