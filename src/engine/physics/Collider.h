// The shapes that things touch and rays meet. A collider belongs to the nearest rigid body on its object or above it;
// without one it stands still. Its object's layer decides what it touches.
//
// Fields changed while it is running count after Refresh.
#pragma once
#include "engine/physics/CollisionMesh.h"
#include "engine/physics/PhysicsShape.h"

class RigidBody;
class btCollisionObject;

class Collider : public PhysicsShape {
public:
    bool IsTrigger = false;  // things pass through it and are only noticed
    FIELDS(Collider, IsTrigger, Material)

    ~Collider() override;

    std::uint32_t Id() const { return _id; }
    static Collider* Find(std::uint32_t id);  // none where it is gone
    static Collider* Of(const btCollisionObject& object, int part);
    RigidBody* Body() const { return _body.Get(); }
    Bounds WorldBounds() const;
    Vec3 ClosestPoint(Vec3 worldPoint) const;  // on or in it; meshes that are not convex answer with their bounds
    void SetTrigger(bool isTrigger);
    void Refresh() override;

    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged() override;

protected:
    Collider();
    // In the collider's own space, already scaled. Its place in that space goes to `centre`.
    virtual std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale, Vec3& centre) const = 0;

private:
    friend class Physics;
    static void TakeOverPoses();  // of those whose objects were moved
    void Attach();
    void StandAlone();
    void Detach();

    std::uint32_t _id;
    Ref<RigidBody> _body;
    std::unique_ptr<btCollisionObject> _object;  // where it stands alone: still ones and triggers
    std::uint32_t _poseVersion = 0;
    Layer _layer = Layer::Default;
};

class BoxCollider final : public Collider {
public:
    Vec3 Centre{0};
    Vec3 Size{1};
    FIELDS_OF_DERIVED(BoxCollider, Collider, Centre, Size)

protected:
    std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale, Vec3& centre) const override;
};

// A triangle mesh for what never moves (roads, walls), or the convex hull of its vertices for anything.
class MeshCollider final : public Collider {
public:
    Ref<CollisionMesh> Mesh;
    bool IsConvex = false;
    FIELDS_OF_DERIVED(MeshCollider, Collider, Mesh, IsConvex)

protected:
    std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale, Vec3& centre) const override;
};
