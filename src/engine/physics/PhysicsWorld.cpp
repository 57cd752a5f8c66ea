#include "engine/physics/PhysicsWorld.h"

#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>

namespace {

bool IsOn(Layer layer, const btCollisionObjectWrapper* thing) {
    return thing->getCollisionObject()->getBroadphaseHandle()->m_collisionFilterGroup == int(MaskOf(layer));
}

// Bullet sometimes takes a box that slides along a large triangle for one that runs head-on into it: a car would stop
// dead on a smooth wall. Whatever touches the inside of a triangle is pushed straight away from it.
void StraightenNormal(btManifoldPoint& point, const btCollisionObjectWrapper* mesh,
                      const btCollisionObjectWrapper* other, bool isMeshFirst) {
    if (mesh->getCollisionShape()->getShapeType() != TRIANGLE_SHAPE_PROXYTYPE) return;
    const auto& corners = static_cast<const btTriangleShape*>(mesh->getCollisionShape())->m_vertices1;
    const auto& place = mesh->getWorldTransform();
    btVector3 normal = (corners[1] - corners[0]).cross(corners[2] - corners[0]);
    if (normal.fuzzyZero()) return;
    normal.normalize();
    const btVector3 touched = place.invXform(isMeshFirst ? point.m_positionWorldOnA : point.m_positionWorldOnB);
    for (int i = 0; i < 3; ++i) {
        const btVector3 edge = corners[(i + 1) % 3] - corners[i];
        if (normal.cross(edge).dot(touched - corners[i]) < 0.01f * edge.length()) return;
    }
    const btVector3 centre = place.invXform(other->getWorldTransform().getOrigin());
    float side = normal.dot(centre - corners[0]);
    // A thin thing that falls hard dips into the street with its middle, and comes up again.
    const float up = (place.getBasis() * normal).y();
    if (IsOn(Layer::Destructible, other) && std::abs(up) > 0.7f) side = up;
    if ((side < 0) != isMeshFirst) normal = -normal;
    normal = place.getBasis() * normal;
    if (normal.dot(point.m_normalWorldOnB) > 0.9f) return;
    point.m_normalWorldOnB = normal;
    point.m_positionWorldOnB = point.m_positionWorldOnA - normal * point.m_distance1;
}

// What a car knocks over flies ahead or aside, never down.
void PushNothingDown(btManifoldPoint& point, const btCollisionObjectWrapper* a, const btCollisionObjectWrapper* b) {
    const bool isFirst = IsOn(Layer::Destructible, a) && IsOn(Layer::Destroyer, b);
    if (!isFirst && !(IsOn(Layer::Destructible, b) && IsOn(Layer::Destroyer, a))) return;
    btVector3 normal = point.m_normalWorldOnB;
    if ((normal.y() < 0) != isFirst) return;
    normal.setY(0);
    if (!normal.fuzzyZero()) point.m_normalWorldOnB = normal.normalized();
}

// Without the edges' information things catch on the edges between the triangles of a flat road.
bool CorrectContact(btManifoldPoint& point, const btCollisionObjectWrapper* a, int partA, int indexA,
                    const btCollisionObjectWrapper* b, int partB, int indexB) {
    btAdjustInternalEdgeContacts(point, b, a, partB, indexB);
    btAdjustInternalEdgeContacts(point, a, b, partA, indexA);
    StraightenNormal(point, b, a, false);
    StraightenNormal(point, a, b, true);
    PushNothingDown(point, a, b);
    return true;
}

// Two things meet where their layers do and at least one of them can move.
struct Filter final : btOverlapFilterCallback {
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
        if (!(a->m_collisionFilterGroup & b->m_collisionFilterMask)) return false;
        return !static_cast<btCollisionObject*>(a->m_clientObject)->isStaticObject() ||
               !static_cast<btCollisionObject*>(b->m_clientObject)->isStaticObject();
    }
};

struct World {
    World() {
        gContactAddedCallback = &CorrectContact;
        dynamics.getPairCache()->setOverlapFilterCallback(&filter);
        dynamics.setForceUpdateAllAabbs(false);
        dynamics.setGravity({0, 0, 0});  // bodies add it, with their other forces
    }

    Filter filter;
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld dynamics{&dispatcher, &broadphase, &solver, &configuration};
};

std::unique_ptr<World>& TheWorld() {
    static auto& world = *new std::unique_ptr<World>;
    return world;
}

}  // namespace

btDiscreteDynamicsWorld& PhysicsWorld::Bullet() {
    auto& world = TheWorld();
    if (!world) world = std::make_unique<World>();
    return world->dynamics;
}

void PhysicsWorld::Reset() { TheWorld().reset(); }

LayerMask PhysicsWorld::MaskOfTouching(Layer layer) {
    using enum Layer;
    switch (layer) {
        case Drivable:
        case Wall:
            return MaskOf(Car, Destructible);
        case Car:
            return MaskOf(Drivable, Wall);
        case Destroyer:
            return MaskOf(Destructible);
        case Destructible:
            return MaskOf(Drivable, Wall, Destroyer, Destructible);
        default:
            return 0;
    }
}
