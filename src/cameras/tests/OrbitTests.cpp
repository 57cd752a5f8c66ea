/*
 * Drags and pinches with simulated fingers and checks where the orbit camera ends up. The fixture
 * wires surface, settings, camera and controller into one rig. Most tests then change the settings
 * or the controller, pump frames so that it can react, and read yaw and distance back from the
 * driven object. The settings stay owned by the fixture and are shared with the controller, so a
 * test can alter them while the camera runs. The zone test is the exception: it asks a zone for
 * its offset directly.
 */
#include "cameras/BeautyCameraController.h"
#include "cars/visuals/SlotAnchors.h"
#include "engine/physics/Collider.h"
#include "ui/tests/ViewFixture.h"

namespace {

// A surface for fingers, and an orbit without scenery: 10 units of the orbit for each inch of 160 pixels.
class Orbit : public ViewFixture {
protected:
    void SetUp() override {
        ViewFixture::SetUp();
        surface = Write(R"({ "name": "Surface", "rect": {}, "Image": {}, "UiDragEventGenerator": {} })")
                      .GetComponent<UiDragEventGenerator>();
        whole->Sensitivity = {10, 10, 1};
        whole->BaseSettings.Placement.Distance = 6;
        // From left to right the corners differ by 360 degrees of yaw, from bottom to top by 60 of
        // pitch. So a horizontal position of 0.25 is a yaw of 90, and one drag of an inch, 10
        // degrees, is about 0.028 of the way round.
        whole->OffsetSettingsBlendTree.BottomRight.Placement.PitchAndYaw.y = 360;
        whole->OffsetSettingsBlendTree.TopRight.Placement.PitchAndYaw = {60, 360};
        whole->OffsetSettingsBlendTree.TopLeft.Placement.PitchAndYaw = {60, 0};
        auto& rig = SceneObject::Create("rig");
        // The rig stays inactive until its references are set, so that no component starts up half
        // wired.
        rig.SetActive(false);
        auto& camera = rig.AddComponent<BeautyCamera>();
        camera.DistanceRange = {1, 50}, camera.PitchRange = {0, 80};
        camera.DrivenTransform = eye = &SceneObject::Create("eye", &rig);
        orbit = &rig.AddComponent<BeautyCameraController>();
        orbit->BeautyCamera = &camera;
        orbit->Input = surface;
        orbit->OrbitSettings = whole.get();
        rig.SetActive(true);
    }
    // Moves one finger from the middle of a 1920 by 1080 screen. The frames pumped afterwards let
    // the controller take up the drag before a test reads the camera.
    void Drag(Vec2 inches) {
        const Vec2 start{960, 540};
        Press(start), Move(start + inches * 160.0f), Release(start + inches * 160.0f);
        App::Pump(3);
    }
    float Yaw() const { return ToEuler(eye->Rotation()).y; }
    float Distance(Vec3 pivot = Vec3{0}) const { return glm::length(eye->Position() - pivot); }

    Owned<BeautyCameraControllerSettings> whole = MakeOwned<BeautyCameraControllerSettings>();
    Ref<UiDragEventGenerator> surface;
    SceneObject* eye = nullptr;
    BeautyCameraController* orbit = nullptr;
};

TEST_F(Orbit, GoesRoundWhereItMayAndStopsWhereItMayNot) {
    // 0.01 of the way round is a yaw of 3.6. Ten degrees back lead to -6.4, which may be read as
    // 353.6; the plain difference would then be 350, and the remainder turns it into -10.
    orbit->SetCurrentPos(0.01f, 0.5f);
    App::Pump();
    const float before = Yaw();
    Drag({1, 0});
    EXPECT_NEAR(std::remainder(Yaw() - before, 360.0f), -10, 0.5f) << "past the beginning, by the shorter way";

    // The same drag would again lead to -6.4, but without wrapping the position stops at its lower
    // end, yaw 0.
    whole->WrapX = false;
    orbit->SetCurrentPos(0.01f, 0.5f);
    Drag({1, 0});
    EXPECT_NEAR(Yaw(), 0, 0.1f) << "the end of what does not wrap";
}

TEST_F(Orbit, ZoomsOnlyWhileItIsAllowed) {
    whole->ZoomOffset.Placement.Distance = -3;
    // Two fingers spread from 100 to 900 pixels apart, enough to bring in the whole zoom offset: 6
    // - 3 = 3.
    const auto pinch = [&] {
        Press({900, 540}, 0), Press({1000, 540}, 1);
        Move({500, 540}, 0), Move({1400, 540}, 1);
        Release({500, 540}, 0), Release({1400, 540}, 1);
        App::Pump(5);
    };
    pinch();
    EXPECT_NEAR(Distance(), 6, 0.01f);
    {
        // The permission lasts as long as this scope. After the closing brace the distance has to
        // find its own way back to 6.
        const auto allowed = orbit->ZoomAllowedScope();
        pinch();
        EXPECT_NEAR(Distance(), 3, 0.1f);
    }
    App::Pump(900);
    EXPECT_NEAR(Distance(), 6, 0.01f) << "it eases back";
}

TEST_F(Orbit, EasesInFromFartherOut) {
    // The distances add up: 6 from the base and 1 from the target offset make 7, where the camera
    // comes to rest. The animation starts 2 farther out, at 9, and the forced sync shows that
    // start without easing.
    orbit->OffsetTarget.Placement.Distance = 1;
    orbit->ZoomAnimation(2);
    orbit->ForceSyncPosition();
    EXPECT_NEAR(Distance(), 9, 0.01f);
    App::Pump(900);
    EXPECT_NEAR(Distance(), 7, 0.01f);
}

TEST_F(Orbit, AZoneBendsTheCameraNearItsPoint) {
    struct Case {
        BeautyCameraOffsetZone::ZoneTypes type;
        Vec2 point;
        float share;
    };
    using enum BeautyCameraOffsetZone::ZoneTypes;
    // With an offset distance of 1, the distance that comes back is the zone's share itself: 1 at
    // its point, 0 beyond its range.
    BeautyCameraOffsetZone zone{.ZonePosition = {0.1f, 0.5f}, .ZoneRange = 0.4f};
    zone.Offset.Placement.Distance = 1;
    // The horizontal case at 0.9 is 0.2 from 0.1 by way of the wrapped edge, half of the range
    // 0.4, hence 0.5. Vertically, 0.3 is also 0.2 away, while 1 is 0.5 away and out of range. The
    // radial case lies 0.12 and 0.16 off, which makes 0.2 again.
    for (const auto& [type, point, share] : {Case{Horizontal, {0.1f, 0}, 1},
                                             {Horizontal, {0.9f, 0}, 0.5f},
                                             {Vertical, {0.9f, 0.3f}, 0.5f},
                                             {Vertical, {0, 1}, 0},
                                             {Radial, {0.22f, 0.66f}, 0.5f}}) {
        zone.ZoneType = type;
        EXPECT_NEAR(zone.GetForPosition(point, true, false).Placement.Distance, share, 1e-4f)
            << int(type) << " at " << point.x << ", " << point.y;
    }
}

TEST_F(Orbit, LooksAtAPartAndComesBackToWhereItWas) {
    Assets::Add("test/hood", Object::New<BeautyCameraControllerSettings>());
    const auto hood = MakeOwned<SlotDefinition>(), roof = MakeOwned<SlotDefinition>(),
               wing = MakeOwned<SlotDefinition>();
    hood->CameraSettings.Key = wing->CameraSettings.Key = "test/hood";
    auto& car = SceneObject::Create("car");
    // The car is never activated. Its manager has none of its parts here, and a physics step would
    // need them.
    car.SetActive(false);
    car.SetPosition({100, 0, 0});
    auto& manager = car.AddComponent<CarManager>();
    car.AddComponent<CarCameraOverrides>().OrbitCameraOffset.Placement.Distance = 2;
    const auto anchor = [&](const char* name, SceneObject& parent, Vec3 at) -> SceneObject& {
        auto& object = SceneObject::Create(name, &parent);
        object.SetLocalPosition(at);
        return object;
    };
    auto& slot = anchor("slot", car, {0, 1, 2});
    slot.AddComponent<SlotDefinitionAnchor>().SlotDefinition = hood.get();
    // The plain anchor serves the slot it sits in, the hood. The other one names the wing itself,
    // although it sits in the same slot, so the two parts get different pivots.
    anchor("plain", slot, {0, 0, 0}).AddComponent<SlotCameraAnchor>();
    anchor("named", slot, {0, 0, 5}).AddComponent<SlotCameraAnchorOverride>().SlotDefinition = wing.get();
    const auto pivot = [&] { return orbit->BeautyCamera->FocusTarget->Position(); };

    orbit->FocusOn(&manager);
    orbit->SetCurrentPos(0.25f, 0);
    orbit->ForceSyncPosition();
    EXPECT_NEAR(Distance(pivot()), 8, 0.01f) << "with the car's own offset";
    orbit->FocusOn(&manager, hood.get());
    EXPECT_EQ(pivot(), Vec3(100, 1, 2));
    EXPECT_NE(orbit->GetActiveSettings(), whole.get());
    orbit->FocusOn(&manager, wing.get());
    EXPECT_EQ(pivot(), Vec3(100, 1, 7));
    // The roof has neither an anchor nor a settings key.
    orbit->FocusOn(&manager, roof.get());
    EXPECT_EQ(pivot(), Vec3(100, 0, 0)) << "the whole car, where a part has no camera";
    App::Pump();
    EXPECT_NEAR(Yaw(), 90, 0.1f) << "where it was left";

    auto& wall = SceneObject::Create("wall");
    wall.SetActive(false);
    wall.SetLayer(Layer::Wall);
    // At yaw 90 the camera looks along x from 8 units behind the pivot, about x = 92. The wall
    // fills 97.5 to 98.5 and so stands between the two.
    wall.SetPosition({98, 0, 0});
    wall.AddComponent<BoxCollider>().Size = {1, 40, 20};
    wall.SetActive(true);
    App::Pump(2);
    EXPECT_GT(eye->Position().x, 98.5f);
    // The near face of the wall is only 1.5 from the pivot, so a distance of 2.6 cannot come from
    // pulling straight in; the camera has to rise as well.
    EXPECT_NEAR(Distance(pivot()), 2.6f, 0.2f) << "over the car, not in it";
    Destroy(&orbit->Owner());
    Assets::Remove("test/hood");
}

}  // namespace
