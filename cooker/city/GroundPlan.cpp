#include "cooker/city/GroundPlan.h"

#include <algorithm>
#include <functional>
#include <unordered_set>

#include "cooker/city/Contour.h"
#include "cooker/geometry/Delaunay.h"

namespace cook {
namespace {

std::uint64_t PairOf(int a, int b) {
    return std::uint64_t(std::uint32_t(std::min(a, b))) << 32 | std::uint32_t(std::max(a, b));
}

class Builder {
public:
    Builder(const GroundShape& shape, const GroundPlanOptions& options)
        : _shape(shape), _roads(shape.Roads()), _options(options) {}

    GroundPlan Build() {
        MeasureRows();
        TraceLines(_plan.kerbs, [&](Vec2 place) { return _shape.Kerb(place); }, false);
        TraceLines(_plan.walls, [&](Vec2 place) { return _shape.Wall(place); }, true);
        CloseRows();
        FillOpenGround();
        Triangulate();
        return std::move(_plan);
    }

private:
    // Left and right, each.
    struct Row {
        bool isKerbed[2] = {}, isWalled[2] = {};       // its own kerb and wall stand there, and nothing bends them
        bool isLaned = false;                          // the road runs here by itself, or along a yard
        int kerbs[2] = {-1, -1}, walls[2] = {-1, -1};  // points; -1 until a line passes
    };

    void MeasureRows() {
        for (const auto& road : _roads.Roads()) {
            const int count = int(std::round(road.length / _options.rowSpacing));
            _plan.rowCounts.push_back(count);
            std::vector<Row> rows(std::size_t(count) + 1);
            for (int i = 0; i <= count; ++i) {
                const float along = road.length * float(i) / float(count);
                auto& row = rows[std::size_t(i)];
                row.isLaned = !IsNearOthers(road, road.At(along).position);
                for (const bool isRight : {false, true}) {
                    const float offset = GroundShape::SideOf(*road.plan, isRight).offset;
                    const auto place = [&](float out) { return road.Beside(along, isRight ? out : -out); };
                    const float kerb = _shape.Kerb(place(road.HalfWidth()));
                    row.isKerbed[isRight] = std::abs(kerb) < 0.015f;
                    row.isWalled[isRight] =
                        row.isKerbed[isRight] && std::abs(_shape.Wall(place(road.HalfWidth() + offset))) < 0.015f;
                    row.isLaned &= row.isKerbed[isRight] || kerb < -0.15f;
                }
            }
            _rows.push_back(std::move(rows));
        }
    }

    int AddPoint(Vec2 place, int road = -1, int row = 0, float lateral = 0) {
        _plan.points.push_back({place, road, row, lateral});
        return int(_plan.points.size()) - 1;
    }

    bool IsNearOthers(const Road& road, Vec2 place) const {
        for (const auto& junction : _roads.Junctions())
            if (glm::distance(OnGround(junction.position), place) < GroundShape::JunctionRadius + 11) return true;
        std::vector<RoadHit> hits;
        _roads.FindNear(place, hits);
        return std::ranges::any_of(hits, [&](const RoadHit& hit) {
            const auto& other = _roads.Roads()[std::size_t(hit.road)];
            return &other != &road && hit.distance < other.HalfWidth() + road.HalfWidth() + 1;
        });
    }

    // The row before a place, where it and the next are as wanted; -1 elsewhere.
    template<class Wanted>
    int RowAt(const RoadHit& hit, Wanted&& isWanted) const {
        const auto& rows = _rows[std::size_t(hit.road)];
        const int count = int(rows.size()) - 1;
        const int row =
            std::clamp(int(hit.along / _roads.Roads()[std::size_t(hit.road)].length * float(count)), 0, count - 1);
        return std::invoke(isWanted, rows[std::size_t(row)]) && std::invoke(isWanted, rows[std::size_t(row) + 1]) ? row
                                                                                                                  : -1;
    }

    template<class Distance>
    void TraceLines(std::vector<std::vector<int>>& lines, Distance&& distance, bool isWall) {
        for (const auto& contour : TraceContours(distance, _roads.Low(), _roads.High(), 2.5f)) {
            const int count = int(contour.size());
            // Which road's rows each vertex stands beside.
            struct Place {
                int road = -1, row = -1;
                bool isRight = false, isForward = false;
            };
            std::vector<Place> places;
            std::vector<RoadHit> hits;
            for (int i = 0; i < count; ++i) {
                Place place;
                _roads.FindNear(contour[std::size_t(i)], hits);
                for (const auto& hit : hits) {
                    const auto& road = _roads.Roads()[std::size_t(hit.road)];
                    const bool isRight = hit.lateral > 0;
                    const float edge =
                        road.HalfWidth() + (isWall ? GroundShape::SideOf(*road.plan, isRight).offset : 0.0f);
                    if (hit.isBeyondEnd || std::abs(hit.distance - edge) > 0.1f) continue;
                    const int row =
                        RowAt(hit, [&](const Row& row) { return (isWall ? row.isWalled : row.isKerbed)[isRight]; });
                    if (row < 0) continue;
                    const Vec2 way = contour[std::size_t(i + 1) % contour.size()] -
                                     contour[std::size_t(i + count - 1) % contour.size()];
                    place = {hit.road, row, isRight, glm::dot(way, hit.direction) > 0};
                }
                places.push_back(place);
            }
            const auto isSame = [&](int a, int b) {
                const auto &p = places[std::size_t(a % count)], &q = places[std::size_t(b % count)];
                return p.road == q.road && p.isRight == q.isRight && p.road >= 0;
            };
            int first = 0;
            while (first < count && places[std::size_t(first)].road >= 0) ++first;
            first %= count;
            std::vector<int> line;
            for (int i = first; i < first + count;) {
                const auto& place = places[std::size_t(i % count)];
                if (place.road < 0) {
                    // Up to the next row, as few points as the curve allows.
                    int end = i;
                    while (end + 1 < first + count && places[std::size_t((end + 1) % count)].road < 0) ++end;
                    Simplify(contour, i, end, line);
                    i = end + 1;
                    continue;
                }
                int end = i;
                while (end + 1 < first + count && isSame(i, end + 1)) ++end;
                // A closed road's first row is its last: a run may pass it.
                const bool isForward = place.isForward;
                const int rows = int(_rows[std::size_t(place.road)].size()) - 1;
                const int from = isForward ? place.row : place.row + 1;
                int to = isForward ? places[std::size_t(end % count)].row + 1 : places[std::size_t(end % count)].row;
                if (isForward && to <= from) to += rows;
                if (!isForward && to >= from) to -= rows;
                for (int row = from; isForward ? row <= to : row >= to; row += isForward ? 1 : -1)
                    line.push_back(RowPoint(place.road, (row + rows) % rows, place.isRight, isWall));
                i = end + 1;
            }
            line.erase(std::unique(line.begin(), line.end()), line.end());
            if (line.size() > 1 && line.front() == line.back()) line.pop_back();
            if (line.size() >= 3) lines.push_back(std::move(line));
        }
    }

    int RowPoint(int road, int row, bool isRight, bool isWall) {
        auto& held = _rows[std::size_t(road)][std::size_t(row)];
        int& point = (isWall ? held.walls : held.kerbs)[isRight];
        if (point >= 0) return point;
        const auto& way = _roads.Roads()[std::size_t(road)];
        const float offset = way.HalfWidth() + (isWall ? GroundShape::SideOf(*way.plan, isRight).offset : 0.0f);
        const float lateral = isRight ? offset : -offset;
        const float along = way.length * float(row) / float(_plan.rowCounts[std::size_t(road)]);
        return point = AddPoint(way.Beside(along, lateral), road, row, lateral);
    }

    void Simplify(const Contour& contour, int from, int to, std::vector<int>& line) {
        const auto at = [&](int i) { return contour[std::size_t(i) % contour.size()]; };
        constexpr float Tolerance = 0.04f, Longest = 12;
        // Too near to a row's point, a vertex would only make a splinter.
        while (from < to && !line.empty() && glm::distance(at(from), _plan.points[std::size_t(line.back())].place) < 1)
            ++from;
        for (int i = from; i <= to;) {
            line.push_back(AddPoint(at(i)));
            int next = i + 1;
            while (next + 1 <= to && glm::distance(at(i), at(next + 1)) < Longest) {
                const Vec2 way = at(next + 1) - at(i);
                const Vec2 normal = glm::normalize(RightOf(way));
                bool isStraight = true;
                for (int k = i + 1; k <= next && isStraight; ++k)
                    isStraight = std::abs(glm::dot(at(k) - at(i), normal)) < Tolerance;
                if (!isStraight) break;
                ++next;
            }
            i = next;
        }
    }

    // Lanes keep their own triangles, also where they run along a yard.
    void CloseRows() {
        for (int road = 0; road < int(_rows.size()); ++road) {
            auto& rows = _rows[std::size_t(road)];
            const int count = int(rows.size()) - 1;
            const bool isClosed = _roads.Roads()[std::size_t(road)].plan->IsClosed;
            if (isClosed) rows.back() = rows.front();
            for (int i = 0; i < count + (isClosed ? 0 : 1); ++i) {
                auto& row = rows[std::size_t(i)];
                if (!row.isLaned) {
                    for (const int kerb : row.kerbs)
                        if (kerb >= 0) _plan.points[std::size_t(kerb)].road = -1;
                    continue;
                }
                for (const bool isRight : {false, true}) RowPoint(road, i, isRight, false);
                int last = row.kerbs[0];
                const auto& way = _roads.Roads()[std::size_t(road)];
                const float along = way.length * float(i) / float(count);
                for (int k = 1; k <= _options.innerPoints; ++k) {
                    const float lateral = way.plan->Width * (float(k) / float(_options.innerPoints + 1) - 0.5f);
                    const int inner = AddPoint(way.Beside(along, lateral), road, i, lateral);
                    _edges.push_back({last, inner});
                    last = inner;
                }
                _edges.push_back({last, row.kerbs[1]});
            }
            if (isClosed) rows.back() = rows.front();
            for (int i = 0; i < count; ++i) {
                const auto &row = rows[std::size_t(i)], &next = rows[std::size_t(i) + 1];
                if (!row.isLaned || !next.isLaned) continue;
                for (const bool isRight : {false, true})
                    if (!row.isKerbed[isRight] || !next.isKerbed[isRight])
                        _edges.push_back({row.kerbs[isRight], next.kerbs[isRight]});
            }
        }
    }

    void FillOpenGround() {
        // Irregular enough that no four points lie on a circle.
        auto shift = [seed = 7u]() mutable {
            seed = seed * 1664525u + 1013904223u;
            return float(seed >> 8) / float(1 << 24) - 0.5f;
        };
        std::vector<RoadHit> hits;
        const auto fill = [&](float spacing, Vec2 low, Vec2 high, auto&& accepts) {
            for (float y = low.y; y < high.y; y += spacing)
                for (float x = low.x; x < high.x; x += spacing) {
                    const Vec2 place = Vec2(x, y) + Vec2(shift(), shift()) * (spacing * 0.3f);
                    if (accepts(place)) AddPoint(place);
                }
        };
        const auto isOpen = [&](Vec2 place) {
            if (_shape.Kerb(place) > -_options.openSpacing * 0.35f) return false;
            _roads.FindNear(place, hits);
            for (const auto& hit : hits) {
                const auto& road = _roads.Roads()[std::size_t(hit.road)];
                if (hit.distance < road.HalfWidth() + 1 && !hit.isBeyondEnd && RowAt(hit, &Row::isLaned) >= 0)
                    return false;
            }
            return true;
        };
        for (const auto& junction : _roads.Junctions())
            fill(_options.openSpacing, OnGround(junction.position) - 60.0f, OnGround(junction.position) + 60.0f,
                 [&](Vec2 place) {
                     // Each place belongs to one junction, and to no yard.
                     for (const auto& yard : _shape.Yards())
                         if (_shape.DistanceTo(yard, place) < 4) return false;
                     const float own = glm::distance(place, OnGround(junction.position));
                     for (const auto& other : _roads.Junctions())
                         if (glm::distance(place, OnGround(other.position)) < own) return false;
                     return own < 60 && isOpen(place);
                 });
        for (const auto& yard : _shape.Yards()) fill(_options.openSpacing * 1.5f, yard.low, yard.high, isOpen);
        const Vec2 margin{_options.landMargin - RoadMap::Reach};
        fill(_options.landSpacing, _roads.Low() - margin, _roads.High() + margin,
             [&](Vec2 place) { return _shape.Wall(place) > std::min(_options.landSpacing * 0.3f, 8.0f); });
    }

    void Triangulate() {
        const Vec2 margin{_options.landMargin + 60};
        Delaunay mesh(Delaunay::Point(_roads.Low() - margin), Delaunay::Point(_roads.High() + margin));
        unsigned seed = 1;
        const auto nudge = [&] {
            seed = seed * 1664525u + 1013904223u;
            return (double(seed >> 8) / double(1 << 24) - 0.5) * 1e-5;
        };
        for (const auto& point : _plan.points)
            mesh.Add(Delaunay::Point(point.place) + Delaunay::Point{nudge(), nudge()});

        // Borders come last: what they cross gives way.
        for (const auto& [from, to] : _edges) mesh.Force(from + 3, to + 3);
        std::unordered_set<std::uint64_t> borders;
        for (const auto* lines : {&_plan.kerbs, &_plan.walls})
            for (const auto& line : *lines)
                for (std::size_t i = 0; i < line.size(); ++i) {
                    const int from = line[i], to = line[(i + 1) % line.size()];
                    mesh.Force(from + 3, to + 3);
                    borders.insert(PairOf(from + 3, to + 3));
                }
        // Triangles that no border parts are of one kind: the one that most of their area has.
        const auto& triangles = mesh.Triangles();
        std::vector<int> region(triangles.size(), -1);
        std::vector<int> open;
        for (int start = 0; start < int(triangles.size()); ++start) {
            if (region[std::size_t(start)] >= 0) continue;
            double areas[3] = {};
            std::vector<int> members;
            region[std::size_t(start)] = start;
            open.push_back(start);
            while (!open.empty()) {
                const int triangle = open.back();
                open.pop_back();
                members.push_back(triangle);
                const auto& [corner, next] = triangles[std::size_t(triangle)];
                for (std::size_t k = 0; k < 3; ++k) {
                    if (next[k] < 0 || region[std::size_t(next[k])] >= 0) continue;
                    if (borders.contains(PairOf(corner[(k + 1) % 3], corner[(k + 2) % 3]))) continue;
                    region[std::size_t(next[k])] = start;
                    open.push_back(next[k]);
                }
                const auto &a = mesh.Points()[std::size_t(corner[0])], &b = mesh.Points()[std::size_t(corner[1])],
                           &c = mesh.Points()[std::size_t(corner[2])];
                if (std::ranges::min(corner) < 3) {
                    areas[2] += 1e6;
                    continue;
                }
                const Vec2 middle((a + b + c) / 3.0);
                const double area = std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x));
                areas[_shape.Kerb(middle) < 0 ? 0 : _shape.Wall(middle) < 0 ? 1 : 2] += area;
            }
            const auto surface = Surface(std::max_element(areas, areas + 3) - areas);
            for (const int member : members) {
                const auto& corner = triangles[std::size_t(member)].corner;
                if (std::ranges::min(corner) >= 3)
                    _plan.triangles.push_back({{corner[0] - 3, corner[1] - 3, corner[2] - 3}, surface});
            }
        }
    }

    const GroundShape& _shape;
    const RoadMap& _roads;
    GroundPlanOptions _options;
    GroundPlan _plan;
    std::vector<std::vector<Row>> _rows;
    std::vector<std::pair<int, int>> _edges;
};

}  // namespace

GroundPlan MakeGroundPlan(const GroundShape& shape, const GroundPlanOptions& options) {
    return Builder(shape, options).Build();
}

}  // namespace cook
