#include "engine/physics/PhysicsWorld.h"

#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include <algorithm>
#include <cstdlib>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/physics/Contacts.h"

namespace {

constexpr float Gravity = 9.81f;
enum ObjectKind { LoneCollider = 1, Body = 2 };  // what a Bullet object's pointer leads to

std::unique_ptr<PhysicsWorld>& TheWorld() {
    static auto& world = *new std::unique_ptr<PhysicsWorld>;
    return world;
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
    if ((normal.dot(centre - corners[0]) < 0) != isMeshFirst) normal = -normal;
    normal = place.getBasis() * normal;
    if (normal.dot(point.m_normalWorldOnB) > 0.9f) return;
    point.m_normalWorldOnB = normal;
    point.m_positionWorldOnB = point.m_positionWorldOnA - normal * point.m_distance1;
}

// Without the edges' information things catch on the edges between the triangles of a flat road.
bool CorrectContact(btManifoldPoint& point, const btCollisionObjectWrapper* a, int partA, int indexA,
                    const btCollisionObjectWrapper* b, int partB, int indexB) {
    btAdjustInternalEdgeContacts(point, b, a, partB, indexB);
    btAdjustInternalEdgeContacts(point, a, b, partA, indexA);
    StraightenNormal(point, b, a, false);
    StraightenNormal(point, a, b, true);
    return true;
}

LayerMask LayersOf(const btBroadphaseProxy& proxy) { return LayerMask(proxy.m_collisionFilterGroup); }
bool IsTrigger(const btCollisionObject& object) { return !object.hasContactResponse(); }

}  // namespace

// Two things meet where their layers do and at least one of them can move.
struct PhysicsWorld::Filter final : btOverlapFilterCallback {
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
        if (!(a->m_collisionFilterGroup & b->m_collisionFilterMask)) return false;
        return !static_cast<btCollisionObject*>(a->m_clientObject)->isStaticObject() ||
               !static_cast<btCollisionObject*>(b->m_clientObject)->isStaticObject();
    }
};

PhysicsWorld& PhysicsWorld::Instance() {
    auto& world = TheWorld();
    if (!world) world = std::make_unique<PhysicsWorld>();
    return *world;
}
void PhysicsWorld::Reset() { TheWorld().reset(); }

PhysicsWorld::PhysicsWorld() : _filter(std::make_unique<Filter>()) {
    gContactAddedCallback = &CorrectContact;
    _world.getPairCache()->setOverlapFilterCallback(_filter.get());
    _world.setForceUpdateAllAabbs(false);
    _world.setGravity({0, 0, 0});  // it is added here, with the other forces
}
PhysicsWorld::~PhysicsWorld() = default;

// ---------------------------------------------------------------------------------------------------------- colliders

void PhysicsWorld::Add(Collider& collider) {
    _colliders[collider._id] = &collider;
    if (collider._body && !collider.IsTrigger && collider._shape->isConvex()) {
        collider._body->_simulated->parts.push_back(&collider);
        collider._body->_simulated->isShapeOld = true;
        return;
    }
    collider._object = std::make_unique<btCollisionObject>();
    auto& object = *collider._object;
    object.setCollisionShape(collider._shape.get());
    object.setUserPointer(&collider);
    object.setUserIndex(LoneCollider);
    object.setFriction(collider.Material.Friction);
    object.setRestitution(collider.Material.Bounciness);
    object.setContactProcessingThreshold(0);
    object.setActivationState(ISLAND_SLEEPING);
    int flags = btCollisionObject::CF_STATIC_OBJECT;
    if (collider.IsTrigger) flags |= btCollisionObject::CF_NO_CONTACT_RESPONSE;
    if (!collider._shape->isConvex()) flags |= btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK;
    object.setCollisionFlags(flags);
    collider._layer = collider.Owner().GetLayer();
    collider._poseVersion = collider.Owner().PoseVersion();
    object.setWorldTransform(ToBullet(collider.ShapePose()));
    _world.addCollisionObject(&object, int(MaskOf(collider._layer)), int(Physics::MaskOfTouching(collider._layer)));
    _alone.push_back(&collider);
}

void PhysicsWorld::Remove(Collider& collider) {
    _colliders.erase(collider._id);
    if (collider._object) {
        _world.removeCollisionObject(collider._object.get());
        std::erase(_alone, &collider);
    } else if (auto* body = collider._body.Get()) {
        std::erase(body->_simulated->parts, &collider);
        body->_simulated->isShapeOld = true;
        RebuildShape(*body);  // its shape goes now
    }
}

Collider* PhysicsWorld::Find(std::uint32_t id) const {
    const auto found = _colliders.find(id);
    return found == _colliders.end() ? nullptr : found->second;
}

Collider* PhysicsWorld::ColliderOf(const btCollisionObject& object, int part) {
    if (object.getUserIndex() == LoneCollider) return static_cast<Collider*>(object.getUserPointer());
    const auto& parts = static_cast<RigidBody*>(object.getUserPointer())->_simulated->parts;
    return part >= 0 && part < int(parts.size()) ? parts[std::size_t(part)] : nullptr;
}

// ------------------------------------------------------------------------------------------------------------- bodies

void PhysicsWorld::Add(RigidBody& body) {
    _bodies.push_back(&body);
    body._simulated->body.setUserPointer(&body);
    body._simulated->body.setUserIndex(Body);
    ApplyFields(body);
}

void PhysicsWorld::Remove(RigidBody& body) {
    std::erase(_bodies, &body);
    if (std::exchange(body._simulated->isInWorld, false)) _world.removeRigidBody(&body._simulated->body);
}

void PhysicsWorld::RebuildShape(RigidBody& body) {
    auto& simulated = *body._simulated;
    if (!std::exchange(simulated.isShapeOld, false)) return;
    const auto& parts = simulated.parts;
    auto& shape = simulated.shape;
    bool isSame = shape.getNumChildShapes() == int(parts.size());
    for (int i = 0; isSame && i < int(parts.size()); ++i)
        isSame = shape.getChildShape(i) == parts[std::size_t(i)]->_shape.get();
    if (!isSame)
        while (shape.getNumChildShapes() > 0) shape.removeChildShapeByIndex(shape.getNumChildShapes() - 1);
    const Pose toBody = Pose{-simulated.centreOfMass, NoRotation} * body.Owner().WorldPose().Inverse();
    for (int i = 0; i < int(parts.size()); ++i) {
        const auto place = ToBullet(toBody * parts[std::size_t(i)]->ShapePose());
        if (isSame)
            shape.updateChildTransform(i, place, false);
        else
            shape.addChildShape(place, parts[std::size_t(i)]->_shape.get());
    }
    shape.recalculateLocalAabb();
    if (!parts.empty()) {
        simulated.body.setFriction(parts[0]->Material.Friction);
        simulated.body.setRestitution(parts[0]->Material.Bounciness);
    }
    simulated.usedMass = 0;  // the inertia may follow from the shape
}

void PhysicsWorld::ApplyFields(RigidBody& body) {
    auto& simulated = *body._simulated;
    auto& bullet = simulated.body;
    RebuildShape(body);
    const auto layer = int(MaskOf(body.Owner().GetLayer()));
    if (bullet.isKinematicObject() != body.IsKinematic || !simulated.isInWorld ||
        bullet.getBroadphaseProxy()->m_collisionFilterGroup != layer) {
        if (std::exchange(simulated.isInWorld, false)) _world.removeRigidBody(&bullet);
        simulated.usedMass = 0;
        auto flags = bullet.getCollisionFlags() & ~btCollisionObject::CF_KINEMATIC_OBJECT;
        if (body.IsKinematic) flags |= btCollisionObject::CF_KINEMATIC_OBJECT;
        bullet.setCollisionFlags(flags);
    }
    const Vec3 tensor = simulated.tensor.value_or(simulated.usedTensor);
    if (simulated.usedMass != body.Mass || simulated.usedSpin != body.ContactSpin || simulated.usedTensor != tensor) {
        simulated.usedMass = body.Mass;
        simulated.usedSpin = body.ContactSpin;
        simulated.usedTensor = tensor;
        if (!simulated.tensor && !simulated.parts.empty()) {
            btVector3 inertia;
            simulated.shape.calculateLocalInertia(body.Mass, inertia);
            simulated.usedTensor = FromBullet(inertia);
        }
        // Heavier to turn for whatever touches it: the torques given here make up for that.
        bullet.setMassProps(body.IsKinematic ? 0 : body.Mass, ToBullet(simulated.usedTensor / body.ContactSpin));
        if (body.IsKinematic)
            bullet.setCollisionFlags(bullet.getCollisionFlags() & ~btCollisionObject::CF_STATIC_OBJECT);
        bullet.updateInertiaTensor();
    }
    const auto isFree = [&](Freeze x, Freeze y, Freeze z) {
        return btVector3(!(body.Constraints & x), !(body.Constraints & y), !(body.Constraints & z));
    };
    bullet.setLinearFactor(isFree(Freeze::PositionX, Freeze::PositionY, Freeze::PositionZ));
    bullet.setAngularFactor(isFree(Freeze::RotationX, Freeze::RotationY, Freeze::RotationZ));
    const float stillSpeed = std::sqrt(2 * body.SleepThreshold);
    bullet.setSleepingThresholds(stillSpeed, stillSpeed);
    if (body.IsContinuous && !simulated.parts.empty()) {
        btVector3 least, most;
        simulated.shape.getAabb(btTransform::getIdentity(), least, most);
        const btVector3 half = (most - least) * 0.5f;
        const float radius = half[half.minAxis()];
        bullet.setCcdMotionThreshold(radius);
        bullet.setCcdSweptSphereRadius(radius * 0.8f);
    }
    if (!std::exchange(simulated.isInWorld, true))
        _world.addRigidBody(&bullet, layer, int(Physics::MaskOfTouching(body.Owner().GetLayer())));
}

void PhysicsWorld::SyncBody(RigidBody& body) {
    auto& simulated = *body._simulated;
    if (body.Owner().PoseVersion() == simulated.shownVersion) return;
    simulated.shownVersion = body.Owner().PoseVersion();
    simulated.pose = simulated.previousPose = body.Owner().WorldPose();
    simulated.PlaceBody();
    _world.updateSingleAabb(&simulated.body);
}

void PhysicsWorld::SyncPoses() {
    for (auto* body : _bodies) SyncBody(*body);
    for (auto* collider : _alone) {
        const auto& owner = collider->Owner();
        if (owner.GetLayer() != collider->_layer) {
            collider->Refresh();
            return SyncPoses();  // the list has changed
        }
        const auto version = owner.PoseVersion();
        if (std::exchange(collider->_poseVersion, version) == version) continue;
        collider->_object->setWorldTransform(ToBullet(collider->ShapePose()));
        _world.updateSingleAabb(collider->_object.get());
    }
}

// --------------------------------------------------------------------------------------------------------------- step

void PhysicsWorld::BeginStep() {
    for (auto* body : _bodies) {
        auto& simulated = *body->_simulated;
        if (!body->IsInterpolated || body->Owner().PoseVersion() != simulated.shownVersion) continue;
        body->Owner().SetPose(simulated.pose);
        simulated.shownVersion = body->Owner().PoseVersion();
    }
    SyncPoses();
}

void PhysicsWorld::Push(RigidBody& body) {
    auto& simulated = *body._simulated;
    auto& bullet = simulated.body;
    const Vec3 force = std::exchange(simulated.force, Vec3{0});
    const Vec3 torque = std::exchange(simulated.torque, Vec3{0});
    if (simulated.target) {
        const Pose before = std::exchange(simulated.pose, *simulated.target);
        simulated.target.reset();
        if (body.IsKinematic) {
            // Bullet finds the speed of the move itself.
            bullet.setWorldTransform(ToBullet(simulated.pose * Pose{simulated.centreOfMass, NoRotation}));
        } else {
            simulated.PlaceBody();
        }
        simulated.previousPose = before;
        body.WakeUp();
    }
    simulated.velocityBefore = body.Velocity();
    if (body.IsKinematic) return;
    if (force != Vec3{0} || torque != Vec3{0}) bullet.activate();
    if (body.IsSleeping()) return;
    bullet.applyCentralForce(ToBullet(force + Vec3{0, body.UsesGravity ? -Gravity * body.Mass : 0, 0}));
    bullet.applyTorque(ToBullet(torque / body.ContactSpin));
    body.SetVelocity(body.Velocity() * std::max(1 - body.Drag * float(Time::FixedStep), 0.0f));
    body.SetAngularVelocity(body.AngularVelocity() * std::max(1 - body.AngularDrag * float(Time::FixedStep), 0.0f));
}

void PhysicsWorld::Step() {
    for (auto* body : _bodies) {
        SyncBody(*body);
        ApplyFields(*body);
        Push(*body);
    }
    _world.stepSimulation(float(Time::FixedStep), 0);
    for (auto* body : _bodies) {
        auto& simulated = *body->_simulated;
        if (!body->IsKinematic) {
            simulated.previousPose = simulated.pose;
            if (body->IsSleeping()) continue;
            const auto& place = simulated.body.getWorldTransform();
            simulated.pose.rotation = FromBullet(place.getRotation());
            simulated.pose.position = FromBullet(place.getOrigin()) - simulated.pose.rotation * simulated.centreOfMass;
        }
        body->Owner().SetPose(simulated.pose);
        simulated.shownVersion = body->Owner().PoseVersion();
    }
    TellContacts();
}

void PhysicsWorld::Interpolate() {
    const float share = Time::StepShare();
    for (auto* body : _bodies) {
        auto& simulated = *body->_simulated;
        if (!body->IsInterpolated || body->Owner().PoseVersion() != simulated.shownVersion) continue;
        if (simulated.previousPose == simulated.pose) continue;
        body->Owner().SetPose({glm::mix(simulated.previousPose.position, simulated.pose.position, share),
                               glm::slerp(simulated.previousPose.rotation, simulated.pose.rotation, share)});
        simulated.shownVersion = body->Owner().PoseVersion();
    }
}

// ----------------------------------------------------------------------------------------------------------- contacts

struct PhysicsWorld::Touch {
    std::uint64_t pair;  // the smaller id first
    Collider* a;
    Collider* b;
    bool isTrigger;
    std::vector<ContactPoint> points;  // normals towards a
};

void PhysicsWorld::TellContacts() {
    std::vector<Touch> touches;
    for (int i = 0; i < _dispatcher.getNumManifolds(); ++i) {
        const auto& manifold = *_dispatcher.getManifoldByIndexInternal(i);
        const auto *objectA = manifold.getBody0(), *objectB = manifold.getBody1();
        for (int p = 0; p < manifold.getNumContacts(); ++p) {
            const auto& point = manifold.getContactPoint(p);
            if (point.getDistance() > 0) continue;
            auto *a = ColliderOf(*objectA, point.m_index0), *b = ColliderOf(*objectB, point.m_index1);
            if (!a || !b) continue;
            ContactPoint told{FromBullet(point.getPositionWorldOnB()), FromBullet(point.m_normalWorldOnB)};
            if (a->_id > b->_id) std::swap(a, b), told.normal = -told.normal;
            const auto pair = std::uint64_t(a->_id) << 32 | b->_id;
            auto found = std::ranges::find(touches, pair, &Touch::pair);
            if (found == touches.end())
                found = touches.insert(found, {pair, a, b, IsTrigger(*objectA) || IsTrigger(*objectB), {}});
            found->points.push_back(told);
        }
    }
    std::ranges::sort(touches, {}, &Touch::pair);
    const auto before = std::move(_touching);
    _touching.clear();
    for (const auto& touch : touches) _touching.push_back(touch.pair);
    for (const auto& touch : touches) Tell(touch, !std::ranges::binary_search(before, touch.pair));
}

void PhysicsWorld::Tell(const Touch& touch, bool isNew) {
    if (touch.isTrigger && !isNew) return;
    const auto velocityOf = [](const Collider& collider) {
        const auto* body = collider.Body();
        return body ? body->_simulated->velocityBefore : Vec3{0};
    };
    const auto ids = std::pair(std::uint32_t(touch.pair >> 32), std::uint32_t(touch.pair));
    const auto tell = [&](Collider& own, Collider& other, std::span<const ContactPoint> points) {
        std::vector<Ref<Component>> told;
        for (auto* component : own.Owner().Components()) told.push_back(component);
        if (auto* body = own.Body(); body && &body->Owner() != &own.Owner())
            for (auto* component : body->Owner().Components()) told.push_back(component);
        const Contact contact{own, other, velocityOf(other) - velocityOf(own), points};
        for (const auto& component : told) {
            if (!component || !component->IsActiveAndEnabled()) continue;
            if (!Find(ids.first) || !Find(ids.second)) return;  // one of them went in a call before
            try {
                if (touch.isTrigger) {
                    if (auto* receiver = dynamic_cast<ITriggerReceiver*>(component.Get()))
                        receiver->OnTriggerEnter(own, other);
                } else if (auto* receiver = dynamic_cast<IContactReceiver*>(component.Get())) {
                    isNew ? receiver->OnContactEnter(contact) : receiver->OnContactStay(contact);
                }
            } catch (...) {
                Log::Exception(std::current_exception(), component.Get());
            }
        }
    };
    if (!Find(ids.first) || !Find(ids.second)) return;
    tell(*touch.a, *touch.b, touch.points);
    if (!Find(ids.first) || !Find(ids.second)) return;
    auto turned = touch.points;
    for (auto& point : turned) point.normal = -point.normal;
    tell(*touch.b, *touch.a, turned);
}

// --------------------------------------------------------------------------------------------------------------- rays

namespace {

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

RaycastHit PhysicsWorld::Raycast(const RaycastCommand& command) const {
    NearestHit nearest;
    RayWalk walk(nearest);
    walk.layers = command.layers;
    walk.from = ToBullet(Pose{command.origin, NoRotation});
    walk.to = ToBullet(Pose{command.origin + command.direction * command.length, NoRotation});
    auto low = walk.from.getOrigin(), high = low;
    low.setMin(walk.to.getOrigin());
    high.setMax(walk.to.getOrigin());
    const auto box = btDbvtVolume::FromMM(low, high);
    for (const auto& tree : _broadphase.m_sets) tree.collideTV(tree.m_root, box, walk);
    if (!nearest.hasHit()) return {};
    const auto* collider = ColliderOf(*nearest.m_collisionObject, nearest.part);
    if (!collider) return {};
    const float distance = nearest.m_closestHitFraction * command.length;
    return {collider->_id, distance, command.origin + command.direction * distance, FromBullet(nearest.normal)};
}

RaycastHit PhysicsWorld::SphereCast(Vec3 origin, float radius, Vec3 direction, float length, LayerMask layers) const {
    const btSphereShape ball(radius);
    NearestSweep nearest;
    nearest.layers = layers;
    _world.convexSweepTest(&ball, ToBullet(Pose{origin, NoRotation}),
                           ToBullet(Pose{origin + direction * length, NoRotation}), nearest);
    if (!nearest.object) return {};
    const auto* collider = ColliderOf(*nearest.object, nearest.part);
    if (!collider) return {};
    return {collider->_id, nearest.m_closestHitFraction * length, FromBullet(nearest.point),
            FromBullet(nearest.normal)};
}
