/*
 * Builds the model of a room from its plan and bakes the light of its lamps into it. The
 * constructor adds shell, floor, view and things, which leave faces and lamps in one shared model;
 * only then can Bake add up the lamps, for the vertices and for a light map of the floor. LightAt
 * reads that map. SeenByCars draws the room's surroundings as a car in the middle has them, from a
 * copy with soft boxes added.
 */
#include "cooker/rooms/Room.h"

#include <numeric>

#include "cooker/city/Surroundings.h"

namespace cook {

// _half holds half the width and depth but the full height, as the floor is at y 0. The model
// covers 100 m with chunks of 100 m, so everything lands in one chunk and the front one is the
// whole room.
Room::Room(const RoomPlan& plan, std::vector<SignPicture>& signs)
    : _plan(plan), _half(plan.Size * Vec3(0.5f, 1, 0.5f)), _model({-50, -50}, {50, 50}, 100) {
    AddShell();
    AddFloor();
    if (plan.View != RoomView::Nothing) AddView();
    for (const auto& thing : plan.Things) Add(*thing, signs);
    // Has to follow everything that adds faces or lamps: a later lamp would light nothing and a
    // later face would stay unbaked.
    Bake();
    for (auto& part : _model.chunks.front().parts) part.UpdateBounds();
}

// Small enough pieces that baked light shows on them.
void Room::AddWall(Vec3 corner, Vec3 across, Vec3 up, const Covering& surface) {
    const Vec2 size(glm::length(across), glm::length(up));
    const auto whole = surface.Look(size);
    // Rounded down, but at least one piece each way. A wall of 12 by 4 m gives 10 by 3 pieces of
    // 1.2 by 1.33 m.
    const IVec2 pieces = glm::max(IVec2(size / 1.1f), 1);
    for (int row = 0; row < pieces.y; ++row)
        for (int column = 0; column < pieces.x; ++column) {
            const Vec2 low = Vec2(column, row) / Vec2(pieces), high = Vec2(column + 1, row + 1) / Vec2(pieces);
            const auto at = [&](float x, float y) { return corner + across * x + up * y; };
            auto look = whole;
            // Each piece takes its own part of the picture, so the pattern runs on over the seams.
            // This counts on the whole look starting at 0.
            look.uvLow = whole.uvHigh * low, look.uvHigh = whole.uvHigh * high;
            _model.Quad(at(low.x, low.y), at(high.x, low.y), at(high.x, high.y), at(low.x, high.y), look);
        }
}

void Room::AddShell() {
    const auto [x, y, z] = std::array{_half.x, _half.y, _half.z};
    // For each surface here the cross product of up and across points into the room. A new one has
    // to keep to that, or it turns its back to the viewer.
    AddWall({-x, 0, -z}, {0, 0, 2 * z}, {0, y, 0}, _plan.Walls);
    AddWall({x, 0, z}, {0, 0, -2 * z}, {0, y, 0}, _plan.Walls);
    AddWall({x, 0, -z}, {-2 * x, 0, 0}, {0, y, 0}, _plan.Walls);
    // This side stays open where there is a view.
    if (_plan.View == RoomView::Nothing) AddWall({-x, 0, z}, {2 * x, 0, 0}, {0, y, 0}, _plan.Walls);
    AddWall({-x, y, z}, {2 * x, 0, 0}, {0, 0, -2 * z}, _plan.Ceiling);
}

void Room::AddFloor() {
    const bool isWater = _plan.Floor == FloorKind::Water;
    const float size = _plan.Floor == FloorKind::Planks ? 4 : 8;
    // Tiles of 2 m, with the last ones cut at the room's edge: a width of 5 m gives 2, 2 and 1.
    // The margin of 0.1 keeps rounding from adding a sliver.
    for (float z = -_half.z; z < _half.z - 0.1f; z += 2)
        for (float x = -_half.x; x < _half.x - 0.1f; x += 2) {
            const Vec2 low(x, z), high = glm::min(low + 2.0f, Vec2(_half.x, _half.z));
            CityModel::GroundVertex corners[4];
            const Vec2 places[] = {low, {low.x, high.y}, high, {high.x, low.y}};
            for (std::size_t k = 0; k < 4; ++k)
                corners[k] = {{places[k].x, 0, places[k].y}, (places[k] + 64.0f) / size};
            _model.GroundTriangle({corners[0], corners[1], corners[2]}, _plan.Floor, Vec3{1}, isWater);
            _model.GroundTriangle({corners[0], corners[2], corners[3]}, _plan.Floor, Vec3{1}, isWater);
        }
}

// A picture a little behind the open side, larger than that, and the light that comes in.
void Room::AddView() {
    const float x = _half.x + 1, low = -0.5f, high = _half.y + 0.6f, z = _half.z + 0.6f;
    // The open side shows the picture from 0.1 to 0.9 of its height. In a room 5 m high the quad's
    // own edges, at -0.5 and 5.6, come to 0.02 and 0.996.
    const auto height = [&](float y) { return 0.1f + 0.8f * y / _half.y; };
    const auto layer = _plan.View == RoomView::Town ? RoomLayer::Town : RoomLayer::Harbour;
    _model.Quad({-x, low, z}, {x, low, z}, {x, high, z}, {-x, high, z},
                {layer, Vec3(0.8f), {0, height(low)}, {1, height(high)}, true});
    // An Opening of 0 means the full width. Lamps stand every 2 m within it, 0.4 m inside the
    // room.
    const float end = _plan.Opening > 0 ? _plan.Opening / 2 : _half.x;
    for (float lamp = 1 - end; lamp < end; lamp += 2)
        _model.Light({lamp, _half.y / 2, _half.z - 0.4f}, Linear(0xFF8A66) * 0.5f, 0);
}

// Turns a place given relative to a side of the room into one in the room, and builds the thing
// there once for each in its row, and again for its twin.
void Room::Add(const Thing& thing, std::vector<SignPicture>& signs) {
    const auto build = [&](RoomSide on, Vec3 place, float heading, int number) {
        const auto [x, y, z] = std::array{_half.x, _half.y, _half.z};
        const bool isAside = on == RoomSide::Left || on == RoomSide::Right;
        // On the side walls a thing's width runs along the room's depth, so the two change places.
        const Vec3 across = isAside ? Vec3(2 * z, y, 2 * x) : Vec3(2 * x, y, 2 * z);
        Vec3 origin = place;
        switch (on) {
            case RoomSide::Floor:
                break;
            case RoomSide::Ceiling:
                origin.y += y;
                break;
            case RoomSide::Left:
                // On a wall, x runs along it and z is the distance from it. With a half width of
                // 6, {2, 1, 0.5} on the left becomes {-5.5, 1, 2}. The turn added makes heading 0
                // face into the room.
                origin = {place.z - x, place.y, place.x}, heading += 90;
                break;
            case RoomSide::Right:
                origin = {x - place.z, place.y, place.x}, heading -= 90;
                break;
            case RoomSide::Ahead:
                origin = {place.x, place.y, z - place.z}, heading += 180;
                break;
            case RoomSide::Behind:
                origin = {place.x, place.y, place.z - z};
                break;
        }
        const float angle = glm::radians(heading);
        thing.Build({{origin, {std::sin(angle), std::cos(angle)}},
                     _plan,
                     _model,
                     signs,
                     {across.x, y - origin.y, across.z},
                     number});
    };
    for (int number = 0; number < thing.Row; ++number) {
        // The row is centred on the place: three with a step of 2 m stand at -2, 0 and 2.
        Vec3 place = thing.Place + thing.Step * (float(number) - float(thing.Row - 1) / 2);
        build(thing.On, place, thing.Heading, number);
        if (!thing.HasTwin) continue;
        const bool isAside = thing.On == RoomSide::Left || thing.On == RoomSide::Right;
        // A twin is the mirror image across the room's middle. On the side walls it moves to the
        // opposite wall at the same place, as x runs along the wall there; elsewhere x changes its
        // sign. The heading is mirrored too.
        if (!isAside) place.x = -place.x;
        const auto opposite = thing.On == RoomSide::Left    ? RoomSide::Right
                              : thing.On == RoomSide::Right ? RoomSide::Left
                                                            : thing.On;
        build(opposite, place, -thing.Heading, number);
    }
}

void Room::Bake() {
    // Light falls with the square of the distance and with the angle to the surface; nothing casts
    // a shadow. The 0.3 keeps it finite close to a lamp: straight ahead at 2 m it gives about
    // 0.224 instead of 0.25.
    const auto lightOn = [&](Vec3 place, Vec3 normal) {
        Vec3 sum{0};
        for (const auto& lamp : _model.lights) {
            const Vec3 way = lamp.position - place;
            const float squared = glm::dot(way, way) + 0.3f;
            sum += lamp.colour * (std::max(glm::dot(normal, way), 0.0f) / (squared * std::sqrt(squared)));
        }
        return sum;
    };
    for (const auto part : {Part::Walls, Part::Props})
        for (auto& vertex : _model.chunks.front().parts[std::size_t(part)].vertices) {
            // Vertices with 0 in the fourth channel keep their colour as it is.
            if (vertex.colour[3] == 0) continue;
            const Vec3 normal = Vec3(vertex.normal[0], vertex.normal[1], vertex.normal[2]) / 127.0f;
            Vec3 light = Vec3(0.05f, 0.05f, 0.085f) + lightOn(vertex.position, normal) * 1.6f;
            // Darkens towards the floor, from full light at 1 m and above to 0.55 at the bottom.
            light *= glm::mix(0.55f, 1.0f, std::clamp(vertex.position.y, 0.0f, 1.0f));
            // The colours are multiplied, so they may be baked only once. Unpacking comes first
            // because the stored values are packed.
            for (int k = 0; k < 3; ++k)
                vertex.colour[k] = WorldLook::PackLight(WorldLook::UnpackLight(vertex.colour[k]) * light[k]);
        }
    for (int y = 0; y < LightMapSize; ++y)
        for (int x = 0; x < LightMapSize; ++x) {
            // The middle of each cell, in metres around the room's centre. Cells are stored row by
            // row with x running fastest, and LightAt counts on that order.
            const Vec2 place = (Vec2(x, y) + 0.5f) * (LightMapMetres / LightMapSize) - LightMapMetres / 2;
            _lightMap.push_back(lightOn({place.x, 0, place.y}, Up) * 0.7f + 0.03f);
        }
}

Vec3 Room::LightAt(Vec2 place) const {
    // The inverse of the grid in Bake, where the second coordinate is the room's z. Places beyond
    // the map get its nearest edge cell.
    const Vec2 at = glm::clamp((place / LightMapMetres + 0.5f) * float(LightMapSize), 0.0f, float(LightMapSize - 1));
    return _lightMap[std::size_t(at.y) * LightMapSize + std::size_t(at.x)];
}

CityModel Room::WithSoftBoxes() const {
    // A copy, so the soft boxes show only in what cars reflect and never in the room itself.
    CityModel seen = _model;
    const Vec3 light = Linear(_plan.SoftBoxes);
    // Bright along the middle, without an edge that a wing could bend.
    const auto add = [&](Vec3 corner, Vec3 across, Vec3 along, float strength) {
        constexpr int Steps = 12;
        for (int k = 0; k < Steps; ++k) {
            // The square of a sine over twelve strips: about 0.02 at the edges and 0.98 in the
            // middle.
            const float glow = std::sin(glm::radians((float(k) + 0.5f) / Steps * 180));
            const Vec3 from = corner + across * (float(k) / Steps), to = corner + across * (float(k + 1) / Steps);
            seen.QuadBothSides(from, to, to + along, from + along, Site::Lit(light * (strength * glow * glow)));
        }
    };
    // Two long boxes below the ceiling, from 1.4 to 3.2 m on either side of the middle, and one
    // upright along each side wall, 1 m away from it.
    for (const float side : {-1.0f, 1.0f}) {
        add({side * 2.3f - 0.9f, _half.y - 0.9f, -5.5f}, {1.8f, 0, 0}, {0, 0, 11}, 1.67f);
        add({side * (_half.x - 1), 1.7f, -_half.z + 1}, {0, 1.6f, 0}, {0, 0, _plan.Size.z - 2}, 0.8f);
    }
    add({-5, 1.8f, -_half.z + 0.5f}, {0, 1.8f, 0}, {10, 0, 0}, 0.9f);
    return seen;
}

std::vector<Canvas> Room::SeenByCars(const std::vector<Canvas>& walls, const std::vector<Canvas>& floors) const {
    const auto& floor = floors[std::size_t(_plan.Floor)].pixels;
    // One average colour stands for the whole floor, lit by the map at each place. The floors must
    // be in the order of FloorKind, and the picture must have pixels to divide by.
    const Vec3 colour(std::accumulate(floor.begin(), floor.end(), Vec4{0}) / float(floor.size()));
    const auto ground = [&](Vec2 place) { return LightAt(place) * colour; };
    return Soften(LookAround(WithSoftBoxes(), walls, {0, 0.9f, 0}, [](Vec3) { return Vec3{0}; }, ground), 7);
}

}  // namespace cook
