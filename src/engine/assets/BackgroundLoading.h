// How assets that somebody waits for come in while the game goes on. Worker threads read them, the most urgent first;
// the main thread then makes them, each frame for a few milliseconds.
#pragma once
#include "engine/assets/AssetSource.h"
#include "engine/core/Task.h"

enum class LoadingPriority { Low, BelowNormal, Normal, High };  // 2, 4, 10 and 50 ms a frame

class BackgroundLoading {
public:
    static LoadingPriority Priority();
    static void SetPriority(LoadingPriority priority);

    // Begins to read once it is its turn. Then a turn to make something of the bytes, within a frame's share.
    static Task<AssetSource::Found> Read(std::function<Task<AssetSource::Found>()> begin, int urgency);
    static Task<> Turn(int urgency);

    static void RunFrame();  // the engine calls it
    static void CancelAll();
};
