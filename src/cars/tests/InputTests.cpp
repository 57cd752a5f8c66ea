// From the player's keys to the input of a physics step.
#include <gtest/gtest.h>

#include "cars/input/GlobalInputSystemInputSource.h"
#include "cars/input/GravityToRoll.h"
#include "cars/input/InputGenerators.h"
#include "cars/replay/CarReplay.h"
#include "cars/tests/TestDrive.h"
#include "engine/frame/App.h"
#include "engine/input/Devices.h"

namespace {

// Follows the player's input from the devices to the steps that use it. The first tests check how
// a CarInput is packed and merged; the next ones run generators through the car's manager and read
// a recording to see what reached the steps. The PlayersControls tests write device values, pump
// frames and read the accumulated input or the car's motion. Values written to a device hold until
// they are written again, so a key must be let go explicitly.
TEST(CarInputs, TravelInThreeBytes) {
    CarInput input;
    EXPECT_EQ(CarInputPacker::Pack(input), 0);
    input.Acceleration = SmoothInput::FromBool(true);
    input.Right = SmoothInput::FromNybble(7);
    input.Handbrake = true;
    // The lowest four bits hold the acceleration, 15 or F. Right's 7 sits in bits 12 to 15 and the
    // handbrake is bit 16.
    EXPECT_EQ(CarInputPacker::Pack(input), 0x01700F);
    input.Reverse = SmoothInput::FromNybble(9);
    input.TriggerNitro = true;
    // Reverse fills the top four bits with 9. Nitro is bit 17, which together with the handbrake
    // makes the 3.
    EXPECT_EQ(CarInputPacker::Pack(input), 0x93700F);
    EXPECT_EQ(CarInputPacker::Unpack(0x93700F), input);
    // With all bits set, only 18 and 19 get lost on the way through Unpack and Pack, which turns
    // the second digit from F into 3.
    EXPECT_EQ(CarInputPacker::Pack(CarInputPacker::Unpack(-1)), 0xF3FFFF) << "bits without meaning are dropped";
}

TEST(CarInputs, MergeTakesTheStrongerAndRoundsAsRecordingsDo) {
    for (int level = 0; level <= 15; ++level) {
        CarInput input;
        input.Left = SmoothInput::FromNybble(level);
        // Merging a level with itself ought to change nothing, but 13 comes back as 12. That loss
        // is kept on purpose by this check, so a cleaner rounding would fail here.
        EXPECT_EQ(int(CarInput::Merge(input, input).Left.Value()), level == 13 ? 12 : level);
    }
    // Half of 15 is 7.5, and it is rounded down.
    EXPECT_EQ(int(SmoothInput::FromPercent(Percent::FromZeroToOneHundred(50)).Value()), 7);
}

// Adds its name to the list whenever it runs.
class Link final : public ICarInputGenerator {
public:
    Link(int priority, std::string& order) : _priority(priority), _order(order) {}
    int Priority() const override { return _priority; }
    void OnDetach() override { _order += "detached "; }
    // The input is passed on untouched, so a link shows the order without changing how the car
    // drives.
    CarInput GenerateFrameInput(const CarSimulator&, const CarInput& input) override {
        _order += std::to_string(_priority) + " ";
        return input;
    }

private:
    int _priority;
    std::string& _order;
};

TEST(CarInputs, GeneratorsRunInOrderAndNitroReachesOneStep) {
    TestDrive drive;
    drive.Spawn("nibbet", 150);
    std::string order;
    auto& manager = drive.Car->InputGeneratorManager();
    const auto middle = std::make_shared<Link>(10, order);
    manager.AddInputGenerator(middle);
    // Added twice, yet the expected order below has 10 only once.
    manager.AddInputGenerator(middle);
    {
        // The late one is added before the early one, so only the priorities can bring about the
        // expected order. Both scopes end with the block, which detaches their links.
        const auto late = manager.AddInputGeneratorScope(std::make_shared<Link>(100, order));
        const auto early = manager.AddInputGeneratorScope(std::make_shared<Link>(-5, order));
        App::Pump();
        // The exchange also empties the list, so the next check sees only what was added since.
        EXPECT_EQ(std::exchange(order, {}), "-5 10 100 ");
    }
    EXPECT_EQ(std::exchange(order, {}), "detached detached ");
    // The link writes to order, which is destroyed before drive. It must not stay with the car
    // until then.
    manager.RemoveInputGenerator(middle);

    const auto recorder = std::make_shared<CarReplayGenerator>();
    drive.Car->StartRecorder(recorder);
    drive.Held->Nitro = true;
    drive.Held->Throttle = 1;
    App::Pump(1, 0.2 / 60);  // frames without a step keep what was pressed
    drive.Held->Throttle = 0;
    App::Pump(2, 0.2 / 60);
    // The frames before lasted 0.6 of a step together. This one adds three steps, so at least
    // three inputs are recorded. They must still show the throttle that was let go earlier, but
    // the nitro only once.
    App::Pump(1, 3.0 / 60);
    const auto& inputs = recorder->GetGeneratedReplay()->FrameInputs;
    ASSERT_GE(inputs.size(), 3u);
    int triggers = 0, throttles = 0;
    for (const auto& input : inputs) triggers += input.TriggerNitro, throttles += input.IsAccelerating();
    EXPECT_EQ(triggers, 1);
    EXPECT_GE(throttles, 2) << "all steps of one frame share its input";
}

class PlayersControls : public testing::Test {
protected:
    PlayersControls() {
        _drive.Spawn("nibbet", 300);
        _source = std::make_shared<GlobalInputSystemInputSource>();
        _drive.Car->InputGeneratorManager().AddInputGenerator(_source);
        TestDrive::Drive(0.5f);
    }
    // The control type is static, and the tilt test changes it for whatever runs next.
    ~PlayersControls() override { DrivingControls::SetMobileControlType(DrivingControls::MobileControlTypes::Buttons); }
    static void Hold(const char* key, float value = 1) { Devices::Write(key, value); }
    const CarInput& Input() const { return _drive.Car->InputGeneratorManager().GetAccumulatedInput(); }

    TestDrive _drive;
    std::shared_ptr<GlobalInputSystemInputSource> _source;
};

TEST_F(PlayersControls, HoldingTheBrakeAtAStandstillDrivesBackwards) {
    Hold("<Keyboard>/s");
    // The brake must not turn into reverse at once: after a quarter of a second at a standstill it
    // still brakes, a second later it reverses.
    TestDrive::Drive(0.25f);
    EXPECT_TRUE(Input().IsBraking());
    TestDrive::Drive(1);
    EXPECT_TRUE(Input().IsReversing());
    EXPECT_LT(_drive.Speed(), -5);
    // The pedals are swapped: forwards brakes first, then drives.
    Hold("<Keyboard>/s", 0);
    Hold("<Keyboard>/w");
    App::Pump(2);
    EXPECT_TRUE(Input().IsBraking());
    TestDrive::Drive(2);
    EXPECT_TRUE(Input().IsAccelerating());
    EXPECT_GT(_drive.Speed(), 20);
    // Never at speed.
    Hold("<Keyboard>/w", 0);
    // A trigger pulled halfway gives 7 of 15. Held for 0.4 s at more than 20 km/h, it goes on
    // braking.
    Hold("<Gamepad>/leftTrigger", 0.5f);
    TestDrive::Drive(0.4f);
    EXPECT_TRUE(Input().IsBraking());
    EXPECT_EQ(int(Input().Brake.Value()), 7);
}

TEST_F(PlayersControls, AKeyActsWithinAFrameAndNitroFiresWhenItsKeyIsLetGo) {
    Hold("<Keyboard>/d");
    Hold("<Keyboard>/leftShift");
    App::Pump();
    EXPECT_EQ(Input().Steering(), 1);
    EXPECT_FALSE(Input().TriggerNitro);
    Hold("<Keyboard>/leftShift", 0);
    App::Pump();
    EXPECT_TRUE(Input().TriggerNitro);
    App::Pump();
    EXPECT_FALSE(Input().TriggerNitro);
    EXPECT_EQ(_drive.Car->GetCarSimulatorState().Body.Dynamic.Steering, 1);
}

TEST_F(PlayersControls, TheDeviceSteersByItsTilt) {
    using enum DrivingControls::MobileControlTypes;
    DrivingControls::SetMobileControlType(Gyro);
    // Choosing the type that is already chosen must leave the tilt working.
    DrivingControls::SetMobileControlType(Gyro);
    // Held upright, gravity points along -y. A tilt of 15 degrees gives x 0.259 and y -0.966.
    const auto tilt = [&](float degrees) {
        Hold("<GravitySensor>/gravity/x", std::sin(glm::radians(degrees)));
        Hold("<GravitySensor>/gravity/y", -std::cos(glm::radians(degrees)));
        App::Pump();
        return GravityToRoll::CurrentRoll;
    };
    App::Pump();
    EXPECT_EQ(Input().Steering(), 0) << "nothing felt yet";
    EXPECT_EQ(tilt(0.4f), 0) << "the dead zone";
    // The value fits a roll that grows from half a degree to 30 degrees: 14.5 / 29.5 is 0.492.
    EXPECT_NEAR(tilt(15), 0.492f, 0.01f);
    EXPECT_EQ(tilt(31), 1);
    EXPECT_EQ(Input().Steering(), 1);
    EXPECT_EQ(tilt(-60), -1);
    // The sensor still reads -60 degrees, but it must no longer steer.
    DrivingControls::SetMobileControlType(Wheel);
    App::Pump();
    EXPECT_EQ(Input().Steering(), 0);
}

TEST_F(PlayersControls, FlowsCanHoldTheCar) {
    Hold("<Keyboard>/w");
    Hold("<Keyboard>/d");
    {
        // The scope needs its name: the generator is detached as soon as the scope is destroyed.
        const auto brake =
            _drive.Car->InputGeneratorManager().AddInputGeneratorScope(std::make_shared<ForceBrakeInputGenerator>());
        TestDrive::Drive(1);
        EXPECT_NEAR(_drive.Speed(), 0, 0.1f);
        EXPECT_EQ(Input().Steering(), 1) << "steering stays with the player";
    }
    const auto there = std::make_shared<DriveForwardToTargetInputGenerator>();
    there->DesiredSpeed = 30;
    // The target hangs 5 m above the road, where the car cannot come, and still has to count as
    // reached.
    there->TargetPosition = _drive.Car->Rigidbody().Position() + Vec3{0, 5, 40};
    const auto driver = _drive.Car->InputGeneratorManager().AddInputGeneratorScope(there);
    for (int i = 0; i < 600 && !there->IsAtDestination(); ++i) App::Pump();
    EXPECT_TRUE(there->IsAtDestination());
    // The player's throttle key is still down. The car stands only because the generator, whose
    // scope is still alive, keeps hold of it after arriving.
    TestDrive::Drive(2);
    EXPECT_NEAR(_drive.Speed(), 0, 0.1f);
    EXPECT_NEAR(_drive.Car->Rigidbody().Position().z, 42, 3);
}

}  // namespace
