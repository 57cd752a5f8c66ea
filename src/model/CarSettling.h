#pragma once
#include "engine/core/PerRun.h"
#include "engine/core/Task.h"

class CarSettling {
public:
    // A car that was just placed sits on its springs for a moment: whoever shows one waits here first. That takes half
    // a second, or four frames of a sixtieth at ten times the pace where that may be seen. Only one such warp runs at a
    // time.
    static Task<> WaitForCarsToSettle(bool allowTimeWarp, CancelToken ct);

private:
    static inline PerRun<bool> _timeWarping;
};
