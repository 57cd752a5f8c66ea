// The running program: frames, pauses and the end. Tests own the clock: Pump runs everything without a window.
#pragma once
#include <string>

#include "engine/core/Event.h"

class App {
public:
    // False before the start and from the moment of quitting: scopes do nothing then.
    static bool IsPlaying();
    static void SetPlaying(bool isPlaying);

    static void RunFrame(double seconds);  // one frame that is this long
    static void Pump(int frames = 1, double seconds = 1.0 / 60);

    // The app has left the screen, or is back; components and OnPause hear of it. Meanwhile the game is silent and
    // stands still: its frames do nothing but what other threads want done.
    static void SetPaused(bool isPaused);
    static bool IsPaused();
    static void SetFocused(bool hasFocus);
    static Event<bool> OnPause;
    static Event<bool> OnFocus;

    static void Quit();  // raises OnQuit; frames run on until the program has unwound
    static bool IsQuitting();
    static Event<> OnQuit;

    // What the program adds to the engine before the first frame: one of the functions in SetUp.h.
    static inline void (*SetUp)() = nullptr;
    static void Start(void (*setUp)()) { SetUp = setUp, Reset(); }
    static void Stop() { Start(nullptr); }
    // Everything as if the program had just started: scenes gone, clocks at 0, the frame whole.
    static void Reset();
};
