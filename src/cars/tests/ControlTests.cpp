// Driving with fingers on the screen.
#include <gtest/gtest.h>

#include "cars/controls/UIAccelDeccelInput.h"
#include "cars/controls/UISteeringInputs.h"
#include "cars/input/DrivingControls.h"
#include "engine/frame/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace {

// Builds pedals, steering buttons and a steering wheel on a 1000 by 500 screen and checks what
// they report when fingers touch, slide and lift. The fixture hangs the controls under one canvas
// and hands them to one pointer router. A test then writes touches with Finger, which also pumps a
// frame, and reads the controls' fields straight afterwards. No car takes part. The graphics'
// places matter to the tests, because fingers are aimed at them by coordinates.
class TouchControls : public testing::Test {
protected:
    TouchControls() {
        App::Reset();
        Devices::SetScreen({1000, 500}, 160);
        auto& screen = SceneObject::Create("screen");
        // The screen stays inactive until the controls have their graphics and the router its
        // receivers, so nothing runs half wired.
        screen.SetActive(false);
        screen.AddComponent<Canvas>();
        _pedals = &Part<UIAccelDeccelInput>(screen);
        _pedals->AccelGraphic = &Graphic(*_pedals, {900, 100});
        _pedals->DeccelGraphic = &Graphic(*_pedals, {750, 100});
        _pedals->HandbrakeGraphic = &Graphic(*_pedals, {900, 300});
        _buttons = &Part<UISteeringButtonsInput>(screen);
        _buttons->LeftGraphic = &Graphic(*_buttons, {100, 100});
        _buttons->RightGraphic = &Graphic(*_buttons, {300, 100});
        _wheel = &Part<UISteeringWheelInput>(screen);
        _wheel->Graphic = &Graphic(*_wheel, {200, 100});
        _wheel->SteeringWheelArea = _wheel->Graphic->Owner().GetComponent<RectTransform>();
        _wheel->SteeringWheelArea->SetSize(Vec2{240});
        _wheel->RotateRoot = &SceneObject::Create("turns", &_wheel->Graphic->Owner());
        // The receivers go in through the first entry of the router's field table. The cast is
        // unchecked, so that field must stay first and keep exactly this vector type.
        auto& router = screen.AddComponent<UiGameplayInputPointers>();
        *static_cast<std::vector<Ref<GameplayPointerReceiver>>*>(router.Type().fields[0].in(&router)) = {
            _pedals, _buttons, _wheel};
        screen.SetActive(true);
        App::Pump();
        // Graphic only notes the places. They are applied here, after the screen is active and has
        // had a frame.
        for (const auto& [graphic, place] : _places) graphic->SetPosition({place, 0});
        _wheel->SetEnabled(false);
        _wheel->SetEnabled(true);  // it remembers where the wheel is at home
        App::Pump();
    }
    ~TouchControls() override {
        // The sensitivity is static and outlives the fixture. The wheel's test leaves it at 1,
        // which would change the steering of later tests.
        DrivingControls::SliderSensitivity = 0.5f;
        App::Reset();
    }
    template<class T>
    T& Part(SceneObject& screen) {
        auto& object = SceneObject::Create("part", &screen);
        object.AddComponent<RectTransform>();
        return object.AddComponent<T>();
    }
    ::Graphic& Graphic(Component& part, Vec2 place) {
        auto& object = SceneObject::Create("graphic", &part.Owner());
        object.AddComponent<RectTransform>();
        _places.emplace_back(&object, place);
        auto& image = object.AddComponent<Image>();
        // Unlike the cover laid over the buttons further down, which keeps the default, a
        // control's own graphic is no raycast target.
        image.RaycastTarget = false;
        return image;
    }
    // One touch is written a frame, so a phase is seen before the next one for the same finger
    // replaces it.
    static void Finger(int id, TouchPhase phase, Vec2 place) { Devices::WriteTouch(id, phase, place), App::Pump(); }

    std::vector<std::pair<SceneObject*, Vec2>> _places;
    UIAccelDeccelInput* _pedals;
    UISteeringButtonsInput* _buttons;
    UISteeringWheelInput* _wheel;
};

TEST_F(TouchControls, AFingerKeepsItsPedalAndFiresNitroBySlidingOver) {
    Finger(1, TouchPhase::Began, {880, 120});
    EXPECT_TRUE(_pedals->Accelerate);
    int fired = 0;
    // The brake lies at x 750 and the accelerator at 900. 760 comes onto the brake and fires, 755
    // stays there and does not, 890 goes back and 760 fires again: two in all.
    for (const float x : {760.0f, 755.0f, 890.0f, 760.0f}) {
        Finger(1, TouchPhase::Moved, {x, 100});
        fired += _pedals->NitroTriggered;
        EXPECT_TRUE(_pedals->Accelerate);
        EXPECT_FALSE(_pedals->BrakeDown);
    }
    EXPECT_EQ(fired, 2) << "once for each time it came onto the brake";
    Finger(1, TouchPhase::Moved, {900, 290});
    EXPECT_TRUE(_pedals->HandbrakeDown);
    // A new finger that starts on the brake does brake, and must not count as sliding over.
    Finger(2, TouchPhase::Began, {740, 90});
    EXPECT_TRUE(_pedals->BrakeDown);
    EXPECT_FALSE(_pedals->NitroTriggered);
    Finger(1, TouchPhase::Ended, {900, 290});
    Finger(2, TouchPhase::Ended, {740, 90});
    App::Pump();
    EXPECT_FALSE(_pedals->AnyInput() || _pedals->Accelerate || _pedals->BrakeDown || _pedals->HandbrakeDown);
}

TEST_F(TouchControls, ButtonsSteerUnlessSomethingLiesOverThem) {
    Finger(1, TouchPhase::Began, {120, 80});
    Finger(2, TouchPhase::Began, {280, 80});
    EXPECT_TRUE(_buttons->LeftDown && _buttons->RightDown);
    // A cancelled touch has to release its button just as an ended one does, or the last check
    // would still see input from it.
    Finger(1, TouchPhase::Cancelled, {120, 80});
    Finger(2, TouchPhase::Ended, {280, 80});
    App::Pump();
    auto& dialog = SceneObject::Create("dialog");
    // The higher sorting order puts the dialog over the screen's canvas, so its cover lies between
    // the finger and the left button.
    dialog.AddComponent<Canvas>().SetSortingOrder(5);
    auto& cover = SceneObject::Create("cover", &dialog);
    cover.AddComponent<RectTransform>().StretchFillParent();
    cover.AddComponent<Image>();
    App::Pump();
    Finger(3, TouchPhase::Began, {120, 80});
    EXPECT_FALSE(_buttons->AnyInput());
}

TEST_F(TouchControls, TheWheelComesToTheFingerAndFollowsItUpAndDown) {
    // The right button lies at 300, close to the finger's path, so the buttons are switched off.
    _buttons->SetEnabled(false);
    DrivingControls::SliderSensitivity = 0;
    const auto place = [&] { return Vec2(_wheel->SteeringWheelArea->Owner().Position()); };
    Finger(1, TouchPhase::Began, {250, 200});
    EXPECT_NEAR(place().x, 250, 0.1f);
    EXPECT_NEAR(_wheel->Steering, 0, 0.01f);
    // The wheel came to 250, so the finger is now 40 to its right. At sensitivity 0 full steering
    // takes 80, a third of the width of 240, and 40 gives 0.5.
    Finger(1, TouchPhase::Moved, {290, 200});
    EXPECT_NEAR(_wheel->Steering, 0.5f, 0.01f);
    Finger(1, TouchPhase::Moved, {330, 400});
    EXPECT_NEAR(_wheel->Steering, 1, 0.01f) << "a third of its width";
    EXPECT_NEAR(place().y, 275, 0.1f);
    // The finger rests 80 to the right. At sensitivity 1 that is only a sixth of full steering,
    // and the new value acts without a new touch.
    DrivingControls::SliderSensitivity = 1;
    App::Pump();
    EXPECT_NEAR(_wheel->Steering, 1 / 6.0f, 0.01f);
    Finger(1, TouchPhase::Ended, {330, 400});
    App::Pump();
    EXPECT_NEAR(place().x, 200, 0.1f);
    EXPECT_EQ(_wheel->Steering, 0);
}

}  // namespace
