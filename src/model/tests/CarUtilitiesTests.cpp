/*
 * Drives WaitForCarsToSettle frame by frame through App::Pump, once as a plain wait under pause
 * and otherwise as a warp that speeds up time. The tests count frames or game time and check that
 * the time scale returns to 1.
 */
#include <gtest/gtest.h>

#include "engine/core/Time.h"
#include "engine/frame/App.h"
#include "foundation/TimeController.h"
#include "model/CarUtilities.h"

namespace {

class Settling : public testing::Test {
protected:
    // The app is reset before and after each test, so a pause or time scale does not carry over.
    void SetUp() override { App::Reset(); }
    void TearDown() override { App::Reset(); }
};

TEST_F(Settling, TakesHalfASecondWhateverGameTimeDoes) {
    TimeController::SetPauseState(true);
    const auto wait = CarUtilities::WaitForCarsToSettle(false, {});
    // Half a second is 30 frames at 60 a second, so 29 are too few and 31 enough.
    App::Pump(29);
    EXPECT_FALSE(wait.IsDone());
    App::Pump(2);
    EXPECT_TRUE(wait.IsDone());
    TimeController::SetPauseState(false);
}

TEST_F(Settling, WarpsRunOneAfterTheOther) {
    const auto first = CarUtilities::WaitForCarsToSettle(true, {}),
               second = CarUtilities::WaitForCarsToSettle(true, {});
    int warped = 0, frames = 0;
    // The limit of 20 ends the loop if the second wait never finishes.
    for (; !second.IsDone() && frames < 20; ++frames) {
        App::Pump();
        warped += Time::Scale() == 10;
    }
    // Four frames for each warp; had they overlapped, fewer would have been counted.
    EXPECT_EQ(warped, 8);
    EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(Settling, WarpsBringAsManyStepsOnEveryScreen) {
    for (const int rate : {60, 75, 144, 165}) {
        const double start = Time::Now();
        const auto wait = CarUtilities::WaitForCarsToSettle(true, {});
        while (!wait.IsDone()) App::Pump(1, 1.0 / rate);
        // Four frames of a sixtieth of a second at ten times the pace make 4/6 of a second. The
        // tolerance is a little more than one such frame, 10/60.
        EXPECT_NEAR(Time::Now() - start, 4 / 6.0, 0.2) << rate;
    }
}

TEST_F(Settling, ACancelledWarpRestoresThePace) {
    CancelSource cancel;
    const auto wait = CarUtilities::WaitForCarsToSettle(true, cancel.get_token());
    App::Pump(2);
    EXPECT_EQ(Time::Scale(), 10);
    cancel.request_stop();
    // The pace is back as soon as the stop is requested, before another frame runs.
    EXPECT_EQ(Time::Scale(), 1);
    App::Pump();
    EXPECT_TRUE(wait.WasCancelled());
    wait.MarkObserved();
    const auto next = CarUtilities::WaitForCarsToSettle(true, {});
    // A new warp finishes within a few frames, so the cancelled one does not hold up those behind
    // it.
    App::Pump(7);
    EXPECT_TRUE(next.IsDone());
}

}  // namespace
