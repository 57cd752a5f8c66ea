/*
 * Waits until placed cars have come to rest, either for a fixed unscaled delay or by running time
 * faster, with one shared flag that keeps warps apart.
 */
#include "model/CarSettling.h"
#include "engine/core/Time.h"
#include "engine/core/Waits.h"
#include "foundation/TimeController.h"

static Task<> Warp(bool& isWarping, CancelToken ct) {
    // Clears the flag on cancellation too, or later callers would wait for it forever. Declared
    // before the warp scope, it runs after that scope has ended.
    const DisposeCallback ended([&] { isWarping = false; });
    isWarping = true;
    constexpr int frames = 4, pace = 10;
    const auto warp = TimeController::WarpScope(pace);
    // 4 * 10 - 0.5 gives 39.5 fixed steps; the missing half keeps rounding from costing another
    // frame.
    const double settled = Time::Now() + (frames * pace - 0.5) * Time::FixedStep;
    co_await DelayFrames(frames, ct);
    while (Time::Now() < settled) co_await NextFrame(ct);  // on fast screens
}

Task<> CarSettling::WaitForCarsToSettle(bool allowTimeWarp, CancelToken ct) {
    if (!allowTimeWarp) {
        co_await Delay(0.5, Clock::Unscaled, ct);
        co_return;
    }
    co_await WaitWhile([] { return *_timeWarping; }, ct);
    const auto warp = Warp(*_timeWarping, ct);
    co_await warp.Ended();
    co_await NextFrame();
    co_await warp;
}
