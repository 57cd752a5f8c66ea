// The way that a route like "a1>a2>a3" takes along the roads.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "cooker/city/RoadMap.h"

namespace cook {

// Every route is begun this many metres after its first point; an open one ends as many before its last.
inline constexpr float StartDistance = 40;

std::vector<std::string> PointsOf(std::string_view route);

// From its first point to its last. Where it changes road it leaves the old centre line 25 m before the junction and
// joins the new one 25 m after, in one curve. A route whose last point is its first is a loop, which begins at its
// start line. Throws where no road joins two of its points.
Spline FollowRoute(const RoadMap& roads, std::string_view route);

}  // namespace cook
