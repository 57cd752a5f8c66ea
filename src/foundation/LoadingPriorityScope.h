// While the player waits for nothing else, loading takes whole frames.
#pragma once
#include "engine/assets/BackgroundLoading.h"
#include "foundation/Scopes.h"

inline Scope LoadAtHighPriority() {
    BackgroundLoading::BeginHurrying();
    return DisposeCallback(&BackgroundLoading::EndHurrying);
}
