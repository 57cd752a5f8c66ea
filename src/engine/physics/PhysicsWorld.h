// Bullet, which moves the bodies. Only the files beside this one know it.
#pragma once
#include <btBulletDynamicsCommon.h>

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"

inline btVector3 ToBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline btQuaternion ToBullet(Quat q) { return {q.x, q.y, q.z, q.w}; }
inline btTransform ToBullet(const Pose& pose) { return btTransform(ToBullet(pose.rotation), ToBullet(pose.position)); }
inline Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Quat FromBullet(const btQuaternion& q) { return {q.w(), q.x(), q.y(), q.z()}; }

// What a body is while the game runs. Its colliders make up one compound shape around the centre of mass.
struct RigidBody::Simulated {
    Simulated();

    btCompoundShape shape{false};
    btRigidBody body;
    std::vector<Collider*> parts;  // as in the shape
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

class PhysicsWorld {
public:
    static PhysicsWorld& Instance();
    static void Reset();

    PhysicsWorld();
    ~PhysicsWorld();

    void Add(Collider& collider);
    void Remove(Collider& collider);
    void Add(RigidBody& body);
    void Remove(RigidBody& body);

    void SyncPoses();
    void BeginStep();
    void Step();
    void Interpolate();

    RaycastHit Raycast(const RaycastCommand& command) const;
    RaycastHit SphereCast(Vec3 origin, float radius, Vec3 direction, float length, LayerMask layers) const;
    Collider* Find(std::uint32_t id) const;

private:
    struct Touch;
    struct Filter;
    void SyncBody(RigidBody& body);
    void ApplyFields(RigidBody& body);
    void RebuildShape(RigidBody& body);
    void Push(RigidBody& body);
    void TellContacts();
    void Tell(const Touch& touch, bool isNew);
    static Collider* ColliderOf(const btCollisionObject& object, int part);

    std::unique_ptr<Filter> _filter;
    btDefaultCollisionConfiguration _configuration;
    btCollisionDispatcher _dispatcher{&_configuration};
    btDbvtBroadphase _broadphase;
    btSequentialImpulseConstraintSolver _solver;
    btDiscreteDynamicsWorld _world{&_dispatcher, &_broadphase, &_solver, &_configuration};
    std::vector<RigidBody*> _bodies;
    std::vector<Collider*> _alone;  // colliders that are objects of their own
    std::unordered_map<std::uint32_t, Collider*> _colliders;
    std::vector<std::uint64_t> _touching;  // pairs of collider ids, sorted
};
