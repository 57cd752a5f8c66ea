// Keeps one fault that repeats in every frame from filling the crash reports: after more than ten frames in a row with
// an exception none are captured, until there were more than ten without.
#pragma once
#include <cstdint>

#include "engine/core/PerRun.h"

class QvrCrashReportManager {
public:
    static void Init();

private:
    static void CheckFrame();

    static constexpr int NoisyExceptionsThreshold = 10, CleanExceptionsThreshold = 10;
    static inline PerRun<std::int64_t> _lastFrameException;
    static inline int _backToBackExceptionFrames = 0, _backToBackExceptionFreeFrames = 0;
    static inline bool _exceptionCaptureEnabled = true;
};
