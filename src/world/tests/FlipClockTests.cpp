/*
 * Checks that a flip-clock digit swaps its faces in two steps and ignores the number 12, then that
 * a spinner turns by its rate per second. Time passes only through App::Pump, so each expectation
 * belongs to the frames pumped before it.
 */
#include <gtest/gtest.h>

#include "engine/frame/App.h"
#include "engine/render/MeshRenderer.h"
#include "world/FlipClock.h"
#include "world/Spinner.h"

namespace {

TEST(FlipClock, FlipsOnlyWhatChanges) {
    auto& object = SceneObject::Create("Digit");
    auto& digit = object.AddComponent<FlipClockNumber>();
    std::vector<Owned<Material>> faces;
    for (auto& face : digit.Numbers) face = faces.emplace_back(MakeOwned<Material>("Plain")).get();
    auto &flap = SceneObject::Create("Flap").AddComponent<MeshRenderer>(),
         &still = SceneObject::Create("Still").AddComponent<MeshRenderer>();
    flap.Materials.resize(2), still.Materials.resize(2);
    digit.Rotator = &flap, digit.Still = &still, digit.FlipAnimation = &object.AddComponent<AnimationSequence>();
    App::Pump(1);
    EXPECT_EQ(digit.NumberToDisplay(), 0);
    // Right after the call the still part keeps the old 0 while the flap already carries the 7.
    // Three frames later the still part has taken over the 7.
    digit.ShowNumber(7, false);
    EXPECT_EQ(still.Materials[0], digit.Numbers[0]);
    EXPECT_EQ(flap.Materials[1], digit.Numbers[7]);
    App::Pump(3);
    EXPECT_EQ(still.Materials[0], digit.Numbers[7]);
    digit.ShowNumber(12, false);
    EXPECT_EQ(digit.NumberToDisplay(), 7);

    auto& spinner = SceneObject::Create("Spinner").AddComponent<Spinner>();
    spinner.SpinRate = 90;
    // Sixty frames at 90 degrees a second give 90 degrees, so a pumped frame counts as 1/60 s.
    App::Pump(60);
    EXPECT_NEAR(ToEuler(spinner.Owner().LocalRotation()).y, 90, 0.1f);
    // A zero axis gives no direction to turn about, so the rotation must stay where it was.
    spinner.SpinAxis = Vec3{0};
    App::Pump(10);
    EXPECT_NEAR(ToEuler(spinner.Owner().LocalRotation()).y, 90, 0.1f);
    App::Reset();
}

}  // namespace
