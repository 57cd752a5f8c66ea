/*
 * Gives each running collider a Bullet shape and a place in the physics world. Solid convex shapes
 * below an active body become parts of it; triggers, hollow meshes and those without a body get a
 * static object of their own. Attach sets this up, Detach takes it down, and Refresh does both
 * after a change. TakeOverPoses carries moved owners over to the static objects. A shape's user
 * pointer leads from Bullet back to the collider, and an id leads to it only while it is attached.
 */
#include "engine/physics/Collider.h"

#include <BulletCollision/NarrowPhaseCollision/btGjkPairDetector.h>
#include <BulletCollision/NarrowPhaseCollision/btPointCollector.h>
#include <BulletCollision/NarrowPhaseCollision/btVoronoiSimplexSolver.h>

#include <unordered_map>
#include <vector>

#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"

REGISTER_TYPE(BoxCollider);
REGISTER_TYPE(MeshCollider);

static std::unordered_map<std::uint32_t, Collider*>& Running() {  // by id
    // Never deleted, so colliders that detach while the program's statics are destroyed still find
    // it.
    static auto& colliders = *new std::unordered_map<std::uint32_t, Collider*>;
    return colliders;
}
static std::vector<Collider*>& Alone() {  // those that are objects of their own
    static auto& colliders = *new std::vector<Collider*>;
    return colliders;
}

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
    // Only a real change rebuilds it, as the flag decides between a part of the body and an object
    // of its own.
    if (std::exchange(IsTrigger, isTrigger) != isTrigger) Refresh();
}

// --------------------------------------------------------------------------------------------------------------- world

// Bodies carry shapes that are not hollow. Whatever else belongs to a body only says so.
void Collider::Attach() {
    // Reset first, because a mesh's MakeShape leaves the centre alone.
    _centre = Vec3{0};
    _shape = MakeShape(Owner().WorldScale(), _centre);
    // A collider without a shape is not running, and Detach tells by the same sign that there is
    // nothing to undo.
    if (!_shape) return;
    _shape->setUserPointer(this);
    // A disabled body is passed over, and an active one further up may take its place. The body is
    // kept even if the collider then stands alone, so that contacts can reach its components.
    for (auto* object = &Owner(); object && !_body; object = object->Parent()) {
        if (auto* body = object->GetComponent<RigidBody>(); body && body->IsActiveAndEnabled()) _body = body;
    }
    Running().emplace(_id, this);
    if (_body && !IsTrigger && _shape->isConvex())
        _body->Add(*this);
    else
        StandAlone();
}

void Collider::StandAlone() {
    _object = std::make_unique<btCollisionObject>();
    _object->setCollisionShape(_shape.get());
    _object->setFriction(Material.Friction);
    _object->setRestitution(Material.Bounciness);
    _object->setContactProcessingThreshold(0);
    // Bullet looks for no contacts between two objects that are both inactive, so a body asleep on
    // this one costs nothing there.
    _object->setActivationState(ISLAND_SLEEPING);
    int flags = btCollisionObject::CF_STATIC_OBJECT;
    if (IsTrigger) flags |= btCollisionObject::CF_NO_CONTACT_RESPONSE;
    if (!_shape->isConvex()) flags |= btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK;
    _object->setCollisionFlags(flags);
    _layer = Owner().GetLayer();
    // Noted together with the pose, so TakeOverPoses acts only on later moves.
    _poseVersion = Owner().PoseVersion();
    _object->setWorldTransform(ToBullet(ShapePose()));
    PhysicsWorld::Bullet().addCollisionObject(_object.get(), int(MaskOf(_layer)),
                                              int(PhysicsWorld::MaskOfTouching(_layer)));
    Alone().push_back(this);
}

void Collider::Detach() {
    if (!_shape) return;
    Running().erase(_id);
    // Asked before the body, since a trigger or hollow mesh may have a body that it was never
    // added to. The object leaves the world before the shape it points to is freed.
    if (_object) {
        PhysicsWorld::Bullet().removeCollisionObject(_object.get());
        std::erase(Alone(), this);
        _object.reset();
    } else if (_body) {
        _body->Remove(*this);
    }
    _shape.reset();
    _body = nullptr;
}

void Collider::TakeOverPoses() {
    for (auto* collider : Alone()) {
        const auto& owner = collider->Owner();
        if (owner.GetLayer() != collider->_layer) {
            collider->Refresh();
            // Refresh takes the collider out of the list and may append it again, which breaks the
            // loop's iterators. Starting over ends, because its layer now matches, and poses
            // already taken over are skipped by version.
            return TakeOverPoses();  // the list has changed
        }
        const auto version = owner.PoseVersion();
        if (std::exchange(collider->_poseVersion, version) == version) continue;
        collider->_object->setWorldTransform(ToBullet(collider->ShapePose()));
        // Without new bounds Bullet would go on looking for contacts at the old place.
        PhysicsWorld::Bullet().updateSingleAabb(collider->_object.get());
    }
}

Collider* Collider::Find(std::uint32_t id) {
    const auto found = Running().find(id);
    return found == Running().end() ? nullptr : found->second;
}

// The object is a collider's own, or a body with a part for each of its colliders.
Collider* Collider::Of(const btCollisionObject& object, int part) {
    const auto* shape = object.getCollisionShape();
    // In a body the part picks the child shape, and one out of range finds nothing. For a single
    // shape the part is ignored.
    if (shape->isCompound()) {
        const auto& parts = static_cast<const btCompoundShape&>(*shape);
        if (part < 0 || part >= parts.getNumChildShapes()) return nullptr;
        shape = parts.getChildShape(part);
    }
    return static_cast<Collider*>(shape->getUserPointer());
}

// --------------------------------------------------------------------------------------------------------------- space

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
    // The detector compares two convex shapes, so a sphere of radius zero serves as the point.
    btSphereShape point(0);
    btVoronoiSimplexSolver simplex;
    btGjkPairDetector detector(&point, static_cast<const btConvexShape*>(_shape.get()), &simplex, nullptr);
    btGjkPairDetector::ClosestPointInput input;
    input.m_transformA = ToBullet(Pose{worldPoint, NoRotation});
    input.m_transformB = ToBullet(ShapePose());
    btPointCollector nearest;
    detector.getClosestPoints(input, nearest, nullptr);
    // A point inside has no positive distance and is its own answer.
    return nearest.m_hasResult && nearest.m_distance > 0 ? FromBullet(nearest.m_pointInWorld) : worldPoint;
}

// ------------------------------------------------------------------------------------------------------------- shapes

std::unique_ptr<btCollisionShape> BoxCollider::MakeShape(Vec3 scale, Vec3& centre) const {
    centre = Centre * scale;
    // Bullet wants half extents, and they must not be negative where an object is mirrored: size 2
    // at scale -3 gives 3.
    return std::make_unique<btBoxShape>(ToBullet(glm::abs(Size * scale) * 0.5f));
}

std::unique_ptr<btCollisionShape> MeshCollider::MakeShape(Vec3 scale, Vec3&) const {
    if (!Mesh) return nullptr;
    if (!IsConvex) return Mesh->MakeShape(scale);
    auto hull = std::make_unique<btConvexHullShape>();
    // `false` puts off the bounds, which are then worked out once for all points below.
    for (const Vec3& vertex : Mesh->Vertices()) hull->addPoint(ToBullet(vertex * scale), false);
    hull->recalcLocalAabb();
    hull->optimizeConvexHull();
    hull->setMargin(0.01f);
    return hull;
}
