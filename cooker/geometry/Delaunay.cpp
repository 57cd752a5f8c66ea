/*
 * Grows a triangulation by splitting the triangle around each new point and flipping edges until
 * no neighbour's corner lies within a triangle's circle. Force then flips away the edges that
 * cross a wanted line. Triangles name each other by index and are rewritten in place, so each
 * change must also mend the neighbours' links through Relink and the points' _home through Settle.
 * Add all points before the first Force: the flips of a later Add know nothing of forced edges and
 * can undo them.
 */
#include "cooker/geometry/Delaunay.h"

#include <stdexcept>

namespace cook {
namespace {
// Twice the signed area of a, b, c: above 0 when they run counter-clockwise, 0 when they lie on
// one line. (0,0), (1,0), (0,1) gives 1.
double Turn(Delaunay::Point a, Delaunay::Point b, Delaunay::Point c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}
}  // namespace

Delaunay::Delaunay(Point low, Point high) {
    const Point middle = (low + high) * 0.5;
    // The added 1 keeps the outer triangle from collapsing when low equals high.
    const double reach = glm::length(high - low) * 20 + 1;
    // These three take the indices 0 to 2, so the first Add returns 3. Their order is
    // counter-clockwise, which Find and the tests for flips rely on.
    _points = {middle + Point{-reach, -reach}, middle + Point{reach, -reach}, middle + Point{0, reach}};
    _triangles = {{{0, 1, 2}, {-1, -1, -1}}};
    _home = {0, 0, 0};
}

int Delaunay::Add(Point p) {
    const int point = int(_points.size());
    _points.push_back(p);
    _home.push_back(0);
    const int home = Find(p);
    // A copy, because its slot is overwritten next and push_back may move the vector.
    const Triangle old = _triangles[std::size_t(home)];
    const int b = int(_triangles.size()), c = b + 1;
    // Each of the three has the new point as corner 0 and keeps one old edge across from it: home
    // the one facing old corner 0, b the one facing corner 1, c the one facing corner 2.
    _triangles[std::size_t(home)] = {{point, old.corner[1], old.corner[2]}, {old.next[0], b, c}};
    _triangles.push_back({{point, old.corner[2], old.corner[0]}, {old.next[1], c, home}});
    _triangles.push_back({{point, old.corner[0], old.corner[1]}, {old.next[2], home, b}});
    // The neighbour facing old corner 0 needs no change, since home keeps that edge.
    Relink(old.next[1], home, b), Relink(old.next[2], home, c);
    // Home has lost old corner 0, whose _home may still name it. Settling b and c moves it on.
    for (int triangle : {home, b, c}) Settle(triangle);
    for (int triangle : {home, b, c}) Legalise(triangle, point);
    return point;
}

void Delaunay::Force(int from, int to) {
    auto crossed = CrossedEdges(from, to);
    for (int guard = 0; !crossed.empty(); ++guard) {
        if (guard > 100000) throw std::logic_error("An outline crosses itself");
        const auto [left, right] = crossed.front();
        crossed.pop_front();
        // Flips change which triangles hold an edge, so the queue keeps pairs of points and the
        // triangle is looked up anew each time.
        const auto [triangle, k] = FindEdge(left, right);
        // Where the two triangles form no convex shape, the other diagonal would lie outside it.
        // The edge waits at the back until flips of others have changed its surroundings.
        if (!IsConvex(triangle, k)) {
            crossed.push_back({left, right});
            continue;
        }
        const int other = _triangles[std::size_t(triangle)].next[std::size_t(k)];
        // Both ends of the new diagonal must be read before Flip rewrites the triangles.
        const int a = _triangles[std::size_t(triangle)].corner[std::size_t(k)];
        const int b = _triangles[std::size_t(other)].corner[std::size_t(CornerFacing(other, triangle))];
        Flip(triangle, k);
        // An edge that ends in from or to does not count as crossing, so the queue can run empty.
        if (Crosses(from, to, a, b)) crossed.push_back({a, b});
    }
}

// Walks from the triangle found last towards p, leaving through an edge that has p on its outer
// side. This is why points near each other are found quickly.
int Delaunay::Find(Point p) {
    int triangle = _last;
    for (std::size_t guard = 0; guard < _triangles.size() * 3 + 10; ++guard) {
        const auto& t = _triangles[std::size_t(triangle)];
        int leave = -1;
        for (std::size_t k = 0; k < 3 && leave < 0; ++k) {
            // The edge tried first changes with each step, so that the walk does not keep circling
            // the same triangles.
            const std::size_t e = (guard + k) % 3;
            if (Turn(_points[std::size_t(t.corner[(e + 1) % 3])], _points[std::size_t(t.corner[(e + 2) % 3])], p) < 0)
                leave = int(e);
        }
        // A point right on an edge has a turn of 0 and counts as inside. At the outer rim the walk
        // ends too.
        if (leave < 0 || t.next[std::size_t(leave)] < 0) return _last = triangle;
        triangle = t.next[std::size_t(leave)];
    }
    return _last = triangle;
}

void Delaunay::Relink(int triangle, int from, int to) {
    if (triangle < 0) return;
    for (auto& next : _triangles[std::size_t(triangle)].next)
        if (next == from) next = to;
}

// Answers 2 without a check when neither of the others fits, so the two must really be neighbours.
int Delaunay::CornerFacing(int triangle, int neighbour) const {
    const auto& next = _triangles[std::size_t(triangle)].next;
    return next[0] == neighbour ? 0 : next[1] == neighbour ? 1 : 2;
}

// The corner must have a neighbour across from it. Both triangles that a flip would make, a-b-d
// and a-d-c, must turn counter-clockwise by more than a rounding error, or one would be flat or
// inside out.
bool Delaunay::IsConvex(int triangle, int corner) const {
    const auto& t = _triangles[std::size_t(triangle)];
    const auto k = std::size_t(corner);
    const int other = t.next[k];
    const Point a = _points[std::size_t(t.corner[k])], b = _points[std::size_t(t.corner[(k + 1) % 3])];
    const Point c = _points[std::size_t(t.corner[(k + 2) % 3])];
    const Point d =
        _points[std::size_t(_triangles[std::size_t(other)].corner[std::size_t(CornerFacing(other, triangle))])];
    return Turn(a, b, d) > 1e-12 && Turn(a, d, c) > 1e-12;
}

// Turns the edge across from a corner into the other diagonal.
void Delaunay::Flip(int triangle, int corner) {
    const auto k = std::size_t(corner);
    const int other = _triangles[std::size_t(triangle)].next[k];
    const auto m = std::size_t(CornerFacing(other, triangle));
    // Copies, since both slots are overwritten below.
    const Triangle t = _triangles[std::size_t(triangle)], o = _triangles[std::size_t(other)];
    const int a = t.corner[k], b = t.corner[(k + 1) % 3], c = t.corner[(k + 2) % 3], d = o.corner[m];
    const int ab = t.next[(k + 2) % 3], ca = t.next[(k + 1) % 3];
    const int bd = o.next[(m + 1) % 3], dc = o.next[(m + 2) % 3];
    // The other runs d, c, b: across from c lies b-d, across from b lies d-c.
    _triangles[std::size_t(triangle)] = {{a, b, d}, {bd, other, ab}};
    _triangles[std::size_t(other)] = {{a, d, c}, {dc, ca, triangle}};
    // Only b-d and c-a change their triangle; a-b and d-c stay with the one they had.
    Relink(bd, other, triangle), Relink(ca, triangle, other);
    Settle(triangle), Settle(other);
}

// Tests the edge across from the new point. A flip puts two further edges across from it, so both
// triangles are tested in turn, until an edge passes or the rim is reached.
void Delaunay::Legalise(int triangle, int point) {
    const auto& corner = _triangles[std::size_t(triangle)].corner;
    const int k = corner[0] == point ? 0 : corner[1] == point ? 1 : 2;
    const int other = _triangles[std::size_t(triangle)].next[std::size_t(k)];
    if (other < 0) return;
    const Point d =
        _points[std::size_t(_triangles[std::size_t(other)].corner[std::size_t(CornerFacing(other, triangle))])];
    const Point a = _points[std::size_t(corner[0])] - d, b = _points[std::size_t(corner[1])] - d;
    const Point c = _points[std::size_t(corner[2])] - d;
    // Above 0 when d lies inside the circle through the three corners. For (0,0), (1,0), (0,1) a d
    // at (1,1) lies right on it and gives 0. The tolerance keeps such a square from being flipped
    // back and forth.
    const double inCircle = glm::dot(a, a) * (b.x * c.y - b.y * c.x) - glm::dot(b, b) * (a.x * c.y - a.y * c.x) +
                            glm::dot(c, c) * (a.x * b.y - a.y * b.x);
    if (inCircle <= 1e-12 || !IsConvex(triangle, k)) return;
    Flip(triangle, k);
    Legalise(triangle, point), Legalise(other, point);
}

// Each line must have the ends of the other on different sides. Lines that share an end never
// cross.
bool Delaunay::Crosses(int from, int to, int a, int b) const {
    if (a == from || a == to || b == from || b == to) return false;
    const Point start = _points[std::size_t(from)], end = _points[std::size_t(to)];
    const Point left = _points[std::size_t(a)], right = _points[std::size_t(b)];
    return (Turn(start, end, left) > 0) != (Turn(start, end, right) > 0) &&
           (Turn(left, right, start) > 0) != (Turn(left, right, end) > 0);
}

template<class Visit>
void Delaunay::Around(int point, Visit&& visit) const {
    const int first = _home[std::size_t(point)];
    // One way round, then the other where the way ends outside.
    for (const std::size_t turn : {1, 2}) {
        for (int triangle = first; triangle >= 0;) {
            const auto& t = _triangles[std::size_t(triangle)];
            const std::size_t k = t.corner[0] == point ? 0 : t.corner[1] == point ? 1 : 2;
            if (visit(triangle, int(k))) return;
            triangle = t.next[(k + turn) % 3];
            if (triangle == first) return;
        }
    }
}

std::pair<int, int> Delaunay::FindEdge(int a, int b) const {
    std::pair<int, int> found{-1, 0};
    Around(a, [&](int triangle, int k) {
        // Matches the triangle in which b follows a counter-clockwise; the edge then lies across
        // from the third corner.
        if (_triangles[std::size_t(triangle)].corner[std::size_t(k + 1) % 3] != b) return false;
        found = {triangle, (k + 2) % 3};
        return true;
    });
    if (found.first < 0) throw std::logic_error("A triangulation lost an edge");
    return found;
}

std::deque<std::pair<int, int>> Delaunay::CrossedEdges(int from, int to) const {
    std::deque<std::pair<int, int>> crossed;
    int triangle = -1, facing = 0;
    Around(from, [&](int t, int k) {
        const auto& corner = _triangles[std::size_t(t)].corner;
        const int a = corner[std::size_t(k + 1) % 3], b = corner[std::size_t(k + 2) % 3];
        // The edge is there already: triangle stays -1, the loop below is skipped and Force has
        // nothing to flip.
        if (a == to || b == to) return true;
        if (!Crosses(from, to, a, b)) return false;
        triangle = t, facing = k;
        return true;
    });
    while (triangle >= 0) {
        const auto& t = _triangles[std::size_t(triangle)];
        const int a = t.corner[std::size_t(facing + 1) % 3], b = t.corner[std::size_t(facing + 2) % 3];
        crossed.push_back({a, b});
        const int other = t.next[std::size_t(facing)];
        const int m = CornerFacing(other, triangle);
        const auto& corner = _triangles[std::size_t(other)].corner;
        const int tip = corner[std::size_t(m)];
        if (tip == to) break;
        // On through the edge on the far side of the tip.
        const int next = corner[std::size_t(m + 1) % 3], last = corner[std::size_t(m + 2) % 3];
        triangle = other;
        // The edge from tip to next lies across from last, at m + 2, and the one from tip to last
        // across from next, at m + 1.
        if (Crosses(from, to, tip, next))
            facing = (m + 2) % 3;
        else if (Crosses(from, to, tip, last))
            facing = (m + 1) % 3;
        else
            throw std::logic_error("A line of an outline runs through a point");
    }
    return crossed;
}

}  // namespace cook
