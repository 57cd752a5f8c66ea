// Lines on which a distance is zero.
#pragma once
#include <functional>
#include <vector>

#include "engine/math/Math.h"

namespace cook {

using Contour = std::vector<Vec2>;  // closed; what lies below zero is on its left

// The distance must be true enough that nothing is missed when only cells within `step` x 6 of zero are looked at.
std::vector<Contour> TraceContours(const std::function<float(Vec2)>& distance, Vec2 low, Vec2 high, float step);

}  // namespace cook
