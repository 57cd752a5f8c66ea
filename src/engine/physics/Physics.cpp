#include "engine/physics/Physics.h"

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contacts.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"

void Physics::SyncPoses() {
    for (auto* body : RigidBody::All()) body->TakeOverPose();
    Collider::TakeOverPoses();
}

void Physics::BeginStep() {
    for (auto* body : RigidBody::All()) body->ShowSimulated();
    SyncPoses();
}

void Physics::Step() {
    for (auto* body : RigidBody::All()) body->BeforeStep();
    PhysicsWorld::Bullet().stepSimulation(float(Time::FixedStep), 0);
    for (auto* body : RigidBody::All()) body->AfterStep();
    TellContacts();
}

void Physics::Interpolate() {
    for (auto* body : RigidBody::All()) body->ShowInterpolated(Time::StepShare());
}

void Physics::Reset() { PhysicsWorld::Reset(); }
