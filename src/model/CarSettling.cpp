#include "model/CarSettling.h"
#include "engine/core/Waits.h"
#include "foundation/TimeController.h"

static Task<> Warp(bool& isWarping, CancelToken ct) {
    const DisposeCallback ended([&] { isWarping = false; });
    isWarping = true;
    const auto warp = TimeController::WarpScope(10);
    co_await DelayFrames(4, std::move(ct));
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
