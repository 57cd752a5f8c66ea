// Runs frames until something has come true. Work of other threads takes real time; what never comes fails the test
// instead of holding it up.
#pragma once
#include <chrono>
#include <functional>
#include <stdexcept>
#include <thread>

#include "engine/frame/App.h"

inline void PumpUntil(const std::function<bool()>& isReached, double frameSeconds = 1.0 / 60) {
    using Clock = std::chrono::steady_clock;
    for (const auto end = Clock::now() + std::chrono::minutes(2); !isReached(); std::this_thread::yield()) {
        if (Clock::now() > end) throw std::runtime_error("The test waits for what does not come");
        App::Pump(1, frameSeconds);
    }
}
