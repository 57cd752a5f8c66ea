// While the player waits for nothing else, loading may take more of each frame.
#pragma once
#include "engine/assets/BackgroundLoading.h"
#include "foundation/Scopes.h"

inline Scope LoadAtHighPriority() {
    const auto before = BackgroundLoading::Priority();
    return RuntimeSetupCleanUpScope([] { BackgroundLoading::SetPriority(LoadingPriority::High); },
                                    [before] { BackgroundLoading::SetPriority(before); });
}
