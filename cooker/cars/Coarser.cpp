/*
 * Takes triangles out of a mesh by drawing the two ends of an edge together, cheapest first. Weld
 * merges close corners into points, MeasurePlanes gives the points the planes and livery of their
 * faces, and Offer prices an edge and picks the place it shrinks to. Run takes offers until one
 * costs the tolerance or more; Join carries one out and offers the edges around it anew. Outdated
 * offers stay queued and are told by their versions. The mesh keeps its own corners, which
 * MoveCorner brings along.
 */
#include "cooker/cars/Coarser.h"

#include <algorithm>
#include <array>
#include <map>
#include <optional>
#include <queue>
#include <set>
#include <utility>

namespace cook {
namespace {

// Tells how far a place is from planes, on average.
class Planes {
public:
    // With the plane as dot(n, p) + d = 0, its squared distance from p opens into three sums. Any
    // number of planes takes the same room, and two points' planes can simply be added.
    void Add(Vec3 normal, Vec3 on, double weight) {
        const glm::dvec3 n(normal);
        const double d = -glm::dot(n, glm::dvec3(on));
        _squares += glm::outerProduct(n, n) * weight;
        _slope += n * (d * weight);
        _rest += d * d * weight;
    }
    void AddFace(Vec3 normal, Vec3 on, double size) {
        // Only faces count in the weight that From divides by. Planes put in by Add alone raise
        // the cost without thinning out the mean.
        Add(normal, on, size);
        _weight += size;
    }
    friend Planes operator+(Planes a, const Planes& b) {
        a._squares += b._squares, a._slope += b._slope, a._rest += b._rest;
        a._weight += b._weight;
        return a;
    }
    double From(Vec3 place) const {
        const glm::dvec3 p(place);
        const double sum = glm::dot(p, _squares * p) + 2 * glm::dot(_slope, p) + _rest;
        // A single face of size 2, seen from 3 mm away, gives 2 * 9 / 2 and so 3 mm. Rounding can
        // bring the sum just below 0, hence the max.
        return std::sqrt(std::max(sum, 0.0) / std::max(_weight, 1e-12));
    }
    // The place that is nearest to all of them, where there is a single one.
    std::optional<Vec3> Nearest() const {
        const double size = _squares[0][0] + _squares[1][1] + _squares[2][2];
        // Planes that all face one way or share a line have a determinant of 0. Three at right
        // angles with equal weights reach 1/27 of size cubed; below 1/1000 the place would be too
        // unsteady to use.
        if (glm::determinant(_squares) < 1e-3 * size * size * size) return {};
        return Vec3(glm::inverse(_squares) * -_slope);
    }

private:
    glm::dmat3 _squares{0};
    glm::dvec3 _slope{0};
    double _rest = 0, _weight = 0;
};

// What a step in the livery costs, beside one of the shape: 1 cm is as bad as 2 mm.
constexpr double LiveryWeight = 0.2;

// The place in the livery of each place on the face, and of those beside it if the livery went on evenly.
std::optional<glm::dmat4x2> LiveryOn(const Face& face) {
    const auto& [a, b, c] = face.corners;
    const glm::dvec3 toB(b.position - a.position), toC(c.position - a.position), normal = glm::cross(toB, toC);
    const double size = glm::dot(normal, normal);
    // The size is both squared lengths times the squared sine of the angle at a. Slivers within
    // about 0.6 degrees of flat, and edges of no length, give no answer.
    if (size <= 1e-4 * glm::dot(toB, toB) * glm::dot(toC, toC)) return {};
    const glm::dvec2 alongB(b.metres - a.metres), alongC(c.metres - a.metres);
    // Takes toB and toC to their steps in the livery and the normal to none, so a place above the
    // face gets the same livery as the one below it.
    const auto slope = glm::dmat3x2(alongB, alongC, glm::dvec2{0}) * glm::inverse(glm::dmat3(toB, toC, normal));
    return glm::dmat4x2(slope[0], slope[1], slope[2], glm::dvec2(a.metres) - slope * glm::dvec3(a.position));
}

// Where a place lies in the livery by the faces around it. Even flat panels are laid out in a curve, so they differ.
class LiveryPlace {
public:
    void Add(const glm::dmat4x2& livery, double weight) {
        _squares += glm::transpose(livery) * livery * weight;
        _sum += livery * weight;
        _weight += weight;
    }
    friend LiveryPlace operator+(LiveryPlace a, const LiveryPlace& b) {
        a._squares += b._squares, a._sum += b._sum, a._weight += b._weight;
        return a;
    }
    Vec2 Of(Vec3 place) const { return _sum * glm::dvec4(place, 1) / _weight; }
    // How far they are from that, on average.
    double SpreadAt(Vec3 place) const {
        const glm::dvec4 p(place, 1);
        const glm::dvec2 middle = _sum * p / _weight;
        // The mean of the squares less the square of the mean. Two equal faces that put the place
        // 10 mm apart spread by 5 mm, which LiveryWeight turns into a cost of 1 mm.
        return std::sqrt(std::max(glm::dot(p, _squares * p) / _weight - glm::dot(middle, middle), 0.0));
    }

private:
    glm::dmat4 _squares{0};
    glm::dmat4x2 _sum{0};
    double _weight = 0;
};

// They are seen from afar, however small they are.
bool IsLamp(const Finish& finish) {
    return finish.surface == CarSurface::Headlight || finish.surface == CarSurface::Taillight ||
           finish.surface == CarSurface::BrakeLight || finish.surface == CarSurface::ReverseLight;
}

class Simplification {
public:
    Simplification(CarMesh& mesh, float tolerance) : _mesh(mesh) {
        Weld(tolerance);
        for (std::size_t i = 0; i < _faces.size(); ++i)
            for (const int point : _faces[i]) _points[std::size_t(point)].faces.insert(i);
        MeasurePlanes();
        // An edge between two faces is offered from both; joining it once makes the second offer
        // outdated.
        for (std::size_t i = 0; i < _faces.size(); ++i)
            for (int k = 0; k < 3; ++k) Offer(_faces[i][k], _faces[i][(k + 1) % 3]);
    }

    void Run(double tolerance) {
        while (!_offers.empty() && _offers.top().cost < tolerance) {
            const Joint joint = _offers.top();
            _offers.pop();
            const auto &a = At(joint.a), &b = At(joint.b);
            // Versions only grow, so an equal sum means that neither end has changed since the
            // offer. A point without faces is gone. An offer refused for turning faces is dropped,
            // and comes again only after a join at one of its ends.
            if (a.version + b.version == joint.versions && !a.faces.empty() && !b.faces.empty() &&
                !TurnsFacesOver(joint))
                Join(joint);
        }
        std::size_t kept = 0;
        // The list _faces is not packed along with the mesh, so its numbers no longer match
        // afterwards: Run is good for one call.
        for (std::size_t i = 0; i < _faces.size(); ++i)
            if (!IsGone(i)) _mesh.faces[kept++] = _mesh.faces[i];
        _mesh.faces.resize(kept);
    }

private:
    using Points = std::array<int, 3>;
    struct Point {
        Vec3 place;
        Planes planes;
        std::map<int, LiveryPlace> livery;  // by island
        std::set<std::size_t> faces;
        int version = 0;
    };
    struct Joint {
        double cost;
        int a, b, versions;
        Vec3 place;
        // Turned round, because a priority_queue keeps the greatest on top and the cheapest has to
        // come first.
        bool operator<(const Joint& other) const { return cost > other.cost; }
    };

    Point& At(int point) { return _points[std::size_t(point)]; }
    bool IsGone(std::size_t face) const {
        const auto& [a, b, c] = _faces[face];
        return a == b || b == c || c == a;
    }
    Vec3 Normal(const Points& face) {
        return glm::cross(At(face[1]).place - At(face[0]).place, At(face[2]).place - At(face[0]).place);
    }

    void Weld(float size) {
        std::map<std::array<int, 3>, std::pair<int, Vec4>> cells;
        const auto cellOf = [&](Vec3 place) {
            // Rounds to the nearest cell: with a size of 10 mm, 4 mm falls in cell 0 and 6 mm in
            // cell 1, so close places on either side of a border stay apart. The size must be
            // above 0.
            const Vec3 cell = glm::floor(place / size + 0.5f);
            return std::array{int(cell.x), int(cell.y), int(cell.z)};
        };
        for (const auto& face : _mesh.faces)
            for (const auto& corner : face.corners) {
                auto& [point, sum] =
                    cells.try_emplace(cellOf(corner.position), int(cells.size()), Vec4{0}).first->second;
                sum += Vec4(corner.position, 1);
            }
        _points.resize(cells.size());
        for (const auto& [cell, point] : cells) At(point.first).place = Vec3(point.second) / point.second.w;
        const auto pointOf = [&](const Corner& corner) { return cells.at(cellOf(corner.position)).first; };
        std::set<Points> known;
        std::erase_if(_mesh.faces, [&](const Face& face) {
            Points points{pointOf(face.corners[0]), pointOf(face.corners[1]), pointOf(face.corners[2])};
            if (points[0] == points[1] || points[1] == points[2] || points[2] == points[0]) return true;
            // Putting the least number first keeps the winding: (5, 2, 9) and (9, 5, 2) both
            // become (2, 9, 5) and count as one, while a triangle facing the other way stays.
            std::ranges::rotate(points, std::ranges::min_element(points));
            return !known.insert(points).second;
        });
        for (std::size_t i = 0; i < _mesh.faces.size(); ++i) {
            const auto& corners = _mesh.faces[i].corners;
            // Looked up before the corners move, since cells are found by the old positions.
            _faces.push_back({pointOf(corners[0]), pointOf(corners[1]), pointOf(corners[2])});
            for (int k = 0; k < 3; ++k) MoveCorner(i, k, At(_faces[i][std::size_t(k)]).place);
        }
    }

    // Outlines, and lines between two finishes, hold their place as well.
    void MeasurePlanes() {
        std::map<std::pair<int, int>, std::vector<std::size_t>> sides;
        for (std::size_t i = 0; i < _faces.size(); ++i) {
            const Vec3 normal = Normal(_faces[i]);
            const float size = glm::length(normal);
            for (std::size_t k = 0; k < 3; ++k) {
                const int a = _faces[i][k], b = _faces[i][(k + 1) % 3];
                if (size > 1e-8f) At(a).planes.AddFace(normal / size, At(a).place, size);
                sides[std::minmax(a, b)].push_back(i);
            }
            if (const auto livery = LiveryOn(_mesh.faces[i]); livery && _mesh.faces[i].island >= 0)
                for (const int point : _faces[i]) At(point).livery[_mesh.faces[i].island].Add(*livery, size);
        }
        for (const auto& [side, faces] : sides) {
            const auto finish = [&](std::size_t i) { return _mesh.faces[faces[i]].finish.surface; };
            // An inner edge within one surface needs no hold. What remains is a rim, a change of
            // surface, or an edge with more than two faces.
            if (faces.size() == 2 && finish(0) == finish(1)) continue;
            const bool isLamp =
                std::ranges::any_of(faces, [&](std::size_t i) { return IsLamp(_mesh.faces[i].finish); });
            const Vec3 along = At(side.second).place - At(side.first).place;
            // Gives a plane through the edge, upright on its first face: sliding along the edge is
            // free and leaving it costs. The weight goes by squared length, so 0.1 m counts 0.005,
            // or 0.08 on a lamp.
            const Vec3 across = glm::cross(along, Normal(_faces[faces[0]]));
            const float size = glm::length(across);
            if (size < 1e-8f) continue;
            for (const int point : {side.first, side.second})
                At(point).planes.Add(across / size, At(point).place, glm::dot(along, along) * (isLamp ? 8.0f : 0.5f));
        }
    }

    void Offer(int a, int b) {
        const Planes planes = At(a).planes + At(b).planes;
        const Vec3 from = At(a).place, to = At(b).place, middle = (from + to) / 2.0f;
        std::vector<Vec3> places{from, to, middle};
        // Planes at a slight angle can meet far away, so their nearest place counts only within
        // the edge's length of the middle.
        if (const auto nearest = planes.Nearest(); nearest && glm::distance(*nearest, middle) < glm::distance(from, to))
            places.push_back(*nearest);
        const auto livery = JoinedLivery(At(a), At(b));
        const auto costOf = [&](Vec3 place) {
            double cost = planes.From(place);
            for (const auto& [island, each] : livery) cost = std::hypot(cost, each.SpreadAt(place) * LiveryWeight);
            return cost;
        };
        const Vec3 best = *std::ranges::min_element(places, {}, costOf);
        // Of those that cost nothing the shortest goes first.
        const double cost = costOf(best) + 1e-5 * glm::distance(from, to);
        _offers.push({cost, a, b, At(a).version + At(b).version, best});
    }

    static std::map<int, LiveryPlace> JoinedLivery(const Point& a, const Point& b) {
        auto livery = a.livery;
        for (const auto& [island, place] : b.livery) livery[island] = livery[island] + place;
        return livery;
    }

    bool TurnsFacesOver(const Joint& joint) {
        for (const auto& [point, other] : {std::pair{joint.a, joint.b}, std::pair{joint.b, joint.a}})
            for (const std::size_t face : At(point).faces) {
                const auto& points = _faces[face];
                // Faces that hold both ends vanish in the join, so only the others can turn.
                if (std::ranges::count(points, other) > 0) continue;
                const Vec3 before = Normal(points), kept = std::exchange(At(point).place, joint.place);
                const Vec3 after = Normal(points);
                At(point).place = kept;
                // The cosine of about 73 degrees is 0.3, and a join that turns a face further than
                // that is refused.
                if (glm::dot(before, after) < 0.3f * glm::length(before) * glm::length(after)) return true;
            }
        return false;
    }

    void Join(const Joint& joint) {
        auto &kept = At(joint.a), &lost = At(joint.b);
        for (const std::size_t face : lost.faces) {
            std::ranges::replace(_faces[face], joint.b, joint.a);
            if (IsGone(face)) {
                // The face no longer names the lost point, so this does not touch the set being
                // walked.
                for (const int point : _faces[face]) At(point).faces.erase(face);
            } else {
                kept.faces.insert(face);
            }
        }
        lost.faces.clear();
        kept.place = joint.place;
        kept.planes = kept.planes + lost.planes;
        kept.livery = JoinedLivery(kept, lost);
        // Both go up to outdate the offers for either end. This has to come before the new offers
        // below, which note the versions.
        ++kept.version, ++lost.version;
        std::set<int> neighbours;
        for (const std::size_t face : kept.faces)
            for (int k = 0; k < 3; ++k) {
                const int point = _faces[face][std::size_t(k)];
                if (point != joint.a) {
                    neighbours.insert(point);
                    continue;
                }
                // First the face's own livery is carried on to the new place. Where the point
                // knows the island, the mean of the faces around it then takes over, so that
                // corners on one island agree.
                MoveCorner(face, k, joint.place);
                const auto found = kept.livery.find(_mesh.faces[face].island);
                if (found != kept.livery.end()) _mesh.faces[face].corners[k].metres = found->second.Of(joint.place);
            }
        for (const int point : neighbours) Offer(joint.a, point);
    }

    // Its place in the livery moves along with it.
    void MoveCorner(std::size_t face, int number, Vec3 to) {
        auto& corner = _mesh.faces[face].corners[number];
        // Comes before the position changes, since LiveryOn needs the face as it still is. On a
        // sliver the metres stay as they were.
        if (const auto livery = LiveryOn(_mesh.faces[face])) corner.metres = *livery * glm::dvec4(to, 1);
        corner.position = to;
    }

    CarMesh& _mesh;
    std::vector<Points> _faces;
    std::vector<Point> _points;
    std::priority_queue<Joint> _offers;
};

}  // namespace

CarMesh Coarser(CarMesh mesh, float tolerance) {
    // One tolerance serves both as the size of the welding cells and as the limit of cost. The
    // work is done in place on this function's own copy.
    Simplification(mesh, tolerance).Run(tolerance);
    return mesh;
}

}  // namespace cook
