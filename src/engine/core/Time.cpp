/*
 * Advances the game's clocks once a frame and answers reads of them from one shared state.
 * BeginFrame comes first, then BeginFixedStep is called until it returns false, then
 * EndFixedSteps. Until that last call, Now and the deltas keep answering for the step instead of
 * the frame.
 */
#include "engine/core/Time.h"

#include <algorithm>
#include <chrono>

namespace {
struct State {
    double now = 0, unscaled = 0;
    double fixedNow = 0;
    float delta = 0, unscaledDelta = 0, smooth = 0;
    float scale = 1;
    std::int64_t frame = 0;
    bool inFixedStep = false;
};
State state;
}  // namespace

double Time::Now() { return state.inFixedStep ? state.fixedNow : state.now; }
float Time::DeltaTime() { return state.inFixedStep ? float(FixedStep) : state.delta; }
double Time::UnscaledNow() { return state.unscaled; }
float Time::UnscaledDeltaTime() { return state.inFixedStep ? float(FixedStep) : state.unscaledDelta; }
float Time::SmoothDeltaTime() { return state.smooth; }
std::int64_t Time::FrameCount() { return state.frame; }
// With now at 0.040 and fixedNow at 0.0333 this gives 0.4. The clamp catches fixedNow lying a hair
// past now, which the tolerance in BeginFixedStep permits.
float Time::StepShare() { return std::clamp(float((state.now - state.fixedNow) / FixedStep), 0.0f, 1.0f); }
float Time::Scale() { return state.scale; }
// A negative scale becomes 0, so game time cannot run backwards. The new scale counts from the
// next BeginFrame on; the current delta stays.
void Time::SetScale(float scale) { state.scale = std::max(scale, 0.0f); }

double Time::RealNow() {
    using namespace std::chrono;
    static const auto start = steady_clock::now();
    return duration<double>(steady_clock::now() - start).count();
}

double Time::Of(Clock clock) {
    switch (clock) {
        case Clock::Scaled:
            return Now();
        case Clock::Unscaled:
            return UnscaledNow();
        case Clock::Real:
            return RealNow();
    }
    return 0;
}

void Time::BeginFrame(double seconds) {
    // A stall of 3 seconds counts as 0.1, which at scale 1 means about six fixed steps to catch up
    // instead of 180.
    const double counted = std::clamp(seconds, 0.0, LongestFrame);
    ++state.frame;
    state.unscaledDelta = float(counted);
    state.unscaled += counted;
    state.delta = float(counted * state.scale);
    state.now += counted * state.scale;
    // Each frame moves a fifth of the way to the new delta: from 0.016 towards 0.026 gives 0.018.
    // The first frame has nothing to blend with and takes its delta whole.
    state.smooth = state.frame == 1 ? state.delta : state.smooth + (state.delta - state.smooth) * 0.2f;
}

bool Time::BeginFixedStep() {
    // A hair of tolerance: frames of exactly one step run exactly one step each.
    if (state.fixedNow + FixedStep > state.now + 1e-6) return false;
    state.fixedNow += FixedStep;
    state.inFixedStep = true;
    return true;
}

void Time::EndFixedSteps() { state.inFixedStep = false; }
void Time::Reset() { state = {}; }
