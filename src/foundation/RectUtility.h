// Points in and around rectangles.
#pragma once
#include "engine/math/Math.h"
#include "foundation/MathUtility.h"

class RectUtility {
public:
    static Vec2 ConstrainPoint(const Rect& r, Vec2 point) { return glm::clamp(point, r.Min(), r.Max()); }
    // (0, 0) at the minimum, (1, 1) at the maximum, and further outside.
    static Vec2 PointToNormalizedUnclamped(const Rect& r, Vec2 point) {
        return {MathUtility::InverseLerpUnclamped(r.x, r.Right(), point.x),
                MathUtility::InverseLerpUnclamped(r.y, r.Top(), point.y)};
    }
    static Vec2 NormalizedToPointUnclamped(const Rect& r, Vec2 point) { return r.Min() + point * r.Size(); }
};
