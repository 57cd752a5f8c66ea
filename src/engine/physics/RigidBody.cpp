#include "engine/physics/RigidBody.h"

#include "engine/core/Time.h"
#include "engine/physics/PhysicsWorld.h"

REGISTER_TYPE(RigidBody);

RigidBody::Simulated::Simulated() : body(btRigidBody::btRigidBodyConstructionInfo(1, nullptr, &shape, {1, 1, 1})) {
    // Arcade cars would wobble with it, and its step differs between builds of the library.
    body.setFlags(body.getFlags() & ~BT_ENABLE_GYROSCOPIC_FORCE_IMPLICIT_BODY);
    body.setDamping(0, 0);
    // Points that lie close but do not touch yet do nothing.
    body.setContactProcessingThreshold(0);
}

void RigidBody::Simulated::PlaceBody() {
    body.setWorldTransform(ToBullet(pose * Pose{centreOfMass, NoRotation}));
    body.setInterpolationWorldTransform(body.getWorldTransform());
    body.updateInertiaTensor();
}

RigidBody::RigidBody() : _simulated(std::make_unique<Simulated>()) {}
RigidBody::~RigidBody() = default;

void RigidBody::OnEnable() {
    _simulated->pose = _simulated->previousPose = Owner().WorldPose();
    _simulated->shownVersion = Owner().PoseVersion();
    _simulated->PlaceBody();
    PhysicsWorld::Instance().Add(*this);
    for (auto* collider : Owner().GetAllInChildren<Collider>()) collider->Refresh();
}

void RigidBody::OnDisable() {
    PhysicsWorld::Instance().Remove(*this);
    for (auto* part : std::vector(_simulated->parts)) part->Refresh();
}

// --------------------------------------------------------------------------------------------------------------- pose

Vec3 RigidBody::Position() const { return _simulated->pose.position; }
Quat RigidBody::Rotation() const { return _simulated->pose.rotation; }

void RigidBody::SetPose(const Pose& pose) {
    _simulated->pose = _simulated->previousPose = pose;
    _simulated->target.reset();
    _simulated->PlaceBody();
    Owner().SetPose(pose);
    _simulated->shownVersion = Owner().PoseVersion();
}

void RigidBody::MoveTo(const Pose& pose) { _simulated->target = pose; }

// ------------------------------------------------------------------------------------------------------------- motion

Vec3 RigidBody::Velocity() const { return FromBullet(_simulated->body.getLinearVelocity()); }
Vec3 RigidBody::AngularVelocity() const { return FromBullet(_simulated->body.getAngularVelocity()); }
void RigidBody::SetVelocity(Vec3 velocity) { _simulated->body.setLinearVelocity(ToBullet(velocity)); }
void RigidBody::SetAngularVelocity(Vec3 velocity) { _simulated->body.setAngularVelocity(ToBullet(velocity)); }

Vec3 RigidBody::VelocityAt(Vec3 worldPoint) const {
    return Velocity() + glm::cross(AngularVelocity(), worldPoint - _simulated->pose * _simulated->centreOfMass);
}

void RigidBody::AddForce(Vec3 force, ForceMode mode) {
    if (mode == ForceMode::Acceleration || mode == ForceMode::VelocityChange) force *= Mass;
    if (mode == ForceMode::Impulse || mode == ForceMode::VelocityChange) force *= float(1 / Time::FixedStep);
    _simulated->force += force;
}

void RigidBody::AddForceAt(Vec3 force, Vec3 worldPoint, ForceMode mode) {
    if (mode == ForceMode::Acceleration || mode == ForceMode::VelocityChange) force *= Mass;
    if (mode == ForceMode::Impulse || mode == ForceMode::VelocityChange) force *= float(1 / Time::FixedStep);
    _simulated->force += force;
    _simulated->torque += glm::cross(worldPoint - _simulated->pose * _simulated->centreOfMass, force);
}

void RigidBody::AddTorque(Vec3 torque, ForceMode mode) {
    if (mode == ForceMode::Acceleration || mode == ForceMode::VelocityChange) {
        const Vec3 local = glm::conjugate(Rotation()) * torque;
        torque = Rotation() * (local * InertiaTensor());
    }
    if (mode == ForceMode::Impulse || mode == ForceMode::VelocityChange) torque *= float(1 / Time::FixedStep);
    _simulated->torque += torque;
}

// --------------------------------------------------------------------------------------------------------------- mass

Vec3 RigidBody::CentreOfMass() const { return _simulated->centreOfMass; }

void RigidBody::SetCentreOfMass(Vec3 centre) {
    _simulated->centreOfMass = centre;
    _simulated->isShapeOld = true;
    _simulated->PlaceBody();
}

Vec3 RigidBody::InertiaTensor() const { return _simulated->tensor.value_or(_simulated->usedTensor); }
void RigidBody::SetInertiaTensor(Vec3 tensor) { _simulated->tensor = tensor; }

// -------------------------------------------------------------------------------------------------------------- sleep

void RigidBody::Sleep() {
    SetVelocity(Vec3{0});
    SetAngularVelocity(Vec3{0});
    _simulated->force = _simulated->torque = Vec3{0};
    _simulated->body.forceActivationState(ISLAND_SLEEPING);
}

void RigidBody::WakeUp() {
    _simulated->body.forceActivationState(ACTIVE_TAG);
    _simulated->body.setDeactivationTime(0);
}

bool RigidBody::IsSleeping() const { return _simulated->body.getActivationState() == ISLAND_SLEEPING; }
