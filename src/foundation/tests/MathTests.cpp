/*
 * Pins down the numbers that the maths helpers give, above all at their edges: empty ranges,
 * inputs outside a range, silence, NaN and coarse time steps. Exact comparisons stand where a
 * result has to be hit precisely, tolerances where many steps or curves add small errors.
 */
#include <gtest/gtest.h>

#include <numbers>

#include "engine/assets/Content.h"
#include "foundation/ColorUtility.h"
#include "foundation/ComparisonUtility.h"
#include "foundation/Easer.h"
#include "foundation/QuaternionUtility.h"
#include "foundation/RangeCurve.h"
#include "foundation/RectUtility.h"
#include "foundation/SpringUtility.h"
#include "foundation/VectorUtility.h"

namespace {

TEST(Maths, ApproachesArriveAndLookAlikeAtEveryFrameRate) {
    // Even a rate of 0 moves by 0.0001, so an approach arrives at last. A target nearer than that
    // is hit exactly, not overshot.
    EXPECT_EQ(MathUtility::LerpOverTime(0, 1, 0, 0.016f), 0.0001f);
    EXPECT_EQ(MathUtility::LerpOverTime(0, 0.00005f, 10, 0.016f), 0.00005f);
    float slow = 0, fast = 0;
    // Both loops cover one second at rate 2, in 30 steps and in 120, and have to end at the same
    // place.
    for (int i = 0; i < 30; ++i) slow = MathUtility::LerpOverTime(slow, 1, 2, 1.0f / 30);
    for (int i = 0; i < 120; ++i) fast = MathUtility::LerpOverTime(fast, 1, 2, 1.0f / 120);
    EXPECT_NEAR(slow, fast, 1e-5f);
}

TEST(Maths, RangesMapOntoEachOther) {
    // A range without length gives 0 instead of a division by zero.
    EXPECT_EQ(MathUtility::InverseLerpUnclamped(2, 2, 5), 0);
    EXPECT_EQ(MathUtility::InverseLerpUnclamped(0, 10, 15), 1.5f);
    EXPECT_EQ(MathUtility::Remap(0.5f, 0, 1, 10, 20), 15);
    // Remap holds its result inside the target range: 2 lies beyond 1 and gives 20. The input
    // range may also run downwards, as in the next line.
    EXPECT_EQ(MathUtility::Remap(2, 0, 1, 10, 20), 20);
    EXPECT_EQ(MathUtility::Remap(-0.5f, 0, -1, 0, 1), 0.5f);
    EXPECT_EQ(MathUtility::ClampSoft(7, 0, 7, 2), 7);
    // However far the input goes, the excess stays finite: with a softness of 2 it ends at pi,
    // which is 2 times pi/2.
    EXPECT_NEAR(MathUtility::ClampSoft(1e9f, 0, 7, 2), 7 + std::numbers::pi_v<float>, 1e-5f);
    // Silence has no finite level in decibels, so -80 takes its place. Going back, -20 dB is 10 to
    // the power of -1.
    EXPECT_EQ(MathUtility::VolumeToDb(0), -80);
    EXPECT_FLOAT_EQ(MathUtility::DbToVolume(-20), 0.1f);
}

TEST(Maths, NumbersBecomeNice) {
    // How coarse the rounding is depends on the number: 7.5 becomes a whole 8, 987 goes up to
    // 1000, while 2345678 stays as it is.
    const std::pair<float, int> cases[] = {{7.5f, 8},    {12.5f, 10}, {123, 120},        {987, 1000},
                                           {7500, 7500}, {-3.5f, -4}, {2345678, 2345678}};
    for (const auto& [number, nice] : cases) EXPECT_EQ(MathUtility::RoundToNice(number), nice);
}

TEST(Maths, SameMeansWithinOneTolerance) {
    EXPECT_TRUE(ComparisonUtility::IsApproxSame(1.0f, 1.000009f));
    // One component that is off by 0.0001 is enough to differ. The colours in the next line differ
    // only in alpha, which the comparison leaves out.
    EXPECT_FALSE(ComparisonUtility::IsApproxSame(Vec3(1, 2, 3), Vec3(1, 2, 3.0001f)));
    EXPECT_TRUE(ComparisonUtility::IsApproxSameRgb(Colour{1, 0, 0, 1}, Colour{1, 0, 0, 0}));
}

TEST(Vectors, TellWhoCrossedAGate) {
    const struct {
        Vec3 start, end;
        CrossOverType wanted;
    } cases[] = {
        {{0, 0, -1}, {0, 0, 1}, CrossOverType::Forward}, {{0, 0, 1}, {0, 0, -1}, CrossOverType::Backward},
        {{0, 0, 1}, {0, 0, 2}, CrossOverType::None},     {{0, 0, -1}, {5, 0, 1}, CrossOverType::None},
        {{0, 0, -1}, {0, 8, 1}, CrossOverType::None},    {{9, 0, -1}, {0, 7, 1}, CrossOverType::Forward},
    };
    // The tangent's height and length must not matter. With a width of 10 the end at (5, 0, 1) is
    // about 5.1 away and too far, and a height of exactly 8 is already out. The start may lie 9 to
    // the side, as only the end is measured.
    for (const auto& [start, end, wanted] : cases)
        EXPECT_EQ(VectorUtility::DetectCrossOver(start, end, Vec3{0}, {0, 3, 2}, 10), wanted);
}

TEST(Springs, SettleWithoutBursting) {
    Vec3 value{0}, velocity{0};
    // Steps of 0.1 s are coarse, yet the value has to settle on its target within 10 s instead of
    // swinging ever wider.
    for (int i = 0; i < 100; ++i) SpringUtility::Spring(value, velocity, Vec3(1, 2, 3), 0.5f, 20, 0.1f);
    EXPECT_NEAR(glm::distance(value, Vec3(1, 2, 3)), 0, 1e-4f);
    float place = 0, speed = 0;
    for (int i = 0; i < 120; ++i) {
        place = SpringUtility::SmoothDamp(place, 1, speed, 0.2f, INFINITY, 1.0f / 60);
        // Checked in each frame, since an overshoot on the way would no longer show at the end.
        EXPECT_LE(place, 1);
    }
    EXPECT_NEAR(place, 1, 1e-4f);
}

TEST(Easing, StartsAtNothingAndEndsAtAll) {
    // Relies on InOutBounce being the last function and on the values running from 0 without gaps.
    // The tolerance leaves room for formulas that only come close to their ends.
    for (int i = 0; i <= int(EasingFunction::InOutBounce); ++i) {
        const auto function = EasingFunction(i);
        EXPECT_NEAR(EasingFunctions::Ease(function, 0), 0, 0.002f) << i;
        EXPECT_NEAR(EasingFunctions::Ease(function, 1), 1, 0.002f) << i;
    }
    EXPECT_EQ(EasingFunctions::InOutQuad(0.75f), 0.875f);
    // Below zero, as this curve first draws back: 2.70158 * 0.125 - 1.70158 * 0.25.
    EXPECT_FLOAT_EQ(EasingFunctions::InBack(0.5f), -0.0876975f);
    EXPECT_FLOAT_EQ(EasingFunctions::OutBounce(1 / 2.75f), 1);
    EXPECT_EQ(EasingFunctions::Ease(EasingFunction(31), 0.3f), 0.3f);
}

struct Handling {
    RangeCurve Grip;
    std::unique_ptr<Easer> Fade;
    FIELDS(Handling, Grip, Fade)
};

TEST(RangeCurves, ReadTheirTableInUnitsOfTheInput) {
    Handling handling;
    ContentInput().Read(handling, ParseJson(R"({
        "Grip": [[10, 0], [20, 255]], "Fade": {"type": "EasingFunctionEaser", "EaseFunction": "InQuad"}})"));
    // Outside the table its end values hold, and NaN reads as the lower end. The middle between 0
    // and 255 comes out as 128.
    const std::pair<float, float> cases[] = {{-3, 0}, {10, 0}, {15, 128}, {20, 255}, {99, 255}, {NAN, 0}};
    for (const auto& [input, wanted] : cases) EXPECT_NEAR(handling.Grip.Evaluate(input), wanted, 1e-3f) << input;
    const RangeCurve other(Curve::Line({0, 1}, {1, 2}));
    // At 5 the other curve gives 1 and Grip, whose table starts at 10, gives 0; half of each makes
    // 0.5.
    EXPECT_NEAR(RangeCurve::LerpedEvaluate(5, other, handling.Grip, 0.5f), 0.5f * 1, 1e-3f);
    EXPECT_EQ(handling.Fade->Ease(0.5f), 0.25f);
}

}  // namespace
