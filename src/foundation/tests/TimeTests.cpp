/*
 * Checks what spreads over frames: the budget for heavy work, cancelled waits, the fading time
 * scale and the application's return. The tests move frames on with App::Pump and the work clock
 * by adding to now, so the speed of the machine does not matter. Only the server time is measured
 * against the device's real clock, with ten seconds of tolerance.
 */
#include <gtest/gtest.h>

#include "engine/frame/App.h"
#include "foundation/AsyncTaskUtilities.h"
#include "foundation/ExpensiveWork.h"
#include "foundation/QvrTime.h"
#include "foundation/TimeController.h"

namespace {

using namespace std::chrono_literals;
std::chrono::steady_clock::time_point now;

class FrameTimes : public testing::Test {
protected:
    void SetUp() override {
        App::Reset();
        // The clock is replaced before Reset, so that the budget starts from the test's own time.
        ExpensiveWorkCoordinator::Clock = [] { return now; };
        ExpensiveWorkCoordinator::Reset();
    }
    void TearDown() override {
        ExpensiveWorkCoordinator::Clock = &std::chrono::steady_clock::now;
        App::Reset();
    }
};

TEST_F(FrameTimes, HeavyWorkGoesOnInTheNextFrame) {
    int steps = 0;
    // The counter is a parameter and not a capture, because the closure is gone after this
    // statement while the coroutine lives on.
    const auto flow = [](int& steps) -> Task<> {
        const auto work = ExpensiveWorkCoordinator::StartWork();
        for (; steps < 7; ++steps) {
            now += 1ms;
            co_await work.YieldIfNecessary();
        }
    }(steps);
    EXPECT_EQ(steps, 2);  // the third millisecond is more than two
    App::Pump();
    // The resumed loop counts the third step, fits two more into a new budget and stops again at 3
    // ms: 2 + 3 = 5.
    EXPECT_EQ(steps, 5);
    App::Pump();
    EXPECT_TRUE(flow.IsDone());
    EXPECT_FALSE(ExpensiveWorkCoordinator::IsWorkTimeExceeded());
}

TEST_F(FrameTimes, ManyShortBlocksUseUpTheBudget) {
    for (int i = 0; i < 8; ++i) {
        const auto work = ExpensiveWorkCoordinator::StartWork();
        const auto overlapping = ExpensiveWorkCoordinator::StartWork();  // counts once
        EXPECT_FALSE(work.IsWorkTimeExceeded()) << i;
        now += 400us;
    }
    // Each new handle started out within its time, but the blocks add up: 8 × 0.4 ms = 3.2 ms,
    // more than 2 ms.
    EXPECT_TRUE(ExpensiveWorkCoordinator::IsWorkTimeExceeded());
    auto dealer = ExpensiveWorkCoordinator::MultiplierScope(500);
    EXPECT_FALSE(ExpensiveWorkCoordinator::IsWorkTimeExceeded());
    const auto less = ExpensiveWorkCoordinator::MultiplierScope(0.5f);
    // Scopes may end in another order than they began. Only the factor 0.5 is left now.
    dealer.Dispose();
    EXPECT_TRUE(ExpensiveWorkCoordinator::IsWorkTimeExceeded());
}

TEST_F(FrameTimes, ACancelledYieldLeavesTheHandleWorking) {
    auto cancel = CancelSource();
    const auto work = ExpensiveWorkCoordinator::StartWork();
    const auto wait = work.Yield(cancel.get_token());
    EXPECT_FALSE(work.Working());
    // Cancelling sets the handle working again at once, with no frame pumped.
    cancel.request_stop();
    EXPECT_TRUE(work.Working() && wait.WasCancelled());
    wait.MarkObserved();
}

TEST_F(FrameTimes, PausesMoveTheTimeScaleAndWarpsKeepTheirs) {
    // A sixty-fourth is exact in binary. The pause of 0.25 s takes 16 frames, so 8 are half of it,
    // and the return of 1 s is half done after 32.
    const double frame = 1.0 / 64;
    auto pause = TimeController::PauseScope(0.25f, 1);
    App::Pump(8, frame);
    EXPECT_NEAR(Time::Scale(), 0.5f, 0.1f);
    App::Pump(10, frame);
    EXPECT_EQ(Time::Scale(), 0);
    pause.Dispose();
    App::Pump(32, frame);
    EXPECT_NEAR(Time::Scale(), 0.5f, 0.1f);

    TimeController::SetPauseState(false);
    {
        const auto warp = TimeController::WarpScope(10);
        App::Pump(4, frame);
        EXPECT_EQ(Time::Scale(), 10);
    }
    EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(FrameTimes, FlowsHearOfEachReturnOfTheApplication) {
    int returns = 0;
    CancelSource cancel;
    const auto flow = [](int& returns, CancelToken ct) -> Task<> {
        const auto resumes = AsyncTaskUtilities::EveryApplicationResume();
        for (;; ++returns) co_await resumes.Next(ct);
    }(returns, cancel.get_token());
    for (int i = 0; i < 2; ++i) App::SetPaused(true), App::SetPaused(false);
    EXPECT_EQ(returns, 2);
    cancel.request_stop();
    flow.MarkObserved();

    const auto slow = [](int frames) -> Task<int> {
        co_await DelayFrames(frames);
        co_return frames;
    };
    const auto first = AsyncTaskUtilities::FirstResult(slow(5), slow(2));
    App::Pump(3);
    EXPECT_EQ(first.Result(), 2);
}

TEST(QvrTime, FollowsTheServer) {
    // Zero comes last, so the process is left with no offset.
    for (const auto offset : {90s, -3600s, 0s}) {
        QvrTime::SyncUtcNowWithTimeServer(DeviceUtcNow() + offset);
        EXPECT_NEAR(TotalSeconds(QvrTime::UtcNow() - DeviceUtcNow()), double(offset.count()), 10);
    }
}

}  // namespace
