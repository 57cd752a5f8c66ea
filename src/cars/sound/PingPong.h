#pragma once
#include <cmath>

// A triangle wave: from 0 up to the range and back. 0 where there is no range.
inline float PingPong(float t, float range) {
    if (range <= 0) return 0;
    t = std::fmod(t, 2 * range);
    if (t < 0) t += 2 * range;
    return range - std::abs(t - range);
}
