#include "foundation/TimeController.h"

#include "engine/core/Time.h"
#include "foundation/MathUtility.h"

void TimeController::TransitionToPauseState(bool pauseState, float transitionTime) {
    _pauseState = pauseState;
    _transitionTime = transitionTime;
    UpdateTime();
}

Scope TimeController::PauseScope(float enterTransitionTime, float exitTransitionTime) {
    TransitionToPauseState(true, enterTransitionTime);
    return Scope([exitTransitionTime] { TransitionToPauseState(false, exitTransitionTime); });
}

Scope TimeController::WarpScope(float timeScale) {
    ++_warps;
    const float before = Time::Scale();
    Time::SetScale(timeScale);
    return DisposeCallback([before] {
        --_warps;
        Time::SetScale(before);
    });
}

void TimeController::UpdateTime() {
    const float target = _pauseState ? 0 : 1;
    if (_warps > 0 || MathUtility::IsRelativelySame(Time::Scale(), target)) return;
    Time::SetScale(_transitionTime > 0
                       ? MathUtility::MoveTowards(Time::Scale(), target, Time::UnscaledDeltaTime() / _transitionTime)
                       : target);
}
