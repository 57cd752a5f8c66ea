// Triangles that fill an area with holes, keep its outline and use the given inner points.
#pragma once
#include <array>
#include <vector>

#include "engine/math/Math.h"

namespace cook {

using Loop = std::vector<Vec2>;  // a closed outline; its turning direction does not matter

bool IsWithin(Vec2 point, const std::vector<Loop>& loops);
float DistanceToOutline(Vec2 point, const std::vector<Loop>& loops);

// Indices count the loops' points in order, then the inner ones. Triangles run counter-clockwise.
std::vector<std::array<int, 3>> Triangulate(const std::vector<Loop>& loops, const std::vector<Vec2>& inner);

}  // namespace cook
