#include <gtest/gtest.h>

#include "engine/frame/App.h"
#include "engine/input/Devices.h"
#include "engine/input/InputAction.h"

namespace {

class InputActions : public testing::Test {
protected:
    void SetUp() override { App::Reset(); }
    void TearDown() override { App::Reset(); }
    static void Press(std::string_view path, float value = 1) { Devices::Write(path, value), App::Pump(); }
};

TEST_F(InputActions, TakeTheStrongestBindingAndKnowPressAndRelease) {
    InputActionMap map("Test");
    auto& nitro = map.Add("nitro").AddBinding("<Keyboard>/leftShift").AddBinding("<Gamepad>/buttonSouth");
    Press("<Keyboard>/leftShift");
    EXPECT_EQ(nitro.Value(), 0) << "off";
    map.Enable();
    EXPECT_TRUE(nitro.IsPressed());
    EXPECT_FALSE(nitro.WasPressed()) << "it was held before";
    Press("<Gamepad>/buttonSouth", 0.7f);
    Press("<Keyboard>/leftShift", 0);
    EXPECT_FALSE(nitro.WasReleased()) << "the other button is still down";
    EXPECT_EQ(nitro.Value(), 0.7f);
    Press("<Gamepad>/buttonSouth", 0);
    EXPECT_TRUE(nitro.WasReleased());
    App::Pump();
    EXPECT_FALSE(nitro.WasReleased());
    Press("<Keyboard>/leftShift");
    EXPECT_TRUE(nitro.WasPressed());
    map.Disable();
    EXPECT_FALSE(nitro.WasReleased());
}

// On a slow machine many events fall into one frame.
TEST_F(InputActions, ShortTapsAndChordsAreSeenWhole) {
    const auto seen = [](std::initializer_list<std::pair<const char*, float>> events) {
        for (const auto& [key, value] : events) Devices::Write(std::string("<Keyboard>/") + key, value);
        std::string frames;
        for (int frame = 0; frame < 5; ++frame) {
            App::Pump();
            if (Devices::WasPressed("<Keyboard>/v")) frames += Devices::IsPressed("<Keyboard>/ctrl") ? "paste " : "v ";
        }
        return frames;
    };
    EXPECT_EQ(seen({{"ctrl", 1}, {"v", 1}, {"v", 0}, {"ctrl", 0}}), "paste ");
    EXPECT_EQ(seen({{"v", 1}, {"v", 0}, {"ctrl", 1}, {"v", 1}, {"ctrl", 0}, {"v", 0}}), "v paste ");
    EXPECT_EQ(seen({{"ctrl", 1}}), "");
    EXPECT_EQ(seen({{"v", 1}, {"ctrl", 0}, {"v", 0}}), "paste ") << "it was held already";
    for (int i = 0; i <= 40; ++i) Devices::Write("<Gamepad>/leftStick/x", float(i) / 40);
    App::Pump();
    EXPECT_EQ(Devices::Value("<Gamepad>/leftStick/x"), 1) << "a stick is where it is, not where it was";
}

TEST_F(InputActions, AnAxisGoesWhereItWasPressedLast) {
    InputActionMap map("Test");
    auto& steer = map.Add("steer");
    steer.AddComposite("1DAxis")
        .With("Positive", "<Keyboard>/d")
        .With("Positive", "<Gamepad>/leftStick/right")
        .With("Negative", "<Keyboard>/a");
    map.Enable();
    Press("<Gamepad>/leftStick/right", 0.25f);
    EXPECT_EQ(steer.Value(), 0.25f);
    Press("<Keyboard>/d");
    EXPECT_EQ(steer.Value(), 1);
    Press("<Keyboard>/a");
    EXPECT_EQ(steer.Value(), -1);
    Press("<Keyboard>/a", 0);
    EXPECT_EQ(steer.Value(), 1);
}

TEST_F(InputActions, CompositesAndProcessorsComeAndGoAtRunTime) {
    struct Tilt final : InputComposite {
        float ReadValue(const InputParts& parts) override { return parts.Vector("gravity").x; }
    };
    struct Half final : InputProcessor {
        float Process(float value) override { return value / 2; }
    };
    InputActionMap::RegisterComposite("Tilt", [] { return std::make_unique<Tilt>(); });
    InputActionMap::RegisterProcessor("Half", [] { return std::make_unique<Half>(); });
    InputActionMap map("Test");
    auto& steer = map.Add("steer").AddProcessor("Half");
    map.Enable();
    steer.AddComposite("Tilt").With("gravity", "<GravitySensor>/gravity");
    Press("<GravitySensor>/gravity/x", 0.8f);
    EXPECT_EQ(steer.Value(), 0.4f);
    EXPECT_TRUE(steer.EraseComposite("Tilt"));
    EXPECT_FALSE(steer.EraseComposite("Tilt"));
    App::Pump();
    EXPECT_EQ(steer.Value(), 0);
    EXPECT_THROW(steer.AddComposite("Unheard"), std::logic_error);
}

}  // namespace
