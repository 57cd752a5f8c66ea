// What a livery paints on a car, and when it is baked. The car here is a single plate, a metre wide and high.
#include <gtest/gtest.h>

#include "cars/CarManager.h"
#include "cars/visuals/livery/DecalManager.h"
#include "cars/visuals/livery/QvrDecalTextureBakingSystem.h"
#include "engine/assets/Template.h"
#include "engine/frame/App.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/RenderQuality.h"
#include "engine/window/Window.h"

namespace {

// Throw puts projectors on the car, App::Pump lets the manager bake them, and ColourAt reads the
// texture that has come to the plate's renderer through the property manager. Tests that read
// colours open a window first; the others look only at the state of the manager or at the reach of
// a projector.
class Livery : public testing::Test {
protected:
    static constexpr int Size = 64;

    Livery() {
        App::Reset();
        Assets::Add("test/white", Object::New<Texture>(TextureShape{}, std::vector<std::uint8_t>{255, 255, 255, 255}));
        _decal->DecalTexture.Key = "test/white";

        FacePlate({0, 0, -127});

        // The manager is found on a car that never wakes: only its look matters here.
        auto& hub = SceneObject::CreateDormant("hub");
        // Kept as a plain pointer, for the destructor has to destroy it by hand.
        _hub = &hub;
        _properties = &hub.AddComponent<QvrMaterialPropertyManager>();
        _car = &Instantiate(_template->Root());
        auto& renderer = *_car->FindChild("Plate")->GetComponent<MeshRenderer>();
        renderer.Shape = _plate.get();
        renderer.Materials = {_paint.get()};
        _properties->SetCarComponents({{}, {&renderer}});
        // The receiver is handed its components here, as the dormant hub doesn't do it.
        const CarComponents components{&hub.AddComponent<CarManager>(), {&renderer}};
        _car->FindChild("Plate")->GetComponent<DecalReceiver>()->SetCarComponents(components);
        _manager = _car->GetComponent<DecalManager>();
        // Baked at once, so that a single frame is enough. Tests about baking in steps switch this
        // back on.
        _manager->SetAsyncBake(false);
    }
    // The hub goes after the reset, because the receiver on the plate was given its components.
    ~Livery() override {
        App::Reset();
        Destroy(_hub);
        Assets::Remove("test/white");
    }

    // Fills the same mesh anew, so the renderer keeps its shape and a test can turn the plate at
    // any time. The normal is in signed bytes, with 127 as the largest value.
    void FacePlate(Vec3 normal) {
        MeshData plate;
        // The corners run from -0.5 to 0.5. The second texture coordinate grows downwards: it is 0
        // at the upper edge and 32000 at the lower one.
        for (const Vec2& corner : {Vec2{-1, 1}, {1, 1}, {1, -1}, {-1, -1}}) {
            MeshVertex vertex{.position = {corner * 0.5f, 0}};
            for (int axis = 0; axis < 3; ++axis) vertex.normal[axis] = std::int8_t(normal[axis]);
            vertex.uv[0] = corner.x > 0 ? 32000 : 0, vertex.uv[1] = corner.y < 0 ? 32000 : 0;
            plate.vertices.push_back(vertex);
        }
        plate.indices = {0, 1, 2, 0, 2, 3};
        plate.subMeshes = {{"", 0, 6}};
        plate.UpdateBounds();
        _plate->Set(std::move(plate));
    }

    // The position is relative to the node "Decals", one metre in front of the plate. The
    // projector goes to whatever car _car points to now, so a test can change the car first.
    DecalProjector& Throw(Vec3 position, float size) {
        auto& object = SceneObject::Create("projector", _car->FindChild("Decals"));
        object.SetLocalPosition(position), object.SetLocalScale({size, size, 2});
        auto& projector = object.AddComponent<DecalProjector>();
        projector.SetDecalDefinition(_decal.get());
        projector.SetColor({1, 0, 0, 1});
        return projector;
    }
    // The values are applied first, since a texture that was only set on a block has not reached
    // the renderer yet.
    const Texture* Painted() {
        _properties->ApplyMaterialProperties();
        return _car->FindChild("Plate")->GetComponent<MeshRenderer>()->Values().GetTexture("_DecalTexture");
    }

    Colour ColourAt(Vec2 place) {  // metres from the middle of the plate
        const auto* painted = dynamic_cast<const RenderTexture*>(Painted());
        // An alpha of -1 fits neither a painted nor a bare place, so a missing texture can't pass
        // for either.
        if (!painted) return {0, 0, 0, -1};
        const auto pixel = MakeOwned<Texture>(TextureShape{});
        const Vec2 size(painted->Width(), painted->Height());
        Graphics::SetActiveTarget(const_cast<RenderTexture*>(painted));
        // Height counts upwards on the plate but downwards in the texture. At a size of 64, the
        // place (0.25, 0.25) becomes (0.75, 0.25) * 64, which is pixel (48, 16).
        Graphics::ReadPixels(IVec2(Vec2{place.x + 0.5f, 0.5f - place.y} * size), {1, 1}, *pixel);
        Graphics::SetActiveTarget(nullptr);
        return pixel->PixelAt(0, 0);
    }

    Owned<DecalDefinition> _decal = MakeOwned<DecalDefinition>();
    Owned<Material> _paint = MakeOwned<Material>("Plain");
    Owned<Mesh> _plate = MakeOwned<Mesh>();
    // The projectors and the middle line share one node at x = 0, so what is thrown at 0.25 is
    // mirrored to -0.25.
    Owned<Template> _template{Template::Read("plate", R"({
        "components": [{ "type": "DecalManager", "DecalProjectorRoot": "Decals", "MidLineRoot": "Decals" }],
        "children": [
            { "name": "Decals", "position": [0, 0, -1] },
            { "name": "Plate", "components": [
                { "type": "MeshRenderer" },
                { "type": "DecalReceiver", "Width": 64, "Height": 64, "MeshRenderer": "./" },
                { "type": "DecalCategoryProvider", "DecalCategory": "Hood" }] }] })")};
    SceneObject *_hub = nullptr, *_car = nullptr;
    QvrMaterialPropertyManager* _properties = nullptr;
    DecalManager* _manager = nullptr;
};

}  // namespace

TEST_F(Livery, IsBakedWhenSomethingChangesAndStaysWhileItIsLocked) {
    auto& projector = Throw({0, 0, 0}, 0.5f);
    EXPECT_TRUE(_manager->NeedsToBake());
    App::Pump();
    EXPECT_FALSE(_manager->NeedsToBake() || _manager->IsBaking());
    // Moving the projector is enough to have the livery baked again; nobody has to ask for it.
    projector.Owner().SetLocalPosition({0.1f, 0, 0});
    App::Pump();
    EXPECT_FALSE(_manager->NeedsToBake());

    _manager->LockBake();
    projector.SetInvert(true);
    App::Pump(2);
    EXPECT_TRUE(_manager->IsBakeLocked());
    _manager->UnlockBake();
    // With the lock taken off, finalising is refused.
    EXPECT_THROW(_manager->CompressAndFinalize(), std::logic_error);
}

TEST_F(Livery, IsBakedAnewInAnotherQualityAndLockedAsBefore) {
    // The quality level is shared by the whole program, so it is put back at the end.
    const auto level = RenderQuality::Level();
    Throw({0, 0, 0}, 0.5f);
    App::Pump();
    _manager->LockBake();
    // Low, High and Low again make at least two real changes, whichever level the test starts
    // with.
    for (const auto other : {QualityLevel::Low, QualityLevel::High, QualityLevel::Low}) {
        RenderQuality::SetLevel(other);
        App::Pump(3);
        EXPECT_TRUE(_manager->IsBakeLocked());
        EXPECT_FALSE(_manager->IsBaking());
    }
    RenderQuality::SetLevel(level);
}

TEST_F(Livery, OfThePlayersOwnCarIsBakedBeforeThoseOfOthers) {
    // This car asks first, so the order of asking alone would also serve it first.
    Throw({0, 0, 0}, 0.5f);
    _manager->SetAsyncBake(true);
    auto& assembly = SceneObject::Create("assembly");
    assembly.SetActive(false);
    // From here on Throw aims at the second car; the first is still reached through _manager.
    _car = &Instantiate(_template->Root(), &assembly);
    auto* own = _car->GetComponent<DecalManager>();
    auto& projector = Throw({0, 0, 0}, 0.5f);
    projector.PrepareFromCarFactory();
    own->PrepareFromFactory(true);
    // Each look at the clock moves it on by 10 milliseconds, so that baking spreads over several
    // frames and its order can be seen.
    ExpensiveWorkCoordinator::Clock = [] {  // one step takes all the time of a frame
        static std::chrono::steady_clock::time_point now;
        return now += std::chrono::milliseconds(10);
    };
    // The limit of 20 frames ends the loop if the bake never finishes; the check after it then
    // fails.
    for (int frame = 0; frame < 20 && (own->NeedsToBake() || own->IsBaking()); ++frame) {
        // While the player's own car is unfinished, the other one must not be done either.
        EXPECT_TRUE(_manager->NeedsToBake() || _manager->IsBaking());
        App::Pump();
    }
    EXPECT_FALSE(own->NeedsToBake() || own->IsBaking());
    // The clock is static and would otherwise run on falsely in later tests.
    ExpensiveWorkCoordinator::Clock = &std::chrono::steady_clock::now;
}

TEST_F(Livery, StaysInSightWhateverChanges) {
    const Window window("livery", {64, 64}, true);
    const auto level = RenderQuality::Level();
    Throw({0, 0, 0}, 0.5f);
    App::Pump();
    _manager->LockBake();
    // The lock is on, yet a change of quality has to bring the paint back within two frames.
    for (const auto other : {QualityLevel::Low, QualityLevel::High}) {
        RenderQuality::SetLevel(other);
        App::Pump(2);
        EXPECT_EQ(ColourAt({0, 0}), (Colour{1, 0, 0, 1})) << "locked before it was painted";
    }
    RenderQuality::SetLevel(level);
    App::Pump(2);

    _manager->UnlockBake();
    _manager->SetAsyncBake(true);
    // Holds until the end of the test and halves the texture from 64 to 32 pixels, which makes a
    // new bake necessary.
    const auto smaller = QvrDecalTextureBakingSystem::ResolutionMultiplierScope(0.5f, 0.5f);
    int frames = 0;
    // As long as the width is 64 the old texture is still shown, and it must keep its paint until
    // the new one replaces it. The limit keeps a stalled bake from looping forever.
    for (; Painted()->Width() == Size && frames < 100; ++frames) {
        EXPECT_EQ(ColourAt({0, 0}), (Colour{1, 0, 0, 1})) << frames;
        App::Pump();
    }
    EXPECT_EQ(Painted()->Width(), Size / 2);
    EXPECT_EQ(ColourAt({0, 0}), (Colour{1, 0, 0, 1}));
}

TEST_F(Livery, ReachesWhatItsLayersAllow) {
    const auto& receiver = *_car->FindChild("Plate")->GetComponent<DecalReceiver>();
    const auto& midLine = *_car->FindChild("Decals");
    struct Case {
        const char* what;
        Vec3 position;
        DecalSurfaces surfaces;
        DecalCategory categories;
        bool isMirrored, isReached;
    };
    // The plate is of the category Hood, so Hood with Roof matches by the one they share and Roof
    // alone doesn't. In the last case the box lies at x = 3 and its mirror image at -3, both far
    // from a plate that ends at 0.5.
    for (const auto& [what, position, surfaces, categories, isMirrored, isReached] : std::vector<Case>{
             {"body", {}, DecalSurfaces::Body, DecalCategory::None, false, true},
             {"windows", {}, DecalSurfaces::Windows, DecalCategory::AnyWindow, false, false},
             {"this part", {}, DecalSurfaces::Mixed, DecalCategory::Hood | DecalCategory::Roof, false, true},
             {"another part", {}, DecalSurfaces::Mixed, DecalCategory::Roof, false, false},
             {"too far to the side", {3, 0, 0}, DecalSurfaces::Body, DecalCategory::None, true, false}}) {
        auto& projector = Throw(position, 0.5f);
        projector.SetDecalSurfaces(surfaces), projector.SetDecalCategories(categories);
        projector.SetMirror(isMirrored);
        // No frame is pumped here, so the changes are applied by hand before the question is
        // asked.
        projector.ApplyChanges();
        EXPECT_EQ(DecalTextureBaker::IsReached(receiver, projector, midLine), isReached) << what;
    }
}

TEST_F(Livery, PaintsThePointsThatLieInItsBoxes) {
    const Window window("livery", {64, 64}, true);
    // The box covers 0.15 to 0.35 in both directions.
    auto& projector = Throw({0.25f, 0.25f, 0}, 0.2f);
    App::Pump();
    EXPECT_EQ(ColourAt({0.25f, 0.25f}), (Colour{1, 0, 0, 1}));
    // The second of these places is bare only until the projector is mirrored below.
    for (const Vec2& bare : {Vec2{0, 0}, {-0.25f, 0.25f}, {0.25f, -0.25f}}) EXPECT_EQ(ColourAt(bare).a, 0);

    projector.SetMirror(true);
    // Thrown later, so it takes away what the first one painted, from 0.2 to 0.3. The place 0.33
    // lies outside it but still within the first box, and the mirrored side keeps its paint
    // because the eraser isn't mirrored.
    auto& eraser = Throw({0.25f, 0.25f, 0}, 0.1f);
    eraser.SetErase(true);
    App::Pump();
    EXPECT_EQ(ColourAt({-0.25f, 0.25f}), (Colour{1, 0, 0, 1}));
    EXPECT_EQ(ColourAt({0.25f, 0.25f}).a, 0);
    EXPECT_EQ(ColourAt({0.33f, 0.25f}).a, 1);
}

TEST_F(Livery, EndsOnWhatItOnlyGrazesUnlessItGoesFarBeyond) {
    const Window window("livery", {64, 64}, true);
    FacePlate({0, 127, 0});  // a bonnet, painted from the side
    // From -0.45 to -0.05 the box ends within the plate, so a surface that it only grazes stays
    // bare. At a size of 1.6 it reaches from -1.05 to 0.55 and beyond the plate on every side, and
    // then it paints.
    auto& projector = Throw({0, -0.25f, 0}, 0.4f);
    App::Pump();
    EXPECT_EQ(ColourAt({0, -0.25f}).a, 0);
    projector.Owner().SetLocalScale({1.6f, 1.6f, 2});
    App::Pump();
    EXPECT_EQ(ColourAt({0, -0.25f}).a, 1);
}

TEST_F(Livery, NumbersReadRightInTheMiddleMirroredAndFromBehind) {
    const Window window("livery", {64, 64}, true);
    // Its left half alone is painted.
    Assets::Add("test/left", Object::New<Texture>(TextureShape{.width = 2},
                                                  std::vector<std::uint8_t>{255, 255, 255, 255, 0, 0, 0, 0}));
    _decal->DecalTexture.Key = "test/left";
    _decal->ApplyMirrorCorrection = true;
    auto& projector = Throw({0, 0, 0}, 0.4f);
    // The painted half lies to the side that left points to, -1 or 1 along x. Both samples are 0.1
    // from the middle, within a box that reaches 0.2, and the bounds 0.8 and 0.2 leave room for
    // blending between the two pixels.
    const auto expectLeft = [&](const char* what, float middle, float left) {
        EXPECT_GT(ColourAt({middle + left * 0.1f, 0}).a, 0.8f) << what;
        EXPECT_LT(ColourAt({middle - left * 0.1f, 0}).a, 0.2f) << what;
    };
    App::Pump();
    expectLeft("in the middle", 0, -1);

    projector.Owner().SetLocalPosition({0.25f, 0, 0});
    projector.SetMirror(true);
    App::Pump();
    expectLeft("as it was thrown", 0.25f, -1);
    // Still painted on its left: a plain mirror image would have the paint on the right and
    // numbers would read backwards.
    expectLeft("mirrored", -0.25f, -1);

    projector.SetMirror(false);
    projector.SetCutThrough(true);
    // The plate now faces away from the projector, and cutting through is what lets it be painted.
    // Somebody who looks at it from there has his left at positive x, hence the 1 below.
    FacePlate({0, 0, 127});
    projector.Owner().SetLocalPosition({0, 0, 0});
    App::Pump();
    expectLeft("from behind", 0, 1);
    Assets::Remove("test/left");
}

TEST_F(Livery, AddsUpStepsThatAreTooSmallToPaint) {
    const Window window("livery", {64, 64}, true);
    auto& projector = Throw({0, 0, 0}, 0.5f);
    App::Pump();
    // Each step is 0.00004 of a metre, far less than a pixel, and gets a frame of its own.
    // Together they make 0.06.
    for (int i = 1; i <= 1500; ++i) projector.Owner().SetLocalPosition({0.00004f * float(i), 0, 0}), App::Pump();
    // The box has gone from -0.25 to 0.25 over to -0.19 to 0.31. So 0.29 is painted only now, and
    // -0.23 no longer.
    EXPECT_EQ(ColourAt({0.29f, 0}).a, 1);
    EXPECT_EQ(ColourAt({-0.23f, 0}).a, 0);
}
