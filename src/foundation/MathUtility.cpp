/*
 * Rounds a number to a multiple of a step that grows with its size.
 */
#include "foundation/MathUtility.h"

#include <limits>

int MathUtility::RoundToNice(float v) {
    constexpr std::pair<float, float> steps[] = {
        {10, 1},       {100, 5},        {500, 10},        {1'000, 50},       {5'000, 100},
        {10'000, 500}, {50'000, 1'000}, {100'000, 5'000}, {500'000, 10'000}, {1'000'000, 50'000},
    };
    float step = 1;
    for (const auto& [limit, size] : steps) {
        if (v >= limit) continue;
        step = size;
        break;
    }
    // 1,234 takes the step 100: 12.34 becomes 12, which gives 1,200.
    const double nice = std::nearbyint(v / step) * double(step);
    // The negated test lets NaN in as well, which gives 0.
    if (!(std::abs(nice) < std::numeric_limits<int>::max())) return nice > 0 ? std::numeric_limits<int>::max() : 0;
    return int(nice);
}
