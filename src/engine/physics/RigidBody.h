// A thing that moves by forces. It carries the colliders on its object and below it.
//
// Forces are gathered and act in the next step, so that all who ask for velocities within a step read the same.
// Drag slows by the share drag x time of each step.
#pragma once
#include <memory>
#include <optional>

#include "engine/physics/PhysicsShape.h"

enum class ForceMode {
    Force,           // newtons over the step
    Acceleration,    // metres per second squared, whatever the mass
    Impulse,         // newton seconds, at once
    VelocityChange,  // metres per second, at once, whatever the mass
};

enum class Freeze : std::uint32_t {
    None = 0,
    PositionX = 2,
    PositionY = 4,
    PositionZ = 8,
    RotationX = 16,
    RotationY = 32,
    RotationZ = 64
};
constexpr Freeze operator|(Freeze a, Freeze b) { return Freeze(std::uint32_t(a) | std::uint32_t(b)); }
constexpr bool operator&(Freeze a, Freeze b) { return (std::uint32_t(a) & std::uint32_t(b)) != 0; }

class RigidBody final : public Component {
public:
    // Read at the start of each step.
    float Mass = 1;
    float Drag = 0;
    float AngularDrag = 0.05f;
    bool UsesGravity = true;
    bool IsKinematic = false;           // moved by code alone
    bool IsInterpolated = false;        // drawn between its last two steps
    bool IsContinuous = false;          // never passes through thin things; not for what slides along the ground
    float SleepThreshold = 0.005f;      // kinetic energy per mass under which it may fall asleep
    float ContactSpin = 1;              // share of the spin that touching others gives it
    Freeze Constraints = Freeze::None;  // world axes
    FIELDS(RigidBody, Mass, Drag, AngularDrag, UsesGravity, IsKinematic, IsInterpolated, IsContinuous, SleepThreshold,
           ContactSpin)

    RigidBody();
    ~RigidBody() override;

    // The simulated pose, never the interpolated one.
    Vec3 Position() const;
    Quat Rotation() const;
    void SetPose(const Pose& pose);  // at once, the object too
    // Where it shall be after the next step. A kinematic body pushes what lies on its way.
    void MoveTo(const Pose& pose);

    Vec3 Velocity() const;
    Vec3 AngularVelocity() const;  // radians per second
    void SetVelocity(Vec3 velocity);
    void SetAngularVelocity(Vec3 velocity);
    Vec3 VelocityAt(Vec3 worldPoint) const;
    Vec3 VelocityBeforeStep() const;  // the last one

    void AddForce(Vec3 force, ForceMode mode = ForceMode::Force);
    void AddForceAt(Vec3 force, Vec3 worldPoint, ForceMode mode = ForceMode::Force);
    void AddTorque(Vec3 torque, ForceMode mode = ForceMode::Force);
    void AddLocalTorque(Vec3 torque, ForceMode mode = ForceMode::Force) { AddTorque(Rotation() * torque, mode); }

    Vec3 CentreOfMass() const;           // in the object's own space
    void SetCentreOfMass(Vec3 centre);   // may move while it drives
    Vec3 InertiaTensor() const;          // about the object's own axes
    void SetInertiaTensor(Vec3 tensor);  // until then it follows from the colliders

    void Sleep();  // stands still until something wakes it
    void WakeUp();
    bool IsSleeping() const;

    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Physics;
    static std::vector<RigidBody*>& All();  // those that are enabled, the oldest first
    void TakeOverPose();                    // where the object was moved
    void BeforeStep();
    void AfterStep();
    // Unless somebody has moved the object since, interpolated bodies stand where they are, or between two steps.
    void ShowSimulated();
    void ShowInterpolated(float share);

    friend class Collider;
    void Add(PhysicsShape& part);
    void Remove(PhysicsShape& part);

    void RebuildShape();
    void ApplyFields();
    void ApplyMass();
    void Push();
    void Show(const Pose& pose);
    bool IsShownInterpolated() const;

    struct Simulated;
    std::unique_ptr<Simulated> _simulated;
};
