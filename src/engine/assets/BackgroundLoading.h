// How assets that somebody waits for come in while the game goes on. Worker threads read them, the most urgent first;
// the main thread then makes them, each frame for a few milliseconds.
#pragma once
#include <chrono>

#include "engine/assets/AssetSource.h"
#include "engine/core/Task.h"

enum class LoadingPriority { Low, BelowNormal, Normal, High };  // 2, 4, 10 and 50 ms a frame

class BackgroundLoading {
public:
    static void SetPriority(LoadingPriority priority);
    // While somebody hurries it has the highest priority: see LoadingHurry.
    static void BeginHurrying();
    static void EndHurrying();

    // Begins to read once it is its turn. Then a turn to make something of the bytes, within a frame's share.
    static Task<AssetSource::Found> Read(std::function<Task<AssetSource::Found>()> begin, int urgency);
    static Task<> Turn(int urgency);

    // Tests own the clock.
    static inline std::chrono::steady_clock::time_point (*Clock)() = &std::chrono::steady_clock::now;

    static void RunFrame();  // the engine calls it
    static void CancelAll();
};
