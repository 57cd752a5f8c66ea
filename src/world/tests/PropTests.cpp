/*
 * Checks how street props appear near a viewer, break when hit or told to, and return to their
 * places. Props are assembled while inactive, activated, and then shown or hidden by a visibility
 * grid that is updated only when a case calls Look. Physics moves on only in App::Pump, so the
 * usual order is to build, look, hit or break, pump and then compare. The force settings are
 * shared by the fixture, and a case may change them before it applies forces.
 */
#include <gtest/gtest.h>

#include "engine/frame/App.h"
#include "engine/physics/Collider.h"
#include "engine/physics/CollisionMesh.h"
#include "engine/scene/SceneObject.h"
#include "world/props/MultiPartDestructible.h"
#include "world/props/SinglePartDestructible.h"
#include "world/props/SleepTillTouched.h"

namespace {

struct Props : testing::Test {
    SceneObject& viewer = SceneObject::Create("Viewer");
    Owned<DestroyForceSettings> settings = MakeOwned<DestroyForceSettings>();

    Props() {
        VisibilityGrid::RegisterViewer(viewer);
        // The share of the force grows from 0.3 at 10 km/h to 1 at 120 km/h. Minimum and maximum
        // are equal below, which takes chance out of the results.
        settings->ForceMultiplierOverDestroyerImpactSpeed = RangeCurve(Curve::Line({10, 0.3f}, {120, 1}));
        settings->MinForcePerAxis = settings->MaxForcePerAxis = {0, 3, 0};
        settings->VelocityInheritance = 0.6f;
    }
    ~Props() override { App::Reset(); }

    static void Look() { VisibilityGrid::UpdateVisibilityGrid(); }

    SceneObject& MakeCrate(Vec3 place) {
        auto& crate = SceneObject::Create("Crate");
        // Activated only at the end, so that the prop starts with its place, layer, body and
        // settings complete.
        crate.SetActive(false);
        crate.SetLayer(Layer::Destructible);
        crate.SetPosition(place);
        crate.AddComponent<BoxCollider>().IsTrigger = true;
        auto& body = crate.AddComponent<RigidBody>();
        // Kinematic until something hits it: the crate hangs where it was put and neither falls
        // nor drifts.
        body.IsKinematic = true;
        body.Mass = 2;
        crate.AddComponent<SinglePartDestructible>().DestroyForceSettings = settings.get();
        crate.SetActive(true);
        return crate;
    }
    static RigidBody& Hit(Vec3 from, Vec3 velocity) {
        auto& destroyer = SceneObject::Create("Destroyer");
        destroyer.SetLayer(Layer::Destroyer);
        destroyer.SetPosition(from);
        destroyer.AddComponent<BoxCollider>();
        auto& body = destroyer.AddComponent<RigidBody>();
        // Without gravity and with 1000 kg against the crate's 2, the destroyer flies straight on
        // and hardly slows at the impact.
        body.UsesGravity = false;
        body.Mass = 1000;
        body.SetVelocity(velocity);
        return body;
    }
};

// A car's nose rides over what is tall and thin, and once pressed it through the street.
TEST_F(Props, StayAboveTheStreetThatTheyAreHitOn) {
    // Two triangles make a flat square of 180 m at height 0, wide enough for all twelve lanes.
    auto street = MakeOwned<CollisionMesh>(std::vector<Vec3>{{-90, 0, -90}, {-90, 0, 90}, {90, 0, 90}, {90, 0, -90}},
                                           std::vector<std::uint32_t>{0, 1, 2, 0, 2, 3});
    auto& ground = SceneObject::Create("Street");
    ground.SetActive(false);
    ground.SetLayer(Layer::Drivable);
    ground.AddComponent<MeshCollider>().Mesh = street.get();
    ground.SetActive(true);
    std::vector<SceneObject*> posts;
    for (int k = 0; k < 12; ++k) {
        // The posts stand 6 m apart from -33 to 33, so cars 1.8 m wide don't disturb their
        // neighbours.
        const float x = float(k) * 6 - 33;
        auto& post = MakeCrate({x, 0, 0});
        auto& box = *post.GetComponent<BoxCollider>();
        box.Centre = {0, 0.5f, 0}, box.Size = {0.24f, 1, 0.24f};
        // MakeCrate has already activated the collider, so a changed box has to be refreshed
        // before it counts.
        box.Refresh();
        post.GetComponent<RigidBody>()->Mass = 12;
        posts.push_back(&post);
        // Each car is 0.05 m further off centre and 1 m/s faster than the one before, up to 0.55 m
        // and 19 m/s. All still hit their post, as half a car's width is 0.9 m.
        auto& car = Hit({x + 0.05f * float(k), 0.85f, -4}, {0, 0, 8 + float(k)});
        car.Owner().GetComponent<BoxCollider>()->Size = {1.8f, 1, 4};
        car.Owner().GetComponent<BoxCollider>()->Refresh();
    }
    Look();
    App::Pump(120);
    // In two seconds a post that got through the street would have fallen far below this mark, so
    // the half metre only leaves room for one lying or tilted.
    for (const auto* post : posts) EXPECT_GT(post->Position().y, -0.5f);
}

TEST_F(Props, SquaresFollowTheirViewers) {
    // Squares are 50 m wide and centred on multiples of 50. Exact halves go to the even square:
    // 125 is 2.5 and gives 2, 175 is 3.5 and gives 4, while 126 is already nearer to 3.
    const std::pair<float, int> places[] = {{124, 2}, {125, 2}, {126, 3}, {175, 4}, {-125, -2}};
    for (const auto& [metres, square] : places)
        EXPECT_EQ(VisibilityGrid::GetGridCoord({metres, 9, 0}).x, square) << metres;

    int in = 0, out = 0;
    // The place lies in square 40 and the viewer still in square 0, so the first call is the one
    // for being out of sight.
    auto scope = VisibilityGrid::RegisterForVisibilityChanges({2000, 0, 0}, [&] { ++in; }, [&] { ++out; });
    EXPECT_EQ(out, 1);  // told at once
    const auto look = [&](float x, float z) {
        viewer.SetPosition({x, 0, z});
        Look();
        return std::pair(in, out);
    };
    // Five squares, added up along both axes, are still in sight. The counts rise only when that
    // answer changes, so the move from 1750 to 1800 calls nobody.
    EXPECT_EQ(look(1700, 0), std::pair(0, 1));   // 6 squares away
    EXPECT_EQ(look(1750, 0), std::pair(1, 1));   // 5
    EXPECT_EQ(look(1800, 50), std::pair(1, 1));  // 4 + 1, along the axes
    EXPECT_EQ(look(1700, 0), std::pair(1, 2));
    // One who registers others while being told of a change disturbs nobody.
    std::vector<RuntimeDisposeCallback> more;
    // Twenty registrations from within a callback make the grid's records grow while it is going
    // through them. The disposers are kept in a vector that outlives this scope.
    auto busy = VisibilityGrid::RegisterForVisibilityChanges(
        {2010, 0, 0},
        [&] {
            for (int i = 0; i < 20; ++i)
                more.push_back(VisibilityGrid::RegisterForVisibilityChanges({2000 + i * 50.0f, 0, 0}, [] {}, [] {}));
        },
        [] {});
    // Disposed before the viewer comes back, this one must not be called again, so its count stays
    // at 1.
    scope.Dispose();
    look(2000, 0);
    EXPECT_EQ(in, 1);
    EXPECT_EQ(more.size(), 20u);
}

TEST_F(Props, FlyWhenHitAndStandAgainLater) {
    auto& crate = MakeCrate({30, 1, 0});
    Look();
    ASSERT_TRUE(crate.ActiveSelf());
    auto& body = *crate.GetComponent<RigidBody>();
    // At 30 m/s the 4 m to the crate take about 8 of the 20 frames, which leaves the rest for it
    // to fly.
    Hit({26, 1.2f, 0}, {30, 0, 0});
    App::Pump(20);
    EXPECT_FALSE(body.IsKinematic);
    EXPECT_GT(crate.Position().x, 30.5f);

    DestructibleUtility::ResetAll();
    EXPECT_TRUE(body.IsKinematic);
    EXPECT_LT(glm::distance(crate.Position(), Vec3(30, 1, 0)), 1e-4f);

    // This time nobody resets it. Going out of the viewer's sight must both hide the crate and put
    // it back in its place.
    crate.GetComponent<SinglePartDestructible>()->BreakDestructible();
    App::Pump(5);
    viewer.SetPosition({0, 0, 900});
    Look();
    EXPECT_FALSE(crate.ActiveSelf());
    EXPECT_LT(glm::distance(crate.Position(), Vec3(30, 1, 0)), 1e-4f);
}

TEST_F(Props, FallToPiecesAndMend) {
    auto& stall = SceneObject::Create("Stall");
    stall.SetActive(false);
    stall.SetLayer(Layer::Destructible);
    stall.AddComponent<BoxCollider>().IsTrigger = true;
    auto& whole = SceneObject::Create("Whole", &stall);
    auto& pieces = SceneObject::Create("Pieces", &stall);
    // The pieces wait inactive below the stall, so their bodies don't fall before the whole one is
    // broken.
    pieces.SetActive(false);
    auto& piece = SceneObject::Create("Piece", &pieces);
    piece.SetLocalPosition({0, 2, 0});
    piece.AddComponent<BoxCollider>();
    piece.AddComponent<RigidBody>();
    auto& prop = stall.AddComponent<MultiPartDestructible>();
    prop.DestroyForceSettings = settings.get();
    prop.UndestroyedObjects = {&whole};
    prop.DestroyedObjects = {&pieces};
    stall.SetActive(true);
    Look();
    prop.BreakDestructible();
    EXPECT_FALSE(whole.ActiveSelf());
    // Half a second of free fall is more than a metre, so a piece that was let go is well below
    // 1.9.
    App::Pump(30);
    EXPECT_LT(piece.Position().y, 1.9f);
    prop.ResetDestructible();
    EXPECT_TRUE(whole.ActiveSelf());
    EXPECT_FALSE(pieces.ActiveSelf());
    EXPECT_LT(glm::distance(piece.Position(), Vec3(0, 2, 0)), 1e-4f);
}

TEST_F(Props, PushesFollowTheCar) {
    settings->SidewaysForceType = SidewaysForceTypes::CarImpactSide;
    // With equal ends the push to the side is exactly 5 and only its direction depends on the car.
    settings->SidewardsForceMin = settings->SidewardsForceMax = 5;
    struct Case {
        DestroyingEntityInfo hitter;
        Vec3 velocity;  // of a body of 2 kg at the origin
    };
    // At 120 km/h the push counts fully. Up 3 and, forwards, 0.6 of the speed; 5 to the side that the car leaves free.
    const float speed = 120 / 3.6f;
    // Forces are divided by the 2 kg: 5 gives 2.5 to the side, 3 gives 1.5 upwards, and 0.6 of the
    // speed gives 0.3 of it forwards. The empty hitter has no speed, so the curve stays at its
    // lower end and 3 * 0.3 / 2 leaves 0.45 upwards.
    for (const auto& [hitter, velocity] :
         {Case{{true, {1, 0, -5}, {0, 0, speed}}, {-2.5f, 1.5f, speed * 0.3f}},
          Case{{true, {-1, 0, -5}, {0, 0, speed}}, {2.5f, 1.5f, speed * 0.3f}}, Case{{}, {0, 0.45f, 0}}}) {
        auto& object = SceneObject::Create("Target");
        object.AddComponent<BoxCollider>();
        auto& body = object.AddComponent<RigidBody>();
        body.Mass = 2;
        body.UsesGravity = false;
        settings->ApplyForces(body, hitter);
        App::Pump(1);
        EXPECT_LT(glm::distance(body.Velocity(), velocity), 0.05f)
            << body.Velocity().x << " " << body.Velocity().y << " " << body.Velocity().z;
        // Every target stands at the origin. The frame after this lets the old one go before the
        // next arrives.
        Destroy(&object);
        App::Pump(1);
    }
}

TEST_F(Props, LooseThingsSleep) {
    auto& ball = SceneObject::Create("Ball");
    ball.SetActive(false);
    ball.SetPosition({0, 3, 0});
    ball.AddComponent<BoxCollider>();
    auto& body = ball.AddComponent<RigidBody>();
    ball.AddComponent<SleepTillTouched>();
    ball.SetActive(true);
    Look();
    App::Pump(30);
    EXPECT_NEAR(ball.Position().y, 3, 1e-3f);
    // Gravity is on for this body, so only its sleep held it at 3 m. Waking it stands in for a
    // touch.
    body.WakeUp();
    App::Pump(30);
    EXPECT_LT(ball.Position().y, 2.5f);
    viewer.SetPosition({0, 0, 900}), Look();
    EXPECT_FALSE(ball.ActiveSelf());
    // The ball had fallen before it was hidden, and it must come back at its first height.
    viewer.SetPosition({0, 0, 0}), Look();
    EXPECT_NEAR(ball.Position().y, 3, 1e-3f);
}

}  // namespace
