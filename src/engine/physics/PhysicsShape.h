// A shape with a place in the physics world: a part of a body, or alone. See Collider.
#pragma once
#include <memory>

#include "engine/scene/SceneObject.h"

class btCollisionShape;

// Both values of two touching things are multiplied.
struct PhysicsMaterial {
    float Friction = 1;
    float Bounciness = 0;
    FIELDS(PhysicsMaterial, Friction, Bounciness)
};

class PhysicsShape : public Component {
public:
    PhysicsMaterial Material;

    ~PhysicsShape() override;
    virtual void Refresh() = 0;  // as its fields and the bodies above it are now

protected:
    friend class RigidBody;
    PhysicsShape();
    Pose ShapePose() const { return Owner().WorldPose() * Pose{_centre, NoRotation}; }

    std::unique_ptr<btCollisionShape> _shape;  // while it is running
    Vec3 _centre{0};
};
