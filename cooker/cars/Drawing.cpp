#include "cooker/cars/Drawing.h"

#include <algorithm>
#include <numbers>

namespace cook {
namespace {

constexpr float Step = 0.012f;

void AddLine(std::vector<Vec2>& line, Vec2 from, Vec2 to) {
    const int steps = std::max(1, int(glm::length(to - from) / Step));
    for (int i = 0; i < steps; ++i) line.push_back(from + (to - from) * (float(i) / float(steps)));
}

}  // namespace

std::vector<Vec2> Draw(const std::vector<Vec2>& points, float rounding, bool isClosed) {
    std::vector<Vec2> line;
    if (points.size() == 1) {
        const int steps = std::clamp(int(rounding * 6.3f / Step * 1.5f), 12, 48);
        for (int i = 0; i < steps; ++i) {
            const float angle = 2 * std::numbers::pi_v<float> * float(i) / float(steps);
            line.push_back(points[0] + rounding * Vec2{std::cos(angle), std::sin(angle)});
        }
        return line;
    }
    const std::size_t count = points.size();
    if (!isClosed) line.push_back(points.front());
    Vec2 last = points.front();
    const std::size_t first = isClosed ? 0 : 1, end = isClosed ? count : count - 1;
    std::vector<Vec2> shape;
    for (std::size_t i = first; i < end; ++i) {
        const Vec2 here = points[i], before = points[(i + count - 1) % count] - here,
                   after = points[(i + 1) % count] - here;
        const float room = std::min(glm::length(before), glm::length(after)) * 0.48f;
        const float cut = std::min(rounding, room);
        const Vec2 in = here + glm::normalize(before) * cut, out = here + glm::normalize(after) * cut;
        const int steps = std::clamp(int(cut / Step * 2), 1, 8);
        if (cut < 0.001f) {
            shape.push_back(here);
            continue;
        }
        for (int k = 0; k <= steps; ++k) {
            const float t = float(k) / float(steps);
            shape.push_back(in * (1 - t) * (1 - t) + here * (2 * t * (1 - t)) + out * t * t);
        }
    }
    if (isClosed) {
        for (std::size_t i = 0; i < shape.size(); ++i) AddLine(line, shape[i], shape[(i + 1) % shape.size()]);
    } else {
        line.clear();
        for (Vec2 point : shape) AddLine(line, last, point), last = point;
        AddLine(line, last, points.back());
        line.push_back(points.back());
    }
    return line;
}

std::vector<Vec2> Inset(const std::vector<Vec2>& points, float distance) {
    const std::size_t count = points.size();
    float area = 0;
    for (std::size_t i = 0, j = count - 1; i < count; j = i++)
        area += points[j].x * points[i].y - points[i].x * points[j].y;
    const float side = area > 0 ? 1.0f : -1.0f;
    std::vector<Vec2> moved;
    for (std::size_t i = 0; i < count; ++i) {
        const Vec2 in = glm::normalize(points[i] - points[(i + count - 1) % count]);
        const Vec2 out = glm::normalize(points[(i + 1) % count] - points[i]);
        const Vec2 inNormal = Vec2{-in.y, in.x} * side, across = glm::normalize(inNormal + Vec2{-out.y, out.x} * side);
        moved.push_back(points[i] + across * (distance / std::max(glm::dot(across, inNormal), 0.35f)));
    }
    return moved;
}

std::vector<Vec2> OutlineOf(const Drawing& drawing) {
    auto points = drawing.Points;
    if (drawing.IsMiddle) {
        for (std::size_t i = points.size(); i-- > 0;)
            if (points[i].x > 0) points.push_back({-points[i].x, points[i].y});
    }
    return points;
}

Path OnSkin(const Skin& skin, View view, const std::vector<Vec2>& line) {
    Path path;
    for (Vec2 place : line) path.push_back(skin.Seen(view, place));
    return path;
}

Path Mirrored(Path path) {
    for (auto& point : path) point.x = -point.x;
    return path;
}

}  // namespace cook
