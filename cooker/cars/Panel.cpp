#include "cooker/cars/Panel.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "cooker/cars/Triangulation.h"

namespace cook {
namespace {

constexpr float LongestEdge = 0.22f;

struct SkinPoint {
    Vec3 position, normal;
};

// Leaves out points of a closed path that lie on the line between their neighbours, on the skin and on the chart.
Path Simplified(const Path& path, const Chart& chart, float tolerance) {
    constexpr float ChartTolerance = 0.07f;  // of a grid cell
    std::vector<Vec2> places;
    for (Vec3 point : path) places.push_back(chart.ToGrid(point));
    std::vector<bool> isKept(path.size(), false);
    const auto awayFrom = [](auto a, auto b, auto point) {
        const auto along = b - a;
        const float t = std::clamp(glm::dot(point - a, along) / std::max(glm::dot(along, along), 1e-12f), 0.0f, 1.0f);
        return glm::length(point - a - along * t);
    };
    const auto keepBetween = [&](this const auto& self, std::size_t from, std::size_t to) -> void {
        const std::size_t end = to % path.size();
        float farthest = 0;
        std::size_t split = from;
        for (std::size_t i = from + 1; i < to; ++i) {
            const float away = std::max(awayFrom(path[from], path[end], path[i]) / tolerance,
                                        awayFrom(places[from], places[end], places[i]) / ChartTolerance);
            if (away > farthest) farthest = away, split = i;
        }
        if (farthest <= 1) split = glm::length(path[end] - path[from]) > LongestEdge ? (from + to) / 2 : from;
        if (split == from) return;
        isKept[split] = true;
        self(from, split), self(split, to);
    };
    const std::size_t middle = path.size() / 2;
    isKept[0] = isKept[middle] = true;
    keepBetween(0, middle), keepBetween(middle, path.size());
    Path kept;
    for (std::size_t i = 0; i < path.size(); ++i) {
        if (isKept[i] && (kept.empty() || glm::length(path[i] - kept.back()) > 0.002f)) kept.push_back(path[i]);
    }
    while (kept.size() > 3 && glm::length(kept.back() - kept.front()) < 0.002f) kept.pop_back();
    return kept;
}

float AreaOf(const Loop& loop) {
    float area = 0;
    for (std::size_t i = 0, j = loop.size() - 1; i < loop.size(); j = i++)
        area += loop[j].x * loop[i].y - loop[i].x * loop[j].y;
    return area;
}

// Windows, lamps and edges that run into one another would leave a torn panel.
void RefuseCrossings(const std::vector<Loop>& loops, const Chart& chart) {
    struct Segment {
        Vec2 a, b;
        const Loop* loop;
    };
    std::vector<Segment> segments;
    for (const auto& loop : loops)
        for (std::size_t i = 0; i < loop.size(); ++i) segments.push_back({loop[i], loop[(i + 1) % loop.size()], &loop});
    const auto side = [](Vec2 a, Vec2 b, Vec2 p) { return (b.x - a.x) * (p.y - a.y) - (b.y - a.y) * (p.x - a.x) > 0; };
    for (const auto& one : segments) {
        for (const auto& other : segments) {
            if (one.loop >= other.loop || side(one.a, one.b, other.a) == side(one.a, one.b, other.b) ||
                side(other.a, other.b, one.a) == side(other.a, other.b, one.b))
                continue;
            const Vec3 place = chart.ToSkin(one.a);
            throw std::runtime_error(
                fmt::format("Two outlines cross near x {:.2f}, y {:.2f}, z {:.2f}", place.x, place.y, place.z));
        }
    }
}

// A piece of the skin, from its outlines to triangles.
class PanelCutter {
public:
    PanelCutter(const Chart& chart, const PanelStyle& style) : _chart(chart), _style(style) {}

    // Its edge draws back from the line by half the gap between panels.
    void AddOutline(const Path& outline, bool isHole) {
        const Path path = Simplified(outline, _chart, _style.tolerance);
        Loop loop;
        for (Vec3 point : path) loop.push_back(_chart.ToGrid(point));
        // On the grid a point left of the way lies inside, where the outer outline turns left and holes turn right.
        const float inwards = (AreaOf(loop) > 0) != isHole ? 1.0f : -1.0f;
        for (std::size_t i = 0, n = path.size(); i < n; ++i) {
            const Vec3 normal = _chart.NormalAt(path[i]);
            const auto across = [&](std::size_t a, std::size_t b) {
                const Vec3 along = path[b] - path[a];
                const Vec2 step = loop[b] - loop[a],
                           left = Vec2{-step.y, step.x} * (0.2f / std::max(glm::length(step), 1e-6f));
                Vec3 side = glm::cross(normal, along);
                const Vec3 probe =
                    _chart.ToSkin((loop[a] + loop[b]) * 0.5f + left * inwards) - (path[a] + path[b]) * 0.5f;
                if (glm::dot(side, probe) > 0) side = -side;
                return side / std::max(glm::length(side), 1e-9f);
            };
            const Vec3 before = across((i + n - 1) % n, i), after = across(i, (i + 1) % n);
            const Vec3 outward = glm::normalize(before + after + normal * 1e-5f);
            _outwards.push_back(outward);
            const float reach = _style.gap / std::max(glm::dot(outward, before), 0.5f);
            _points.push_back({path[i] - outward * reach, normal});
            loop[i] = _chart.ToGrid(_points.back().position);
        }
        _loops.push_back(std::move(loop));
    }

    void AddTo(CarMesh& mesh) {
        RefuseCrossings(_loops, _chart);
        SpreadInnerPoints();
        for (const auto& [position, normal] : _points)
            _corners.push_back({position + normal * _style.lift, _chart.ToMetres(_chart.ToGrid(position)), normal});
        _island = _style.island >= 0 ? _style.island : mesh.NewIsland(_style.finish);
        _smoothing = mesh.NewSmoothing();
        AddSkin(mesh);
        std::size_t first = 0;
        for (std::size_t i = 0; i < _loops.size(); first += _loops[i++].size())
            if (const float hem = i < _style.hems.size() ? _style.hems[i] : _style.hem; hem > 0)
                AddHem(mesh, first, _loops[i].size(), hem);
    }

private:
    // One for each place of the grid that lies well inside.
    void SpreadInnerPoints() {
        Vec2 low{1e9f}, high{-1e9f};
        for (Vec2 place : _loops.front()) low = glm::min(low, place), high = glm::max(high, place);
        for (float u = std::ceil(low.x); u < high.x; ++u) {
            for (float v = std::ceil(low.y); v < high.y; ++v) {
                if (!IsWithin({u, v}, _loops) || DistanceToOutline({u, v}, _loops) < 0.42f) continue;
                _inner.push_back({u, v});
                const Vec3 place = _chart.ToSkin({u, v});
                _points.push_back({place, _chart.NormalAt(place)});
            }
        }
    }

    // A little sheared, every square of the grid is parted the same way: reflections run on without a zigzag.
    void AddSkin(CarMesh& mesh) const {
        auto loops = _loops;
        auto inner = _inner;
        for (auto& loop : loops)
            for (auto& place : loop) place.x += 0.1f * place.y;
        for (auto& place : inner) place.x += 0.1f * place.y;
        for (const auto& [a, b, c] : Triangulate(loops, inner))
            mesh.Triangle(_corners[a], _corners[b], _corners[c], _style.finish, _island, _smoothing);
    }

    // The edge is turned inwards, until it meets that of the next panel: nothing is seen through the gap.
    void AddHem(CarMesh& mesh, std::size_t first, std::size_t count, float hem) const {
        // From afar such a gap shows a little of the paint (CarCode.shader), without a gleam of its own. Holes stay
        // dark.
        const bool isGap = hem <= _style.hem && _style.lift == 0;
        const auto edge = [&](std::size_t i, float depth) {
            Corner corner = _corners[first + i % count];
            const Vec3 outward = _outwards[first + i % count], normal = corner.normal;
            corner.position += outward * std::min(depth, _style.gap * 1.1f) - normal * depth;
            corner.normal = glm::normalize(outward * 0.25f + normal);
            corner.light = isGap ? 0.0f : depth > 0 ? 0.02f : 0.5f;
            return corner;
        };
        for (std::size_t i = 0; i < count; ++i)
            mesh.Quad(edge(i, 0), edge(i + 1, 0), edge(i + 1, hem), edge(i, hem), _style.finish, _island, _smoothing);
    }

    const Chart& _chart;
    const PanelStyle& _style;
    std::vector<Loop> _loops;
    std::vector<Vec3> _outwards;      // from the panel, along the skin, for each point of the outlines
    std::vector<Vec2> _inner;         // on the grid
    std::vector<SkinPoint> _points;   // those of the outlines, then the inner ones
    std::vector<Corner> _corners;     // for each point
    int _island = 0, _smoothing = 0;  // of the mesh
};

}  // namespace

void CutPanel(CarMesh& mesh, const Chart& chart, const std::vector<Path>& outlines, const PanelStyle& style) {
    PanelCutter cutter(chart, style);
    for (const auto& outline : outlines) cutter.AddOutline(outline, &outline != &outlines.front());
    cutter.AddTo(mesh);
}

}  // namespace cook
