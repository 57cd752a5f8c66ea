/*
 * Copies the pose, motion and sleep of a rigid body into plain values and writes them back, with
 * the rotation passing through Euler angles both ways.
 */
#include "cars/simulation/RigidbodyState.h"

#include "engine/physics/RigidBody.h"

RigidbodyState::RigidbodyState(const RigidBody& body)
    : Sleeping(body.IsSleeping()),
      Position(body.Position()),
      Rotation(ToEuler(body.Rotation())),
      Velocity(body.Velocity()),
      AngularVelocity(body.AngularVelocity()) {}

RigidbodyState::RigidbodyState(const PosAndRot& restingPlace)
    : Position(restingPlace.Position), Rotation(ToEuler(restingPlace.Rotation)) {}

void RigidbodyState::Restore(RigidBody& body) const {
    body.SetPose({Position, FromEuler(Rotation)});
    body.SetVelocity(Velocity);
    body.SetAngularVelocity(AngularVelocity);
    // Comes last, so that setting the pose and velocities cannot undo it.
    Sleeping ? body.Sleep() : body.WakeUp();
}
