// How rays find their way through the world.
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include <algorithm>
#include <cstdlib>

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/Camera.h"

namespace {

LayerMask LayersOf(const btBroadphaseProxy& proxy) { return LayerMask(proxy.m_collisionFilterGroup); }
bool IsTrigger(const btCollisionObject& object) { return !object.hasContactResponse(); }

struct NearestHit final : btCollisionWorld::RayResultCallback {
    btVector3 normal{0, 0, 0};
    int part = -1;         // of the object that was hit
    int currentPart = -1;  // of the one that is being tested
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool isNormalInWorld) override {
        const auto& turn = result.m_collisionObject->getWorldTransform().getBasis();
        Take(*result.m_collisionObject, result.m_hitFraction,
             isNormalInWorld ? result.m_hitNormalLocal : turn * result.m_hitNormalLocal);
        return m_closestHitFraction;
    }
    void Take(const btCollisionObject& object, btScalar fraction, const btVector3& worldNormal) {
        m_closestHitFraction = fraction;
        m_collisionObject = &object;
        normal = worldNormal;
        part = currentPart;
    }
};

// Bullet's own ray test shares its memory between threads and then gives wrong answers, so both trees are walked here.
struct RayWalk final : btDbvt::ICollide {
    btTransform from, to;
    LayerMask layers = 0;
    NearestHit& nearest;

    explicit RayWalk(NearestHit& nearest) : nearest(nearest) {}
    void Process(const btDbvtNode* leaf) override {
        const auto& proxy = *static_cast<btDbvtProxy*>(leaf->data);
        auto* object = static_cast<btCollisionObject*>(proxy.m_clientObject);
        if (!(LayersOf(proxy) & layers) || IsTrigger(*object)) return;
        auto* shape = object->getCollisionShape();
        nearest.currentPart = -1;
        if (!shape->isCompound()) return Test(*object, *shape, object->getWorldTransform());
        auto& compound = static_cast<btCompoundShape&>(*shape);
        for (int i = 0; i < compound.getNumChildShapes(); ++i) {
            nearest.currentPart = i;
            Test(*object, *compound.getChildShape(i), object->getWorldTransform() * compound.getChildTransform(i));
        }
    }
    void Test(btCollisionObject& object, btCollisionShape& shape, const btTransform& place) {
        if (shape.getShapeType() == BOX_SHAPE_PROXYTYPE)
            TestBox(object, static_cast<btBoxShape&>(shape), place);
        else if (shape.getShapeType() == TRIANGLE_MESH_SHAPE_PROXYTYPE)
            TestMesh(object, static_cast<btBvhTriangleMeshShape&>(shape), place);
        else
            btCollisionWorld::rayTestSingle(from, to, &object, &shape, place, nearest);
    }
    // A car's rays are short: the triangles in the box around such a ray are found faster than those along it. Long
    // rays go piece by piece.
    void TestMesh(btCollisionObject& object, const btBvhTriangleMeshShape& mesh, const btTransform& place) {
        struct Triangles final : btTriangleRaycastCallback {
            using btTriangleRaycastCallback::btTriangleRaycastCallback;
            btVector3 normal{0, 0, 0};
            btScalar reportHit(const btVector3& hitNormal, btScalar fraction, int, int) override {
                normal = hitNormal;
                return fraction;
            }
        } triangles(place.invXform(from.getOrigin()), place.invXform(to.getOrigin()));
        triangles.m_hitFraction = nearest.m_closestHitFraction;
        const btScalar piece =
            std::min<btScalar>(1, 20 / std::max<btScalar>(1, triangles.m_from.distance(triangles.m_to)));
        for (btScalar along = 0; along < triangles.m_hitFraction; along += piece) {
            const auto start = lerp(triangles.m_from, triangles.m_to, along);
            const auto end = lerp(triangles.m_from, triangles.m_to, std::min<btScalar>(1, along + piece));
            auto low = start, high = start;
            low.setMin(end);
            high.setMax(end);
            mesh.processAllTriangles(&triangles, low, high);
        }
        if (triangles.m_hitFraction < nearest.m_closestHitFraction)
            nearest.Take(object, triangles.m_hitFraction, place.getBasis() * triangles.normal);
    }
    // Bullet feels its way to convex shapes and misses large boxes.
    void TestBox(btCollisionObject& object, const btBoxShape& box, const btTransform& place) {
        const btVector3 start = place.invXform(from.getOrigin()), way = place.invXform(to.getOrigin()) - start;
        const btVector3 half = box.getHalfExtentsWithMargin();
        btScalar enters = 0, leaves = nearest.m_closestHitFraction;
        int side = -1;
        for (int axis = 0; axis < 3; ++axis) {
            if (way[axis] == 0) {
                if (std::abs(start[axis]) > half[axis]) return;
                continue;
            }
            const btScalar towards = way[axis] > 0 ? half[axis] : -half[axis];
            if (const btScalar in = (-towards - start[axis]) / way[axis]; in >= enters) enters = in, side = axis;
            leaves = std::min(leaves, (towards - start[axis]) / way[axis]);
        }
        if (side < 0 || enters > leaves) return;  // a ray that begins inside does not meet it
        btVector3 normal{0, 0, 0};
        normal[side] = way[side] > 0 ? -1 : 1;
        nearest.Take(object, enters, place.getBasis() * normal);
    }
};

struct NearestSweep final : btCollisionWorld::ConvexResultCallback {
    LayerMask layers = 0;
    const btCollisionObject* object = nullptr;
    btVector3 normal{0, 0, 0}, point{0, 0, 0};
    int part = -1;
    bool needsCollision(btBroadphaseProxy* proxy) const override {
        return (LayersOf(*proxy) & layers) && !IsTrigger(*static_cast<btCollisionObject*>(proxy->m_clientObject));
    }
    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool isNormalInWorld) override {
        if (result.m_hitFraction <= 0) return m_closestHitFraction;  // the ball began inside it
        m_closestHitFraction = result.m_hitFraction;
        object = result.m_hitCollisionObject;
        point = result.m_hitPointLocal;
        normal = result.m_hitNormalLocal;
        if (!isNormalInWorld) normal = object->getWorldTransform().getBasis() * normal;
        part = result.m_localShapeInfo ? result.m_localShapeInfo->m_triangleIndex : -1;
        return m_closestHitFraction;
    }
};

}  // namespace

RaycastHit Physics::Raycast(const RaycastCommand& command) {
    NearestHit nearest;
    RayWalk walk(nearest);
    walk.layers = command.layers;
    walk.from = ToBullet(Pose{command.origin, NoRotation});
    walk.to = ToBullet(Pose{command.origin + command.direction * command.length, NoRotation});
    auto low = walk.from.getOrigin(), high = low;
    low.setMin(walk.to.getOrigin());
    high.setMax(walk.to.getOrigin());
    const auto box = btDbvtVolume::FromMM(low, high);
    const auto& broadphase = static_cast<const btDbvtBroadphase&>(*PhysicsWorld::Bullet().getBroadphase());
    for (const auto& tree : broadphase.m_sets) tree.collideTV(tree.m_root, box, walk);
    if (!nearest.hasHit()) return {};
    const auto* collider = Collider::Of(*nearest.m_collisionObject, nearest.part);
    if (!collider) return {};
    const float distance = nearest.m_closestHitFraction * command.length;
    return {collider->Id(), distance, command.origin + command.direction * distance, FromBullet(nearest.normal)};
}

RaycastHit Physics::SphereCast(Vec3 origin, float radius, Vec3 direction, float length, LayerMask layers) {
    const btSphereShape ball(radius);
    NearestSweep nearest;
    nearest.layers = layers;
    PhysicsWorld::Bullet().convexSweepTest(&ball, ToBullet(Pose{origin, NoRotation}),
                                           ToBullet(Pose{origin + direction * length, NoRotation}), nearest);
    if (!nearest.object) return {};
    const auto* collider = Collider::Of(*nearest.object, nearest.part);
    if (!collider) return {};
    return {collider->Id(), nearest.m_closestHitFraction * length, FromBullet(nearest.point),
            FromBullet(nearest.normal)};
}

static const bool TellsCamerasTheirGround = [] {
    GroundPlane::Before = [](const SceneObject& eye) -> std::optional<GroundPlane> {
        const Vec3 ahead = eye.ForwardAxis() * Vec3{1, 0, 1};
        const auto hit = Physics::Raycast(eye.Position() + ahead * 5.0f, -Up, 200, MaskOf(Layer::Drivable));
        if (!hit) return std::nullopt;
        return GroundPlane{hit.point, hit.normal};
    };
    return true;
}();
