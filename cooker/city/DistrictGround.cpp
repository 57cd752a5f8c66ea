// Tarmac, pavements, kerbs, land and water as they are seen.
#include "cooker/city/District.h"

namespace cook {

float District::LandHeight(Vec2 place) const {
    const float wall = _shape.Wall(place);
    if (wall > 1 && _shape.Sea(place) > 0) return _plan.WaterHeight - 3;
    float height = _shape.Height(place);
    // Behind rock the mountain goes on.
    if (wall > 0 && _shape.EdgeAt(place).kind == EdgeKind::Rock)
        height +=
            9 * Smoothly(0, 10, wall) * (1 - Smoothly(36, 58, wall)) + 5 * Noise(place.x / 20, place.y / 20, 64, 2);
    return height;
}

void District::BuildGround() {
    const auto& points = _ground.points;
    std::vector<float> heights, steps;
    for (const auto& point : points) {
        const float wall = _shape.Wall(point.place);
        heights.push_back(wall > 0.3f ? LandHeight(point.place) : _shape.Height(point.place));
        steps.push_back(wall > 0.3f ? 0 : _shape.PavementStep(point.place));
    }
    const auto at = [&](int point, bool isRaised) {
        const Vec2 place = points[std::size_t(point)].place;
        return Vec3(place.x, heights[std::size_t(point)] + (isRaised ? steps[std::size_t(point)] : 0), place.y);
    };
    for (const auto& [corner, surface] : _ground.triangles) {
        const Vec2 middle = (points[std::size_t(corner[0])].place + points[std::size_t(corner[1])].place +
                             points[std::size_t(corner[2])].place) /
                            3.0f;
        // What slopes into the sea ends below its surface.
        if (surface == Surface::Land &&
            std::ranges::all_of(corner, [&](int c) { return _shape.Sea(points[std::size_t(c)].place) > 4; }))
            continue;
        CityModel::GroundVertex vertices[3];
        for (std::size_t k = 0; k < 3; ++k) {
            const std::size_t from = k == 0 ? 0 : 3 - k;  // clockwise
            vertices[k].position = at(corner[from], surface == Surface::Pavement);
        }
        const auto lay = [&](float size) {
            for (auto& [position, uv] : vertices) uv = OnGround(position) / size;
        };
        RoadLayer layer = RoadLayer::Tarmac;
        const auto& first = points[std::size_t(corner[0])];
        const bool isInRow = std::ranges::all_of(
            corner, [&](int c) { return first.road >= 0 && points[std::size_t(c)].road == first.road; });
        if (surface == Surface::Land) {
            layer = RoadLayer::Land, lay(32);
        } else if (surface == Surface::Pavement) {
            layer = RoadLayer::Pavement, lay(8);
        } else if (isInRow) {
            const auto& road = _roads.Roads()[std::size_t(first.road)];
            const int rows = _ground.rowCounts[std::size_t(first.road)];
            const float spacing = _ground.RowSpacing(_roads, first.road);
            layer = LayerOf(road.plan->Kind);
            for (std::size_t k = 0; k < 3; ++k) {
                const auto& point = points[std::size_t(corner[k == 0 ? 0 : 3 - k])];
                int row = point.row;
                if (row < first.row - rows / 2) row += rows;
                if (row > first.row + rows / 2) row -= rows;
                vertices[k].uv = {0.5f + point.lateral / road.plan->Width, float(row) * spacing / MetresAlong(layer)};
            }
        } else {
            lay(16);
            for (const auto& yard : _shape.Yards())
                if (_shape.DistanceTo(yard, middle) < 0) layer = RoadLayer::Yard;
        }
        _model.GoTo(middle);
        _model.GroundTriangle(vertices, layer, Vec3{1});
    }
    const auto stone = CityModel::Painted(0xB8AEB4);
    for (const auto& line : _ground.kerbs)
        for (std::size_t i = 0; i < line.size(); ++i) {
            const int from = line[i], to = line[(i + 1) % line.size()];
            if (steps[std::size_t(from)] + steps[std::size_t(to)] < 0.02f) continue;
            _model.GoTo(points[std::size_t(from)].place);
            // Seen from the road, which lies to the left.
            _model.Quad(at(to, false), at(from, false), at(from, true), at(to, true), stone);
        }
}

void District::BuildSea() {
    // Out to the horizon, in quads that grow no faster than the haze lets them.
    const float level = _plan.WaterHeight;
    constexpr float columns[] = {-3000, -2000, -1400, -1000, -800, -600, -400, -200, 0,
                                 200,   400,   600,   800,   1000, 1400, 2000, 3000},
                    rows[] = {-3000, -2000, -1400, -1000, -800, -600, -400, -200, 0, 200};
    for (std::size_t x = 0; x + 1 < std::size(columns); ++x)
        for (std::size_t y = 0; y + 1 < std::size(rows); ++y) {
            const Vec2 low(columns[x], rows[y]), high(columns[x + 1], rows[y + 1]);
            if (_shape.Sea({low.x, low.y}) < -30 && _shape.Sea({high.x, low.y}) < -30) continue;
            CityModel::GroundVertex corners[4];
            const Vec2 places[] = {low, {low.x, high.y}, high, {high.x, low.y}};
            for (std::size_t k = 0; k < 4; ++k) corners[k] = {{places[k].x, level, places[k].y}, places[k] / 256.0f};
            _model.GoTo(glm::clamp((low + high) * 0.5f, -900.0f, 900.0f));
            _model.GroundTriangle({corners[0], corners[1], corners[2]}, RoadLayer::Water, Vec3{1}, true);
            _model.GroundTriangle({corners[0], corners[2], corners[3]}, RoadLayer::Water, Vec3{1}, true);
        }
    // On land the haze takes over. In the south it slopes into the water.
    const Vec2 low = _roads.Low() - 140.0f, high = _roads.High() + 140.0f;
    const float plain = std::max(level, 0.0f) - 1;
    const auto land = [&](Vec2 from, Vec2 to, float south) {
        CityModel::GroundVertex corners[4];
        const Vec2 places[] = {from, {from.x, to.y}, to, {to.x, from.y}};
        for (std::size_t k = 0; k < 4; ++k)
            corners[k] = {{places[k].x, places[k].y == from.y ? south : plain, places[k].y}, places[k] / 400.0f};
        _model.GoTo(glm::clamp((from + to) * 0.5f, low, high));
        _model.GroundTriangle({corners[0], corners[1], corners[2]}, RoadLayer::Land, Vec3{0.6f});
        _model.GroundTriangle({corners[0], corners[2], corners[3]}, RoadLayer::Land, Vec3{0.6f});
    };
    land({-3000, high.y}, {3000, 3000}, plain);
    for (const auto& [west, east] : {std::pair(-3000.0f, low.x), {high.x, 3000.0f}}) {
        land({west, 0}, {east, high.y}, plain);
        land({west, -80}, {east, 0}, level - 4);
    }
}

}  // namespace cook
