/*
 * Stops the clock by which loading and heavy work measure their time, so that none of it seems to
 * pass, and lets each frame wait for running errands before it is pumped.
 */
#include "foundation/CountedFrames.h"

#include <thread>

#include "engine/assets/BackgroundLoading.h"
#include "engine/core/Errand.h"
#include "engine/frame/App.h"
#include "foundation/ExpensiveWork.h"

void CountedFrames::Begin() {
    BackgroundLoading::Clock = ExpensiveWorkCoordinator::Clock = [] { return std::chrono::steady_clock::time_point(); };
}

void CountedFrames::AwaitOthers() {
    using namespace std::chrono;
    for (const auto end = steady_clock::now() + 5s; Errand::UnderWay() > 0 && steady_clock::now() < end;)
        std::this_thread::sleep_for(50us);
}

void CountedFrames::Pump(int frames) {
    for (int i = 0; i < frames; ++i) AwaitOthers(), App::Pump();
}
