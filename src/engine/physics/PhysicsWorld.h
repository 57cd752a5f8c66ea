// Bullet's world, in which bodies and colliders put their objects. Only the files beside this one know it.
#pragma once
#include <btBulletDynamicsCommon.h>

#include "engine/scene/SceneObject.h"

inline btVector3 ToBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline btQuaternion ToBullet(Quat q) { return {q.x, q.y, q.z, q.w}; }
inline btTransform ToBullet(const Pose& pose) { return btTransform(ToBullet(pose.rotation), ToBullet(pose.position)); }
inline Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Quat FromBullet(const btQuaternion& q) { return {q.w(), q.x(), q.y(), q.z()}; }

class PhysicsWorld {
public:
    static btDiscreteDynamicsWorld& Bullet();
    static LayerMask MaskOfTouching(Layer layer);  // all that it collides with
    static void Reset();
};
