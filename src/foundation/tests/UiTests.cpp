/*
 * Checks interface components on a canvas that is built anew for each test. Add puts rectangles
 * into the tree, the component under test changes them at once or during App::Pump, and the test
 * reads anchors, positions or vertices back. Screen and language are global, so the fixture sets
 * the screen before each test and puts the language back after it.
 */
#include <gtest/gtest.h>

#include "engine/assets/Content.h"
#include "engine/frame/App.h"
#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "foundation/TransformUtilities.h"
#include "foundation/ui/DpiBasedDragThreshold.h"
#include "foundation/ui/Skew.h"
#include "foundation/ui/TextLocalizer.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "foundation/ui/UiParallax.h"
#include "foundation/ui/UiSafeArea.h"
#include "foundation/ui/UiUtilities.h"

namespace {

class Interface : public testing::Test {
protected:
    void SetUp() override {
        App::Reset();
        Devices::SetScreen({1000, 500}, 250);
        _canvas = &SceneObject::Create("Canvas");
        _canvas->AddComponent<RectTransform>();
        _canvas->AddComponent<Canvas>();
    }
    void TearDown() override {
        LocalizedValueSettings::SetDefaultLanguageForGetValue(Language::English);
        App::Reset();
    }
    // Both anchors are one point, so the size delta is the size itself. By default the part's
    // centre lies on its parent's centre.
    RectTransform& Add(SceneObject& parent, Vec2 size, Vec2 anchor = Vec2{0.5f}, Vec2 pivot = Vec2{0.5f}) {
        auto& rectangle = SceneObject::Create("Part", &parent).AddComponent<RectTransform>();
        rectangle.SetAnchors(anchor, anchor);
        rectangle.SetPivot(pivot);
        rectangle.SetSizeDelta(size);
        rectangle.SetAnchoredPosition({0, 0});
        return rectangle;
    }
    // Goes through the content reader to reach private fields, such as Skew's _amount, which the
    // JSON calls Amount.
    template<class T>
    static void Fill(T& object, std::string_view json) {
        ContentInput().Read(object, ParseJson(json));
    }
    SceneObject* _canvas = nullptr;
};

TEST_F(Interface, LabelsFollowTheLanguage) {
    const auto text = MakeOwned<LocalizedString>();
    text->Values = {{Language::English, "Level {0}"}, {Language::German, "Stufe {0}"}};
    auto& label = Add(*_canvas, {100, 30}).Owner().AddComponent<Label>();
    // Runs the localizer's own step on the label's text, so nothing has to be drawn. The component
    // is looked up at each call because the first Localize creates it.
    const auto shown = [&] { return label.Owner().GetComponent<TextLocalizer>()->PreprocessText(label.Text()); };
    TextLocalizerUtility::Localize(label, text.get(), {7});
    EXPECT_EQ(shown(), "Level 7");
    LocalizedValueSettings::SetDefaultLanguageForGetValue(Language::German);
    EXPECT_EQ(shown(), "Stufe 7");
    // A plain text takes its place.
    TextLocalizerUtility::Localize(label, OptionalLocalizedString("DUSKLINE {0}"));
    // The place stays as written, because the plain text also clears the argument 7 from before.
    EXPECT_EQ(shown(), "DUSKLINE {0}");
}

TEST_F(Interface, AnimationsWaitForTheLongFrame) {
    float value = 5;
    // The tween runs from 0 to 1 in a tenth of a second. The value starts at 5 so that the jump to
    // 0 in the first frame can be seen.
    auto tween = Tween::To([&] { return value; }, [&](float v) { value = v; }, 1, 0.1f, 0.0f);
    int callbacks = 0;
    tween.OnComplete([&] { ++callbacks; });
    const auto played = UiAnimationUtility::PlaySmoothlyAsync(tween);
    App::Pump(2);
    EXPECT_EQ(value, 0);  // its first frame
    App::Pump(5);
    EXPECT_TRUE(value > 0 && value < 1);
    App::Pump(10);
    EXPECT_TRUE(played.IsDone() && callbacks == 1 && value == 1);

    CancelSource cancel;
    const auto stopped = UiAnimationUtility::PlaySmoothlyAsync(tween, cancel.get_token());
    App::Pump(5);
    const float at = value;
    cancel.request_stop();
    // Cancelling ends the task at once and without a failure. The value stays where it was and
    // does not jump to the end.
    EXPECT_TRUE(stopped.IsDone() && !stopped.HasFailed());
    App::Pump(10);
    EXPECT_EQ(value, at);
}

TEST_F(Interface, ViewsScrollToAChild) {
    auto& view = Add(*_canvas, {100, 200});
    auto& content = Add(view.Owner(), {100, 1000}, {0.5f, 1}, {0.5f, 1});
    auto& scroll = view.Owner().AddComponent<ScrollRect>();
    scroll.Content = &content;
    // The view is 200 high and the content 1000, so the scroll position runs from 0 to 800. In the
    // first case the child's centre is 575 + 25 = 600 below the top, and 600 - 100 = 500 puts it
    // in the middle. The third would need 950 and is held at 800. The last would need 50 - 200 =
    // -150 and is held at 0.
    const struct {
        float top;
        CentrePoint point;
        float wanted;
    } cases[] = {{-575, CentrePoint::Centre, 500},
                 {-100, CentrePoint::TopLeft, 100},
                 {-950, CentrePoint::TopLeft, 800},
                 {0, CentrePoint::BottomRight, 0}};
    for (const auto& [top, point, wanted] : cases) {
        auto& child = Add(content.Owner(), {100, 50}, {0.5f, 1}, {0.5f, 1});
        child.SetAnchoredPosition({0, top});
        UiUtilities::CentreOn(scroll, child, point, true);
        App::Pump();
        EXPECT_EQ(content.AnchoredPosition(), Vec2(0, wanted));
        // Back to the start, so that the animated way has to reach the same place by itself.
        content.SetAnchoredPosition({0, 0});
        UiUtilities::CentreOn(scroll, child, point, false);
        App::Pump(45);
        EXPECT_NEAR(content.AnchoredPosition().y, wanted, 0.01f);
    }
}

TEST_F(Interface, SkewMovesVerticesAndWidensTouch) {
    auto& image = Add(*_canvas, {100, 100}).Owner().AddComponent<Image>();
    auto& skew = image.Owner().AddComponent<Skew>();
    Fill(skew, R"({"Amount": 0.3, "Direction": "Vertical"})");
    UiMesh mesh;
    mesh.Add({.position = {100, 0, 0}});
    skew.ModifyMesh(mesh);
    // The vertex is 100 to the side, so it moves by 0.3 × 100 = 30 downwards. The padding is -50 ×
    // 0.3 = -15 at two opposite edges, and a negative padding makes the touch area larger.
    EXPECT_NEAR(mesh.vertices[0].position.y, -30, 1e-4f);
    EXPECT_NEAR(glm::distance(image.RaycastPadding(), Vec4(0, -15, 0, -15)), 0, 1e-5f);
    // A disabled Skew must leave the mesh alone. A second lean would bring the vertex to -60.
    skew.SetEnabled(false);
    skew.ModifyMesh(mesh);
    EXPECT_NEAR(mesh.vertices[0].position.y, -30, 1e-4f);
}

TEST_F(Interface, PanelsKeepClearOfNotches) {
    Devices::SetSafeArea({44, 0, 956, 500});
    auto& panel = Add(*_canvas, {100, 100});
    auto& area = panel.Owner().AddComponent<UiSafeArea>();
    // 44 of 1000 pixels stay clear on both sides, which gives the anchors 0.044 and 1 - 0.044 =
    // 0.956.
    EXPECT_NEAR(panel.AnchorMin().x, 0.044f, 1e-6f);
    EXPECT_NEAR(panel.AnchorMax().x, 0.956f, 1e-6f);
    panel.SetAnchors({0, 0}, {1, 1});
    App::Pump();
    EXPECT_EQ(panel.AnchorMin().x, 0);  // set once for each change of the area
    area.ForceRefresh();
    EXPECT_NEAR(panel.AnchorMin().x, 0.044f, 1e-6f);

    Devices::SetSafeArea({});
    // At a height of 900, 21:9 is 2100 wide, so the first screen needs no inset. The second has
    // 3200 - 2100 = 1100 too many, 550 on each side.
    for (const auto& [width, inset] : {std::pair{2100, 0}, {3200, 550}}) {  // no farther from the road than on 21:9
        Devices::SetScreen({width, 900}, 96);
        area.ForceRefresh();
        EXPECT_NEAR(panel.AnchorMin().x, float(inset) / float(width), 1e-6f);
    }
}

TEST_F(Interface, PartsMoveWithTheirPlaceOnTheScreen) {
    const auto settings = MakeOwned<UiParallaxConfig>();
    settings->Depth = 20;
    settings->ScreenCenterDistanceParallaxFactor = {1, 1};
    // The centre of the bounds lies on the right edge of the canvas. There the root moves to the
    // left by 10, half the Depth of 20.
    auto& bounds = Add(*_canvas, {100, 100}, {1, 0.5f});
    auto& root = Add(bounds.Owner(), {100, 100});
    auto& parallax = root.Owner().AddComponent<UiParallax>();
    parallax.Settings = settings.get();
    parallax.ParallaxBounds = &bounds;
    parallax.ParallaxRoot = &root;
    App::Pump();
    EXPECT_NEAR(root.AnchoredPosition().x, -10, 0.5f);
}

TEST_F(Interface, DragsBeginAfterInchesNotPixels) {
    // 250 × 0.25 = 62.5 becomes 62 and 254 × 0.25 = 63.5 becomes 64, because halves round to the
    // even number. In the last case the minimum of 70 is larger than 64 and wins.
    const std::tuple<float, int, int> cases[] = {{250, 0, 62}, {254, 0, 64}, {254, 70, 70}};
    for (const auto& [dotsPerInch, least, wanted] : cases) {
        Devices::SetScreen({1000, 500}, dotsPerInch);
        auto& object = SceneObject::Create("Threshold");
        // Awake reads the fields once, so the object stays inactive until they are filled.
        object.SetActive(false);
        auto& threshold = object.AddComponent<DpiBasedDragThreshold>();
        threshold.MovementInchesToTriggerDrag = 0.25f;
        threshold.MinimumPixelDragThreshold = least;
        object.SetActive(true);
        EXPECT_EQ(EventSystem::PixelDragThreshold(), wanted);
    }
}

TEST_F(Interface, RectanglesAreMeasuredInEachOther) {
    auto& outer = Add(*_canvas, {200, 100});
    auto& inner = Add(outer.Owner(), {50, 20});
    // The position counts from a corner of the outer rectangle, not from its centre: (200 - 50) /
    // 2 = 75 and (100 - 20) / 2 = 40.
    EXPECT_EQ(TransformUtilities::RectRelativeTo(inner, outer), (Rect{75, 40, 50, 20}));
    TransformUtilities::StretchFillParent(inner.Owner());
    EXPECT_EQ(TransformUtilities::GetWorldRect(inner), TransformUtilities::GetWorldRect(outer));
}

}  // namespace
