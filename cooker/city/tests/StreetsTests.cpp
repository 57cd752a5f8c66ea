// What whoever drives through a district meets there.
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <set>

#include "cooker/city/District.h"
#include "cooker/city/DistrictCollision.h"
#include "cooker/city/Ramps.h"

namespace {

using namespace cook;

// Squares of half a metre, seen from above.
struct Squares : std::set<std::pair<int, int>> {
    // A square's numbers count half metres, so (3, -1) has its middle at (1.75, -0.25).
    static Vec2 Middle(const value_type& square) { return (Vec2(square.first, square.second) + 0.5f) * 0.5f; }

    // Takes samples at most a quarter of a metre apart, half a square's width, so a line leaves no
    // wide gaps. The added 1 keeps steps above zero when both ends are the same place.
    void AddLine(Vec2 from, Vec2 to) {
        const int steps = int(glm::distance(from, to) * 4) + 1;
        for (int i = 0; i <= steps; ++i) {
            // Rounds down before the cast, as int alone rounds towards zero: -0.3 m becomes -0.6
            // and belongs to square -1, not 0.
            const Vec2 place = glm::floor(glm::mix(from, to, float(i) / float(steps)) * 2.0f);
            insert({int(place.x), int(place.y)});
        }
    }
    // The reach counts squares to each side, the diagonal ones too: 1 looks at 3 by 3 squares, 3
    // at 7 by 7.
    bool HasNear(const value_type& square, int reach) const {
        for (int x = -reach; x <= reach; ++x)
            for (int y = -reach; y <= reach; ++y)
                if (contains({square.first + x, square.second + y})) return true;
        return false;
    }
};

// The members are made in the order they stand in: the district needs the plan, and shape and
// roads refer into the district, so they must stay below it.
struct Streets : testing::TestWithParam<const char*> {
    DistrictPlan plan = LoadDistrictPlan("content/world/" + std::string(GetParam()) + ".district.json");
    const District district{plan};
    const GroundShape& shape = district.Shape();
    const std::vector<Road>& roads = shape.Roads().Roads();

    // Calls it with each mesh and piece of what stands there.
    template<class Visit>
    void ForEachPiece(Visit&& visit) const {
        // Ground, halos and other parts are left out, so the tests that use this judge just what
        // rises from the street.
        for (const auto& chunk : district.Model().chunks)
            for (const Part part : {Part::Walls, Part::Props, Part::Life})
                for (const auto& piece : chunk.parts[std::size_t(part)].pieces)
                    if (!piece.bounds.IsEmpty()) visit(chunk.parts[std::size_t(part)], piece);
    }
    // Finds the nearest place on every road and describes the spot by the closest of them, so that
    // a failure can be found in the world. It needs at least one road, as it reads the smallest
    // hit without asking whether there is one.
    std::string Name(Vec2 place) const {
        std::vector<RoadHit> hits;
        for (int road = 0; road < int(roads.size()); ++road) hits.push_back(shape.Roads().FindOn(road, place));
        const auto& hit = *std::ranges::min_element(hits, {}, &RoadHit::distance);
        return fmt::format("{} at {:.0f} m, {:.0f} m to the {}: {:.1f}, {:.1f}, {:.1f}",
                           roads[std::size_t(hit.road)].plan->Name, hit.along, hit.distance,
                           hit.lateral > 0 ? "right" : "left", place.x, shape.Height(place), place.y);
    }
    // One name for all that lies together.
    void ExpectNone(Squares squares, const char* fault) const {
        // Takes one square, then gathers what lies within three squares of it, and so on outwards,
        // so a whole wall gives one failure instead of hundreds. Squares leave the set as they are
        // found, which is why it is passed by value and why the loop ends.
        while (!squares.empty()) {
            std::vector open{*squares.begin()};
            ADD_FAILURE() << fault << ", " << Name(Squares::Middle(open.front()));
            while (!open.empty()) {
                const auto [x, y] = open.back();
                open.pop_back();
                // Goes over 7 by 7 neighbours. k = 24 is the square itself, which takes the very
                // first one out of the set.
                for (int k = 0; k < 49; ++k)
                    if (const std::pair next(x + k % 7 - 3, y + k / 7 - 3); squares.erase(next)) open.push_back(next);
            }
        }
    }

    Squares SeenAtBumpers() const;
    Squares Touched() const;
    void ExpectNoFlicker() const;
};
INSTANTIATE_TEST_SUITE_P(All, Streets, testing::Values("brinehook", "vesperfell"));

// Where cars can be. People are left out: they step aside.
Squares Streets::SeenAtBumpers() const {
    // Cuts the triangles at half a metre above the ground and keeps the lines where they cross
    // that height, so what hangs higher or lies lower leaves no mark.
    constexpr float Bumper = 0.5f;
    Squares seen;
    ForEachPiece([&](const MeshData& mesh, const MeshPiece& piece) {
        const Vec2 size = OnGround(piece.bounds.Size());
        // Leaves out a whole piece when its centre is farther behind the wall line than half its
        // diagonal and a metre more, since the squares it could give would be erased below anyway.
        if (shape.Wall(OnGround(piece.bounds.Centre())) > glm::length(size) / 2 + 1) return;
        const auto [first, count] = piece.indices;
        for (std::size_t i = first; i < first + count; i += 3) {
            Vec2 places[3], ends[3];
            float above[3];
            // The first corner's alpha speaks for the whole triangle.
            const int alpha = mesh.vertices[mesh.indices[i]].colour[3];
            if (alpha == WorldLook::PersonAlpha || alpha == WorldLook::SkinAlpha) continue;
            for (std::size_t k = 0; k < 3; ++k) {
                const Vec3 corner = mesh.vertices[mesh.indices[i + k]].position;
                // The height is taken from the ground below each corner, so the cut follows a
                // sloping street.
                places[k] = OnGround(corner), above[k] = corner.y - shape.Height(places[k]) - Bumper;
            }
            // Going round a triangle the side changes twice or not at all, so there are 0 or 2
            // crossings and ends has room enough. A corner exactly at bumper height counts as
            // below.
            int crossings = 0;
            for (std::size_t k = 0; k < 3; ++k) {
                const std::size_t next = (k + 1) % 3;
                // One value is above 0 and the other is not, so the divisor cannot be 0. With 1
                // above and -0.5 below, the crossing is at 1 / 1.5, two thirds of the way.
                if ((above[k] > 0) != (above[next] > 0))
                    ends[crossings++] = glm::mix(places[k], places[next], above[k] / (above[k] - above[next]));
            }
            if (crossings == 2) seen.AddLine(ends[0], ends[1]);
        }
    });
    // A piece near the street may reach far behind the wall line, so its squares are sorted out
    // one by one here.
    std::erase_if(seen, [&](const auto& square) { return shape.Wall(Squares::Middle(square)) > 1; });
    return seen;
}

// Fills the outline of each collision triangle on the ground with a fan of lines from its first
// corner to the opposite side. Heights play no part: an upright face becomes a line, and a flat
// one a filled patch.
Squares Streets::Touched() const {
    Squares touched;
    const auto collision = MakeDistrictCollision(plan);
    for (const auto* part : {&collision.wall, &collision.things})
        for (std::size_t i = 0; i < part->indices.size(); i += 3) {
            const auto at = [&](std::size_t k) { return OnGround(part->vertices[part->indices[i + k]]); };
            // The far ends of the fan are at most a quarter of a metre apart: a side of 3 m gets
            // 13 steps and so 14 lines.
            const int steps = int(glm::distance(at(1), at(2)) * 4) + 1;
            for (int k = 0; k <= steps; ++k) touched.AddLine(at(0), glm::mix(at(1), at(2), float(k) / float(steps)));
        }
    return touched;
}

// Of two faces in one plane now the one is seen and now the other.
void Streets::ExpectNoFlicker() const {
    // Gathers large enough faces into cells of 6 m, compares those that share a cell, and marks
    // pairs that lie in one plane, overlap, look different and are large enough as seen from a
    // road.
    struct Face {
        std::array<Vec3, 3> corners;
        Vec3 front;
        float area;
        int layer;
        Vec3 colour;
    };
    constexpr float Near = 0.012f, CellSize = 6;
    std::vector<Face> faces;
    std::map<std::array<int, 3>, std::vector<std::size_t>> cells;
    ForEachPiece([&](const MeshData& mesh, const MeshPiece& piece) {
        for (std::size_t i = piece.indices.first; i < piece.indices.first + piece.indices.count; i += 3) {
            const auto at = [&](std::size_t k) -> auto& { return mesh.vertices[mesh.indices[i + k]]; };
            const std::array corners{at(0).position, at(1).position, at(2).position};
            // The cross product is twice as long as the area, which is why it is halved here and
            // why the front is divided by area * 2 further down.
            const Vec3 front = glm::cross(corners[1] - corners[0], corners[2] - corners[0]);
            const float area = glm::length(front) / 2;
            // Drops faces whose front points more than 30 degrees below the horizontal, and tiny
            // ones, whose front could not be divided by their area if that were 0.
            if (area < 0.02f || front.y < -area) continue;  // nobody sees roofs from within
            Bounds bounds;
            Vec3 colour{0};
            for (std::size_t k = 0; k < 3; ++k) {
                bounds.Add(corners[k]);
                for (int channel = 0; channel < 3; ++channel) colour[channel] += float(at(k).colour[channel]) / 3;
            }
            // Widening by Near puts two faces that almost touch across a cell's border into a
            // common cell. Without it such a pair would not be compared. High needs no rounding:
            // bounds from 7 to 13 m give cells 1 and 2, as 3 is above 2.17.
            const Vec3 low = glm::floor((bounds.min - Near) / CellSize), high = (bounds.max + Near) / CellSize;
            for (int x = int(low.x); float(x) <= high.x; ++x)
                for (int y = int(low.y); float(y) <= high.y; ++y)
                    for (int z = int(low.z); float(z) <= high.z; ++z) cells[{x, y, z}].push_back(faces.size());
            faces.push_back({corners, front / (area * 2), area, at(0).layer, colour});
        }
    });
    const auto areInOnePlane = [](const Face& a, const Face& b) {
        // The fronts may differ by about one degree and must point the same way, so the two sides
        // of a thin sheet do not count as a pair.
        return glm::dot(a.front, b.front) > 0.9998f && std::ranges::all_of(b.corners, [&](Vec3 corner) {
                   return std::abs(glm::dot(a.front, corner - a.corners[0])) < Near;
               });
    };
    // Estimates the overlap by 55 points spread inside the small face, counting those inside the
    // large one: 11 hits on a face of 2 square metres give 0.4.
    const auto sharedArea = [](const Face& small, const Face& large) {
        constexpr int Steps = 12;
        int within = 0, all = 0;
        for (int u = 1; u < Steps; ++u)
            for (int v = 1; u + v < Steps; ++v, ++all) {
                const auto& [a, b, c] = small.corners;
                const Vec3 place = (a * float(u) + b * float(v) + c * float(Steps - u - v)) / float(Steps);
                bool isWithin = true;
                for (std::size_t k = 0; k < 3; ++k)
                    isWithin &=
                        glm::dot(glm::cross(large.corners[(k + 1) % 3] - large.corners[k], place - large.corners[k]),
                                 large.front) > 0;
                within += isWithin;
            }
        return small.area * float(within) / float(all);
    };
    // How large it is in the eyes of those who drive by: 0.0001 is a hundredth of a metre's square at ten metres.
    const auto sizeSeen = [&](const Face& face, float area) {
        // For each road the eye is 2 m above its nearest point. The area shrinks with the slant
        // and with the square of the distance: 1 square metre seen straight on from 20 m is
        // 0.0025. Faces turned away give a negative value and leave most at 0.
        const Vec3 middle = (face.corners[0] + face.corners[1] + face.corners[2]) / 3.0f;
        float most = 0;
        for (int road = 0; road < int(roads.size()); ++road) {
            const auto at = roads[std::size_t(road)].At(shape.Roads().FindOn(road, OnGround(middle)).along);
            const Vec3 way = Vec3(at.position.x, at.height + 2, at.position.y) - middle;
            most = std::max(most, area * glm::dot(way, face.front) / std::pow(glm::length(way), 3.0f));
        }
        return most;
    };
    Squares flickering;
    for (const auto& [cell, members] : cells)
        for (std::size_t i = 0; i < members.size(); ++i)
            for (std::size_t k = 0; k < i; ++k) {
                const Face &a = faces[members[i]], &b = faces[members[k]];
                // Where layer and colour are nearly the same nobody could tell which face is in
                // front.
                if (a.layer == b.layer && glm::distance(a.colour, b.colour) < 12) continue;
                if (!areInOnePlane(a, b)) continue;
                // The points are spread over the smaller face, since a small one on a large one
                // could slip between them the other way round.
                const Face &small = a.area < b.area ? a : b, &large = a.area < b.area ? b : a;
                const float area = sharedArea(small, large);
                if (area > 0.01f && sizeSeen(small, area) > 0.0001f)
                    flickering.AddLine(OnGround(small.corners[0]), OnGround(small.corners[1]));
            }
    ExpectNone(flickering, "Two faces lie in one plane");
}

// Compares what can be seen at bumper height with what cars collide with, in both directions, and
// then looks for flickering faces.
TEST_P(Streets, AreAsTheyLook) {
    Squares seen = SeenAtBumpers(), touched = Touched();
    const auto ramps = PlaceRamps(shape.Roads());
    // What lies within 6 m of a ramp is taken out of both sets, so ramps count neither as
    // obstacles in a lane nor as differences.
    const auto isOnRamp = [&](const auto& square) {
        return std::ranges::any_of(
            ramps, [&](const Ramp& ramp) { return glm::distance(ramp.place, Squares::Middle(square)) < 6; });
    };
    std::erase_if(seen, isOnRamp), std::erase_if(touched, isOnRamp);

    Squares inLanes, passable, unseen;
    for (const auto* squares : {&seen, &touched})
        for (const auto& square : *squares)
            if (shape.Lane(Squares::Middle(square)) < -0.5f) inLanes.insert(square);
    // Here one square of tolerance is enough, but only what stands more than 0.4 m out from the
    // wall line is judged.
    for (const auto& square : seen)
        if (shape.Wall(Squares::Middle(square)) < -0.4f && !touched.HasNear(square, 1)) passable.insert(square);
    // Three squares of tolerance allow for collision shapes that are filled while the seen squares
    // are just outlines. The seen ones were kept up to 1 m behind the wall line, so those at this
    // limit of 0.5 m still find their neighbours.
    for (const auto& square : touched)
        if (shape.Wall(Squares::Middle(square)) < 0.5f && !seen.HasNear(square, 3)) unseen.insert(square);
    ExpectNone(inLanes, "Something stands in a lane");
    ExpectNone(passable, "Cars drive through what one sees");
    ExpectNone(unseen, "Cars touch what nobody sees");
    ExpectNoFlicker();
}

// Where an arrow leads a road begins, and where the road itself goes on one of its lanes does.
TEST_P(Streets, ArrowsLeadWhereRoadsGo) {
    // Finds the arrowheads painted on the ground by their shape, gives them to the junction arms
    // they stand on, and compares their directions with the arms that lead away.
    struct Arrow {
        Vec2 tip, way;
    };
    std::vector<Arrow> arrows;
    for (const auto& chunk : district.Model().chunks) {
        const auto& ground = chunk.parts[std::size_t(Part::Ground)];
        for (std::size_t i = 0; i < ground.indices.size(); ++i) {
            const auto corner = [&](std::size_t k) -> auto& {
                // Lets each corner of a triangle be the tip in turn: index 7 reads corners 7, 8
                // and 6 of the triangle that begins at 6.
                return ground.vertices[ground.indices[i / 3 * 3 + (i + k) % 3]];
            };
            const Vec2 tip = OnGround(corner(0).position), left = OnGround(corner(1).position),
                       right = OnGround(corner(2).position);
            const float base = glm::distance(left, right);
            // An arrowhead is a painted triangle in a lane with a base of 0.8 to 1.1 m and two
            // sides equal to a centimetre. Whoever changes the painted arrows must change these
            // numbers too.
            if (corner(0).layer == int(RoadLayer::Paint) && base > 0.8f && base < 1.1f &&
                std::abs(glm::distance(tip, left) - glm::distance(tip, right)) < 0.01f && shape.Lane(tip) < 0)
                arrows.push_back({tip, glm::normalize(tip - (left + right) * 0.5f)});
        }
    }
    const auto wayOut = [](const Junction::Arm& arm) { return Vec2(std::cos(arm.angle), std::sin(arm.angle)); };
    int approaches = 0;
    for (const auto& junction : shape.Roads().Junctions())
        for (const auto& arm : junction.arms) {
            bool hasArrows = false, leadsOn = false;
            for (const auto& [tip, way] : arrows) {
                const Vec2 away = tip - OnGround(junction.position);
                const float back = glm::dot(way, wayOut(arm));
                // An arrow belongs to an arm if it is within 95 m of the junction, within about 26
                // degrees of the arm's direction, and does not point back out along it, as those
                // for traffic leaving would.
                if (glm::length(away) > 95 || glm::dot(glm::normalize(away), wayOut(arm)) < 0.9f || back > 0.5f)
                    continue;
                // Below -0.7 the arrow points away from its own arm to within about 45 degrees,
                // which counts as straight on.
                hasArrows = true, leadsOn |= back < -0.7f;
                // Some other arm must lie within 60 degrees of the arrow. The arm itself is told
                // apart by its address, so turning back does not count.
                EXPECT_TRUE(std::ranges::any_of(
                    junction.arms, [&](const auto& to) { return &to != &arm && glm::dot(way, wayOut(to)) > 0.5f; }))
                    << "An arrow leads nowhere, " << Name(tip);
            }
            approaches += hasArrows;
            // A road that passes through the junction has two arms there, while one that ends
            // there has one and needs no arrow straight on.
            const bool goesOn = std::ranges::count(junction.arms, arm.road, &Junction::Arm::road) > 1;
            EXPECT_TRUE(!hasArrows || !goesOn || leadsOn)
                << "No arrow leads on along " << roads[std::size_t(arm.road)].plan->Name << " at " << junction.point;
        }
    // If no arrowheads were recognised, everything above would pass without having looked at
    // anything.
    EXPECT_GT(approaches, 10);
}

}  // namespace
