// What is always there while driving.
#include "driving/MinimapIconCollection.h"
#include "engine/ui/CanvasGroup.h"
#include "gamedata/tricks/TrickTypes.h"
#include "hud/GameplayHudScreen.h"
#include "hud/controls/ActiveTrickListDisplay.h"
#include "hud/controls/CarInput.h"
#include "hud/controls/NitroStateDisplay.h"
#include "hud/tests/HudFixture.h"

namespace {

// Builds the driving display for a freshly spawned car before each test. The helpers look parts up
// by name below "Safe", so renaming these objects in the prefab breaks the tests.
class DrivingDisplay : public HudFixture {
protected:
    void SetUp() override {
        HudFixture::SetUp();
        car = &SpawnCar();
        screen = &GameplayHudScreenBuilder::Create(car)
                      .WithDistrict(Get<DistrictDefinition>("brinehook"))
                      .WithContractStatusDisplay(&OwnCar().ContractsInfo())
                      .Instantiate();
        App::Pump(3);
    }
    float PadAlpha() const { return Part("Pads").GetComponent<CanvasGroup>()->Alpha(); }
    SceneObject& Part(const char* name) const { return *screen->Owner().FindChild("Safe")->FindChild(name); }
    Vec2 Accelerator() const { return MiddleOf(*Part("Pads").FindChild("Pedals")->FindChild("Accelerator")); }

    Ref<CarManager> car;
    Ref<GameplayHudScreen> screen;
};

}  // namespace

// The pads work by pressing virtual keys, here W for the accelerator. The display must therefore
// tell such a key from one on a real keyboard, or the pads would hide themselves under the
// player's finger.
TEST_F(DrivingDisplay, PadsGiveWayToKeysAndComeBackWithAFinger) {
    Devices::SetPresent(DeviceKind::Touchscreen, true);
    EXPECT_EQ(PadAlpha(), 1);
    Press(Accelerator());
    App::Pump(3);
    EXPECT_TRUE(Devices::IsPressed("<Keyboard>/w"));
    EXPECT_EQ(PadAlpha(), 1) << "what a finger presses is no key";
    Release(Accelerator());
    App::Pump(3);
    EXPECT_FALSE(Devices::IsPressed("<Keyboard>/w"));

    Key("<Keyboard>/d");
    // Right after the key the pads are partly faded, which shows that they fade and do not vanish
    // at once. After 0.3 seconds they are gone.
    EXPECT_LT(PadAlpha(), 1);
    EXPECT_GT(PadAlpha(), 0);
    Seconds(0.3f);
    EXPECT_EQ(PadAlpha(), 0);
    Press(Accelerator());
    Seconds(0.3f);
    EXPECT_EQ(PadAlpha(), 1);

    // The finger from the last Press is still down here, so it is up to the display to release W
    // when it goes.
    screen->Dispose();
    App::Pump(2);
    EXPECT_FALSE(Devices::IsPressed("<Keyboard>/w")) << "no key stays down when the display goes";
    EXPECT_TRUE(MinimapIconCollection::Instance().IconEntries().empty());
}

// The counterpart for a device without a touchscreen: once a key has hidden the pads, a mouse
// click where the pedal was neither brings them back nor presses W.
TEST_F(DrivingDisplay, WhereNobodyCanTouchAClickIsNoFinger) {
    constexpr int Mouse = -1;
    Key("<Keyboard>/d");
    Seconds(0.3f);
    Press(Accelerator(), Mouse);
    Seconds(0.3f);
    EXPECT_EQ(PadAlpha(), 0);
    EXPECT_FALSE(Devices::IsPressed("<Keyboard>/w"));
    Release(Accelerator(), Mouse);
}

// The cells take the warning colour when charge drops without nitro being lit. The steps form one
// sequence, as the gauge compares with what it saw before. From "full" to "lit" the charge falls
// from 100 to 0, but it is being burnt; from 50 to 20 with nitro off it is lost.
TEST_F(DrivingDisplay, TheGaugeTellsLostNitroFromBurntNitro) {
    auto& gauge = *Part("Pads").FindChild("Nitro")->GetComponent<NitroStateDisplay>();
    const auto* cells = gauge.Owner().FindChild("Cells")->GetComponent<Graphic>();
    const struct {
        const char* what;
        float charge, active;
        bool isOn, isLost;
    } steps[] = {{"full", 100, 0, false, false},          {"lit", 0, 80, true, false},
                 {"nearly burnt out", 0, 2, true, false}, {"over", 0, 0, false, false},
                 {"filling again", 50, 0, false, false},  {"a wall", 20, 0, false, true}};
    for (const auto& step : steps) {
        // The state is fetched, changed and set again, so everything but the nitro values stays as
        // it was.
        auto state = car->GetCarSimulatorState();
        state.Body.Dynamic.NitroChargeAmount = Percent::FromZeroToOneHundred(step.charge);
        state.Body.Dynamic.NitroActiveAmount = Percent::FromZeroToOneHundred(step.active);
        state.Body.Dynamic.Nitro = step.isOn;
        car->SetCarSimulatorState(state);
        // Called directly, with no frames in between, so the gauge sees each step once.
        gauge.Update();
        EXPECT_EQ(cells->GetColour() == Colour::FromHex(0xFF4A5E), step.isLost) << step.what;
    }
}

TEST_F(DrivingDisplay, TricksStackUpAndLeaveOnceTheyHaveEnded) {
    auto& list = *screen->Owner().FindChild("Tricks")->GetComponent<ActiveTrickListDisplay>();
    const auto& tricks = GameDatabase::First<TrickTypes>();
    const Ref<TrickDefinition> drift = tricks.Drift, donut = tricks.Donut;
    // Feeds the list one set of tricks and returns its entries in order, each as its score, with
    // "!" behind those that are no longer active. Two running tricks give "5 10 ".
    const auto scores = [&](std::vector<TrickState> states) {
        car->SetTrickStates(states);
        list.FixedUpdate();
        std::string shown;
        for (const auto* entry : list.Owner().GetAllInChildren<TrickListDisplayEntry>())
            shown += fmt::format("{}{} ", entry->GetScore(),
                                 entry->GetState() == TrickListDisplayEntry::State::Active ? "" : "!");
        return shown;
    };
    using enum TrickPhase;
    // The donut was added later and stands first.
    EXPECT_EQ(scores({{1, drift, Ongoing, 10}, {2, donut, Ongoing, 5}}), "5 10 ");
    EXPECT_EQ(scores({{1, drift, Completed, 30}}), "30! ") << "one without an end goes at once";
    // The completed entry stays for a while, and the same trick starting again gets an entry of
    // its own instead of reviving the old one.
    EXPECT_EQ(scores({{1, drift, Ongoing, 1}}), "30! 1 ");
}
