/*
 * Turns simple shapes into triangles with a finish, a place in metres and a smoothing group. The
 * shapes all end in Triangle, most of them by way of Quad, and as it drops what has no area,
 * callers may pass corners that coincide. Island and group numbers come from two counters; Add and
 * AddMirrored shift the numbers of what they append and then raise the counters, so that the new
 * faces share none with the old.
 */
#include "cooker/cars/CarMesh.h"

#include <algorithm>
#include <map>
#include <numbers>

#include "cooker/cars/Triangulation.h"

namespace cook {

void CarMesh::Triangle(Corner a, Corner b, Corner c, const Finish& finish, int island, int smoothing) {
    const Vec3 face = glm::cross(b.position - a.position, c.position - a.position);
    // This is the square of twice the area, so triangles below about 5e-8 square metres are
    // dropped.
    if (glm::dot(face, face) < 1e-14f) return;
    // Without normals the dot is 0 and the given order stands.
    if (glm::dot(face, a.normal + b.normal + c.normal) < 0) std::swap(b, c);
    faces.push_back({{a, b, c}, finish, island, smoothing});
}

void CarMesh::Quad(const Corner& a, const Corner& b, const Corner& c, const Corner& d, const Finish& finish, int island,
                   int smoothing) {
    Triangle(a, b, c, finish, island, smoothing);
    Triangle(a, c, d, finish, island, smoothing);
}

void CarMesh::Patch(int columns, int rows, const std::function<Vec3(float, float)>& place, const Finish& finish,
                    bool isFlipped) {
    // Each place is worked out once, so that neighbours share exactly the same points. Columns and
    // rows must be at least 1.
    std::vector<Vec3> points;
    for (int j = 0; j <= rows; ++j)
        for (int i = 0; i <= columns; ++i) points.push_back(place(float(i) / float(columns), float(j) / float(rows)));
    const auto at = [&](int i, int j) { return points[std::size_t(j * (columns + 1) + i)]; };
    // Laid out by the lengths of its middle lines.
    std::vector<float> u{0}, v{0};
    for (int i = 1; i <= columns; ++i) u.push_back(u.back() + glm::length(at(i, rows / 2) - at(i - 1, rows / 2)));
    for (int j = 1; j <= rows; ++j) v.push_back(v.back() + glm::length(at(columns / 2, j) - at(columns / 2, j - 1)));
    const int island = NewIsland(finish), smoothing = NewSmoothing();
    for (int j = 0; j < rows; ++j) {
        for (int i = 0; i < columns; ++i) {
            const auto corner = [&](int x, int y) { return Corner{at(i + x, j + y), {u[i + x], v[j + y]}}; };
            const auto a = corner(0, 0), b = corner(0, 1), c = corner(1, 1), d = corner(1, 0);
            if (isFlipped)
                Quad(a, d, c, b, finish, island, smoothing);
            else
                Quad(a, b, c, d, finish, island, smoothing);
        }
    }
}

void CarMesh::Box(const Pose& pose, Vec3 half, const Finish& finish, float taper, float bevel) {
    if (bevel > 0) {
        // Lays the plate's thickness along the box's y, from its bottom up. Taper plays no part
        // here, and the bottom stays open since hasBack is off.
        const Pose lying = pose * Pose{{0, -half.y, 0}, FromEuler({-90, 0, 0})};
        return Plate(lying, {{{-half.x, -half.z}, {half.x, -half.z}, {half.x, half.z}, {-half.x, half.z}}}, 2 * half.y,
                     finish, bevel);
    }
    const auto corner = [&](int x, int y, int z) {
        const float width = y > 0 ? taper : 1;
        return pose * Vec3{float(x) * half.x * width, float(y) * half.y, float(z) * half.z * width};
    };
    for (int axis = 0; axis < 3; ++axis) {
        for (int side : {-1, 1}) {
            const auto at = [&](int u, int v) {
                int place[3];
                // The axis and the next two in turn form a right-handed set, so u then v runs
                // anticlockwise seen from the positive side. On the negative side b and d trade
                // places, metres included, to face outwards there too.
                place[axis] = side, place[(axis + 1) % 3] = u, place[(axis + 2) % 3] = v;
                return corner(place[0], place[1], place[2]);
            };
            const float width = 2 * half[(axis + 1) % 3], height = 2 * half[(axis + 2) % 3];
            const Corner a{at(-1, -1), {0, 0}}, b{at(side, -side), {side > 0 ? width : 0, side > 0 ? 0 : height}},
                c{at(1, 1), {width, height}}, d{at(-side, side), {side > 0 ? 0 : width, side > 0 ? height : 0}};
            Quad(a, b, c, d, finish, NewIsland(finish), NewSmoothing());
        }
    }
}

void CarMesh::Lathe(const Pose& pose, std::span<const Vec2> profile, int sides, const Finish& finish, float from,
                    float to, bool isSmooth) {
    const int island = NewIsland(finish);
    int smoothing = NewSmoothing();
    float along = 0;
    for (std::size_t k = 0; k + 1 < profile.size(); ++k) {
        const Vec2 a = profile[k], b = profile[k + 1];
        const float length = glm::length(b - a), radius = std::max(a.x, b.x);
        // A new group for each band leaves a crease between bands, while each stays smooth around
        // the axis.
        if (!isSmooth) smoothing = NewSmoothing();
        for (int i = 0; i < sides; ++i) {
            const auto at = [&](Vec2 p, int step) {
                const float share = float(i + step) / float(sides), angle = glm::radians(from + (to - from) * share);
                return Corner{pose * Vec3{std::cos(angle) * p.x, std::sin(angle) * p.x, p.y},
                              {share * 6.283f * radius, along + (p == a ? 0 : length)}};
            };
            // Where the profile touches the axis two corners coincide; Triangle drops one half and
            // the other closes the tip.
            Quad(at(a, 0), at(b, 0), at(b, 1), at(a, 1), finish, island, smoothing);
        }
        along += length;
    }
}

void CarMesh::Plate(const Pose& pose, const std::vector<std::vector<Vec2>>& outlines, float thickness,
                    const Finish& finish, float bevel, bool hasBack) {
    std::vector<Loop> tops;
    const int edge = NewIsland(finish);
    for (const auto& outline : outlines) {
        Loop loop = outline;
        // Twice the signed area, above 0 for an anticlockwise outline. The first outline is made
        // anticlockwise and holes clockwise.
        float area = 0;
        for (std::size_t i = 0, j = loop.size() - 1; i < loop.size(); j = i++)
            area += loop[j].x * loop[i].y - loop[i].x * loop[j].y;
        // The material lies on the left of every outline.
        if ((area > 0) != (&outline == &outlines.front())) std::ranges::reverse(loop);
        const std::size_t count = loop.size();
        Loop top = loop;
        for (std::size_t i = 0; bevel > 0 && i < count; ++i) {
            const Vec2 in = glm::normalize(loop[i] - loop[(i + count - 1) % count]);
            const Vec2 out = glm::normalize(loop[(i + 1) % count] - loop[i]);
            // Both directions turned left point into the material, and their sum halves the
            // corner. The tiny extra keeps normalize off zero where the outline doubles back.
            const Vec2 side = glm::normalize(Vec2{-in.y - out.y, in.x + out.x} + Vec2{1e-6f, 0});
            // A square corner gives a dot of 0.707, so a bevel of 10 mm moves it 14.1 mm and each
            // side 10 mm. The floor of 0.4 holds sharp corners to 2.5 times the bevel.
            top[i] = loop[i] + side * (bevel / std::max(glm::dot(side, Vec2{-in.y, in.x}), 0.4f));
        }
        const int smoothing = NewSmoothing(), slope = NewSmoothing();
        const float rise = thickness - bevel;
        float along = 0;
        for (std::size_t i = 0; i < count; ++i) {
            const std::size_t next = (i + 1) % count;
            const float length = glm::length(loop[next] - loop[i]);
            const auto corner = [&](const Loop& ring, std::size_t k, float height, float row) {
                // The last side ends at along + length although its corner is the first one again;
                // a 0 there would run the livery back over the whole edge.
                return Corner{pose * Vec3{ring[k], height}, {k == i ? along : along + length, row}};
            };
            Quad(corner(loop, i, 0, 0), corner(loop, next, 0, 0), corner(loop, next, rise, rise),
                 corner(loop, i, rise, rise), finish, edge, smoothing);
            if (bevel > 0)
                Quad(corner(loop, i, rise, rise), corner(loop, next, rise, rise),
                     corner(top, next, thickness, rise + bevel), corner(top, i, thickness, rise + bevel), finish, edge,
                     slope);
            along += length;
        }
        tops.push_back(std::move(top));
    }
    // The triangles number their corners through all loops in turn, so the points are strung
    // together in that order.
    std::vector<Vec2> points;
    for (const auto& top : tops) points.insert(points.end(), top.begin(), top.end());
    const int island = NewIsland(finish), face = NewSmoothing();
    for (const auto& [a, b, c] : Triangulate(tops, {})) {
        const auto corner = [&](int i) {
            return Corner{pose * Vec3{points[std::size_t(i)], thickness}, points[std::size_t(i)]};
        };
        Triangle(corner(a), corner(b), corner(c), finish, island, face);
    }
    if (!hasBack) return;
    const int back = NewIsland(finish), behind = NewSmoothing();
    for (const auto& [a, b, c] : Triangulate({outlines}, {})) {
        const auto corner = [&](int i) {
            return Corner{pose * Vec3{outlines[0][std::size_t(i)], 0}, outlines[0][std::size_t(i)]};
        };
        // Two corners trade places so that the back faces away from the top.
        Triangle(corner(a), corner(c), corner(b), finish, back, behind);
    }
}

void CarMesh::Add(const CarMesh& other) {
    for (auto face : other.faces) {
        // Islands count from 0 and groups from 1: with 3 islands and 5 groups here, the other's
        // first island becomes 3 and its first group 6. A face without livery keeps its -1.
        if (face.island >= 0) face.island += _islands;
        face.smoothing += _smoothings;
        faces.push_back(face);
    }
    _islands += other._islands, _smoothings += other._smoothings;
}

void CarMesh::AddMirrored(std::size_t firstFace) {
    // Taken before the loop, which appends to the same list and would otherwise mirror its own
    // copies.
    const std::size_t end = faces.size();
    const int islands = _islands, smoothings = _smoothings;
    for (std::size_t i = firstFace; i < end; ++i) {
        Face face = faces[i];
        for (auto& corner : face.corners) {
            corner.position.x = -corner.position.x, corner.normal.x = -corner.normal.x;
            if (face.island >= 0) corner.metres.x = -corner.metres.x;
        }
        // Mirroring reverses the winding, and the swap makes the face look outwards again.
        std::swap(face.corners[1], face.corners[2]);
        if (face.island >= 0) face.island += islands;
        face.smoothing += smoothings;
        faces.push_back(face);
    }
    // Doubled even if only the last faces were copied, which leaves some numbers unused but none
    // shared.
    _islands *= 2, _smoothings *= 2;
}

// Only positions change: normals and metres stay, and the winding is not turned, so a move that
// mirrors would leave faces inside out.
void CarMesh::Transform(std::size_t firstFace, const std::function<Vec3(Vec3)>& move) {
    for (std::size_t i = firstFace; i < faces.size(); ++i)
        for (auto& corner : faces[i].corners) corner.position = move(corner.position);
}

Bounds CarMesh::GetBounds() const {
    Bounds bounds;
    for (const auto& face : faces)
        for (const auto& corner : face.corners) bounds.Add(corner.position);
    return bounds;
}

}  // namespace cook
