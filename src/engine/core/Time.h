// The clocks of the game. All are fixed within a frame. Inside a fixed step, Now and DeltaTime are the step's.
#pragma once
#include <cstdint>

enum class Clock {
    Scaled,    // game time: runs with Time::Scale and stands still at 0
    Unscaled,  // real time of frames: a long stall counts as one short frame
    Real,      // the wall clock, read at the call
};

class Time {
public:
    static constexpr double FixedStep = 1.0 / 60;
    static constexpr double LongestFrame = 0.1;

    static double Now();  // game time in seconds since the start
    static float DeltaTime();
    static double UnscaledNow();
    static float UnscaledDeltaTime();
    static float SmoothDeltaTime();  // the scaled delta, evened out over the last frames
    static double RealNow();
    static double Of(Clock clock);
    static std::int64_t FrameCount();
    static float StepShare();  // how far the frame has come from the last fixed step to the next, 0 to 1

    static float Scale();
    static void SetScale(float scale);  // 0 and more

private:
    friend class App;
    static void BeginFrame(double seconds);
    static bool BeginFixedStep();
    static void EndFixedSteps();
    static void Reset();
};
