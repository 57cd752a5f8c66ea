/*
 * Fills outlines with triangles and answers where points lie relative to them. Loops may nest:
 * what lies within an even number of them counts as outside, so a loop inside another cuts a hole.
 */
#include "cooker/cars/Triangulation.h"

#include <algorithm>

#include "cooker/geometry/Delaunay.h"

namespace cook {
bool IsWithin(Vec2 p, const std::vector<Loop>& loops) {
    bool isInside = false;
    for (const auto& loop : loops) {
        for (std::size_t i = 0, j = loop.size() - 1; i < loop.size(); j = i++) {
            const Vec2 a = loop[i], b = loop[j];
            // Comparing with > on one side only counts a shared corner once and skips level edges,
            // which would divide by zero.
            if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (p.y - a.y) / (b.y - a.y) * (b.x - a.x)) isInside = !isInside;
        }
    }
    return isInside;
}

float DistanceToOutline(Vec2 p, const std::vector<Loop>& loops) {
    float nearest = 1e9f;
    for (const auto& loop : loops) {
        for (std::size_t i = 0, j = loop.size() - 1; i < loop.size(); j = i++) {
            const Vec2 a = loop[i], along = loop[j] - a;
            // The lower bound covers repeated points, whose edge has no length.
            const float t = std::clamp(glm::dot(p - a, along) / std::max(glm::dot(along, along), 1e-12f), 0.0f, 1.0f);
            nearest = std::min(nearest, glm::length(p - a - along * t));
        }
    }
    return nearest;
}

std::vector<std::array<int, 3>> Triangulate(const std::vector<Loop>& loops, const std::vector<Vec2>& inner) {
    Vec2 low{1e9f}, high{-1e9f};
    for (const auto& loop : loops)
        for (Vec2 point : loop) low = glm::min(low, point), high = glm::max(high, point);
    Delaunay mesh(low, high);
    // Too small to see, it keeps points off common circles and lines.
    unsigned seed = 1;
    // At most 0.000005 either way. The fixed seed gives the same triangles on every run.
    const auto nudge = [&] {
        seed = seed * 1664525u + 1013904223u;
        return (double(seed >> 8) / double(1 << 24) - 0.5) * 1e-5;
    };
    for (const auto& loop : loops)
        for (Vec2 point : loop) mesh.Add(Delaunay::Point(point) + Delaunay::Point{nudge(), nudge()});
    for (Vec2 point : inner) mesh.Add(Delaunay::Point(point) + Delaunay::Point{nudge(), nudge()});
    // The mesh's first three points are not ours. Loops of 4 and 3 points take 3 to 6 and 7 to 9,
    // and inner points follow, so the order of adding must stay.
    int first = 3;
    for (const auto& loop : loops) {
        const int count = int(loop.size());
        for (int i = 0; i < count; ++i) mesh.Force(first + i, first + (i + 1) % count);
        first += count;
    }
    std::vector<std::array<int, 3>> kept;
    for (const auto& [corner, next] : mesh.Triangles()) {
        if (std::ranges::min(corner) < 3) continue;
        const auto& points = mesh.Points();
        const auto middle =
            (points[std::size_t(corner[0])] + points[std::size_t(corner[1])] + points[std::size_t(corner[2])]) / 3.0;
        // With the outlines forced in as edges, a triangle's middle speaks for all of it.
        // Subtracting 3 gives indices into the loops' points, then the inner ones.
        if (IsWithin(Vec2(middle), loops)) kept.push_back({corner[0] - 3, corner[1] - 3, corner[2] - 3});
    }
    return kept;
}

}  // namespace cook
