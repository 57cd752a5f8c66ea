// Owns the pace of game time: it runs, stands still, or is on its way between the two.
//
// Pauses don't nest: the last call wins. Whatever else changes the time scale is led back, except for a warp, which
// holds its own pace until its scope ends.
#pragma once
#include "engine/core/PerRun.h"
#include "foundation/Scopes.h"

class TimeController {
public:
    static void SetPauseState(bool pauseState) { TransitionToPauseState(pauseState, 0); }
    // The transition time is what the whole way between standing and running takes, in real seconds.
    static void TransitionToPauseState(bool pauseState, float transitionTime);
    static Scope PauseScope(float transitionTime) { return PauseScope(transitionTime, transitionTime); }
    static Scope PauseScope(float enterTransitionTime, float exitTransitionTime);
    static Scope WarpScope(float timeScale);

    static void UpdateTime();  // each frame

private:
    struct Pace {
        float transitionTime = 1;
        bool isPaused = false;
        int warps = 0;
    };
    static PerRun<Pace> _pace;
};
