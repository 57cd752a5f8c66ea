#include "engine/physics/Collider.h"

#include <BulletCollision/NarrowPhaseCollision/btGjkPairDetector.h>
#include <BulletCollision/NarrowPhaseCollision/btPointCollector.h>
#include <BulletCollision/NarrowPhaseCollision/btVoronoiSimplexSolver.h>

#include "engine/physics/PhysicsWorld.h"

REGISTER_TYPE(BoxCollider);
REGISTER_TYPE(SphereCollider);
REGISTER_TYPE(CapsuleCollider);
REGISTER_TYPE(MeshCollider);

Collider::Collider() {
    static std::uint32_t last = 0;
    _id = ++last;
}
Collider::~Collider() = default;

void Collider::OnEnable() { Attach(); }
void Collider::OnDisable() { Detach(); }
void Collider::OnParentChanged() { Refresh(); }

void Collider::Refresh() {
    Detach();
    if (IsActiveAndEnabled()) Attach();
}

void Collider::SetTrigger(bool isTrigger) {
    if (std::exchange(IsTrigger, isTrigger) != isTrigger) Refresh();
}

void Collider::Attach() {
    _centre = Vec3{0};
    _shape = MakeShape(Owner().WorldScale(), _centre);
    if (!_shape) return;
    for (auto* object = &Owner(); object && !_body; object = object->Parent()) {
        if (auto* body = object->GetComponent<RigidBody>(); body && body->IsActiveAndEnabled()) _body = body;
    }
    PhysicsWorld::Instance().Add(*this);
}

void Collider::Detach() {
    if (!_shape) return;
    PhysicsWorld::Instance().Remove(*this);
    _object.reset();
    _shape.reset();
    _body = nullptr;
}

Pose Collider::ShapePose() const { return Owner().WorldPose() * Pose{_centre, NoRotation}; }

Bounds Collider::WorldBounds() const {
    if (!_shape) return {};
    btVector3 least, most;
    _shape->getAabb(ToBullet(ShapePose()), least, most);
    return {FromBullet(least), FromBullet(most)};
}

Vec3 Collider::ClosestPoint(Vec3 worldPoint) const {
    if (!_shape) return worldPoint;
    if (!_shape->isConvex()) {
        const auto bounds = WorldBounds();
        return glm::clamp(worldPoint, bounds.min, bounds.max);
    }
    btSphereShape point(0);
    btVoronoiSimplexSolver simplex;
    btGjkPairDetector detector(&point, static_cast<const btConvexShape*>(_shape.get()), &simplex, nullptr);
    btGjkPairDetector::ClosestPointInput input;
    input.m_transformA = ToBullet(Pose{worldPoint, NoRotation});
    input.m_transformB = ToBullet(ShapePose());
    btPointCollector nearest;
    detector.getClosestPoints(input, nearest, nullptr);
    return nearest.m_hasResult && nearest.m_distance > 0 ? FromBullet(nearest.m_pointInWorld) : worldPoint;
}

// ------------------------------------------------------------------------------------------------------------- shapes

std::unique_ptr<btCollisionShape> BoxCollider::MakeShape(Vec3 scale, Vec3& centre) const {
    centre = Centre * scale;
    return std::make_unique<btBoxShape>(ToBullet(glm::abs(Size * scale) * 0.5f));
}

std::unique_ptr<btCollisionShape> SphereCollider::MakeShape(Vec3 scale, Vec3& centre) const {
    centre = Centre * scale;
    const Vec3 size = glm::abs(scale);
    return std::make_unique<btSphereShape>(Radius * std::max({size.x, size.y, size.z}));
}

std::unique_ptr<btCollisionShape> CapsuleCollider::MakeShape(Vec3 scale, Vec3& centre) const {
    centre = Centre * scale;
    const Vec3 size = glm::abs(scale);
    const float radius = Radius * std::max(size.x, size.z);
    return std::make_unique<btCapsuleShape>(radius, std::max(Height * size.y - 2 * radius, 0.0f));
}

std::unique_ptr<btCollisionShape> MeshCollider::MakeShape(Vec3 scale, Vec3&) const {
    if (!Mesh) return nullptr;
    if (!IsConvex) return Mesh->MakeShape(scale);
    auto hull = std::make_unique<btConvexHullShape>();
    for (const Vec3& vertex : Mesh->Vertices()) hull->addPoint(ToBullet(vertex * scale), false);
    hull->recalcLocalAabb();
    hull->optimizeConvexHull();
    hull->setMargin(0.01f);
    return hull;
}
