/*
 * Moves the engine's time scale towards 0 or 1, once when a state is set and then at each
 * UpdateTime. Open warps are counted, and while there are any, UpdateTime leaves the scale alone.
 */
#include "foundation/TimeController.h"

#include "engine/core/Time.h"
#include "foundation/MathUtility.h"

PerRun<TimeController::Pace> TimeController::_pace;

void TimeController::TransitionToPauseState(bool pauseState, float transitionTime) {
    _pace->isPaused = pauseState;
    _pace->transitionTime = transitionTime;
    UpdateTime();
}

Scope TimeController::PauseScope(float enterTransitionTime, float exitTransitionTime) {
    TransitionToPauseState(true, enterTransitionTime);
    return Scope([exitTransitionTime] { TransitionToPauseState(false, exitTransitionTime); });
}

Scope TimeController::WarpScope(float timeScale) {
    ++_pace->warps;
    const float before = Time::Scale();
    Time::SetScale(timeScale);
    return DisposeCallback([before] {
        --_pace->warps;
        Time::SetScale(before);
    });
}

void TimeController::UpdateTime() {
    const float target = _pace->isPaused ? 0 : 1;
    if (_pace->warps > 0 || MathUtility::IsRelativelySame(Time::Scale(), target)) return;
    // With a transition of 2 s and a frame of 0.5 s a step is 0.25. Unscaled time drives it, since
    // scaled time would never leave a standstill.
    Time::SetScale(
        _pace->transitionTime > 0
            ? MathUtility::MoveTowards(Time::Scale(), target, Time::UnscaledDeltaTime() / _pace->transitionTime)
            : target);
}
