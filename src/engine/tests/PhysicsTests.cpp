/*
 * Runs bodies, colliders, rays and collision meshes through the physics world and compares the
 * outcome with numbers worked out by hand. Each test starts and ends with App::Reset, builds its
 * scene from Plane, Ground and Box or by hand, and lets time pass with App::Pump, whose frames
 * last 1/60 s unless told otherwise. A TouchNoter beside a RigidBody notes the contacts and
 * triggers that the body is told of.
 */
#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/core/Job.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/frame/App.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Contacts.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/SceneObject.h"

namespace {

// Notes enters and triggers in one string, so that a second one would break an exact comparison.
// Stays are counted instead, since they repeat while the touch lasts.
class TouchNoter final : public Component, public IContactReceiver, public ITriggerReceiver {
public:
    std::string Seen;
    Vec3 RelativeVelocity{0};
    void OnContactEnter(const Contact& contact) override {
        Seen += "enter " + contact.other.Owner().Name() + "; ";
        RelativeVelocity = contact.relativeVelocity;
    }
    void OnContactStay(const Contact&) override { Stays++; }
    void OnTriggerEnter(Collider& own, Collider& other) override { Seen += "trigger " + other.Owner().Name() + "; "; }
    int Stays = 0;
};

class PhysicsWorldTest : public testing::Test {
protected:
    void SetUp() override { App::Reset(); }
    void TearDown() override { App::Reset(); }

    // A flat grid of triangles, each edge 4 long.
    static CollisionMesh& Plane(int cells) {
        // Lays (cells + 1)² vertices row by row around the origin: 20 cells give 441, from -40 to
        // 40. Half of cells is a whole-number division, so an odd count lies off centre.
        std::vector<Vec3> vertices;
        std::vector<std::uint32_t> indices;
        for (int z = 0; z <= cells; ++z)
            for (int x = 0; x <= cells; ++x) vertices.push_back(Vec3(x - cells / 2, 0, z - cells / 2) * 4.0f);
        for (int z = 0; z < cells; ++z) {
            for (int x = 0; x < cells; ++x) {
                // The vertex above is a full row further: with 20 cells, corner 45 has 66 above
                // it. Both triangles go round the same way, so that their normals point up.
                const auto corner = std::uint32_t(z * (cells + 1) + x), above = corner + std::uint32_t(cells) + 1;
                indices.insert(indices.end(), {corner, above, above + 1, corner, above + 1, corner + 1});
            }
        }
        // The caller owns the mesh and has to wrap it, since colliders here get a plain pointer.
        return *Object::New<CollisionMesh>(std::move(vertices), std::move(indices));
    }
    static SceneObject& Ground(CollisionMesh& mesh) {
        auto& ground = SceneObject::Create("ground");
        ground.SetLayer(Layer::Drivable);
        auto& collider = ground.AddComponent<MeshCollider>();
        collider.Mesh = &mesh;
        collider.Refresh();
        return ground;
    }
    static RigidBody& Box(Vec3 position, Layer layer = Layer::Car) {
        auto& box = SceneObject::Create("box");
        box.SetLayer(layer);
        box.SetPosition(position);
        box.AddComponent<BoxCollider>();
        return box.AddComponent<RigidBody>();
    }
};

TEST_F(PhysicsWorldTest, ABoxFallsAndLiesOnTheGroundAndHearsOfIt) {
    const auto mesh = Owned<CollisionMesh>(&Plane(20));
    Ground(*mesh);
    auto& body = Box({0.3f, 5, 0.7f});
    auto& noter = body.Owner().AddComponent<TouchNoter>();
    // Half a second of falling: 9.81 / 2 downwards, and 1.2 of the 4.5 units to the ground done,
    // so nothing has been touched.
    App::Pump(30);
    EXPECT_NEAR(body.Velocity().y, -9.81f / 2, 0.02f);
    EXPECT_EQ(noter.Seen, "");
    // The box lands after about 0.96 s, near frame 58, at a speed of 9.4; the rest of the 150
    // frames is left for stays.
    App::Pump(120);
    EXPECT_EQ(noter.Seen, "enter ground; ");
    EXPECT_GT(noter.Stays, 20);
    EXPECT_GT(noter.RelativeVelocity.y, 8) << "the ground comes up at it";
    EXPECT_NEAR(body.Position().y, 0.5f, 0.05f);
    EXPECT_EQ(body.Owner().Position(), body.Position());
}

TEST_F(PhysicsWorldTest, NothingCatchesOnTheEdgesOfAFlatMesh) {
    const auto mesh = Owned<CollisionMesh>(&Plane(40));
    Ground(*mesh);
    // Five seconds at this speed lead from (-60, -40) to (40, 25), over some forty grid lines and
    // still on the mesh, which ends at 80.
    auto& body = Box({-60, 0.5f, -40});
    body.Owner().GetComponent<BoxCollider>()->Material.Friction = 0;
    body.Owner().GetComponent<BoxCollider>()->Refresh();
    body.SetVelocity({20, 0, 13});
    float highest = 0;
    for (int i = 0; i < 300; ++i) {
        App::Pump();
        highest = std::max(highest, body.Position().y);
    }
    EXPECT_LT(highest, 0.56f);
    EXPECT_NEAR(glm::length(body.Velocity()), glm::length(Vec3{20, 0, 13}), 0.5f);
}

TEST_F(PhysicsWorldTest, ForcesActByTheirKindAndContactsMaySpinLess) {
    for (const float spin : {1.0f, 0.125f}) {
        auto& body = Box({0, 100, 0});
        body.Mass = 1200;
        body.UsesGravity = false;
        body.AngularDrag = 0;
        body.ContactSpin = spin;
        body.SetInertiaTensor({2500, 2500, 2500});
        App::Pump();
        // Acceleration leaves the mass out: 6 / 60 gives 0.1. The impulse gives 600 / 1200 = 0.5
        // and, at a lever of 1 along x, turns by -600 / 2500 about y.
        body.AddForce({0, 0, 6}, ForceMode::Acceleration);
        body.AddForceAt({0, 0, 600}, body.Position() + Vec3{1, 0, 0}, ForceMode::Impulse);
        body.AddTorque({3, 0, 0}, ForceMode::Acceleration);
        App::Pump();
        EXPECT_NEAR(body.Velocity().z, 0.1f + 0.5f, 1e-5f);
        EXPECT_NEAR(body.AngularVelocity().y, -600 / 2500.0f, 1e-5f) << "our own levers keep their strength";
        EXPECT_NEAR(body.AngularVelocity().x, 3 / 60.0f, 1e-5f);
        body.Drag = 6;
        App::Pump();
        EXPECT_NEAR(body.Velocity().z, 0.6f * 0.9f, 1e-5f);
    }
}

TEST_F(PhysicsWorldTest, RaysMeetTheNearestOfTheirLayersOnAnyThread) {
    const auto mesh = Owned<CollisionMesh>(&Plane(60));
    Ground(*mesh);
    for (int i = 0; i < 200; ++i) {
        auto& wall = SceneObject::Create("wall");
        // Number 0, at (-40, -20), is a trigger, as is every fourth. Number 1 beside it is a solid
        // wall whose top is at 1.5.
        wall.SetLayer(i % 2 ? Layer::Wall : Layer::Drivable);
        wall.SetPosition({float(i % 20) * 4 - 40, 1, float(i / 20) * 4 - 20});
        wall.AddComponent<BoxCollider>().SetTrigger(i % 4 == 0);
    }
    const auto hit = Physics::Raycast({-36, 10, -20}, {0, -1, 0}, 20, MaskOf(Layer::Wall, Layer::Drivable));
    EXPECT_NEAR(hit.distance, 8.5f, 1e-3f);
    EXPECT_NEAR(hit.normal.y, 1, 1e-4f);
    ASSERT_TRUE(Collider::Find(hit.colliderId));
    EXPECT_EQ(Collider::Find(hit.colliderId)->Owner().GetLayer(), Layer::Wall);
    EXPECT_NEAR(Physics::Raycast({-40, 10, -20}, {0, -1, 0}, 20, ~0u).distance, 10, 1e-3f) << "through the trigger";
    EXPECT_FALSE(Physics::Raycast({-36, 10, -20}, {0, -1, 0}, 20, MaskOf(Layer::Car)));
    const auto ball = Physics::SphereCast({-36, 10, -20}, 0.5f, {0, -1, 0}, 20, MaskOf(Layer::Wall));
    EXPECT_NEAR(ball.distance, 8, 0.01f);

    // Directions have length 1, so from a height of 4 the ground comes after 4 / 0.8 = 5, well
    // within the reach of 12.
    std::vector<RaycastCommand> commands;
    for (int i = 0; i < 4000; ++i)
        commands.push_back({{float(i % 80) - 40, 4, float(i / 80) - 25}, {0.6f, -0.8f, 0}, 12, ~0u});
    std::vector<RaycastHit> expected, found(commands.size());
    for (const auto& command : commands) expected.push_back(Physics::Raycast(command));
    {
        std::vector<Job> jobs;
        for (std::size_t part = 0; part < 8; ++part)
            jobs.emplace_back([&, part] {
                // Each job fills every eighth place, its own, in a vector that no longer grows, so
                // no two write the same element.
                for (std::size_t i = part; i < commands.size(); i += 8) found[i] = Physics::Raycast(commands[i]);
            });
    }
    for (std::size_t i = 0; i < commands.size(); ++i) {
        ASSERT_EQ(found[i].colliderId, expected[i].colliderId) << i;
        ASSERT_EQ(found[i].distance, expected[i].distance) << i;
    }
}

TEST_F(PhysicsWorldTest, TriggersNoticeAndLayersDecide) {
    auto& prop = SceneObject::Create("prop");
    auto& body = prop.AddComponent<RigidBody>();
    body.IsKinematic = true;
    auto& noter = prop.AddComponent<TouchNoter>();
    auto& zone = SceneObject::Create("zone", &prop);
    zone.SetLayer(Layer::Destructible);
    auto& collider = zone.AddComponent<BoxCollider>();
    collider.SetTrigger(true);
    auto& destroyer = Box({0, 0, -3}, Layer::Destroyer);
    destroyer.Owner().SetName("destroyer");
    auto& car = Box({0, 0, 3});
    for (auto* moving : {&destroyer, &car}) moving->UsesGravity = false;
    // Both pass z = 0 after half a second, through the zone and through each other, and the
    // destroyer has to keep its speed.
    destroyer.SetVelocity({0, 0, 6});
    car.SetVelocity({0, 0, -6});
    App::Pump(60);
    EXPECT_EQ(noter.Seen, "trigger destroyer; ") << "told to the body above the trigger, once; cars pass unseen";
    EXPECT_NEAR(destroyer.Velocity().z, 6, 0.5f);

    // Solid from now on, and free: it is pushed away.
    destroyer.SetPose({{0, 0, -3}, NoRotation});
    destroyer.SetVelocity({0, 0, 6});
    collider.SetTrigger(false);
    prop.SetLayer(Layer::Destructible);
    body.IsKinematic = false;
    body.UsesGravity = false;
    body.AddForce({0, 1, 0}, ForceMode::VelocityChange);
    App::Pump(10);
    // The destroyer has come from -3 to -2; the boxes meet when it is at -1, after 20 frames, so
    // the push upwards still stands alone.
    EXPECT_NEAR(body.Velocity().y, 1, 0.02f);
    App::Pump(40);
    EXPECT_GT(body.Velocity().z, 1);
    Destroy(&prop);
    App::Pump(5);
}

TEST_F(PhysicsWorldTest, InterpolatedBodiesShowAPoseBetweenStepsAndSimulateFromTheTrueOne) {
    auto& body = Box({0, 0, 0});
    body.UsesGravity = false;
    body.IsInterpolated = true;
    body.SetVelocity({0, 0, 60});
    // Two frames of one and a half steps make three steps, each 1 unit at this speed.
    App::Pump(2, 1.5 / 60);
    EXPECT_NEAR(body.Position().z, 3, 1e-4f);
    App::Pump(1, 0.5 / 60);
    EXPECT_NEAR(body.Position().z, 3, 1e-4f);
    // Half a step is left over: the shown pose lies midway between the last two steps, at 2 and 3,
    // while the body stays at 3.
    EXPECT_NEAR(body.Owner().Position().z, 2.5f, 1e-3f);
    App::Pump(1, 0.5 / 60);
    EXPECT_NEAR(body.Position().z, 4, 1e-4f);
    body.Owner().SetPosition({0, 7, 0});  // moved by hand: it goes on from there
    App::Pump(1);
    EXPECT_NEAR(body.Position().z, 1, 1e-4f);
    EXPECT_NEAR(body.Position().y, 7, 1e-4f);
}

TEST_F(PhysicsWorldTest, SleepingAndFrozenBodiesStayAndClosestPointsLieOnTheShape) {
    auto& body = Box({0, 3, 0});
    body.Constraints = Freeze::PositionX | Freeze::PositionZ;
    body.AddForce({5, 0, 5}, ForceMode::VelocityChange);
    App::Pump(3);
    EXPECT_EQ(body.Position().x, 0);
    EXPECT_LT(body.Position().y, 3);
    body.Sleep();
    const Vec3 place = body.Position();
    App::Pump(10);
    EXPECT_EQ(body.Position(), place);
    EXPECT_TRUE(body.IsSleeping());
    body.WakeUp();
    App::Pump(10);
    EXPECT_LT(body.Position().y, place.y);

    auto& collider = *body.Owner().GetComponent<BoxCollider>();
    // The box reaches 0.5 from its centre, so x is held there and the height, being inside, is
    // kept; a point inside comes back unchanged.
    const Vec3 nearest = collider.ClosestPoint(body.Position() + Vec3{3, 0.1f, 0});
    EXPECT_NEAR(nearest.x, 0.5f, 1e-3f);
    EXPECT_NEAR(nearest.y, body.Position().y + 0.1f, 1e-3f);
    EXPECT_EQ(collider.ClosestPoint(body.Position()), body.Position());
}

TEST_F(PhysicsWorldTest, DamagedCollisionMeshesAreRefused) {
    const Vec3 vertices[] = {{0, 0, 0}, {0, 0, 1}, {1, 0, 0}};
    const std::uint32_t triangle[] = {0, 1, 2}, wild[] = {0, 1, 7};
    const auto good = CollisionMesh::Write(vertices, triangle);
    const auto mesh = Owned<CollisionMesh>(CollisionMesh::Read("road", good));
    EXPECT_EQ(mesh->Vertices()[2], vertices[2]);
    // Write takes the index 7 with three vertices as it is; refusing it, or data one byte short,
    // is up to Read.
    for (const auto& bad :
         {std::string("nonsense"), good.substr(0, good.size() - 1), CollisionMesh::Write(vertices, wild)})
        EXPECT_THROW(CollisionMesh::Read("road", bad), AssetError);
}

}  // namespace
