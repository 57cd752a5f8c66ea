#include "races/RaceWay.h"

#include <algorithm>
#include <stdexcept>

namespace {

constexpr float Step = 8;  // metres from point to point

// The points between two places along one road, the first left out. None where the road misses one of them.
std::vector<Vec3> PointsAlong(const Spline& road, Vec3 from, Vec3 to) {
    constexpr float beside = 12;
    const auto start = road.FindNearest(from), end = road.FindNearest(to);
    if (start.distance > beside || end.distance > beside) return {};
    float distance = (end.t - start.t) * road.Length();
    if (road.IsClosed() && std::abs(distance) > road.Length() / 2) distance -= std::copysign(road.Length(), distance);
    const int steps = std::max(int(std::abs(distance) / Step), 1);
    std::vector<Vec3> points;
    for (int i = 1; i <= steps; ++i) {
        const float t = start.t + distance * float(i) / float(steps) / road.Length();
        points.push_back(road.Evaluate(road.IsClosed() ? t - std::floor(t) : t).position);
    }
    return points;
}

std::vector<Vec3> ShortestAlong(const std::vector<Course>& roads, Vec3 from, Vec3 to) {
    std::vector<Vec3> best;
    for (const auto& road : roads) {
        auto points = PointsAlong(road.ToSpline(), from, to);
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
        points[corner] += (inside - points[corner]) * 0.4f;
        for (const auto beside : {corner - 1, corner + 1})
            points[beside] += ((points[corner] + asRoads[beside * 2 - corner]) * 0.5f - points[beside]) * 0.6f;
    }
    return Spline::Through(points, false);
}
