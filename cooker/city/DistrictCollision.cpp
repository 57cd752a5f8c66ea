#include "cooker/city/DistrictCollision.h"

#include <algorithm>

#include "cooker/city/Ramps.h"
#include "cooker/city/Roadside.h"
#include "engine/physics/Collider.h"

namespace cook {
namespace {

// Walls stand this far above and below the ground: nothing leaves the district that jumps a ramp, nor what lands on the
// slanted side of something then and is thrown over the roofs.
constexpr float WallTop = 60, WallFoot = 1.5f;

std::uint32_t AddVertex(CollisionPart& part, Vec2 place, float height) {
    part.vertices.push_back({place.x, height, place.y});
    return std::uint32_t(part.vertices.size()) - 1;
}

// Corners run clockwise seen from the front.
void AddQuad(CollisionPart& part, std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    part.indices.insert(part.indices.end(), {a, b, c, a, c, d});
}

// Its back and its sides are walls. Those inside push out whoever was too fast for the first one; they end below the
// slope, so that nobody feels them on it.
void AddRamp(DistrictCollision& collision, const GroundShape& shape, const Ramp& ramp) {
    constexpr float Inwards = 0.4f, Below = 0.05f;
    const Vec2 along = ramp.direction * (Ramp::Length / 2), aside = RightOf(ramp.direction) * (Ramp::Width / 2);
    const Vec2 corners[] = {ramp.place - along - aside, ramp.place - along + aside, ramp.place + along + aside,
                            ramp.place + along - aside};
    float ground[4];
    std::uint32_t slope[4];
    for (std::size_t k = 0; k < 4; ++k) {
        ground[k] = shape.Height(corners[k]);
        slope[k] = AddVertex(collision.drivable, corners[k], ground[k] + (k < 2 ? 0 : Ramp::Height));
    }
    AddQuad(collision.drivable, slope[0], slope[3], slope[2], slope[1]);
    for (int wall = 0; wall < 4; ++wall) {
        const float in = float(wall) * Inwards, end = 1 - in / (Ramp::Length / 2), side = 1 - in / (Ramp::Width / 2);
        const Vec2 inner[] = {corners[0] + glm::normalize(aside) * in, corners[1] - glm::normalize(aside) * in,
                              ramp.place + along * end + aside * side, ramp.place + along * end - aside * side};
        const float high = Ramp::Height * (end + 1) / 2;
        std::uint32_t low[4], top[4];
        for (std::size_t k = 0; k < 4; ++k) {
            low[k] = AddVertex(collision.things, inner[k], ground[k] - 0.5f);
            top[k] = AddVertex(collision.things, inner[k], ground[k] + (k < 2 ? 0 : high) - Below);
        }
        AddQuad(collision.things, low[2], low[3], top[3], top[2]);
        AddQuad(collision.things, low[1], low[2], top[2], top[1]);
        AddQuad(collision.things, low[3], low[0], top[0], top[3]);
    }
}

// The smallest outline without dents around all points, clockwise from above.
std::vector<Vec2> Wrap(std::vector<Vec2> points) {
    std::ranges::sort(points, [](Vec2 a, Vec2 b) { return std::pair(a.x, a.y) < std::pair(b.x, b.y); });
    std::vector<Vec2> outline;
    for (int side = 0; side < 2; ++side, std::ranges::reverse(points)) {
        const std::size_t first = outline.size();
        for (const Vec2& point : points) {
            while (outline.size() >= first + 2 &&
                   glm::dot(RightOf(outline.back() - outline[outline.size() - 2]), point - outline.back()) <= 0)
                outline.pop_back();
            outline.push_back(point);
        }
        outline.pop_back();
    }
    return outline;
}

constexpr float Bevel = 0.5f;      // of corners, so that cars brush past them
constexpr float NarrowGap = 2.4f;  // no car gets through, or it gets stuck
float BevelOf(const RoadsideThing& thing) { return std::min(thing.half.x, thing.half.y) > Bevel ? Bevel : 0; }

// What cars touch of a thing, seen from above. No gap stays between it and a near wall, and it widens towards the
// wall: a straight end would be a pocket.
std::vector<Vec2> OutlineOf(const GroundShape& shape, const RoadsideThing& thing) {
    constexpr float Within = 0.3f;
    const float x = thing.half.x, y = thing.half.y, bevel = BevelOf(thing);
    std::vector<Vec2> points;
    for (const float right : {-1.0f, 1.0f})
        for (const float ahead : {-1.0f, 1.0f}) {
            points.push_back(thing.At(right * (x - bevel), ahead * y));
            if (bevel > 0) points.push_back(thing.At(right * x, ahead * (y - bevel)));
        }
    for (const Vec2& corner : std::vector(points)) {
        const float gap = -shape.Wall(corner);
        if (gap <= 0 || gap > NarrowGap) continue;
        constexpr float Step = 0.25f;
        const Vec2 slope(shape.Wall(corner + Vec2(Step, 0)) - shape.Wall(corner - Vec2(Step, 0)),
                         shape.Wall(corner + Vec2(0, Step)) - shape.Wall(corner - Vec2(0, Step)));
        if (slope == Vec2{0}) continue;
        const Vec2 out = glm::normalize(slope);
        for (const float side : {-1.0f, 1.0f})
            points.push_back(corner + out * (gap + Within) + RightOf(out) * (side * (gap + Within)));
    }
    return Wrap(std::move(points));
}

// Sides that follow the ground, and a pointed lid, so that no car comes to rest on top. The outline runs clockwise from
// above; of what joins two things only every other side can be touched.
void AddBlock(CollisionPart& part, const GroundShape& shape, const std::vector<Vec2>& outline, float height,
              bool isJoint) {
    const auto first = std::uint32_t(part.vertices.size()), count = std::uint32_t(outline.size());
    Vec2 middle{0};
    for (const Vec2& corner : outline) {
        const float ground = shape.Height(corner);
        AddVertex(part, corner, ground - 0.5f);
        AddVertex(part, corner, ground + height);
        middle += corner / float(count);
    }
    const float reach = glm::distance(
        middle, *std::ranges::max_element(outline, {}, [&](Vec2 corner) { return glm::distance(middle, corner); }));
    const std::uint32_t tip = AddVertex(part, middle, shape.Height(middle) + height + reach * 0.6f);
    for (std::uint32_t k = 0; k < count; ++k) {
        const std::uint32_t low = first + k * 2, next = first + (k + 1) % count * 2;
        if (!isJoint || k % 2 == 0) AddQuad(part, low, next, next + 1, low + 1);
        part.indices.insert(part.indices.end(), {low + 1, next + 1, tip});
    }
}

// The side of a thing that looks towards another one, from left to right.
struct Flank {
    Vec2 left{0}, right{0}, out{0};
    float reach = 0;  // from the middle of the thing
};
Flank FlankTowards(const RoadsideThing& thing, Vec2 way) {
    const Vec2 aside = RightOf(thing.forward);
    const bool isEnd = std::abs(glm::dot(thing.forward, way)) > std::abs(glm::dot(aside, way));
    const Vec2 axis = isEnd ? thing.forward : aside, out = glm::dot(axis, way) > 0 ? axis : -axis;
    const float reach = isEnd ? thing.half.y : thing.half.x, half = isEnd ? thing.half.x : thing.half.y;
    const Vec2 middle = thing.place + out * (reach - BevelOf(thing)), across = RightOf(out) * half;
    return {middle - across, middle + across, out, reach};
}

// Where things stand in a row, no nose finds room between them.
void JoinNeighbours(CollisionPart& part, const GroundShape& shape, const std::vector<RoadsideThing>& things) {
    constexpr float Row = 0.9f;
    for (std::size_t i = 0; i < things.size(); ++i)
        for (std::size_t k = i + 1; k < things.size(); ++k) {
            const auto &a = things[i], &b = things[k];
            const float distance = glm::distance(a.place, b.place);
            if (distance < 0.1f || distance > glm::length(a.half) + glm::length(b.half) + NarrowGap) continue;
            const Vec2 way = (b.place - a.place) / distance;
            const Flank from = FlankTowards(a, way), to = FlankTowards(b, -way);
            if (distance > from.reach + to.reach + NarrowGap || glm::dot(from.out, way) < Row) continue;
            AddBlock(part, shape, {from.left, to.right, to.left, from.right}, std::min(a.height, b.height), true);
        }
}

}  // namespace

DistrictCollision MakeDistrictCollision(const GroundShape& shape, const GroundPlan& ground) {
    DistrictCollision collision;
    auto& drivable = collision.drivable;
    std::vector<float> heights;
    for (const auto& point : ground.points) {
        const float sea = shape.Wall(point.place) > 1 ? shape.Sea(point.place) : 0;
        heights.push_back(sea > 0 ? shape.Roads().Plan().WaterHeight - 2 : shape.Height(point.place));
        AddVertex(drivable, point.place, heights.back());
    }
    // Kerbs: the pavement has vertices of its own above the road's.
    std::vector<std::uint32_t> raised(ground.points.size(), 0);
    const auto raisedOf = [&](int point) {
        auto& vertex = raised[std::size_t(point)];
        if (vertex == 0) {
            const Vec2 place = ground.points[std::size_t(point)].place;
            vertex = AddVertex(drivable, place, heights[std::size_t(point)] + shape.PavementStep(place));
        }
        return vertex;
    };
    for (const auto& [corner, surface] : ground.triangles) {
        std::uint32_t vertices[3];
        for (std::size_t k = 0; k < 3; ++k)
            vertices[k] = surface == Surface::Pavement ? raisedOf(corner[k]) : std::uint32_t(corner[k]);
        drivable.indices.insert(drivable.indices.end(), {vertices[0], vertices[2], vertices[1]});
    }
    for (const auto& line : ground.kerbs)
        for (std::size_t i = 0; i < line.size(); ++i) {
            const int from = line[i], to = line[(i + 1) % line.size()];
            AddQuad(drivable, std::uint32_t(from), std::uint32_t(to), raisedOf(to), raisedOf(from));
        }
    for (const auto& ramp : PlaceRamps(shape.Roads())) AddRamp(collision, shape, ramp);

    auto& wall = collision.wall;
    for (const auto& line : ground.walls) {
        const auto first = std::uint32_t(wall.vertices.size()), count = std::uint32_t(line.size());
        for (const int point : line) {
            const Vec2 place = ground.points[std::size_t(point)].place;
            AddVertex(wall, place, heights[std::size_t(point)] - WallFoot);
            AddVertex(wall, place, heights[std::size_t(point)] + WallTop);
        }
        for (std::uint32_t i = 0; i < count; ++i) {
            const std::uint32_t a = first + i * 2, b = first + (i + 1) % count * 2;
            AddQuad(wall, a, b, b + 1, a + 1);
        }
    }
    auto things = PlaceRoadside(shape);
    std::erase_if(things, [](const RoadsideThing& thing) { return thing.half.x <= 0; });
    for (const auto& thing : things) AddBlock(collision.things, shape, OutlineOf(shape, thing), thing.height, false);
    JoinNeighbours(collision.things, shape, things);
    return collision;
}

DistrictCollision MakeDistrictCollision(const DistrictPlan& plan) {
    const RoadMap roads(plan);
    const GroundShape shape(roads);
    return MakeDistrictCollision(shape, MakeGroundPlan(shape, {}));
}

std::vector<Owned<CollisionMesh>> PlaceForDriving(const DistrictCollision& collision) {
    std::vector<Owned<CollisionMesh>> meshes;
    const auto place = [&](const CollisionPart& part, Layer layer) {
        const auto& mesh = meshes.emplace_back(MakeOwned<CollisionMesh>(part.vertices, part.indices));
        auto& object = SceneObject::Create("Ground");
        object.SetLayer(layer);
        auto& collider = object.AddComponent<MeshCollider>();
        collider.Mesh = mesh.get();
        collider.Refresh();
    };
    place(collision.drivable, Layer::Drivable);
    place(collision.wall, Layer::Wall);
    place(collision.things, Layer::Wall);
    return meshes;
}

}  // namespace cook
