#include "races/RaceWay.h"

#include <algorithm>
#include <stdexcept>

namespace {

constexpr float Step = 8;  // metres from point to point

// Drivers keep to the right, where no ramps stand, and come to the middle for the markers at both ends of a road.
float AsideOf(float toMarker) { return 0.35f * std::clamp((toMarker - 20) / 50, 0.0f, 1.0f); }

// The points between two places along one road, the first left out. None where the road misses one of them.
std::vector<Vec3> PointsAlong(const Course& road, Vec3 from, Vec3 to) {
    constexpr float beside = 12;
    const Spline middle = road.ToSpline();
    const auto start = middle.FindNearest(from), end = middle.FindNearest(to);
    if (start.distance > beside || end.distance > beside) return {};
    float distance = (end.t - start.t) * middle.Length();
    if (middle.IsClosed() && std::abs(distance) > middle.Length() / 2)
        distance -= std::copysign(middle.Length(), distance);
    const int steps = std::max(int(std::abs(distance) / Step), 1);
    std::vector<Vec3> points;
    for (int i = 1; i <= steps; ++i) {
        const float t = start.t + distance * float(i) / float(steps) / middle.Length();
        const auto [position, tangent, up] = middle.Evaluate(middle.IsClosed() ? t - std::floor(t) : t);
        const Vec3 right = glm::normalize(glm::cross(Up, tangent * distance));
        points.push_back(position + right * (road.CheckpointWidth * AsideOf(Step * float(std::min(i, steps - i)))));
    }
    return points;
}

std::vector<Vec3> ShortestAlong(const std::vector<Course>& roads, Vec3 from, Vec3 to) {
    std::vector<Vec3> best;
    for (const auto& road : roads) {
        auto points = PointsAlong(road, from, to);
        if (!points.empty() && (best.empty() || points.size() < best.size())) best = std::move(points);
    }
    if (best.empty()) throw std::runtime_error("No road leads from one marker to the next");
    return best;
}

}  // namespace

Spline WayOf(const Course& course, const std::vector<Course>& roads) {
    if (course.Markers.empty()) return course.ToSpline();
    std::vector points{course.Start.Position};
    std::vector<std::size_t> corners;
    for (const auto& marker : course.Markers) {
        std::ranges::copy(ShortestAlong(roads, points.back(), marker.Position), std::back_inserter(points));
        corners.push_back(points.size() - 1);
    }
    corners.pop_back();
    // Corners are cut as far as the markers allow.
    const auto asRoads = points;
    for (const auto corner : corners) {
        const Vec3 inside = (asRoads[corner - 2] + asRoads[corner + 2]) * 0.5f;
        points[corner] += (inside - points[corner]) * 0.2f;
        for (const auto beside : {corner - 1, corner + 1})
            points[beside] += ((points[corner] + asRoads[beside * 2 - corner]) * 0.5f - points[beside]) * 0.6f;
    }
    return Spline::Through(points, false);
}
