// Approaches that look alike at every frame rate, ranges, and numbers that read well.
//
// "Over time" covers the share 1 - e^(-rate * dt) of what is left in a step of dt seconds.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

class MathUtility {
public:
    static float Clamp01(float value) { return std::clamp(value, 0.0f, 1.0f); }
    static float MoveTowards(float from, float to, float maxDelta) {
        if (std::abs(to - from) <= maxDelta) return to;
        return from + (to - from >= 0 ? maxDelta : -maxDelta);
    }
    // The test for floats of any size, which scales with them.
    static bool IsRelativelySame(float a, float b) {
        return std::abs(b - a) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 8 * SmallestFloat);
    }

    static float GetLerpOverTime(float rate, float dt) { return 1 - std::exp(-rate * dt); }
    // Moves by the minimum at least, so that it arrives, and never goes past.
    static float LerpOverTime(float from, float to, float rate, float minimumDelta, float dt) {
        return Lerp(from, to, GetLerpOverTime(rate, dt), minimumDelta);
    }
    static float LerpOverTime(float from, float to, float rate, float dt) {
        return LerpOverTime(from, to, rate, 0.0001f, dt);
    }
    static float Lerp(float from, float to, float t) { return from + (to - from) * Clamp01(t); }
    static float Lerp(float from, float to, float t, float minimumDelta) {
        return MoveTowards(from, to, std::max(std::abs((to - from) * Clamp01(t)), minimumDelta));
    }

    static float InverseLerpUnclamped(float a, float b, float value) {
        return IsRelativelySame(a, b) ? 0 : (value - a) / (b - a);
    }
    static float RemapUnclamped(float value, float currentRangeStart, float currentRangeEnd, float targetRangeStart,
                                float targetRangeEnd) {
        return targetRangeStart +
               (targetRangeEnd - targetRangeStart) * InverseLerpUnclamped(currentRangeStart, currentRangeEnd, value);
    }
    // The target range rises.
    static float Remap(float value, float currentRangeStart, float currentRangeEnd, float targetRangeStart,
                       float targetRangeEnd) {
        const float mapped =
            RemapUnclamped(value, currentRangeStart, currentRangeEnd, targetRangeStart, targetRangeEnd);
        return mapped < targetRangeStart ? targetRangeStart : mapped > targetRangeEnd ? targetRangeEnd : mapped;
    }

    static double BToKb(std::int64_t bytes) { return double(bytes) / 1024; }
    static double BToMb(std::int64_t b) { return double(b) / 1024 / 1024; }
    static float BToKbFloat(std::int64_t bytes) { return float(BToKb(bytes)); }
    static float BToMbFloat(std::int64_t b) { return float(BToMb(b)); }

    static float VolumeToDb(float volume) { return volume > 0 ? 20 * std::log10(volume) : -80; }
    static float DbToVolume(float dB) { return std::pow(10.0f, dB / 20); }

    // Free inside the range; outside it goes on ever slower, by half a turn of the soft region at most.
    static float ClampSoft(float value, float min, float max, float softRegion) {
        return ClampSoft(value, min, max, softRegion, softRegion);
    }
    static float ClampSoft(float value, float min, float max, float softRegionLower, float softRegionUpper) {
        if (value < min) return min - std::atan((min - value) / softRegionLower) * softRegionLower;
        if (value > max) return max + std::atan((value - max) / softRegionUpper) * softRegionUpper;
        return value;
    }

    // The larger the number, the rounder: 123 gives 120, 987 gives 1000. A million and more stay as they are.
    static int RoundToNice(float v);

private:
    static constexpr float SmallestFloat = 1.401298464e-45f;
};
