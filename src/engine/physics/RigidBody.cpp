#include "engine/physics/RigidBody.h"

#include <algorithm>
#include <ranges>
#include <vector>

#include "engine/core/Time.h"
#include "engine/physics/PhysicsWorld.h"

REGISTER_TYPE(RigidBody);

static constexpr float Gravity = 9.81f;

// What a body is while the game runs. Its colliders make up one compound shape around the centre of mass.
struct RigidBody::Simulated {
    Simulated();

    btCompoundShape shape{false};
    btRigidBody body;
    std::vector<PhysicsShape*> parts;  // as in the shape
    bool isShapeOld = true;
    bool isInWorld = false;

    // The object's pose after the last step and the one before.
    Pose pose, previousPose;
    std::optional<Pose> target;
    std::uint32_t shownVersion = 0;  // of the object's pose, as last written here

    Vec3 centreOfMass{0};
    std::optional<Vec3> tensor;
    Vec3 usedTensor{1};
    float usedMass = 0, usedSpin = 0;
    Vec3 force{0}, torque{0};
    Vec3 velocityBefore{0};  // the last step

    void PlaceBody();  // where the pose wants it
};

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

std::vector<RigidBody*>& RigidBody::All() {
    static auto& enabled = *new std::vector<RigidBody*>;
    return enabled;
}

void RigidBody::OnEnable() {
    _simulated->pose = _simulated->previousPose = Owner().WorldPose();
    _simulated->shownVersion = Owner().PoseVersion();
    _simulated->PlaceBody();
    All().push_back(this);
    ApplyFields();
    for (auto* part : Owner().GetAllInChildren<PhysicsShape>()) part->Refresh();
}

void RigidBody::OnDisable() {
    std::erase(All(), this);
    if (std::exchange(_simulated->isInWorld, false)) PhysicsWorld::Bullet().removeRigidBody(&_simulated->body);
    for (auto* part : std::vector(_simulated->parts)) part->Refresh();
}

// --------------------------------------------------------------------------------------------------------------- pose

Vec3 RigidBody::Position() const { return _simulated->pose.position; }
Quat RigidBody::Rotation() const { return _simulated->pose.rotation; }

void RigidBody::SetPose(const Pose& pose) {
    _simulated->pose = _simulated->previousPose = pose;
    _simulated->target.reset();
    _simulated->PlaceBody();
    Show(pose);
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

Vec3 RigidBody::VelocityBeforeStep() const { return _simulated->velocityBefore; }

// What does as much within one step.
static Vec3 AsForce(Vec3 amount, ForceMode mode, float mass) {
    if (mode == ForceMode::Acceleration || mode == ForceMode::VelocityChange) amount *= mass;
    if (mode == ForceMode::Impulse || mode == ForceMode::VelocityChange) amount *= float(1 / Time::FixedStep);
    return amount;
}

void RigidBody::AddForce(Vec3 force, ForceMode mode) { _simulated->force += AsForce(force, mode, Mass); }

void RigidBody::AddForceAt(Vec3 force, Vec3 worldPoint, ForceMode mode) {
    force = AsForce(force, mode, Mass);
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

// -------------------------------------------------------------------------------------------------------------- parts

void RigidBody::Add(PhysicsShape& part) {
    _simulated->parts.push_back(&part);
    _simulated->isShapeOld = true;
}

void RigidBody::Remove(PhysicsShape& part) {
    std::erase(_simulated->parts, &part);
    _simulated->isShapeOld = true;
    RebuildShape();  // the part's own goes now
}

void RigidBody::RebuildShape() {
    if (!std::exchange(_simulated->isShapeOld, false)) return;
    const auto& parts = _simulated->parts;
    auto& shape = _simulated->shape;
    const bool isSame = std::ranges::equal(
        parts, std::views::iota(0, shape.getNumChildShapes()), {}, [](const auto* part) { return part->_shape.get(); },
        [&](int i) { return shape.getChildShape(i); });
    if (!isSame)
        while (shape.getNumChildShapes() > 0) shape.removeChildShapeByIndex(shape.getNumChildShapes() - 1);
    const Pose toBody = Pose{-_simulated->centreOfMass, NoRotation} * Owner().WorldPose().Inverse();
    for (int i = 0; i < int(parts.size()); ++i) {
        const auto& part = *parts[std::size_t(i)];
        const auto place = ToBullet(toBody * part.ShapePose());
        if (isSame)
            shape.updateChildTransform(i, place, false);
        else
            shape.addChildShape(place, part._shape.get());
    }
    shape.recalculateLocalAabb();
    if (!parts.empty()) {
        _simulated->body.setFriction(parts[0]->Material.Friction);
        _simulated->body.setRestitution(parts[0]->Material.Bounciness);
    }
    _simulated->usedMass = 0;  // the inertia may follow from the shape
}

// --------------------------------------------------------------------------------------------------------------- step

void RigidBody::TakeOverPose() {
    if (Owner().PoseVersion() == _simulated->shownVersion) return;
    _simulated->shownVersion = Owner().PoseVersion();
    _simulated->pose = _simulated->previousPose = Owner().WorldPose();
    _simulated->PlaceBody();
    PhysicsWorld::Bullet().updateSingleAabb(&_simulated->body);
}

void RigidBody::BeforeStep() {
    TakeOverPose();
    ApplyFields();
    Push();
}

void RigidBody::ApplyFields() {
    auto& body = _simulated->body;
    RebuildShape();
    const Layer layer = Owner().GetLayer();
    if (body.isKinematicObject() != IsKinematic || !_simulated->isInWorld ||
        body.getBroadphaseProxy()->m_collisionFilterGroup != int(MaskOf(layer))) {
        if (std::exchange(_simulated->isInWorld, false)) PhysicsWorld::Bullet().removeRigidBody(&body);
        _simulated->usedMass = 0;
        auto flags = body.getCollisionFlags() & ~btCollisionObject::CF_KINEMATIC_OBJECT;
        if (IsKinematic) flags |= btCollisionObject::CF_KINEMATIC_OBJECT;
        if (layer == Layer::Destroyer) flags |= btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK;  // PushNothingDown
        body.setCollisionFlags(flags);
    }
    ApplyMass();
    const auto isFree = [&](Freeze x, Freeze y, Freeze z) {
        return btVector3(!(Constraints & x), !(Constraints & y), !(Constraints & z));
    };
    body.setLinearFactor(isFree(Freeze::PositionX, Freeze::PositionY, Freeze::PositionZ));
    body.setAngularFactor(isFree(Freeze::RotationX, Freeze::RotationY, Freeze::RotationZ));
    const float stillSpeed = std::sqrt(2 * SleepThreshold);
    body.setSleepingThresholds(stillSpeed, stillSpeed);
    if (IsContinuous && !_simulated->parts.empty()) {
        btVector3 least, most;
        _simulated->shape.getAabb(btTransform::getIdentity(), least, most);
        const btVector3 half = (most - least) * 0.5f;
        const float radius = half[half.minAxis()];
        body.setCcdMotionThreshold(radius);
        body.setCcdSweptSphereRadius(radius * 0.8f);
    }
    if (!std::exchange(_simulated->isInWorld, true))
        PhysicsWorld::Bullet().addRigidBody(&body, int(MaskOf(layer)), int(PhysicsWorld::MaskOfTouching(layer)));
}

void RigidBody::ApplyMass() {
    auto& body = _simulated->body;
    const Vec3 tensor = InertiaTensor();
    if (_simulated->usedMass == Mass && _simulated->usedSpin == ContactSpin && _simulated->usedTensor == tensor) return;
    _simulated->usedMass = Mass;
    _simulated->usedSpin = ContactSpin;
    _simulated->usedTensor = tensor;
    if (!_simulated->tensor && !_simulated->parts.empty()) {
        btVector3 inertia;
        _simulated->shape.calculateLocalInertia(Mass, inertia);
        _simulated->usedTensor = FromBullet(inertia);
    }
    // Heavier to turn for whatever touches it: the torques given here make up for that.
    body.setMassProps(IsKinematic ? 0 : Mass, ToBullet(_simulated->usedTensor / ContactSpin));
    if (IsKinematic) body.setCollisionFlags(body.getCollisionFlags() & ~btCollisionObject::CF_STATIC_OBJECT);
    body.updateInertiaTensor();
}

void RigidBody::Push() {
    auto& body = _simulated->body;
    const Vec3 force = std::exchange(_simulated->force, Vec3{0});
    const Vec3 torque = std::exchange(_simulated->torque, Vec3{0});
    if (_simulated->target) {
        const Pose before = std::exchange(_simulated->pose, *_simulated->target);
        _simulated->target.reset();
        if (IsKinematic) {
            // Bullet finds the speed of the move itself.
            body.setWorldTransform(ToBullet(_simulated->pose * Pose{_simulated->centreOfMass, NoRotation}));
        } else {
            _simulated->PlaceBody();
        }
        _simulated->previousPose = before;
        WakeUp();
    }
    _simulated->velocityBefore = Velocity();
    if (IsKinematic) return;
    if (force != Vec3{0} || torque != Vec3{0}) body.activate();
    if (IsSleeping()) return;
    body.applyCentralForce(ToBullet(force + Vec3{0, UsesGravity ? -Gravity * Mass : 0, 0}));
    body.applyTorque(ToBullet(torque / ContactSpin));
    SetVelocity(Velocity() * std::max(1 - Drag * float(Time::FixedStep), 0.0f));
    SetAngularVelocity(AngularVelocity() * std::max(1 - AngularDrag * float(Time::FixedStep), 0.0f));
}

void RigidBody::AfterStep() {
    if (!IsKinematic) {
        _simulated->previousPose = _simulated->pose;
        if (IsSleeping()) return;
        const auto& place = _simulated->body.getWorldTransform();
        _simulated->pose.rotation = FromBullet(place.getRotation());
        _simulated->pose.position =
            FromBullet(place.getOrigin()) - _simulated->pose.rotation * _simulated->centreOfMass;
    }
    Show(_simulated->pose);
}

void RigidBody::Show(const Pose& pose) {
    Owner().SetPose(pose);
    _simulated->shownVersion = Owner().PoseVersion();
}

bool RigidBody::IsShownInterpolated() const {
    return IsInterpolated && Owner().PoseVersion() == _simulated->shownVersion;
}

void RigidBody::ShowSimulated() {
    if (IsShownInterpolated()) Show(_simulated->pose);
}

void RigidBody::ShowInterpolated(float share) {
    const auto &from = _simulated->previousPose, &to = _simulated->pose;
    if (!IsShownInterpolated() || from == to) return;
    Show({glm::mix(from.position, to.position, share), glm::slerp(from.rotation, to.rotation, share)});
}
