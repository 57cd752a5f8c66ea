// With gamepads that SDL makes up.
#include <SDL.h>
#include <gtest/gtest.h>

#include <array>
#include <ranges>

#include "engine/frame/App.h"
#include "engine/input/Devices.h"
#include "engine/window/Window.h"

namespace {

class Gamepads : public testing::Test {
protected:
    // A virtual gamepad that is plugged in for as long as it lives. Whatever changes it ends with
    // Live, so Devices can be asked as soon as the call returns.
    struct Pad {
        explicit Pad(Gamepads& test, SDL_JoystickType type = SDL_JOYSTICK_TYPE_GAMECONTROLLER) : _test(test) {
            const int index = SDL_JoystickAttachVirtual(type, SDL_CONTROLLER_AXIS_MAX, SDL_CONTROLLER_BUTTON_MAX, 1);
            // Indices shift when others come and go, so the id is kept.
            _id = SDL_JoystickGetDeviceInstanceID(index);
            _test.Live();
            // SDL knows a joystick by its id once somebody has opened it, which happens during
            // Live if the engine accepts it. Otherwise this is null, and IsOpen says so.
            _joystick = SDL_JoystickFromInstanceID(_id);
            // A trigger at rest stands at -1, but a new axis at 0, which would be half pulled.
            Pull(0, 0);
        }
        // After an Unplug by the test no index has this id any more, so nothing is detached twice.
        ~Pad() { Unplug(); }
        void Unplug() {
            for (int i = 0; i < SDL_NumJoysticks(); ++i)
                if (SDL_JoystickGetDeviceInstanceID(i) == _id) SDL_JoystickDetachVirtual(i);
            _test.Live();
        }
        // SDL counts downwards as positive, the tests upwards.
        void Move(float x, float y) { Set(SDL_CONTROLLER_AXIS_LEFTX, x), Set(SDL_CONTROLLER_AXIS_LEFTY, -y); }
        void Pull(float left, float right) {
            // Turns 0 to 1 into the axis's -1 to 1: 0.9 becomes 0.8.
            Set(SDL_CONTROLLER_AXIS_TRIGGERLEFT, 2 * left - 1), Set(SDL_CONTROLLER_AXIS_TRIGGERRIGHT, 2 * right - 1);
        }
        void Press(int button, bool isDown) { SDL_JoystickSetVirtualButton(_joystick, button, isDown), _test.Live(); }
        bool IsOpen() const { return _joystick; }

    private:
        void Set(int axis, float value) {
            // The value must stay within -1 and 1, or it doesn't fit into 16 bits.
            SDL_JoystickSetVirtualAxis(_joystick, axis, Sint16(value * SDL_JOYSTICK_AXIS_MAX));
            _test.Live();
        }
        Gamepads& _test;
        SDL_JoystickID _id;
        SDL_Joystick* _joystick;
    };

    void SetUp() override {
        App::Reset();
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");  // nobody looks at the window
        Live();
    }
    void TearDown() override { App::Reset(); }
    // Events are taken before the frame, so that the frame already sees what they brought.
    void Live() { _window.TakeEvents(), App::Pump(); }
    static float Of(const char* control) { return Devices::Value(std::string("<Gamepad>/") + control); }
    static Vec2 Stick() { return {Of("leftStick/x"), Of("leftStick/y")}; }

private:
    Window _window{"test", {64, 48}, true};
};

TEST_F(Gamepads, AreHeardWithoutTheirWear) {
    Pad pad(*this);
    const auto at = [&](Vec2 place) { return pad.Move(place.x, place.y), Stick(); };
    // These lie 0.08, 0.113 and 0.11 from the middle and must read as exactly 0, while 0.13 is
    // felt below.
    for (const Vec2& rest : {Vec2{0.08f, 0}, {-0.08f, 0.08f}, {0, -0.11f}}) EXPECT_EQ(at(rest), Vec2{0});
    // All four have length 1, so a factor before them is the distance from the middle.
    for (const Vec2& way : {Vec2{1, 0}, {0, -1}, {0.6f, 0.8f}, {-0.8f, 0.6f}}) {
        SCOPED_TRACE(testing::Message() << way.x << " " << way.y);
        EXPECT_LT(glm::distance(at(0.9f * way), way), 0.001f) << "few sticks reach their end";
        EXPECT_LT(glm::distance(at(0.5f * way), 0.5f * way), 0.01f) << "as far in all directions";
        const float first = glm::length(at(0.13f * way)), second = glm::length(at(0.14f * way));
        EXPECT_GT(first, 0);
        EXPECT_LT(first, 0.02f) << "it begins with little";
        // Twice as much at 0.14 as at 0.13 means that the count starts from 0 near 0.12, with no
        // leap at the edge.
        EXPECT_NEAR(second, 2 * first, 0.003f);
    }
    at({-0.5f, 0.5f});
    EXPECT_EQ(Of("leftStick/left"), -Of("leftStick/x"));
    EXPECT_EQ(Of("leftStick/up"), Of("leftStick/y"));
    EXPECT_EQ(Of("leftStick/right") + Of("leftStick/down"), 0);
    pad.Pull(0.03f, 0.9f);
    // 0.03 is taken for wear, and 0.9 already for the end.
    EXPECT_EQ(Of("leftTrigger"), 0);
    EXPECT_EQ(Of("rightTrigger"), 1);
}

TEST_F(Gamepads, AreOneWhicheverIsInHand) {
    Pad worn(*this), good(*this);
    // The worn stick speaks last, but by a mere 0.01, and must not take over from the one that is
    // held to the left.
    worn.Move(0.2f, 0), good.Move(-1, 0), worn.Move(0.21f, 0);
    EXPECT_EQ(Of("leftStick/left"), 1) << "what the other one says beside its middle changes nothing";
    EXPECT_EQ(Of("leftStick/right"), 0);
    good.Press(SDL_CONTROLLER_BUTTON_X, true), worn.Press(SDL_CONTROLLER_BUTTON_X, true);
    worn.Press(SDL_CONTROLLER_BUTTON_X, false);
    // One pad let go, but the other still holds the button down.
    EXPECT_EQ(Of("buttonWest"), 1);
    good.Pull(0, 1);
    // Unplugged with stick, button and trigger still held, so no release is ever sent for them.
    good.Unplug();
    EXPECT_EQ(Of("buttonWest") + Of("rightTrigger") + Of("leftStick/left"), 0) << "who is gone holds nothing";
    EXPECT_TRUE(Devices::IsPresent(DeviceKind::Gamepad));
    worn.Unplug();
    EXPECT_FALSE(Devices::IsPresent(DeviceKind::Gamepad));
}

TEST_F(Gamepads, PlayThoughNobodyKnowsThem) {
    Pad pad(*this, SDL_JOYSTICK_TYPE_UNKNOWN);
    ASSERT_TRUE(pad.IsOpen());
    // SDL has no type for this pad, and its button number 2 has to come out as the south one.
    pad.Move(0, 1), pad.Press(2, true);
    EXPECT_EQ(Of("leftStick/up"), 1);
    EXPECT_EQ(Of("buttonSouth"), 1);
    const Pad wheel(*this, SDL_JOYSTICK_TYPE_WHEEL);
    EXPECT_FALSE(wheel.IsOpen()) << "its pedals would steer";
}

// Two of each come together.
TEST_F(Gamepads, AreToldFromWhatElseHasAxes) {
    struct Shape {
        Uint16 axes, buttons, hats;
        const char* name;
        bool plays;
    };
    // Gives each shape a product number of its own, so that SDL doesn't take it for the model
    // before.
    Uint16 kind = 0;
    // No single count decides: 7 axes and a hat play with 15 buttons but not with 48, and 3 axes
    // play in one shape and not in others.
    for (const auto& shape :
         {Shape{2, 10, 0, "pad", true}, Shape{4, 12, 1, "pad", true}, Shape{7, 15, 1, "pad", true},
          Shape{3, 12, 1, "pad", true}, Shape{3, 9, 0, "levers", false}, Shape{6, 12, 0, "Throttle", false},
          Shape{7, 48, 1, "levers", false}, Shape{3, 1, 0, "sensor of falls", false}}) {
        SCOPED_TRACE(testing::Message() << shape.axes << " axes, " << shape.buttons << " buttons, " << shape.name);
        const SDL_VirtualJoystickDesc device{.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION,
                                             .naxes = shape.axes,
                                             .nbuttons = shape.buttons,
                                             .nhats = shape.hats,
                                             .vendor_id = 1,
                                             .product_id = ++kind,
                                             .name = shape.name};
        // Both are attached before Live, so they arrive in the same batch of events.
        const std::array indices{SDL_JoystickAttachVirtualEx(&device), SDL_JoystickAttachVirtualEx(&device)};
        const std::array ids{SDL_JoystickGetDeviceInstanceID(indices[0]), SDL_JoystickGetDeviceInstanceID(indices[1])};
        Live();
        for (const auto id : ids) EXPECT_EQ(SDL_GameControllerFromInstanceID(id) != nullptr, shape.plays);
        // Backwards, as detaching the first would move the second one's index.
        for (const int index : indices | std::views::reverse) SDL_JoystickDetachVirtual(index);
        Live();
        // SDL keeps a controller until it is closed as often as it was opened, so one that was
        // opened twice would still be found.
        for (const auto id : ids) EXPECT_FALSE(SDL_GameControllerFromInstanceID(id)) << "each was opened once";
    }
}

}  // namespace
