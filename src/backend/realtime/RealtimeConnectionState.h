#pragma once

// From the worst to the best: what stands on several connections is as good as its worst.
enum class RealtimeConnectionState {
    Disabled,  // for this session
    Broken,    // between two attempts, after one that failed
    Closed,
    Connecting,
    Open
};
