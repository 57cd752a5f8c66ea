// How assets that somebody waits for come in while the game goes on. Worker threads read them, the most urgent first;
// the main thread then makes them, each frame for a few milliseconds.
#pragma once
#include <string>

#include "engine/assets/Assets.h"

enum class LoadingPriority { Low, BelowNormal, Normal, High };  // 2, 4, 10 and 50 ms a frame

class BackgroundLoading {
public:
    static LoadingPriority Priority();
    static void SetPriority(LoadingPriority priority);

    // The bytes, read on a worker. A turn to make something of them, within a frame's share.
    static Task<AssetSource::Found> Read(std::string key, int urgency);
    static Task<> Turn(int urgency);

    static void RunFrame();  // the engine calls it
    static void CancelAll();
};
