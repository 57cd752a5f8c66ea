// How a map is moved and zoomed, and where places of the city come to lie on it.
#include "engine/tests/InterfaceFixture.h"
#include "engine/ui/Image.h"
#include "map/layout/RacePathBand.h"
#include "map/layout/WorldMapScreenController.h"

namespace {

// Builds a small map by hand: the ground carries the controller, the view the transform, and the
// city a place at (100, 50) and bounds of 2000 by 1000. Zoom 0 to 1 stands for scale 0.5 to 2.
// Most tests change the map and then look where the place has gone on the screen.
class MapViewTests : public InterfaceFixture {
protected:
    void SetUp() override {
        InterfaceFixture::SetUp();
        auto& ground = Add(nullptr, "ground");
        ground.AddComponent<Image>();
        controller = &ground.AddComponent<WorldMapScreenController>();
        auto& view = Add(nullptr, "view");
        city = &Add(&view, "city", R"({ "width": 0, "height": 0 })");
        place = &Add(city, "place", R"({ "x": 100, "y": 50, "width": 0, "height": 0 })");
        Add(city, "bounds", R"({ "x": 0, "y": 0, "width": 2000, "height": 1000 })");
        map = &view.AddComponent<WorldMapTransform>();
        ContentInput input;
        input.root = &canvas->Owner();
        // The paths in the JSON lead from the canvas down to objects made above, so those must
        // exist under these names before it is read.
        input.Read(TableOf<WorldMapTransform>(), map, ParseJson(R"({
            "Zoom": 0, "ZoomActualMin": 0.5, "ZoomActualMax": 2, "FramingPadding": 80, "VisualsContainer": "view",
            "PanTargets": ["view/city"], "FocusBounds": "view/city/bounds" })"));
        controller->WorldMapTransform = map;
        view.GetComponent<RectTransform>();
        App::Pump(2);
    }
    // The screen is 1920 by 1080.
    Vec2 Middle() const { return {960, 540}; }
    Vec2 Seen(const SceneObject& object) const { return Vec2(object.Position()); }

    WorldMapScreenController* controller = nullptr;
    WorldMapTransform* map = nullptr;
    SceneObject *city = nullptr, *place = nullptr;
};

// Equal steps of zoom multiply the scale by equal factors: 0.5 * 4^zoom gives 1 at 0.5 and 2 at 1.
// The formula also holds beyond the range, with 4 at 1.5.
TEST_F(MapViewTests, ZoomIsEvenToTheEye) {
    for (const auto& [zoom, scale] : {std::pair(0.0f, 0.5f), {0.5f, 1.0f}, {1.0f, 2.0f}, {1.5f, 4.0f}}) {
        EXPECT_NEAR(map->CalcScaleForZoom(zoom), scale, 1e-5f);
        EXPECT_NEAR(map->CalcZoomForScale(scale), zoom, 1e-5f);
    }
    // The state is held to 1, while a modifier comes on top without that limit: 1 + 0.5 gives
    // scale 4, and Zoom still says 1.
    map->SetZoom(1.5f);
    EXPECT_EQ(map->Zoom(), 1);
    const auto nearer = std::make_shared<WorldMapTransformPostModification>();
    nearer->ZoomOffset = 0.5f;
    map->AddPostModifier(nearer);
    map->SyncMapWithState();
    EXPECT_NEAR(map->ScaleForZoom(), 4, 1e-5f);
    EXPECT_EQ(map->Zoom(), 1);
}

// The focus is worked out while a modifier shifts and zooms the map, but set after the modifier is
// gone. The place only lands in the middle if the modifier has been left out of the result, at
// each rotation.
TEST_F(MapViewTests, AFocusBringsItsPlaceIntoTheMiddleWhateverIsAddedMeanwhile) {
    for (const float rotation : {0.0f, 90.0f, 200.0f}) {
        map->Set({30, -20}, 0.3f, rotation);
        const auto aside = std::make_shared<WorldMapTransformPostModification>();
        aside->FocusOffset = {200, 0}, aside->ZoomOffset = -0.2f;
        map->AddPostModifier(aside);
        map->SyncMapWithState();
        const Vec2 focus = map->GetFocusPositionForTarget(place->Position());
        map->RemovePostModifier(aside);
        map->SetFocus(focus);
        EXPECT_NEAR(glm::distance(Seen(*place), Middle()), 0, 0.1f) << rotation;
    }
    // The bounds reach 1000 to either side, so -5000 is held at -1000.
    map->SetFocus({-5000, 0});
    EXPECT_EQ(map->Focus(), Vec2(-1000, 0));  // the edge of the city
}

// The corners span 400 by 460 around (100, 0). The focus is the opposite, (-100, 0), as the map
// moves against the place it shows. With 80 of padding the scale is 1080 / 540 = 2.
TEST_F(MapViewTests, FramingFitsTheHeight) {
    map->SetFocus({0, 0});
    const auto framed = map->GetFramingFocusForTarget(city->ToWorld({-100, -230, 0}), city->ToWorld({300, 230, 0}));
    EXPECT_NEAR(glm::distance(framed.Focus, Vec2(-100, 0)), 0, 0.01f);
    EXPECT_NEAR(map->CalcScaleForZoom(framed.Zoom), 1080.0f / (460 + 80), 1e-4f);
}

TEST_F(MapViewTests, FingersMoveItAndItGlidesOn) {
    controller->PanSpeedMinZoom = 2;  // a unit of the finger's way at half scale
    controller->InteractionStarted.Add(nullptr, [this] { seen += "started "; });
    controller->InteractionEnded.Add(nullptr, [this] { seen += "ended "; });
    const Vec2 before = Seen(*place);
    Press({500, 500});
    for (int i = 1; i <= 20; ++i) Move({500 + 10 * i, 500});
    // Lets the map catch up before its way is measured: 20 moves of 10 make 200.
    App::Pump(30);
    EXPECT_NEAR(Seen(*place).x - before.x, 200, 2);
    // No pause comes between these quicker moves and the release, so the map still has speed and
    // must glide on by more than 10.
    for (int i = 1; i <= 5; ++i) Move({700 + 20 * i, 500});
    const float released = Seen(*place).x;
    Release({800, 500});
    App::Pump(60);
    EXPECT_GT(Seen(*place).x, released + 10);
    EXPECT_TRUE(TakeSeen().starts_with("started ended "));
}

// The fingers part from 100 to 500, evenly to both sides. Their middle stays at x = 950, which is
// why the focus may hardly move.
TEST_F(MapViewTests, TwoFingersAndTheWheelZoom) {
    Press({900, 500}, 0), Press({1000, 500}, 1);
    const Vec2 before = map->Focus();
    for (int i = 1; i <= 10; ++i) Move({900 - 20 * i, 500}, 0), Move({1000 + 20 * i, 500}, 1);
    App::Pump(30);
    const float pinched = map->Zoom();
    EXPECT_GT(pinched, 0.2f);
    Devices::WriteScroll({0, 1});
    App::Pump();
    EXPECT_EQ(map->Zoom(), pinched);  // not while fingers are down
    Release({700, 500}, 0), Release({1200, 500}, 1);
    App::Pump(60);
    EXPECT_NEAR(glm::distance(map->Focus(), before), 0, 30);
    // Read anew, since the zoom may have changed while the map came to rest.
    const float rest = map->Zoom();
    Devices::WriteScroll({0, 1});
    App::Pump();
    EXPECT_GT(map->Zoom(), rest);
}

// Each stretch of a way is a quad of four vertices, so the closed square has 16.
TEST(RacePathBandTests, BandsFollowTheirWay) {
    UiMesh loop;
    const ActivityUiData::RacePathData square{true, true, false, {{0, 0}, {25, 0}, {25, 25}, {0, 25}}, 100};
    RacePathBand{4, 30, true, {}}.AddTo(loop, square);
    ASSERT_EQ(loop.vertices.size(), 16u);
    EXPECT_FLOAT_EQ(loop.vertices.back().uv0.y, 4);  // whole tiles: four of 25 m
    // The last quad ends on the two corners where the first one starts, which closes the loop
    // without a gap.
    EXPECT_EQ(loop.vertices[14].position, loop.vertices[1].position);
    EXPECT_EQ(loop.vertices[15].position, loop.vertices[0].position);

    UiMesh single;
    // One point has no direction or length, yet it still gets a quad.
    RacePathBand{}.AddTo(single, {true, false, false, {{7, 7}}, 0});
    EXPECT_EQ(single.vertices.size(), 4u);

    // A way that turns back on itself: no end lies behind the start of its quad.
    UiMesh hairpin;
    const ActivityUiData::RacePathData fold{true, false, false, {{0, 0}, {10, 0}, {11, 1}, {10, 2}, {0, 2}}, 25};
    RacePathBand{12, 30, true, {}}.AddTo(hairpin, fold);
    // Leaves out the first and the last quad.
    for (std::size_t quad = 4; quad + 4 < hairpin.vertices.size(); quad += 4) {
        const auto at = [&](std::size_t i) { return Vec2(hairpin.vertices[quad + i].position); };
        const Vec2 edge = at(0) - at(1);
        for (const std::size_t end : {2u, 3u}) {
            const Vec2 out = at(end) - at(1);
            // The cross product of the starting edge and the way to an end corner turns negative
            // when that corner lies behind the edge; a thousandth is allowed for rounding.
            EXPECT_GE(edge.x * out.y - edge.y * out.x, -1e-3f) << quad;
        }
    }
}

}  // namespace
