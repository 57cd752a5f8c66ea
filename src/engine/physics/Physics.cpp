#include "engine/physics/Physics.h"

#include "engine/physics/PhysicsWorld.h"
#include "engine/render/Camera.h"

RaycastHit Physics::Raycast(const RaycastCommand& command) { return PhysicsWorld::Instance().Raycast(command); }
RaycastHit Physics::SphereCast(Vec3 origin, float radius, Vec3 direction, float length, LayerMask layers) {
    return PhysicsWorld::Instance().SphereCast(origin, radius, direction, length, layers);
}
Collider* Physics::FindCollider(std::uint32_t id) { return PhysicsWorld::Instance().Find(id); }

LayerMask Physics::MaskOfTouching(Layer layer) {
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

void Physics::SyncPoses() { PhysicsWorld::Instance().SyncPoses(); }
void Physics::BeginStep() { PhysicsWorld::Instance().BeginStep(); }
void Physics::Step() { PhysicsWorld::Instance().Step(); }
void Physics::Interpolate() { PhysicsWorld::Instance().Interpolate(); }
void Physics::Reset() { PhysicsWorld::Reset(); }

static const bool TellsCamerasTheirGround = [] {
    GroundPlane::Before = [](const SceneObject& eye) -> std::optional<GroundPlane> {
        const Vec3 ahead = eye.ForwardAxis() * Vec3{1, 0, 1};
        const auto hit = Physics::Raycast(eye.Position() + ahead * 5.0f, -Up, 200, MaskOf(Layer::Drivable));
        if (!hit) return std::nullopt;
        return GroundPlane{hit.point, hit.normal};
    };
    return true;
}();
