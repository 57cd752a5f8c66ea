#include <fmt/format.h>

#include "engine/controls/EventSystem.h"
#include "engine/controls/Focus.h"
#include "engine/controls/InputField.h"
#include "engine/controls/PressShield.h"
#include "engine/controls/ScrollRect.h"
#include "engine/controls/Slider.h"
#include "engine/graphics/Graphics.h"
#include "engine/input/InputAction.h"
#include "engine/input/KeyNames.h"
#include "engine/services/Clipboard.h"
#include "engine/tests/InterfaceFixture.h"
#include "engine/tests/InterfacePicture.h"
#include "engine/ui/CanvasRenderer.h"
#include "engine/ui/HitTest.h"
#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Plate.h"
#include "engine/window/Window.h"

namespace {

class Noter : public Component,
              public IPointerDownHandler,
              public IPointerUpHandler,
              public IPointerClickHandler,
              public IBeginDragHandler,
              public IDragHandler,
              public IEndDragHandler {
public:
    std::string* seen = nullptr;
    void OnPointerDown(PointerEvent&) override { *seen += "down "; }
    void OnPointerUp(PointerEvent&) override { *seen += "up "; }
    void OnPointerClick(PointerEvent& pointer) override { *seen += pointer.dragging ? "click-after-drag " : "click "; }
    void OnBeginDrag(PointerEvent&) override { *seen += "begin "; }
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent& pointer) override { *seen += pointer.dragging ? "end " : "too-late "; }
};

class Pointers : public InterfaceFixture {};

TEST_F(Pointers, AReleaseIsUpThenClickThenTheEndOfTheDrag) {
    auto& surface = Add(nullptr, "surface");
    surface.AddComponent<Image>();
    surface.AddComponent<Noter>().seen = &seen;
    Press({500, 500});
    const Ref<PointerEvent> pointer = EventSystem::Pointers().front();
    Move({505, 500});
    EXPECT_EQ(TakeSeen(), "down ") << "within the threshold";
    Move({540, 500});
    EXPECT_TRUE(pointer->dragging);
    Release({540, 500});
    EXPECT_EQ(TakeSeen(), "begin up click-after-drag end ");
    EXPECT_FALSE(pointer);
}

TEST_F(Pointers, AListTakesThePressFromItsButtonWhenItScrolls) {
    auto& view = Add(nullptr, "view", R"({"left":0,"bottom":0,"width":600,"height":200})");
    auto& scroll = view.AddComponent<ScrollRect>();
    view.AddComponent<RectMask2D>();
    view.AddComponent<Image>();
    auto& content = Add(&view, "content", R"({"left":0,"bottom":0,"width":2000,"height":200})");
    scroll.Content = content.GetComponent<RectTransform>();
    auto& near = Add(&content, "near", R"({"left":0,"bottom":0,"width":300,"height":200})");
    auto& far = Add(&content, "far", R"({"left":700,"bottom":0,"width":300,"height":200})");
    for (auto* object : {&near, &far}) {
        object->AddComponent<Image>();
        object->AddComponent<Button>().OnClick.Add([this, object] { seen += object->Name() + " "; });
    }
    Tap({100, 100});
    Tap({800, 100});  // beyond the window: cut off for the pointer too
    EXPECT_EQ(TakeSeen(), "near ");
    Press({250, 100});
    EXPECT_TRUE(near.GetComponent<Button>()->IsPressed());
    Move({150, 100});
    EXPECT_TRUE(scroll.IsDragging());
    EXPECT_FALSE(near.GetComponent<Button>()->IsPressed());
    Move({100, 100});
    EXPECT_NEAR(content.GetComponent<RectTransform>()->AnchoredPosition().x, 1000 - 50, 1e-3f);
    Release({100, 100});
    EXPECT_EQ(TakeSeen(), "") << "a scroll is no click";
    App::Pump(200);
    EXPECT_EQ(scroll.Velocity(), Vec2{0});
    scroll.SetHorizontalNormalisedPosition(1);
    EXPECT_NEAR(scroll.HorizontalNormalisedPosition(), 1, 1e-4f);
    EXPECT_EQ(scroll.VerticalNormalisedPosition(), 0);
}

TEST_F(Pointers, SeveralFingersAndWhatLiesAboveBlocks) {
    auto& left = Add(nullptr, "left", R"({"left":0,"bottom":0,"width":400,"height":400})");
    auto& right = Add(nullptr, "right", R"({"left":600,"bottom":0,"width":400,"height":400})");
    for (auto* object : {&left, &right}) {
        object->AddComponent<Image>();
        object->AddComponent<Button>().OnClick.Add([this, object] { seen += object->Name() + " "; });
    }
    Press({100, 100}, 0);
    Press({700, 100}, 1);
    EXPECT_TRUE(left.GetComponent<Button>()->IsPressed() && right.GetComponent<Button>()->IsPressed());
    Release({700, 100}, 1);
    Release({900, 900}, 0);
    EXPECT_EQ(TakeSeen(), "right ") << "a finger that left its button clicks nothing";

    auto& cover = Add(nullptr, "cover");
    cover.AddComponent<Image>();
    auto& group = cover.AddComponent<CanvasGroup>();
    Tap({100, 100});
    EXPECT_EQ(TakeSeen(), "");
    group.SetBlocksRaycasts(false);
    Tap({100, 100});
    EXPECT_EQ(TakeSeen(), "left ");
    left.GetComponent<Button>()->SetInteractable(false);
    Tap({100, 100});
    EXPECT_EQ(TakeSeen(), "");
    EXPECT_EQ(left.GetComponent<Button>()->State(), SelectionState::Disabled);
}

TEST_F(Pointers, HitsFollowATiltedAndTurnedPlane) {
    auto& map = Add(nullptr, "map", R"({"width":400,"height":400})");
    map.AddComponent<Image>();
    map.SetLocalRotation(FromEuler({60, 0, 0}));  // half as high on the screen
    EXPECT_EQ(HitTest::Topmost({960, 630}), &map);
    EXPECT_EQ(HitTest::Topmost({960, 650}), nullptr);
    const auto point = map.GetComponent<RectTransform>()->ScreenToLocal({960, 590});
    ASSERT_TRUE(point);
    EXPECT_NEAR(point->y, 100, 0.01f);
    map.SetLocalRotation(FromEuler({0, 0, 45}));
    EXPECT_EQ(HitTest::Topmost({960 + 270, 540}), &map);
    EXPECT_EQ(HitTest::Topmost({960 + 190, 540 + 190}), nullptr);
}

TEST_F(Pointers, SlidersFollowTheFingerAndTellOfRealChangesOnce) {
    auto& track = Add(nullptr, "track", R"({"left":100,"bottom":100,"width":400,"height":40})");
    track.AddComponent<Image>();
    auto& area = Add(&track, "area");
    auto& slider = track.AddComponent<Slider>();
    slider.Handle = Add(&area, "handle", R"({"width":20,"height":40})").GetComponent<RectTransform>();
    slider.SetRange(0, 1);
    slider.OnValueChanged.Add([&](float value) {
        seen += std::to_string(int(std::round(value * 100))) + " ";
        slider.SetValue(std::max(value, 0.25f));  // a listener may write back
    });
    Press({300, 120});
    Move({400, 120});
    Move({400, 125});
    Move({110, 120});
    Release({110, 120});
    slider.SetValue(0.25f);
    EXPECT_EQ(TakeSeen(), "50 75 3 25 ");
    App::Pump();
    EXPECT_NEAR(slider.Handle->Owner().Position().x, 200, 1e-3f);
}

class Chosen : public Component, public IFocusChoice {
    bool IsChosen() const override { return true; }
};

class Keys : public InterfaceFixture {
protected:
    Button& AddButton(SceneObject* parent, const char* name, const std::string& place) {
        auto& object = Add(parent, name, place);
        object.AddComponent<Image>();
        auto& button = object.AddComponent<Button>();
        button.OnClick.Add([this, name] { seen += std::string(name) + " "; });
        return button;
    }
    SceneObject& AddView(const char* name, int order, const char* rect = "{}") {
        auto& view = SceneObject::Create(name);
        view.AddComponent<CanvasScaler>();
        view.AddComponent<Canvas>().SetSortingOrder(order);
        auto& area = Add(&view, "area", rect);
        area.AddComponent<Image>();
        return view;
    }
    void AddThree() {
        AddButton(nullptr, "1", R"({"left":100,"top":100,"width":200,"height":100})");
        AddButton(nullptr, "2", R"({"left":400,"top":100,"width":200,"height":100})");
        AddButton(nullptr, "3", R"({"left":400,"top":300,"width":200,"height":100})");
    }
};

TEST_F(Keys, ArrowsMoveTheFocusAndEnterPresses) {
    AddThree();
    Key("<Keyboard>/rightArrow");
    Key("<Keyboard>/enter");
    Key("<Keyboard>/rightArrow");
    Key("<Keyboard>/enter");
    Key("<Keyboard>/downArrow");
    Key("<Gamepad>/buttonSouth");
    EXPECT_EQ(TakeSeen(), "1 2 3 ");
    auto& cover = Add(nullptr, "cover", R"({"left":0,"top":0,"width":350,"height":400})");
    cover.AddComponent<Image>();
    AddButton(nullptr, "beyond", R"({"left":-300,"top":100,"width":200,"height":100})");
    Key("<Keyboard>/leftArrow");
    Key("<Keyboard>/enter");
    EXPECT_EQ(TakeSeen(), "3 ") << "what is covered or off the screen cannot be reached";
}

TEST_F(Keys, LeftAndRightStayInTheRow) {
    AddButton(nullptr, "on", R"({"left":100,"top":100,"width":260,"height":90})");
    AddButton(nullptr, "mode", R"({"left":370,"top":100,"width":160,"height":90})");
    AddButton(nullptr, "less", R"({"left":100,"top":200,"width":90,"height":90})");
    AddButton(nullptr, "more", R"({"left":440,"top":200,"width":90,"height":90})");
    for (const char* way : {"right", "down", "right", "left"})
        Key((std::string("<Keyboard>/") + way + "Arrow").c_str()), Key("<Keyboard>/enter");
    EXPECT_EQ(TakeSeen(), "on less more less ");
}

TEST_F(Keys, EveryViewBeginsOnItsMainButtonAndGivesTheFocusBack) {
    AddThree();
    auto& header = AddView("header", 1, R"({"top":0,"height":90})");
    header.AddComponent<FocusAside>();
    AddButton(&header, "back", R"({"left":0,"top":0,"width":90,"height":90})");
    Key("<Keyboard>/rightArrow");
    Key("<Keyboard>/rightArrow");
    auto& dialog = AddView("dialog", 2);
    Key("<Keyboard>/enter");
    EXPECT_EQ(TakeSeen(), "") << "no key reaches what lies under it";
    AddButton(&dialog, "no", R"({"left":100,"top":500,"width":200,"height":100})");
    AddButton(&dialog, "yes", R"({"left":400,"top":500,"width":200,"height":100})").TakesFocusFirst = true;
    App::Pump();
    Key("<Gamepad>/buttonSouth");
    Destroy(&dialog);
    App::Pump();
    Key("<Keyboard>/space");
    EXPECT_EQ(TakeSeen(), "yes ") << "a double press is for the dialog alone";
    App::Pump(30);
    Key("<Keyboard>/space");
    EXPECT_EQ(TakeSeen(), "2 ");

    Key("<Keyboard>/upArrow");
    Key("<Keyboard>/enter");
    EXPECT_EQ(TakeSeen(), "back ") << "the arrows lead to what lies around the views";
    auto& list = AddView("list", 0, R"({"top":100,"bottom":0})");
    AddButton(&list, "a", R"({"left":100,"top":150,"width":200,"height":100})");
    AddButton(&list, "b", R"({"left":400,"top":150,"width":200,"height":100})").Owner().AddComponent<Chosen>();
    App::Pump(30);
    Key("<Keyboard>/enter");
    EXPECT_EQ(TakeSeen(), "b ") << "no other view begins there, though it can be reached all the time";
}

TEST_F(Keys, PressTheMainButtonAtOnceAfterAFinger) {
    AddThree();
    Tap({200, 930});
    Key("<Keyboard>/enter");
    EXPECT_EQ(TakeSeen(), "1 ") << "there is none: they show where they are";
    AddButton(nullptr, "main", R"({"left":700,"top":100,"width":200,"height":100})").TakesFocusFirst = true;
    Tap({200, 930});
    Key("<Keyboard>/enter");
    EXPECT_EQ(TakeSeen(), "1 main ");
}

TEST_F(Keys, AndFingersPressNothingThatLeavesOrHasJustCome) {
    AddThree();
    auto& late = AddView("late", 2);
    late.AddComponent<PressShield>();
    AddButton(&late, "retry", R"({"left":100,"top":100,"width":200,"height":100})").TakesFocusFirst = true;
    const auto pressBoth = [this] { Tap({200, 930}), Key("<Keyboard>/enter"); };
    App::Pump(30);
    pressBoth();
    EXPECT_EQ(TakeSeen(), "");
    App::Pump(30);
    pressBoth();
    EXPECT_EQ(TakeSeen(), "retry retry ");
    Press({200, 930});
    EventSystem::Close(late);
    Release({200, 930});
    pressBoth();
    EXPECT_EQ(TakeSeen(), "") << "nor what lies under it";
}

TEST_F(Keys, WhoDrivesPressesNoButtons) {
    AddThree();
    Key("<Keyboard>/rightArrow");
    auto& portal = Add(nullptr, "portal");
    portal.AddComponent<FocusArea>().WaitsForStandstill = true;
    AddButton(&portal, "race", R"({"left":100,"top":500,"width":200,"height":100})").TakesFocusFirst = true;
    {
        SteeringScope steering;
        Key("<Keyboard>/rightArrow");
        Key("<Gamepad>/buttonSouth");
        EXPECT_FALSE(Focus::IsShown());
        Devices::Write("<Keyboard>/upArrow", 1);
        App::Pump();
        steering.IsStill = true;
        App::Pump(60);
        EXPECT_TRUE(Focus::IsShown());
        EXPECT_FALSE(Focus::HasKeys()) << "they drive on";
        Devices::Write("<Keyboard>/upArrow", 0);
        Key("<Gamepad>/buttonSouth");
        EXPECT_TRUE(Focus::TookKey()) << "it does nothing else";
        EXPECT_EQ(TakeSeen(), "race ") << "the car stands: its portal asks";
    }
    Key("<Keyboard>/upArrow");
    Key("<Keyboard>/enter");
    EXPECT_EQ(TakeSeen(), "1 ");
}

TEST_F(Keys, ShowWhereTheyAreThoughAFingerCameWithThem) {
    AddThree();
    const auto& touched = AddButton(nullptr, "4", R"({"left":700,"bottom":100,"width":200,"height":100})");
    Key("<Keyboard>/rightArrow");
    Devices::Write("<Keyboard>/rightArrow", 1);
    Tap({800, 150});
    EXPECT_EQ(touched.State(), SelectionState::Selected);
}

TEST_F(Keys, AListFollowsTheFocus) {
    auto& view = Add(nullptr, "view", R"({"left":0,"bottom":0,"width":600,"height":200})");
    auto& list = view.AddComponent<ScrollRect>();
    view.AddComponent<RectMask2D>();
    view.AddComponent<Image>();
    auto& content = Add(&view, "content", R"({"left":0,"bottom":0,"width":1900,"height":200})");
    list.Content = content.GetComponent<RectTransform>();
    const char* names[] = {"a", "b", "c", "d", "e"};
    for (int i = 0; i < 5; ++i)
        AddButton(&content, names[i], fmt::format(R"({{"left":{},"bottom":0,"width":300,"height":200}})", i * 400));
    for (int i = 0; i < 5; ++i) {
        Key("<Keyboard>/rightArrow");
        Key("<Keyboard>/enter");
        App::Pump(60);
        const Rect seen = Focus::Selected()->Owner().GetComponent<RectTransform>()->RectIn(list.View());
        EXPECT_GE(seen.x, list.View().GetRect().x) << names[i];
        EXPECT_LE(seen.Right(), list.View().GetRect().Right()) << names[i];
    }
    EXPECT_EQ(TakeSeen(), "a b c d e ");
    EXPECT_NEAR(list.HorizontalNormalisedPosition(), 1, 1e-3f);
}

TEST_F(Keys, LeadIntoTheHeaderOnlyUpwardsAndLast) {
    auto& header = AddView("header", 1, R"({"top":0,"height":90})");
    header.AddComponent<FocusAside>().IsHeader = true;
    AddButton(&header, "store", R"({"right":0,"top":0,"width":90,"height":90})");
    AddButton(nullptr, "card", R"({"left":100,"bottom":100,"width":200,"height":200})");
    AddButton(nullptr, "apply", R"({"right":100,"bottom":320,"width":200,"height":100})");
    const auto press = [this](const char* arrow) { Key(arrow), Key("<Keyboard>/enter"); };
    Key("<Keyboard>/downArrow");
    Focus::LeadTo(*canvas->Owner().FindChild("card")->GetComponent<Selectable>());
    for (const char* way : {"<Keyboard>/upArrow", "<Keyboard>/rightArrow", "<Keyboard>/upArrow"}) press(way);
    EXPECT_EQ(TakeSeen(), "apply apply store ");
    auto& back = AddButton(&header, "back", R"({"left":0,"top":0,"width":90,"height":90})");
    AddButton(nullptr, "kind", R"({"left":0,"top":100,"width":400,"height":100})");
    Focus::LeadTo(back);
    press("<Keyboard>/rightArrow");
    EXPECT_EQ(TakeSeen(), "store ") << "which lies farther, but beside it";
}

TEST_F(Keys, LeadToWhatAListHidesFromWithinIt) {
    auto& header = AddView("header", 1, R"({"top":0,"height":90})");
    header.AddComponent<FocusAside>().IsHeader = true;
    AddButton(&header, "store", R"({"right":0,"top":0,"width":90,"height":90})");
    auto& view = Add(nullptr, "view", R"({"left":0,"bottom":100,"width":300,"height":200})");
    auto& list = view.AddComponent<ScrollRect>();
    view.AddComponent<RectMask2D>();
    view.AddComponent<Image>();
    auto& content = Add(&view, "content", R"({"left":0,"bottom":0,"width":300,"height":600})");
    list.Content = content.GetComponent<RectTransform>();
    for (int i = 0; const char* name : {"a", "b", "c"})
        AddButton(&content, name, fmt::format(R"({{"left":0,"top":{},"width":300,"height":180}})", 200 * i++));
    auto& help = AddButton(nullptr, "help", R"({"left":400,"bottom":150,"width":100,"height":100})");
    help.TakesFocusFirst = true;
    Key("<Keyboard>/downArrow");
    const auto lead = [&](const char* way) { Key(way), Key("<Keyboard>/enter"), App::Pump(60); };
    lead("<Keyboard>/upArrow");
    Focus::LeadTo(help);
    lead("<Keyboard>/leftArrow");
    lead("<Keyboard>/upArrow");
    EXPECT_EQ(TakeSeen(), "store c b ");
}

// As on a map that moves below the header.
TEST_F(Keys, LeaveWhatAnotherViewOrTheEdgeOfTheScreenHides) {
    AddView("header", 1, R"({"top":0,"height":90})").AddComponent<FocusAside>().IsHeader = true;
    AddButton(nullptr, "place", R"({"left":100,"top":300,"width":200,"height":100})");
    auto& travel = AddButton(nullptr, "travel", R"({"left":400,"top":300,"width":200,"height":100})");
    travel.TakesFocusFirst = true;
    for (const char* place :
         {R"({"left":400,"top":20,"width":200,"height":100})", R"({"left":-110,"top":500,"width":200,"height":100})"}) {
        Place(travel.Owner(), place);
        App::Pump(30);
        Key("<Keyboard>/rightArrow"), Key("<Keyboard>/leftArrow"), Key("<Keyboard>/enter");
    }
    EXPECT_EQ(TakeSeen(), "place place ") << "though a corner shows";
}

TEST_F(Keys, PassOverNoRowOfAList) {
    AddButton(nullptr, "help", R"({"left":360,"top":0,"width":96,"height":88})");
    AddButton(nullptr, "first", R"({"left":0,"top":106,"width":456,"height":116})");
    AddButton(nullptr, "second", R"({"left":0,"top":234,"width":456,"height":116})");
    Focus::LeadTo(*canvas->Owner().FindChild("help")->GetComponent<Selectable>());
    for (int row = 0; row < 2; ++row) Key("<Keyboard>/downArrow"), Key("<Keyboard>/enter");
    EXPECT_EQ(TakeSeen(), "first second ");
}

TEST_F(Keys, ReachTheNextCardBeforeWhatStandsAsideOnThisOne) {
    auto& rims = AddButton(nullptr, "rims", R"({"left":20,"top":130,"width":548,"height":236})");
    AddButton(nullptr, "unlink", R"({"left":390,"top":20,"width":180,"height":88})").Owner().AddComponent<FocusAside>();
    AddButton(nullptr, "paint", R"({"left":640,"top":130,"width":548,"height":236})");
    for (const char* way : {"<Keyboard>/rightArrow", "<Keyboard>/upArrow"}) {
        Focus::LeadTo(rims);
        Key(way), Key("<Keyboard>/enter");
    }
    EXPECT_EQ(TakeSeen(), "paint unlink ");
}

TEST_F(Keys, LeadSidewaysToAChatBubbleOnlyFromBesideIt) {
    auto& bubble = AddView("bubble", 1, R"({"left":20,"top":200,"width":100,"height":100})");
    bubble.AddComponent<FocusAside>();
    AddButton(&bubble, "chat", R"({"left":20,"top":200,"width":100,"height":100})");
    auto& rims = AddButton(nullptr, "rims", R"({"left":20,"top":400,"width":548,"height":180})");
    auto& row = AddButton(nullptr, "row", R"({"left":160,"top":220,"width":300,"height":60})");
    for (auto* from : {&rims, &row}) {
        Focus::LeadTo(*from);
        Key("<Keyboard>/leftArrow"), Key("<Keyboard>/enter");
    }
    EXPECT_EQ(TakeSeen(), "rims chat ");
}

TEST_F(Keys, MoveASliderByHundredthsAndEverFasterWhileHeld) {
    auto& slider =
        Add(nullptr, "slider", R"({"left":100,"bottom":100,"width":400,"height":40})").AddComponent<Slider>();
    slider.Owner().AddComponent<Image>();
    Key("<Keyboard>/rightArrow");  // which shows where it is
    for (int i = 0; i < 3; ++i) Key("<Gamepad>/dpad/right");
    EXPECT_NEAR(slider.Value(), 0.03f, 1e-6f);
    for (int i = 0; i < 3; ++i) Key("<Keyboard>/leftArrow");
    EXPECT_EQ(slider.Value(), 0) << "back at nothing";
    int changes = 0;
    slider.OnValueChanged.Add([&](float) { ++changes; });
    Devices::Write("<Keyboard>/rightArrow", 1);
    while (slider.Value() < 1) App::Pump();
    Devices::Write("<Keyboard>/rightArrow", 0), App::Pump();
    EXPECT_LT(changes, 20);
    Key("<Keyboard>/leftArrow");
    EXPECT_NEAR(slider.Value(), 0.99f, 1e-6f);
}

TEST_F(Keys, ScrollWhatHasNothingToPress) {
    auto& view = AddView("road", 2);
    auto& area = *view.FindChild("area");
    auto& list = area.AddComponent<ScrollRect>();
    list.Vertical = false;
    list.Content = Add(&area, "content", R"({"left":0,"top":0,"bottom":0,"width":3840})").GetComponent<RectTransform>();
    AddThree();  // below it
    Devices::Write("<Gamepad>/leftStick/x", 1), App::Pump(30);
    Devices::Write("<Gamepad>/leftStick/x", 0), App::Pump(30);
    EXPECT_GT(list.HorizontalNormalisedPosition(), 0.25f);
    for (int i = 0; i < 4; ++i) Key("<Keyboard>/rightArrow"), App::Pump(30);
    EXPECT_NEAR(list.HorizontalNormalisedPosition(), 1, 1e-3f);
    Key("<Gamepad>/dpad/left"), App::Pump(30);
    EXPECT_LT(list.HorizontalNormalisedPosition(), 0.8f);
    EXPECT_EQ(TakeSeen(), "");
}

class Fields : public InterfaceFixture {
protected:
    void SetUp() override {
        InterfaceFixture::SetUp();
        auto& box = Add(nullptr, "box", R"({"left":100,"bottom":100,"width":400,"height":60})");
        box.AddComponent<Image>();
        field = &box.AddComponent<InputField>();
        auto& text = Add(&box, "text");
        field->TextLabel = &text.AddComponent<Label>();
        auto& caret = Add(&text, "caret", R"({"left":0,"y":0,"width":3,"height":40,"pivot":[0,0.5]})");
        field->Caret = caret.GetComponent<RectTransform>();
        field->OnValueChanged.Add([this](const std::string& text) { seen += text + "; "; });
    }
    void Type(const char* text) { Devices::WriteText(text), App::Pump(); }
    void Control(const char* path) {
        Devices::Write("<Keyboard>/leftCtrl", 1);
        Key(path);
        Devices::Write("<Keyboard>/leftCtrl", 0), App::Pump();
    }
    InputField* field = nullptr;
};

TEST_F(Fields, TakeTextUpToTheirLimit) {
    field->SetCharacterLimit(6);
    Type("lost");
    Tap({300, 130});
    EXPECT_TRUE(field->IsFocused());
    Type("Zoë");
    Key("<Keyboard>/leftArrow");
    Type("<b>");
    EXPECT_EQ(field->Text(), "Zo<b>ë");
    EXPECT_EQ(field->TextLabel->VisibleText(), "Zo<b>ë") << "what is typed is never a mark";
    Key("<Keyboard>/backspace");
    Type("way too long");
    EXPECT_EQ(field->Text(), "Zo<bwë") << "what stood there stays";
    Devices::WriteComposition("가"), App::Pump();
    EXPECT_EQ(field->TextLabel->VisibleText(), "Zo<bwë") << "nothing is begun that has no room";
    Devices::WriteComposition(""), App::Pump();
    Tap({1000, 900});
    EXPECT_FALSE(field->IsFocused());
}

TEST_F(Fields, FollowEachOtherByTab) {
    const auto add = [this](const char* place) -> InputField& {
        auto& box = Add(nullptr, "next", place);
        box.AddComponent<Image>();
        return box.AddComponent<InputField>();
    };
    auto& next = add(R"({"left":100,"bottom":300,"width":400,"height":60})");
    auto& last = add(R"({"left":100,"bottom":500,"width":400,"height":60})");
    Tap({300, 130});
    for (const char* text : {"a", "b", "c", "d"})
        Devices::WriteText(text), Devices::Write("<Keyboard>/tab", 1), Devices::Write("<Keyboard>/tab", 0);
    App::Pump(8);
    EXPECT_EQ(field->Text() + '|' + next.Text() + '|' + last.Text(), "ad|b|c");
}

TEST_F(Fields, SelectCopyAndPasteWhatTheyAllow) {
    field->AllowedCharacters = "0123456789-";
    field->SetText("12-34");
    Tap({300, 130});
    Key("<Keyboard>/end");
    Devices::Write("<Keyboard>/leftShift", 1);
    Key("<Keyboard>/leftArrow"), Key("<Keyboard>/leftArrow");
    Devices::Write("<Keyboard>/leftShift", 0), App::Pump();
    Control("<Keyboard>/x");
    EXPECT_EQ(field->Text(), "12-");
    EXPECT_EQ(Clipboard::Text(), "34");
    Clipboard::SetText("code: 56\n");
    Control("<Keyboard>/a"), Control("<Keyboard>/v");
    EXPECT_EQ(field->Text(), "56");
    Control("<Keyboard>/a");
    Type("x");
    EXPECT_EQ(field->Text(), "56") << "what is refused replaces nothing";
    Key("<Keyboard>/end");
    Devices::Write("<Keyboard>/backspace", 1), App::Pump();
    Devices::WriteRepeat("<Keyboard>/backspace"), App::Pump(2);
    EXPECT_EQ(field->Text(), "") << "a held key goes on";
}

TEST_F(Fields, PutLinesAndColumnsIntoOne) {
    Tap({300, 130});
    for (const auto& [copied, pasted] :
         {std::pair{"two\r\nlines\n", "two lines"}, {"a \n\tb", "a b"}, {"\x01x", "x"}}) {
        Clipboard::SetText(copied);
        Control("<Keyboard>/a"), Control("<Keyboard>/v");
        EXPECT_EQ(field->Text(), pasted);
    }
}

// In France they lie elsewhere; in Russia the letters are others, and the places count.
TEST_F(Fields, KnowShortCutsByTheirLetters) {
    const std::map<std::string, char32_t> french{{"<Keyboard>/q", 'a'}, {"<Keyboard>/a", 'q'}},
        russian{{"<Keyboard>/q", U'й'}, {"<Keyboard>/a", U'ф'}, {"<Keyboard>/slash", '.'}};
    Tap({300, 130});
    for (const auto& [keys, all] : {std::pair{french, "<Keyboard>/q"}, {russian, "<Keyboard>/a"}}) {
        KeyNames::Set(keys);
        Type("old");
        Control(all);
        Type("new");
        EXPECT_EQ(field->Text(), "new");
    }
    KeyNames::Set({});
}

// Where frames are slow, several keys come in one.
TEST_F(Fields, TakeKeysAndLettersInTheirOrder) {
    std::vector<std::string> submitted;
    field->OnSubmitted.Add([&](const std::string& text) { submitted.push_back(text), field->SetText(""); });
    field->Activate(), App::Pump();
    for (const char* text : {"A", "B", "C"})
        Devices::Write("<Keyboard>/leftShift", 1), Devices::WriteText(text), Devices::Write("<Keyboard>/leftShift", 0);
    App::Pump();
    EXPECT_EQ(field->Text(), "ABC") << "capitals take no time of their own";
    field->SetText("");
    const auto tap = [](const char* key) { Devices::Write(key, 1), Devices::Write(key, 0); };
    Devices::WriteText("ab"), tap("<Keyboard>/backspace"), Devices::WriteText("c"), tap("<Keyboard>/enter");
    Devices::WriteText("de"), Devices::Write("<Keyboard>/leftArrow", 1), Devices::Write("<Keyboard>/backspace", 1);
    for (int i = 0; i < 3; ++i) Devices::WriteRepeat("<Keyboard>/backspace");
    Devices::WriteText("f"), Devices::WriteComposition("가");
    App::Pump(9);
    EXPECT_EQ(submitted, std::vector<std::string>{"ac"});
    EXPECT_EQ(field->Text(), "fe");
    Devices::WriteComposition(""), App::Pump();
    field->OnSubmitted.Add([&](const std::string&) { field->Deactivate(); });
    tap("<Keyboard>/enter"), Devices::WriteLetter("<Keyboard>/w"), Devices::WriteText("w"), App::Pump(2);
    EXPECT_TRUE(Devices::IsPressed("<Keyboard>/w")) << "who has sent his line drives on";
}

TEST_F(Fields, TakeLettersFromAGamepad) {
    std::string submitted;
    field->OnSubmitted.Add([&](const std::string& text) { submitted = text; });
    field->Activate();
    for (const char* way : {"up", "up", "right", "down", "right", "right", "left", "up"})
        Key((std::string("<Gamepad>/dpad/") + way).c_str());
    EXPECT_EQ(field->Text(), "bZb");
    Key("<Gamepad>/buttonSouth");
    EXPECT_EQ(submitted, "bZb");
}

TEST_F(Fields, ShowWhatIsStillPutTogether) {
    int submitted = 0;
    field->OnSubmitted.Add([&](const std::string&) { ++submitted; });
    InputActionMap map("Driving");
    auto& steer = map.Add("steer").AddBinding("<Keyboard>/d");
    map.Enable();
    field->SetText("ab");
    Tap({300, 130});
    Key("<Keyboard>/home");
    Devices::WriteComposition("に"), App::Pump();
    EXPECT_EQ(field->TextLabel->VisibleText(), "にab");
    EXPECT_EQ(field->Text(), "ab");
    Devices::Write("<Keyboard>/d", 1), App::Pump();
    EXPECT_EQ(steer.Value(), 0) << "who writes does not steer";
    EXPECT_EQ(submitted, 0);
    Devices::WriteComposition(""), Devices::WriteText("日"), Devices::Write("<Keyboard>/enter", 1), App::Pump();
    EXPECT_EQ(field->Text(), "日ab");
    EXPECT_EQ(submitted, 1) << "the input method keeps an enter that chooses a character";
    Devices::WriteComposition("가"), App::Pump();
    Tap({499, 130});
    EXPECT_EQ(field->Text(), "日가ab") << "it stays where it was begun";
    Devices::WriteComposition(""), App::Pump(2);
    Devices::WriteComposition("나"), App::Pump();
    App::SetFocused(false);
    Devices::WriteComposition(""), Type("나");
    EXPECT_EQ(field->Text(), "日가ab나") << "once, whether or not the input method writes it, too";
    App::SetFocused(true), App::Pump();
    Tap({1000, 900});
    EXPECT_EQ(steer.Value(), 1);
}

TEST_F(Fields, FollowTheCaret) {
    Tap({300, 130});
    Type("a text that is much longer than the field in which it is written");
    const auto caretAt = [&] { return field->Caret->LocalToScreen({0, 0}).x; };
    EXPECT_GT(caretAt(), 480);
    EXPECT_LE(caretAt(), 497);
    Key("<Keyboard>/home");
    EXPECT_NEAR(caretAt(), 100, 0.5f);
    Key("<Keyboard>/rightArrow");
    EXPECT_GT(caretAt(), 102);
    Key("<Keyboard>/end");
    Tap({1000, 900});
    EXPECT_EQ(field->TextLabel->Rectangle().OffsetMin().x, 0) << "who leaves sees its beginning";
}

// ------------------------------------------------------------------------------------------------------------ pictures

class InterfaceLook : public InterfaceFixture {};

TEST_F(InterfaceLook, PlatesAreSharpAndMasksCutThem) {
    auto& view = Add(nullptr, "view", R"({"left":100,"bottom":100,"width":200,"height":100})");
    view.AddComponent<RectMask2D>();
    auto& plate = Add(&view, "plate", R"({"left":0,"bottom":0,"width":400,"height":100})").AddComponent<Plate>();
    plate.SetGradient({1, 0, 0}, {0, 0, 1});
    plate.SetRadius(20);
    App::Pump();
    const InterfacePicture picture({0, 0, 0});
    const auto isColour = [&](Vec2 at, Colour wanted) {
        const Colour found = picture.At(at);
        return std::abs(found.r - wanted.r) + std::abs(found.g - wanted.g) + std::abs(found.b - wanted.b) < 0.03f;
    };
    EXPECT_TRUE(isColour({200, 199}, {1, 0, 0}));
    EXPECT_TRUE(isColour({200, 150}, {0.5f, 0, 0.5f}));
    EXPECT_TRUE(isColour({200, 100}, {0, 0, 1})) << "the edge lies between two pixels, not on one";
    EXPECT_TRUE(isColour({200, 99}, {0, 0, 0}));
    EXPECT_TRUE(isColour({101, 101}, {0, 0, 0})) << "the corner is round";
    EXPECT_TRUE(isColour({299, 150}, {0.5f, 0, 0.5f}));
    EXPECT_TRUE(isColour({300, 150}, {0, 0, 0})) << "the mask ends there";
}

TEST_F(InterfaceLook, NothingIsBuiltAnewWhileNothingChanges) {
    auto& group = canvas->Owner().AddComponent<CanvasGroup>();
    auto& box = Add(nullptr, "box", R"({"width":100,"height":100})");
    box.AddComponent<Image>();
    App::Pump(3);
    const int version = canvas->Drawing().version;
    App::Pump(10);
    EXPECT_EQ(canvas->Drawing().version, version);
    const std::function<void()> changes[] = {
        [&] { group.SetAlpha(0.5f); },
        [&] { box.SetPosition({10, 10, 0}); },
        [&] { box.GetComponent<RectTransform>()->SetShift({5, 0}); },
        [&] { box.GetComponent<Image>()->SetColour({1, 0, 0}); },
        [&] { box.SetActive(false); },
        [&] { Devices::SetScreen({1280, 720}, 160); },
    };
    for (int i = 0; i < int(std::size(changes)); ++i) {
        changes[i]();
        App::Pump();
        EXPECT_EQ(canvas->Drawing().version, version + i + 1) << "change " << i;
        App::Pump();
        EXPECT_EQ(canvas->Drawing().version, version + i + 1) << "change " << i;
    }
    EXPECT_NEAR(canvas->ScaleFactor(), 2.0f / 3, 1e-5f);
    EXPECT_TRUE(canvas->Drawing().draws.empty());
}

TEST_F(InterfaceLook, LettersThatShowNoMoreMakeRoomForOthers) {
    Atlas::Reset();
    const auto write = [&](const char* text, float size) -> Label& {
        auto& label = Add(nullptr, text, R"({"width":1000,"height":1000})").AddComponent<Label>();
        label.SetAlignment(ChildAlignment::MiddleCentre);
        label.SetText(text);
        label.SetSize(size);
        return label;
    };
    auto& growing = write("MMM", 200);
    const int smallest = Atlas::Pixels().width;
    for (int i = 0; i < 40; ++i) growing.SetSize(200 + float(i)), App::Pump();
    EXPECT_EQ(Atlas::Pixels().width, smallest);
    for (int i = 0; i < 20; ++i) write("MMM", 200 + float(i));
    App::Pump();
    EXPECT_GT(Atlas::Pixels().width, smallest) << "all of this shows at once";
    for (auto* object : canvas->Owner().Children()) object->SetActive(false);
    growing.Owner().SetActive(true);
    growing.SetText("I");
    App::Pump();
    EXPECT_EQ(InterfacePicture({0, 0, 0}).At({960, 540}), Colour(1, 1, 1));
}

TEST_F(InterfaceLook, WhatLiesApartSharesADraw) {
    const auto texture = MakeOwned<Texture>(TextureShape{.width = 1, .height = 1});
    Add(nullptr, "below", R"({"left":0,"bottom":0,"width":50,"height":50})").AddComponent<Image>();
    Add(nullptr, "photo", R"({"left":100,"bottom":0,"width":50,"height":50})")
        .AddComponent<RawImage>()
        .SetTexture(texture.get());
    auto& above = Add(nullptr, "above", R"({"left":200,"bottom":0,"width":50,"height":50})");
    above.AddComponent<Image>().SetColour({1, 0, 0});
    App::Pump();
    EXPECT_EQ(canvas->Drawing().draws.size(), 2u);
    EXPECT_EQ(InterfacePicture({0, 0, 0}).At({225, 25}), Colour(1, 0, 0));
    above.GetComponent<RectTransform>()->SetShift({-100, 0});
    App::Pump();
    EXPECT_EQ(canvas->Drawing().draws.size(), 3u);
    EXPECT_EQ(InterfacePicture({0, 0, 0}).At({125, 25}), Colour(1, 0, 0)) << "it still covers the photo";
}

TEST_F(InterfaceLook, ABusyPartHasACanvasOfItsOwn) {
    auto& view = Add(nullptr, "view", R"({"left":100,"bottom":100,"width":200,"height":100})");
    view.AddComponent<RectMask2D>();
    auto& group = view.AddComponent<CanvasGroup>();
    auto& part = Add(&view, "part");
    auto& inner = part.AddComponent<Canvas>();
    auto& busy = Add(&part, "busy", R"({"left":0,"bottom":0,"width":400,"height":100})").AddComponent<Image>();
    busy.SetColour({1, 0, 0});
    Add(&view, "above", R"({"left":0,"bottom":0,"width":50,"height":100})").AddComponent<Image>();
    for (const bool isLayer : {false, true}) {
        inner.SetOverridesSorting(isLayer);
        App::Pump();
        const int outerVersion = canvas->Drawing().version, innerVersion = inner.Drawing().version;
        busy.SetColour({1, 0, isLayer ? 0.5f : 1});
        App::Pump();
        EXPECT_EQ(canvas->Drawing().version, outerVersion);
        EXPECT_EQ(inner.Drawing().version, innerVersion + 1);
        const InterfacePicture picture({0, 0, 0});
        EXPECT_NEAR(picture.At({120, 150}).g, isLayer ? 0 : 1, 0.01f) << "what lies above it stays there";
        EXPECT_NEAR(picture.At({200, 150}).r, 1, 0.01f);
        EXPECT_EQ(picture.At({350, 150}).r, 0) << "the mask around it cuts it";
        EXPECT_EQ(HitTest::Topmost({200, 150}), &busy.Owner());
        EXPECT_EQ(HitTest::Topmost({350, 150}), nullptr);
        group.SetAlpha(0.5f), group.SetBlocksRaycasts(false);
        App::Pump();
        EXPECT_NEAR(InterfacePicture({0, 0, 0}).At({200, 150}).r, 0.5f, 0.01f);
        EXPECT_EQ(HitTest::Topmost({200, 150}), nullptr);
        group.SetAlpha(0);
        App::Pump();
        EXPECT_EQ(InterfacePicture({0, 0, 0}).At({200, 150}).r, 0);
        group.SetAlpha(1), group.SetBlocksRaycasts(true);
    }
}

TEST_F(InterfaceLook, WhatIsScrolledOutOfViewComesBackAsItIsThen) {
    auto& view = Add(nullptr, "view", R"({"left":0,"bottom":0,"width":400,"height":100})");
    view.AddComponent<RectMask2D>();
    auto& content = Add(&view, "content", R"({"left":0,"bottom":0,"width":4000,"height":100})");
    auto& cell = Add(&content, "cell", R"({"left":800,"bottom":0,"width":100,"height":100})");
    cell.AddComponent<Image>().SetColour({0, 0, 1});
    auto& badge = Add(&cell, "badge", R"({"left":0,"bottom":0,"width":10,"height":10})");
    badge.AddComponent<Image>().SetColour({1, 0, 0});
    const auto at = [&](Vec2 place) { return App::Pump(), InterfacePicture({0, 0, 0}).At(place); };
    EXPECT_EQ(at({350, 50}).r, 0);
    content.GetComponent<RectTransform>()->SetAnchoredPosition({1990, 50});  // still outside
    EXPECT_EQ(at({350, 50}).r, 0);
    const std::function<void()> changes[] = {
        [&] { badge.GetComponent<RectTransform>()->SetAnchoredPosition({-440, 50}); },
        [&] { badge.SetLocalScale(Vec3{200}); },
        [&] { badge.GetComponent<RectTransform>()->SetSize({2000, 2000}); },
    };
    for (const auto& change : changes) {
        change();
        EXPECT_NEAR(at({350, 50}).r, 1, 0.01f) << "its part reaches into view";
        EXPECT_EQ(HitTest::Topmost({350, 50}), &badge);
        Place(badge, R"({"left":0,"bottom":0,"width":10,"height":10})");
        badge.SetLocalScale(Vec3{1});
        EXPECT_EQ(at({350, 50}).r, 0);
    }
    content.GetComponent<RectTransform>()->SetAnchoredPosition({1500, 50});
    EXPECT_NEAR(at({350, 50}).b, 1, 0.01f);
}

TEST_F(InterfaceLook, ACanvasCanBeDrawnIntoAPicture) {
    const Window window("test", {400, 200}, true);
    Devices::SetScreen({400, 200}, 160);
    Add(nullptr, "tag", R"({"width":200,"height":200})").AddComponent<Image>().SetColour({1, 0, 0});
    App::Pump();
    const auto picture = MakeOwned<RenderTexture>(200, 200);
    Graphics::SetActiveTarget(picture.get());
    Graphics::Clear({0, 0, 1, 1});
    Graphics::SetActiveTarget(nullptr);
    CanvasRenderer::DrawInto(*canvas, *picture);
    EXPECT_EQ(Graphics::ActiveTarget(), nullptr);
    const auto pixels = MakeOwned<Texture>(TextureShape{.width = 200, .height = 200});
    Graphics::SetActiveTarget(picture.get());
    Graphics::ReadPixels({0, 0}, {200, 200}, *pixels);
    Graphics::SetActiveTarget(nullptr);
    EXPECT_EQ(pixels->PixelAt(100, 100).r, 1);
    EXPECT_EQ(pixels->PixelAt(100, 100).b, 0);
    EXPECT_EQ(pixels->PixelAt(100, 70).b, 1) << "200 of 1080 units are 37 of 200 pixels";
}

TEST_F(InterfaceLook, TexturesMayEndBeforeTheyAreDrawn) {
    auto texture = MakeOwned<Texture>(TextureShape{}, std::vector<std::uint8_t>{255, 0, 0, 255});
    Add(nullptr, "photo").AddComponent<RawImage>().SetTexture(texture.get());
    App::Pump();
    EXPECT_NEAR(InterfacePicture({0, 0, 0}).At({500, 500}).r, 1, 0.01f);
    texture.reset();
    EXPECT_EQ(InterfacePicture({0, 0, 0}).At({500, 500}).r, 0);
}

}  // namespace
