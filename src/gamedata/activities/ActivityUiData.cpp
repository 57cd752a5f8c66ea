/*
 * Samples a spline at even parameter steps to make the points of a path.
 */
#include "gamedata/activities/ActivityUiData.h"

#include <algorithm>
#include <cmath>

ActivityUiData::RacePathData ActivityUiData::RacePathData::Generate(const Spline& spline, bool reverse,
                                                                    bool directionless) {
    RacePathData path{true, spline.IsClosed(), directionless, {}, spline.Length()};
    const int count = int(std::nearbyint(spline.Length() / 5));
    // A way of 100 metres gives 20 points: an open one runs from 0/19 to 19/19, a closed one stops
    // at 19/20. The least of 1 avoids dividing by zero.
    const int pieces = std::max(spline.IsClosed() ? count : count - 1, 1);
    for (int i = 0; i < count; ++i) {
        const Vec3 position = spline.Evaluate(float(i) / float(pieces)).position;
        path.Positions.emplace_back(position.x, position.z);
    }
    if (reverse) std::ranges::reverse(path.Positions);
    return path;
}
