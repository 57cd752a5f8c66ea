/*
 * Cuts triangles of the interface down to a convex outline. ClipShape::Cut turns an outline
 * counter-clockwise and trims it by the edges of the outer shape, so that nested shapes become one
 * polygon. CutTriangles puts the box of a triangle through Test and cuts what lies across an edge.
 * Both cut through CutAt, which goes by the sign of Side, so outlines must be convex and keep
 * their turn.
 */
#include "engine/ui/Clip.h"

#include <algorithm>

namespace {

// How far a point lies to the left of an edge of a counter-clockwise outline, which is inside.
float Side(Vec2 from, Vec2 to, Vec2 point) {
    // A cross product: the distance times the length of the edge. From (0, 0) to (2, 0), the point
    // (1, 3) gives 6. Signs and ratios can be relied on, not the bare value.
    const Vec2 along = to - from, there = point - from;
    return along.x * there.y - along.y * there.x;
}

// Positive for a counter-clockwise outline, negative for a clockwise one: a square of side 2 gives
// 4 or -4. Cut reads the turn from it.
float Area(const std::vector<Vec2>& outline) {
    float area = 0;
    for (std::size_t i = 0; i < outline.size(); ++i) {
        const Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        area += a.x * b.y - a.y * b.x;
    }
    return area / 2;
}

UiVertex Between(const UiVertex& a, const UiVertex& b, float share) {
    UiVertex vertex;
    vertex.position = glm::mix(a.position, b.position, share);
    vertex.colour = Mix(Colour(a.colour), Colour(b.colour), share);
    vertex.uv0 = glm::mix(a.uv0, b.uv0, share);
    vertex.uv1 = glm::mix(a.uv1, b.uv1, share);
    return vertex;
}

// Leaves of a convex polygon what lies on the inner side of an edge.
template<class Point, class Place, class Blend>
void CutAt(std::vector<Point>& polygon, Vec2 from, Vec2 to, Place place, Blend blend) {
    if (std::ranges::all_of(polygon, [&](const Point& point) { return Side(from, to, place(point)) >= 0; })) return;
    // The swap below hands the old storage back to this buffer, so repeated cuts seldom allocate.
    static thread_local std::vector<Point> left;
    left.clear();
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        const Point &a = polygon[i], &b = polygon[(i + 1) % polygon.size()];
        const float sideA = Side(from, to, place(a)), sideB = Side(from, to, place(b));
        if (sideA >= 0) left.push_back(a);
        // Sides of 3 and -1 put the new point 3/4 of the way from a to b. A point right on the
        // edge has side 0: it is kept above and makes no crossing, so it is not added twice.
        if ((sideA > 0 && sideB < 0) || (sideA < 0 && sideB > 0)) left.push_back(blend(a, b, sideA / (sideA - sideB)));
    }
    std::swap(polygon, left);
}

}  // namespace

std::shared_ptr<const ClipShape> ClipShape::Cut(const ClipShape* outer, std::vector<Vec2> outline) {
    auto shape = std::make_shared<ClipShape>();
    // A flat outline gives an empty shape, which hides everything; it does not mean "no clipping".
    if (std::abs(Area(outline)) < 1e-3f) return shape;
    if (Area(outline) < 0) std::ranges::reverse(outline);
    shape->_outline = std::move(outline);
    if (!outer) return shape;
    for (std::size_t i = 0; i < outer->_outline.size(); ++i) {
        CutAt(
            shape->_outline, outer->_outline[i], outer->_outline[(i + 1) % outer->_outline.size()],
            [](Vec2 point) { return point; }, [](Vec2 a, Vec2 b, float share) { return glm::mix(a, b, share); });
    }
    // An empty outer shape may have no edges left to cut with, and the outline would come through
    // whole.
    if (outer->IsEmpty()) shape->_outline.clear();
    return shape;
}

Bounds ClipShape::Around() const {
    Bounds bounds;
    for (const Vec2& point : _outline) bounds.Add(Vec3(point, 0));
    return bounds;
}

ClipShape::Where ClipShape::Test(const Bounds& bounds) const {
    if (IsEmpty()) return Where::Outside;
    bool isInside = true;
    const Vec2 corners[] = {
        Vec2(bounds.min), {bounds.min.x, bounds.max.y}, Vec2(bounds.max), {bounds.max.x, bounds.min.y}};
    for (std::size_t i = 0; i < _outline.size(); ++i) {
        int inside = 0;
        for (const Vec2& corner : corners)
            inside += Side(_outline[i], _outline[(i + 1) % _outline.size()], corner) >= 0;
        // One edge with the whole box beyond it is proof enough. A box near a corner of the
        // outline may count as Across though it lies outside; cutting then leaves nothing of it.
        if (inside == 0) return Where::Outside;
        isInside = isInside && inside == 4;
    }
    return isInside ? Where::Inside : Where::Across;
}

void ClipShape::CutTriangles(std::vector<UiVertex>& vertices, const std::vector<std::uint32_t>& triangles,
                             std::uint32_t first, std::vector<std::uint32_t>& indices) const {
    static thread_local std::vector<UiVertex> polygon;
    for (std::size_t t = 0; t + 2 < triangles.size(); t += 3) {
        const std::uint32_t corners[] = {first + triangles[t], first + triangles[t + 1], first + triangles[t + 2]};
        Bounds bounds;
        for (const auto corner : corners) bounds.Add(vertices[corner].position);
        const auto where = Test(bounds);
        if (where == Where::Outside) continue;
        if (where == Where::Inside) {
            indices.insert(indices.end(), corners, corners + 3);
            continue;
        }
        // Copies, since adding to `vertices` below may move its storage. The old vertices stay, as
        // other triangles may share them.
        polygon.assign({vertices[corners[0]], vertices[corners[1]], vertices[corners[2]]});
        for (std::size_t i = 0; i < _outline.size() && polygon.size() > 2; ++i) {
            CutAt(
                polygon, _outline[i], _outline[(i + 1) % _outline.size()],
                [](const UiVertex& vertex) { return Vec2(vertex.position); }, Between);
        }
        if (polygon.size() < 3) continue;
        const auto start = std::uint32_t(vertices.size());
        vertices.insert(vertices.end(), polygon.begin(), polygon.end());
        // Takes the last index, not a count: five corners added after ten vertices give 10 and 14.
        AddConvex(indices, start, std::uint32_t(vertices.size()) - 1);
    }
}
