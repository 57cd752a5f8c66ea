#include "cooker/cars/Triangulation.h"

#include <algorithm>
#include <deque>
#include <stdexcept>

namespace cook {
namespace {

using Point = glm::dvec2;

double Turn(Point a, Point b, Point c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

// A Delaunay triangulation that grows point by point; edges of the outline are then flipped into it.
class Delaunay {
public:
    struct Triangle {
        std::array<int, 3> corner;
        std::array<int, 3> next;  // the neighbour across from each corner, -1 where there is none
    };
    std::vector<Point> points;
    std::vector<Triangle> triangles;

    Delaunay(Point low, Point high) {
        const Point middle = (low + high) * 0.5;
        const double reach = glm::length(high - low) * 20 + 1;
        points = {middle + Point{-reach, -reach}, middle + Point{reach, -reach}, middle + Point{0, reach}};
        triangles = {{{0, 1, 2}, {-1, -1, -1}}};
    }

    int Add(Point p) {
        const int point = int(points.size());
        points.push_back(p);
        const int home = Find(p);
        const Triangle old = triangles[home];
        const int b = int(triangles.size()), c = b + 1;
        triangles[home] = {{point, old.corner[1], old.corner[2]}, {old.next[0], b, c}};
        triangles.push_back({{point, old.corner[2], old.corner[0]}, {old.next[1], c, home}});
        triangles.push_back({{point, old.corner[0], old.corner[1]}, {old.next[2], home, b}});
        Relink(old.next[1], home, b), Relink(old.next[2], home, c);
        for (int triangle : {home, b, c}) Legalise(triangle, point);
        return point;
    }

    // Flips every edge that the line crosses until none does.
    void Force(int from, int to) {
        auto crossed = CrossedEdges(from, to);
        for (int guard = 0; !crossed.empty(); ++guard) {
            if (guard > 100000) throw std::logic_error("An outline crosses itself");
            const auto [left, right] = crossed.front();
            crossed.pop_front();
            const auto [triangle, k] = FindEdge(left, right);
            if (!IsConvex(triangle, k)) {
                crossed.push_back({left, right});
                continue;
            }
            const int other = triangles[triangle].next[k];
            const int a = triangles[triangle].corner[k], b = triangles[other].corner[CornerFacing(other, triangle)];
            Flip(triangle, k);
            if (Crosses(from, to, a, b)) crossed.push_back({a, b});
        }
    }

private:
    int _last = 0;

    int Find(Point p) {
        int triangle = _last;
        for (std::size_t guard = 0; guard < triangles.size() * 3 + 10; ++guard) {
            const auto& t = triangles[triangle];
            int leave = -1;
            for (int k = 0; k < 3 && leave < 0; ++k) {
                const int e = int((guard + std::size_t(k)) % 3);
                if (Turn(points[t.corner[(e + 1) % 3]], points[t.corner[(e + 2) % 3]], p) < 0) leave = e;
            }
            if (leave < 0 || t.next[leave] < 0) return _last = triangle;
            triangle = t.next[leave];
        }
        return _last = triangle;
    }
    void Relink(int triangle, int from, int to) {
        if (triangle < 0) return;
        for (auto& next : triangles[triangle].next)
            if (next == from) next = to;
    }
    int CornerFacing(int triangle, int neighbour) const {
        const auto& next = triangles[triangle].next;
        return next[0] == neighbour ? 0 : next[1] == neighbour ? 1 : 2;
    }
    bool IsConvex(int triangle, int k) const {
        const auto& t = triangles[triangle];
        const int other = t.next[k];
        const Point a = points[t.corner[k]], b = points[t.corner[(k + 1) % 3]], c = points[t.corner[(k + 2) % 3]];
        const Point d = points[triangles[other].corner[CornerFacing(other, triangle)]];
        return Turn(a, b, d) > 1e-12 && Turn(a, d, c) > 1e-12;
    }
    // Turns the edge across from corner k into the other diagonal.
    void Flip(int triangle, int k) {
        const int other = triangles[triangle].next[k], m = CornerFacing(other, triangle);
        const Triangle t = triangles[triangle], o = triangles[other];
        const int a = t.corner[k], b = t.corner[(k + 1) % 3], c = t.corner[(k + 2) % 3], d = o.corner[m];
        const int ab = t.next[(k + 2) % 3], ca = t.next[(k + 1) % 3];
        const int bd = o.next[(m + 1) % 3], dc = o.next[(m + 2) % 3];
        // The other runs d, c, b: across from c lies b-d, across from b lies d-c.
        triangles[triangle] = {{a, b, d}, {bd, other, ab}};
        triangles[other] = {{a, d, c}, {dc, ca, triangle}};
        Relink(bd, other, triangle), Relink(ca, triangle, other);
    }
    void Legalise(int triangle, int point) {
        const int k = triangles[triangle].corner[0] == point ? 0 : triangles[triangle].corner[1] == point ? 1 : 2;
        const int other = triangles[triangle].next[k];
        if (other < 0) return;
        const auto& t = triangles[triangle].corner;
        const Point d = points[triangles[other].corner[CornerFacing(other, triangle)]];
        const Point a = points[t[k]] - d, b = points[t[(k + 1) % 3]] - d, c = points[t[(k + 2) % 3]] - d;
        const double inCircle = glm::dot(a, a) * (b.x * c.y - b.y * c.x) - glm::dot(b, b) * (a.x * c.y - a.y * c.x) +
                                glm::dot(c, c) * (a.x * b.y - a.y * b.x);
        if (inCircle <= 1e-12 || !IsConvex(triangle, k)) return;
        Flip(triangle, k);
        Legalise(triangle, point), Legalise(other, point);
    }
    bool Crosses(int from, int to, int a, int b) const {
        if (a == from || a == to || b == from || b == to) return false;
        return (Turn(points[from], points[to], points[a]) > 0) != (Turn(points[from], points[to], points[b]) > 0) &&
               (Turn(points[a], points[b], points[from]) > 0) != (Turn(points[a], points[b], points[to]) > 0);
    }
    std::pair<int, int> FindEdge(int a, int b) const {
        for (int t = 0; t < int(triangles.size()); ++t) {
            const auto& corner = triangles[t].corner;
            for (int k = 0; k < 3; ++k)
                if (corner[(k + 1) % 3] == a && corner[(k + 2) % 3] == b) return {t, k};
        }
        throw std::logic_error("A triangulation lost an edge");
    }
    std::deque<std::pair<int, int>> CrossedEdges(int from, int to) const {
        std::deque<std::pair<int, int>> crossed;
        for (const auto& [corner, next] : triangles)
            for (int k = 0; k < 3; ++k)
                if (corner[k] < corner[(k + 1) % 3] && Crosses(from, to, corner[k], corner[(k + 1) % 3]))
                    crossed.push_back({corner[k], corner[(k + 1) % 3]});
        return crossed;
    }
};

}  // namespace

bool IsWithin(Vec2 p, const std::vector<Loop>& loops) {
    bool isInside = false;
    for (const auto& loop : loops) {
        for (std::size_t i = 0, j = loop.size() - 1; i < loop.size(); j = i++) {
            const Vec2 a = loop[i], b = loop[j];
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
    const auto nudge = [&] {
        seed = seed * 1664525u + 1013904223u;
        return (double(seed >> 8) / double(1 << 24) - 0.5) * 1e-5;
    };
    for (const auto& loop : loops)
        for (Vec2 point : loop) mesh.Add(Point(point) + Point{nudge(), nudge()});
    for (Vec2 point : inner) mesh.Add(Point(point) + Point{nudge(), nudge()});
    int first = 3;
    for (const auto& loop : loops) {
        const int count = int(loop.size());
        for (int i = 0; i < count; ++i) mesh.Force(first + i, first + (i + 1) % count);
        first += count;
    }
    std::vector<std::array<int, 3>> kept;
    for (const auto& [corner, next] : mesh.triangles) {
        if (std::ranges::min(corner) < 3) continue;
        const Point middle = (mesh.points[corner[0]] + mesh.points[corner[1]] + mesh.points[corner[2]]) / 3.0;
        if (IsWithin(Vec2(middle), loops)) kept.push_back({corner[0] - 3, corner[1] - 3, corner[2] - 3});
    }
    return kept;
}

}  // namespace cook
