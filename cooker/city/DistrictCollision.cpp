#include "cooker/city/DistrictCollision.h"

#include "cooker/city/Ramps.h"
#include "cooker/city/Roadside.h"

namespace cook {
namespace {

// Walls stand this far above and below the ground: nothing that jumps a ramp leaves the district.
constexpr float WallTop = 12, WallFoot = 1.5f;

std::uint32_t AddVertex(CollisionPart& part, Vec2 place, float height) {
    part.vertices.push_back({place.x, height, place.y});
    return std::uint32_t(part.vertices.size()) - 1;
}

// Corners run clockwise seen from the front.
void AddQuad(CollisionPart& part, std::uint32_t a, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    part.indices.insert(part.indices.end(), {a, b, c, a, c, d});
}

void AddRamp(CollisionPart& part, const GroundShape& shape, const Ramp& ramp) {
    const Vec2 along = ramp.direction * (Ramp::Length / 2), aside = RightOf(ramp.direction) * (Ramp::Width / 2);
    const Vec2 corners[] = {ramp.place - along - aside, ramp.place - along + aside, ramp.place + along + aside,
                            ramp.place + along - aside};
    std::uint32_t low[4], high[4];
    for (std::size_t k = 0; k < 4; ++k) {
        const float ground = shape.Height(corners[k]);
        low[k] = AddVertex(part, corners[k], ground - 0.5f);
        high[k] = AddVertex(part, corners[k], ground + (k < 2 ? 0 : Ramp::Height));
    }
    AddQuad(part, high[0], high[3], high[2], high[1]);
    AddQuad(part, low[2], low[3], high[3], high[2]);
    AddQuad(part, low[1], low[2], high[2], high[1]);
    AddQuad(part, low[3], low[0], high[0], high[3]);
}

// Four sides and a pointed lid, so that no car comes to rest on top.
void AddThing(CollisionPart& part, const GroundShape& shape, const RoadsideThing& thing) {
    const float ground = shape.Height(thing.place);
    const float x = thing.half.x, y = thing.half.y;
    const Vec2 corners[] = {thing.At(-x, -y), thing.At(-x, y), thing.At(x, y),
                            thing.At(x, -y)};  // clockwise from above
    std::uint32_t low[4], high[4];
    for (std::size_t k = 0; k < 4; ++k) {
        low[k] = AddVertex(part, corners[k], ground - 0.5f);
        high[k] = AddVertex(part, corners[k], ground + thing.height);
    }
    const std::uint32_t tip = AddVertex(part, thing.place, ground + thing.height + std::max(x, y) * 0.6f);
    for (std::size_t k = 0; k < 4; ++k) {
        const std::size_t next = (k + 1) % 4;
        AddQuad(part, low[k], low[next], high[next], high[k]);
        part.indices.insert(part.indices.end(), {high[k], high[next], tip});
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
    for (const auto& ramp : PlaceRamps(shape.Roads())) AddRamp(drivable, shape, ramp);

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
    for (const auto& thing : PlaceRoadside(shape))
        if (thing.half.x > 0) AddThing(wall, shape, thing);
    return collision;
}

DistrictCollision MakeDistrictCollision(const DistrictPlan& plan) {
    const RoadMap roads(plan);
    const GroundShape shape(roads);
    return MakeDistrictCollision(shape, MakeGroundPlan(shape, {}));
}

}  // namespace cook
