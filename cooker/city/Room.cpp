/*
 * Builds the inside of a room as a model and works out how its lamps light it. Room's constructor
 * hands itself to RoomBuilder, which picks one of four looks from the plan and fills two things
 * side by side: the room's model and its list of lamps. Bake then multiplies the lamps' light into
 * the colours of walls and props and samples it on the floor into a light map. After that LightAt
 * reads the map, and SeenByCars hands out a copy of the model with bright panels added. The order
 * build, bake, bounds matters, since each step reads what the one before it left.
 */
#include "cooker/city/Room.h"

#include <numbers>

namespace cook {
namespace {
// A full circle in radians, so Turn / 36 is ten degrees and Turn / 2 half a circle.
constexpr float Turn = 2 * std::numbers::pi_v<float>;
}

// Lives for one call in Room's constructor and keeps references into that room, so whatever it
// adds lands there at once. The shared helpers come first, then one method for each look.
// Coordinates have the floor at y = 0, the middle of the room at the origin and the view towards
// +z.
class RoomBuilder {
public:
    // Only x and z are halved. A plan of 20 by 6 by 16 gives (10, 6, 8): walls at x = ±10 and z =
    // ±8, but the ceiling at y = 6. The plan must be set in the room before this runs.
    RoomBuilder(Room& room) : _room(room), _model(room._model), _half(room._plan.Size * Vec3(0.5f, 1, 0.5f)) {}

    // There is no default: a look without a case here adds neither surfaces nor lamps, and Bake
    // then finds only its small base light for the floor.
    void Build() {
        switch (_room._plan.Look) {
            case RoomLook::BoatShed:
                BoatShed();
                break;
            case RoomLook::Slipway:
                Slipway();
                break;
            case RoomLook::Stables:
                Stables();
                break;
            case RoomLook::Undertow:
                Undertow();
                break;
        }
    }

private:
    using Look = CityModel::Look;
    // At a share of 1 the tint is twice the linear colour; 0.7 gives 1.4 times it.
    static Look Paint(std::uint32_t hex, float share = 1) {
        return {RoomLayer::Plain, Linear(hex) * (2 * share), {0, 0}, {0.05f, 0.05f}};
    }
    // Shows light but sends none out, because Bake reads only the list of lamps. Whatever should
    // brighten its surroundings needs a Lamp beside it as well.
    static Look Lit(Vec3 light) { return {RoomLayer::Shine, light, {0, 0}, {0.1f, 0.1f}, true}; }
    static Look Detailed(Detail detail, Vec3 tint = Vec3{1}) {
        Look look = CityModel::Of(detail, tint);
        look.layer = RoomLayer::Details;
        return look;
    }
    // The signs lie in a sheet of two columns and four rows, so numbers run from 0 to 7. The
    // division is one of integers and must stay so: 3 gives column 1, row 1, which is (0.5, 0.25)
    // to (1, 0.5).
    static Look Sign(int number, float gain = 1.3f) {
        const Vec2 uv = Vec2(number % 2 * 0.5f, number / 2 * 0.25f);
        return {RoomLayer::Signs, Vec3(gain), uv, uv + Vec2(0.5f, 0.25f), true};
    }
    // A point of light for Bake, without any shape of its own. Lamps added after Bake has run
    // change nothing.
    void Lamp(Vec3 place, Vec3 light) { _room._lamps.push_back({place, light}); }

    // Small enough pieces that baked light shows on them.
    void Surface(Vec3 corner, Vec3 across, Vec3 up, RoomLayer layer, Vec3 tint, float size) {
        // Light is baked at corners only, so a wall in one piece would lose the pools of light
        // between them. Rounding down keeps pieces at 1.1 m or more: 10 m makes 9 columns of 1.11
        // m. The lower limit of 1 keeps a short side from giving no pieces and a division by zero.
        const int columns = std::max(int(glm::length(across) / 1.1f), 1),
                  rows = std::max(int(glm::length(up) / 1.1f), 1);
        for (int row = 0; row < rows; ++row)
            for (int column = 0; column < columns; ++column) {
                const auto at = [&](int x, int y) {
                    return corner + across * (float(column + x) / float(columns)) + up * (float(row + y) / float(rows));
                };
                // Counted in metres along the surface and divided by size, so the pattern has the
                // same scale on every wall and runs on unbroken from piece to piece.
                const auto uv = [&](int x, int y) {
                    return Vec2(glm::length(across) * float(column + x) / float(columns),
                                glm::length(up) * float(row + y) / float(rows)) /
                           size;
                };
                _model.Quad(at(0, 0), at(1, 0), at(1, 1), at(0, 1), {layer, tint, uv(0, 0), uv(1, 1)});
            }
    }
    // The side walls, the one behind the viewer and the ceiling; ahead lies the view.
    void Shell(RoomLayer layer, Vec3 tint, float size, RoomLayer above, Vec3 aboveTint) {
        // For each of these four surfaces the cross product of up and across points into the room.
        // Starting a wall from its other end, or swapping the two vectors, turns it to face
        // outwards.
        const auto [x, y, z] = std::array{_half.x, _half.y, _half.z};
        Surface({-x, 0, -z}, {0, 0, 2 * z}, {0, y, 0}, layer, tint, size);
        Surface({x, 0, z}, {0, 0, -2 * z}, {0, y, 0}, layer, tint, size);
        Surface({x, 0, -z}, {-2 * x, 0, 0}, {0, y, 0}, layer, tint, size);
        Surface({-x, y, z}, {2 * x, 0, 0}, {0, 0, -2 * z}, above, aboveTint, size);
    }
    void Floor(FloorLayer layer, float size, Vec3 tint = Vec3{1}) {
        const bool isWater = layer == FloorLayer::Water;
        // Squares of 2 m, the last ones cut to the walls by the minimum below. Stopping 0.1 m
        // early keeps summed rounding errors from adding a row of slivers: with a half size of 8
        // the rows start at -8, -6 and so on to 6.
        for (float z = -_half.z; z < _half.z - 0.1f; z += 2)
            for (float x = -_half.x; x < _half.x - 0.1f; x += 2) {
                const Vec2 low(x, z), high = glm::min(low + 2.0f, Vec2(_half.x, _half.z));
                CityModel::GroundVertex corners[4];
                const Vec2 places[] = {low, {low.x, high.y}, high, {high.x, low.y}};
                // The shift of 64 keeps texture coordinates positive for rooms reaching less than
                // 64 m from the origin: with size 4, a place at -6 gets 14.5.
                for (std::size_t k = 0; k < 4; ++k)
                    corners[k] = {{places[k].x, 0, places[k].y}, (places[k] + 64.0f) / size};
                _model.GroundTriangle({corners[0], corners[1], corners[2]}, layer, tint, isWater);
                _model.GroundTriangle({corners[0], corners[2], corners[3]}, layer, tint, isWater);
            }
    }
    void View(float left, float right, float bottom, float top, float gain = 1, RoomLayer picture = RoomLayer::View) {
        // The picture hangs 0.6 m beyond the front wall and is measured for the whole room plus 1
        // m on either side.
        const float z = _half.z + 0.6f, width = _half.x * 2 + 2;
        // Depends on the place alone, so a narrower opening cuts the picture instead of squeezing
        // it. With a half width of 9 the width is 20: an edge at -9 gets 0.05, one at -6.5 gets
        // 0.175. Heights from floor to ceiling use 0.1 to 0.9.
        const auto uv = [&](float x, float y) { return Vec2((x + width / 2) / width, 0.1f + 0.8f * y / _half.y); };
        _model.Quad({left, bottom, z}, {right, bottom, z}, {right, top, z}, {left, top, z},
                    {picture, Vec3(gain * 0.8f), uv(left, bottom), uv(right, top), true});
        // The picture lights nothing by itself, so a row of warm lamps every 2 m, just inside the
        // front wall, brings its glow into the room.
        for (float x = left + 1; x < right; x += 2)
            Lamp({x, (bottom + top) / 2, _half.z - 0.4f}, Linear(0xFF8A66) * 0.5f);
    }
    // The vector half is half the strip's thickness: {0, 0.03f, 0} makes a band 6 cm high. It must
    // not be parallel to the way from one end to the other, or the band has no area.
    void Strip(Vec3 from, Vec3 to, Vec3 half, Vec3 light) {
        _model.QuadBothSides(from - half, to - half, to + half, from + half, Lit(light));
    }
    // Drawn flat around the origin as three layers at slightly different heights, so that none
    // flickers through another or the floor: dark band at 0.008, marks at 0.012, glowing line at
    // 0.014.
    void Turntable(std::uint32_t hex) {
        const auto ring = [&](float inner, float outer, float height, const Look& look) {
            for (int k = 0; k < 128; ++k) {
                const auto at = [&](int step, float radius) {
                    const float angle = float(step) * Turn / 128;
                    return Vec3(std::cos(angle) * radius, height, std::sin(angle) * radius);
                };
                _model.Quad(at(k, outer), at(k + 1, outer), at(k + 1, inner), at(k, inner), look, Up);
            }
        };
        ring(3.02f, 3.08f, 0.014f, Lit(Shining(hex) * 1.5f));
        ring(2.9f, 3.2f, 0.008f, Paint(0x1A1820));
        for (int k = 0; k < 36; ++k) {
            const float angle = float(k) * Turn / 36;
            const Vec3 out(std::cos(angle), 0, std::sin(angle)), aside(-out.z * 0.012f, 0, out.x * 0.012f),
                lift(0, 0.012f, 0);
            // Marks stand ten degrees apart, and every ninth starts further in. That makes four
            // long ones, at each quarter turn, and all end at 2.88, just inside the dark band.
            const float from = k % 9 == 0 ? 2.5f : 2.72f;
            _model.QuadBothSides(out * from - aside + lift, out * from + aside + lift, out * 2.88f + aside + lift,
                                 out * 2.88f - aside + lift, Lit(Vec3(0.28f)));
        }
    }
    // The tread reaches 0.1 m to both sides of the centre along the axis, but side and hub close
    // only the positive end. Lying, that end is the top. A stack with centres at 0.12 and steps of
    // 0.235 therefore starts 2 cm above the floor and leaves a small gap between neighbours.
    void Tyre(Vec3 centre, bool isLying) {
        constexpr int Sides = 14;
        const Vec3 axis = isLying ? Up : Right, u = isLying ? Right : Up, w = glm::cross(axis, u);
        for (int k = 0; k < Sides; ++k) {
            const auto at = [&](int step, float radius, float along) {
                const float angle = float(step) * Turn / Sides;
                return centre + (u * std::cos(angle) + w * std::sin(angle)) * radius + axis * along;
            };
            const auto band = [&](float r0, float x0, float r1, float x1, const Look& look) {
                _model.QuadBothSides(at(k, r0, x0), at(k + 1, r0, x0), at(k + 1, r1, x1), at(k, r1, x1), look);
            };
            band(0.33f, -0.1f, 0.33f, 0.1f, Paint(0x2C2C36));
            band(0.33f, 0.1f, 0.2f, 0.11f, Paint(0x3A3A46));
            band(0.2f, 0.11f, 0.02f, 0.06f, Paint(0x9A9AA6));
        }
    }
    // Before what stands along a side wall, on two rods from the ceiling. It faces along x.
    void HangSign(float x, float facing, float z, float bottom, Vec2 size, const Look& sign, const Look& rods) {
        // The sign of facing turns the order of the corners, and with it both the side the sign
        // faces and the direction its picture runs. Facing -1 at z = 3.6 with a width of 4 gives
        // half = -2, so the left edge is at 5.6 and the right one at 1.6.
        const float half = facing * size.x / 2, top = bottom + size.y;
        _model.Quad({x, bottom, z - half}, {x, bottom, z + half}, {x, top, z + half}, {x, top, z - half}, sign);
        for (const float share : {-0.7f, 0.7f})
            _model.Beam({x, top, z + half * share}, {x, _half.y, z + half * share}, 0.04f, rods);
    }
    void Chest(Vec3 place, std::uint32_t hex) {  // a tool chest with five drawers, its back to the wall on the left
        const Frame3 frame{place, {0, 1}};
        _model.Box(frame, {0, 0.05f, -0.6f}, {0.85f, 1.05f, 0.6f}, Paint(hex));
        _model.Box(frame, {-0.02f, 1.05f, -0.62f}, {0.88f, 1.1f, 0.62f}, Paint(0x2A2A32));
        for (int drawer = 0; drawer < 5; ++drawer) {
            const float y = 0.2f + float(drawer) * 0.17f;
            _model.Box(frame, {0.85f, y, -0.5f}, {0.87f, y + 0.025f, 0.5f}, Paint(0xE8E0D0));
        }
    }

    void BoatShed() {
        const auto [x, y, z] = std::array{_half.x, _half.y, _half.z};
        Shell(RoomLayer::Timber, Vec3(1.5f), 5, RoomLayer::Timber, Vec3(0.8f));
        Floor(FloorLayer::Planks, 4);
        Turntable(0xFFB45A);
        View(-x, x, 0.5f, y - 0.4f);
        const auto oak = Paint(0x6A4A34);
        // Ribs like a ship's turned over.
        for (float at = -z + 0.4f; at < z + 0.1f; at += 2.7f)
            for (const float side : {-1.0f, 1.0f}) {
                // Each rib goes from the floor up and inwards through five points; the last is
                // shared by both sides, so the two halves meet under the ridge.
                const Vec3 points[] = {{side * (x - 0.1f), 0, at},
                                       {side * (x - 0.2f), y * 0.5f, at},
                                       {side * (x - 1.4f), y * 0.78f, at},
                                       {side * (x - 4), y * 0.93f, at},
                                       {0, y - 0.1f, at}};
                for (int k = 0; k < 4; ++k) _model.Beam(points[k], points[k + 1], 0.17f, oak);
            }
        for (int k = 0; k <= 6; ++k)
            _model.Box({{-x + float(k) * x / 3, 0, z}, {0, 1}}, {-0.08f, 0, -0.1f}, {0.08f, y, 0.1f}, oak);
        _model.Box({{0, 0, z}, {0, 1}}, {-x, 0, -0.15f}, {x, 0.5f, 0.15f}, oak);
        _model.Box({{0, 0, z}, {0, 1}}, {-x, 3.4f, -0.08f}, {x, 3.5f, 0.08f}, oak, true);
        // The dinghy on its ropes.
        const Frame3 boat{{-4.4f, 3.9f, 2.2f}, {0.35f, 0.94f}};
        // The edge of the hull seen from above: the bow first, then round the stern and back. The
        // modulo below joins the last point to the first.
        const Vec3 rim[] = {
            {0, 0.65f, 2.2f}, {0.75f, 0.5f, 0.8f}, {0.7f, 0.45f, -1.7f}, {-0.7f, 0.45f, -1.7f}, {-0.75f, 0.5f, 0.8f}};
        for (std::size_t k = 0; k < 5; ++k) {
            const Vec3 a = rim[k], b = rim[(k + 1) % 5];
            // The bottom edge is the rim drawn in and flattened: (0.75, 0.5, 0.8) becomes (0.26,
            // -0.15, 0.68).
            const auto keel = [&](Vec3 p) { return boat.At(p.x * 0.35f, -0.15f, p.z * 0.85f); };
            _model.QuadBothSides(keel(a), keel(b), boat.At(b.x, b.y, b.z), boat.At(a.x, a.y, a.z),
                                 Detailed(Detail::Hull, Linear(0xC8452F) * 2.6f));
            // The bottom is a fan around its middle, each triangle given twice with opposite
            // windings so that it shows from above and below.
            _model.Triangle(keel(b), keel(a), boat.At(0, -0.2f, 0), Paint(0x2A4A52));
            _model.Triangle(keel(a), keel(b), boat.At(0, -0.2f, 0), Paint(0x2A4A52));
        }
        for (const float end : {-1.4f, 1.5f})
            _model.Beam(boat.At(0, 0.5f, end), boat.At(0, y - 4, end), 0.025f, Paint(0xC8B088));
        // The workbench on the left under its lamp; chests, rings, oars.
        const Frame3 bench{{-x + 0.2f, 0, -1.2f}, {0, 1}};
        _model.Box(bench, {0, 0.85f, -2}, {1, 0.95f, 2}, Paint(0x8A6244));
        for (const float leg : {-1.8f, 1.8f})
            _model.Box(bench, {0.1f, 0, leg - 0.06f}, {0.9f, 0.85f, leg + 0.06f}, oak);
        for (int k = 0; k < 7; ++k)
            _model.Box(bench, {0.3f, 0.95f, -1.7f + float(k) * 0.5f},
                       {0.55f, 1.05f + 0.1f * float(k % 3), -1.45f + float(k) * 0.5f},
                       Paint(NeonHex[std::size_t(k)], 0.7f));
        const Vec3 warm(1, 0.72f, 0.42f);
        for (const float at : {-2.4f, -0.2f}) {
            _model.Drum({{-x + 0.8f, 0, at}, {0, 1}}, 2.35f, 2.6f, 0.3f, 0.08f, 8, Paint(0x2E7F86));
            _model.Quad({-x + 0.6f, 2.34f, at + 0.2f}, {-x + 1.0f, 2.34f, at + 0.2f}, {-x + 1.0f, 2.34f, at - 0.2f},
                        {-x + 0.6f, 2.34f, at - 0.2f}, Lit(warm * 3.0f), -Up);
            _model.Halo({-x + 0.8f, 2.3f, at}, 1.4f, warm * 0.3f);
            // Set below the glowing pane and a little further from the wall, out where the bench
            // and the wall both face it.
            Lamp({-x + 0.9f, 2.2f, at}, warm * 2.6f);
        }
        Chest({-x + 0.1f, 0, 2.6f}, 0xD8402E), Chest({-x + 0.1f, 0, 3.9f}, 0xD8402E);
        for (int k = 0; k < 3; ++k)
            _model.Quad({-x + 0.12f, 1.9f, 2.1f + float(k) * 1.2f}, {-x + 0.12f, 1.9f, 3.0f + float(k) * 1.2f},
                        {-x + 0.12f, 2.8f, 3.0f + float(k) * 1.2f}, {-x + 0.12f, 2.8f, 2.1f + float(k) * 1.2f},
                        Detailed(Detail::Ring, Vec3(1.4f)));
        for (int shelf = 0; shelf < 3; ++shelf) {
            _model.Box({{x - 0.45f, 0, 0}, {0, 1}}, {-0.4f, 0.3f + float(shelf) * 0.95f, -3.2f},
                       {0.4f, 0.35f + float(shelf) * 0.95f, 1.2f}, Paint(0x8A8A96), true);
            for (int k = 0; k < 6; ++k) Tyre({x - 0.5f, 0.68f + float(shelf) * 0.95f, -2.9f + float(k) * 0.7f}, false);
        }
        for (int k = 0; k < 4; ++k) Tyre({x - 1.5f, 0.12f + float(k) * 0.235f, 2.9f}, true);
        for (int k = 0; k < 3; ++k) Tyre({x - 2.3f, 0.12f + float(k) * 0.235f, 3.3f}, true);
        HangSign(x - 1.65f, -1, 3.6f, 2.3f, {4, 2}, Sign(0), oak);
        _model.Halo({x - 1.9f, 3.3f, 3.6f}, 2.8f, Neon(2) * 0.1f);
        Lamp({x - 1, 3.2f, 3.6f}, Neon(2) * 1.1f);
        // Bulbs over the car.
        for (int line = 0; line < 3; ++line)
            for (int k = 0; k < 7; ++k) {
                // Each line sags towards the middle: the outer bulbs hang 1.05 m under the
                // ceiling, the fourth of the seven 1.35 m.
                const Vec3 bulb(-6 + float(k) * 2, y - 1.35f + 0.1f * std::abs(float(k) - 3),
                                -3.4f + float(line) * 3.2f);
                _model.Drum({bulb, {0, 1}}, -0.1f, 0.1f, 0.05f, 0.08f, 5, Lit(warm * 3.0f));
                _model.Halo(bulb, 0.8f, warm * 0.28f);
                _model.Beam(bulb + Vec3(0, 0.1f, 0), {bulb.x, y - 0.3f, bulb.z}, 0.01f, Paint(0x1E1A26));
                Lamp(bulb, Vec3(1, 0.85f, 0.66f) * 0.75f);
            }
    }

    void Slipway() {
        const auto [x, y, z] = std::array{_half.x, _half.y, _half.z};
        Shell(RoomLayer::Tiles, Vec3(0.95f), 4, RoomLayer::Plain, Linear(0x3A5A62) * 2.0f);
        Floor(FloorLayer::Tiles, 8);
        Turntable(0x1FE8D6);
        // The opening fits the frame built below: 2.5 m of pier on each side and a beam over the
        // top 1.2 m. Change these together, or gaps show beside the picture.
        View(-x + 2.5f, x - 2.5f, 0, y - 1.2f, 1, RoomLayer::Harbour);
        const auto frame = Paint(0x2E6A72);
        for (const float side : {-1.0f, 1.0f}) {
            _model.Box({{side * (x - 1.25f), 0, z}, {0, 1}}, {-1.25f, 0, -0.2f}, {1.25f, y, 0.2f}, frame);
            // The doors, slid aside.
            _model.Box({{side * (x - 3.6f), 0, z - 0.3f}, {0, 1}}, {-1.3f, 0, -0.06f}, {1.3f, y - 1.2f, 0.06f},
                       Detailed(Detail::RollerDoor, Linear(0xE8A020) * 2.2f));
            for (float at = -z + 2.6f; at < z - 1; at += 4.2f)
                _model.Box({{side * (x - 0.3f), 0, at}, {0, 1}}, {-0.3f, 0, -0.3f}, {0.3f, y, 0.3f}, Paint(0xE8E0D4));
            // Rails of the slip run out to the sea.
            _model.Box({{side * 4.6f, 0, 2}, {0, 1}}, {-0.08f, 0, -4}, {0.08f, 0.05f, z - 2}, Paint(0x9A9AA6));
            Strip({side * (x - 0.65f), 1.3f, -z + 0.4f}, {side * (x - 0.65f), 1.3f, z - 0.4f}, {0, 0.03f, 0},
                  Neon(2) * 1.4f);
            // These stand 0.35 m in from the glowing strip. A lamp in the plane of a wall gives
            // that wall nothing, as the light falls along it.
            for (float at = -z + 1; at < z; at += 2) Lamp({side * (x - 1), 1.3f, at}, Neon(2) * 0.16f);
        }
        _model.Box({{0, 0, z}, {0, 1}}, {-x, y - 1.2f, -0.25f}, {x, y, 0.25f}, frame, true);
        _model.Quad({-5, y - 2.6f, z - 0.35f}, {1, y - 2.6f, z - 0.35f}, {1, y + 0.0f, z - 0.35f},
                    {-5, y + 0.0f, z - 0.35f}, Sign(1));
        _model.Halo({-2, y - 1.2f, z - 0.6f}, 3.4f, Neon(5) * 0.1f);
        const Vec3 white(1, 0.93f, 0.84f);
        for (const float at : {-6.0f, -2.0f, 2.0f, 6.0f}) {
            _model.Box({{at, 0, -1}, {0, 1}}, {-0.3f, y - 0.7f, -5}, {0.3f, y - 0.55f, 5}, Paint(0x22222C), true);
            _model.Quad({at - 0.2f, y - 0.71f, 4}, {at + 0.2f, y - 0.71f, 4}, {at + 0.2f, y - 0.71f, -6},
                        {at - 0.2f, y - 0.71f, -6}, Lit(white * 1.8f), -Up);
            // Five lamps along each tube, at -5, -3, -1, 1 and 3, act as one long light; the tube
            // itself runs from -6 to 4.
            for (float lamp = -5; lamp < 5; lamp += 2) {
                Lamp({at, y - 0.9f, lamp}, white * 1.15f);
                _model.Halo({at, y - 0.8f, lamp}, 1.3f, white * 0.05f);
            }
        }
        for (int line = 0; line < 4; ++line)  // bunting from wall to wall
            for (int k = 1; k < 24; ++k) {
                // The lines hang in a parabola: t * (1 - t) is 0 at the walls and 0.25 halfway, so
                // the flags there are 0.8 m lower than the ends of the line.
                const float t = float(k) / 24, height = y - 1.5f - 3.2f * t * (1 - t), at = -4.5f + float(line) * 3.3f;
                const Vec3 top(-x + 2 * x * t, height, at);
                // Steps of three through eight colours give neighbouring flags different ones and
                // pass through all eight before repeating. The table needs at least eight entries.
                const Look flag = Paint(NeonHex[std::size_t(k * 3 + line) % 8], 1.1f);
                _model.Triangle(top + Vec3(0.3f, 0, 0), top - Vec3(0.3f, 0, 0), top - Vec3(0, 0.55f, 0), flag);
                _model.Triangle(top - Vec3(0.3f, 0, 0), top + Vec3(0.3f, 0, 0), top - Vec3(0, 0.55f, 0), flag);
            }
        // The desk where one signs.
        _model.Box({{x - 3.2f, 0, -z + 2.4f}, {0.5f, 0.86f}}, {-1.2f, 0, -0.45f}, {1.2f, 1.05f, 0.45f},
                   Detailed(Detail::Mosaic, Vec3(1.3f)));
        _model.Box({{x - 3.2f, 0, -z + 2.4f}, {0.5f, 0.86f}}, {-1.3f, 1.05f, -0.55f}, {1.3f, 1.12f, 0.55f},
                   Paint(0x8A6244));
    }

    void Stables() {
        const auto [x, y, z] = std::array{_half.x, _half.y, _half.z};
        Shell(RoomLayer::Marble, Vec3(1.1f), 5, RoomLayer::Marble, Vec3(0.55f));
        Floor(FloorLayer::Marble, 8);
        Turntable(0xFFD9A0);
        View(-x, x, 0.25f, y - 0.7f, 1.05f);
        const auto brass = Paint(0xC2A14A, 1.2f);
        // Arches of glass: piers with a round head between each two.
        const int arches = 5;
        const float width = 2 * x / arches;
        // Five arches need six piers, so the loop runs once more and leaves after the last pier.
        for (int k = 0; k <= arches; ++k) {
            const float at = -x + float(k) * width;
            _model.Box({{at, 0, z}, {0, 1}}, {-0.35f, 0, -0.35f}, {0.35f, y, 0.35f},
                       {RoomLayer::Marble, Vec3(1.2f), {0, 0}, {0.15f, 1.4f}});
            _model.Box({{at, 0, z}, {0, 1}}, {-0.42f, 3.9f, -0.42f}, {0.42f, 4.1f, 0.42f}, brass, true);
            if (k == arches) break;
            const Vec3 centre(at + width / 2, 4.1f, z);
            // The pier's half width is taken off, so the arch springs from the pier's face. With x
            // = 10 each arch is 4 m wide, the radius 1.65, and the crown lies at 4.1 + 1.65 *
            // 1.15, almost 6 m. The ceiling must be higher, or the wall above the arch folds over.
            const float radius = width / 2 - 0.35f;
            for (int step = 0; step < 12; ++step) {
                const auto rim = [&](int s, float r) {
                    const float angle = float(s) * Turn / 24;
                    return centre + Vec3(std::cos(angle) * r, std::sin(angle) * r * 1.15f, 0);
                };
                _model.Beam(rim(step, radius), rim(step + 1, radius), 0.09f, brass);
                // The wall above the arch.
                const Vec3 a = rim(step, radius), b = rim(step + 1, radius);
                // Goes from b to a because the steps run from the right end of the arch to the
                // left; this way the piece has the same facing as a wall built left to right.
                _model.Quad({b.x, b.y, z - 0.1f}, {a.x, a.y, z - 0.1f}, {a.x, y, z - 0.1f}, {b.x, y, z - 0.1f},
                            {RoomLayer::Marble, Vec3(1.0f), {b.x / 5, b.y / 5}, {a.x / 5, y / 5}});
            }
            _model.Box({{at + width / 2, 0, z}, {0, 1}}, {-0.04f, 0, -0.04f}, {0.04f, 4.1f + radius * 1.15f, 0.04f},
                       brass);
        }
        _model.Box({{0, 0, z}, {0, 1}}, {-x, 0, -0.3f}, {x, 0.3f, 0.3f}, brass);
        const Vec3 candle(1, 0.8f, 0.56f);
        for (const float side : {-1.0f, 1.0f})
            for (float at = -z + 2; at < z - 1; at += 3.6f) {
                // Columns along the sides, a lamp at each.
                const Frame3 column{{side * (x - 0.9f), 0, at}, {0, 1}};
                _model.Drum(column, 0, 0.35f, 0.6f, 0.5f, 12, brass);
                _model.Drum(column, 0.35f, y - 0.6f, 0.38f, 0.33f, 12,
                            {RoomLayer::Marble, Vec3(1.25f), {0, 0}, {0.5f, 1.5f}}, false);
                _model.Drum(column, y - 0.6f, y, 0.4f, 0.62f, 12, brass, false);
                const Vec3 lamp = column.At(-side * 0.55f, 3.1f, 0);
                _model.Drum({lamp, {0, 1}}, -0.2f, 0.2f, 0.1f, 0.16f, 6, Lit(candle * 2.4f));
                _model.Halo(lamp, 1.5f, candle * 0.3f);
                // Moved 0.3 m further into the room than the lamp one sees, so that it also lights
                // the column behind it.
                Lamp(lamp - Vec3(side * 0.3f, 0, 0), candle * 1.5f);
            }
        for (const auto& at : {Vec2(-6, -1), {0, 1}, {6, -1}}) {  // chandeliers
            const Vec3 centre(at.x, y - 2.1f, at.y);
            _model.Beam(centre, {at.x, y, at.y}, 0.03f, brass);
            for (int k = 0; k < 12; ++k) {
                const float angle = float(k) * Turn / 12, next = float(k + 1) * Turn / 12;
                // The scale applies to the height too: the flames stand on a circle of 1.3 m, 0.13
                // m above the centre.
                const Vec3 flame = centre + Vec3(std::cos(angle), 0.1f, std::sin(angle)) * 1.3f;
                _model.Beam(flame, centre + Vec3(std::cos(next), 0.1f, std::sin(next)) * 1.3f, 0.04f, brass);
                _model.Box({flame, {0, 1}}, {-0.04f, 0, -0.04f}, {0.04f, 0.22f, 0.04f}, Lit(candle * 3.0f));
                _model.Halo(flame + Vec3(0, 0.2f, 0), 0.5f, candle * 0.35f);
            }
            // One strong lamp stands for all twelve flames, which keeps down the work in Bake,
            // where each vertex goes through the whole list.
            Lamp(centre - Vec3(0, 0.3f, 0), candle * 7.5f);
        }
        HangSign(-x + 1.7f, 1, -1.1f, 3.9f, {5, 2.5f}, Sign(2), brass);
        _model.Halo({-x + 2, 5.1f, -1.1f}, 3.2f, Neon(0) * 0.1f);
        for (const float side : {-1.0f, 1.0f})  // carpets of light at the feet of the walls
            Strip({side * (x - 0.05f), 0.12f, -z}, {side * (x - 0.05f), 0.12f, z}, {0, 0.03f, 0},
                  Shining(0xFFC27A) * 1.3f);
    }

    void Undertow() {
        const auto [x, y, z] = std::array{_half.x, _half.y, _half.z};
        Shell(RoomLayer::Brick, Vec3(1.2f), 5, RoomLayer::Brick, Vec3(0.7f));
        // Behind the viewer too the vault ends in brick; ahead a grating lets in the dusk.
        Surface({-x, 0, z}, {2 * x, 0, 0}, {0, y, 0}, RoomLayer::Brick, Vec3(1.1f), 5);
        Floor(FloorLayer::Water, 8);
        const Vec3 pink = Neon(0), teal = Neon(2), violet = Neon(4);
        // Three aisles of arches.
        for (float at = -z + 1.2f; at < z; at += 3.6f)
            for (const float aisle : {-1.0f, 1.0f}) {
                const float px = aisle * 7.9f;  // outside the circle in which cameras go round the car
                const Frame3 pillar{{px, 0, at}, {0, 1}};
                // Starts 0.2 m under the water's surface, so no edge of the foot shows above it.
                _model.Drum(pillar, -0.2f, 0.5f, 0.75f, 0.6f, 8, Paint(0x5A5060));
                _model.Drum(pillar, 0.5f, 3.1f, 0.48f, 0.45f, 8, {RoomLayer::Brick, Vec3(1.3f), {0, 0}, {0.6f, 0.55f}},
                            false);
                _model.Drum(pillar, 3.1f, 3.4f, 0.45f, 0.7f, 8, Paint(0x6A5E70));
                const auto arch = [&](Vec3 from, Vec3 to) {
                    constexpr int Steps = 8;
                    const auto point = [&](int k, float lift) {
                        const float t = float(k) / Steps;
                        // Half a sine wave on top of the straight line between the ends: nothing
                        // at either end, y - 3.6 in the middle. From a spring at 3.4 the crown
                        // comes to 0.2 m under the ceiling.
                        return glm::mix(from, to, t) + Vec3(0, std::sin(t * Turn / 2) * (y - 3.6f) + lift, 0);
                    };
                    for (int k = 0; k < Steps; ++k)
                        _model.Beam(point(k, 0), point(k + 1, 0), 0.2f,
                                    {RoomLayer::Brick, Vec3(1.2f), {0, 0}, {0.1f, 0.1f}});
                };
                arch({px, 3.4f, at}, {px, 3.4f, at + 3.6f});
                arch({px, 3.4f, at}, {aisle * x, 3.4f, at});
                // This arch spans the middle aisle from one pillar to its partner, so only the
                // left one draws it; otherwise it would be there twice.
                if (aisle < 0) arch({px, 3.4f, at}, {-px, 3.4f, at});
                const Vec3 neon = aisle < 0 ? pink : teal;
                for (int side = 0; side < 8; ++side) {  // a ring of light around each pillar
                    const auto rim = [&](int s) {
                        return pillar.At(std::cos(float(s) * Turn / 8) * 0.55f, 1.5f,
                                         std::sin(float(s) * Turn / 8) * 0.55f);
                    };
                    _model.Beam(rim(side), rim(side + 1), 0.03f, Lit(neon * 1.6f));
                }
                _model.Halo(pillar.At(0, 1.5f, 0), 1.8f, neon * 0.13f);
                // Two lamps beside the pillar instead of one at its centre: from there every face
                // of the pillar would be turned away from the light and stay dark.
                Lamp(pillar.At(-aisle * 0.9f, 1.5f, 0), neon * 1.1f),
                    Lamp(pillar.At(aisle * 0.9f, 1.5f, 0), neon * 0.8f);
            }
        for (const float side : {-1.0f, 1.0f}) {
            const Vec3 neon = side < 0 ? violet : pink;
            Strip({side * (x - 0.04f), 2.3f, -z}, {side * (x - 0.04f), 2.3f, z}, {0, 0.035f, 0}, neon * 1.6f);
            for (float at = -z + 1; at < z; at += 1.6f) Lamp({side * (x - 0.4f), 2.3f, at}, neon * 0.22f);
        }
        _model.Quad({-3.2f, 1.6f, z - 0.1f}, {3.2f, 1.6f, z - 0.1f}, {3.2f, 4.6f, z - 0.1f}, {-3.2f, 4.6f, z - 0.1f},
                    Sign(3, 1.5f));
        _model.Halo({0, 3.1f, z - 0.4f}, 4, Neon(3) * 0.12f);
        Lamp({0, 3, z - 1.2f}, Neon(3) * 3.2f);
        for (int k = 0; k < 14; ++k) {  // goods that nobody asks about
            const float side = k % 2 ? 1.0f : -1.0f;
            // Sides alternate, so crates on the same side are 1.9 m apart. The remainder of k by 3
            // moves and turns them; those with 0 stand straight, nearest the wall, and carry a
            // second crate.
            const Frame3 crate{{side * (x - 1.2f - 0.5f * float(k % 3)), 0, -z + 1.4f + float(k) * 0.95f},
                               {0.2f * float(k % 3), 1}};
            _model.Box(crate, {-0.5f, -0.1f, -0.5f}, {0.5f, 0.9f, 0.5f}, Detailed(Detail::Slats, Vec3(1.4f)));
            if (k % 3 == 0)
                _model.Box(crate, {-0.45f, 0.9f, -0.4f}, {0.45f, 1.75f, 0.5f}, Detailed(Detail::Slats, Vec3(1.2f)));
        }
        for (const float at : {-4.0f, 0.0f, 4.0f}) {  // one cold lamp over each place
            _model.Drum({{at, 0, 0}, {0, 1}}, y - 1.05f, y - 0.8f, 0.4f, 0.1f, 8, Paint(0x2A2632));
            _model.Quad({at - 0.25f, y - 1.06f, 0.25f}, {at + 0.25f, y - 1.06f, 0.25f}, {at + 0.25f, y - 1.06f, -0.25f},
                        {at - 0.25f, y - 1.06f, -0.25f}, Lit(Vec3(0.9f, 1, 1) * 2.4f), -Up);
            _model.Cone({at, y - 1.06f, 0}, Vec3(0.5f, 0.75f, 0.8f), y - 1.1f);
            Lamp({at, y - 1.3f, 0}, Vec3(0.8f, 0.95f, 1) * 3.0f);
        }
    }

    Room& _room;
    CityModel& _model;
    Vec3 _half;
};

// The area of 100 m and the chunk size of 100 m put everything into one chunk, which is why Bake
// and the loop below look only at the first. Bounds come last, when all vertices are there.
Room::Room(const RoomPlan& plan) : _plan(plan), _model({-50, -50}, {50, 50}, 100) {
    RoomBuilder(*this).Build();
    Bake();
    for (auto& part : _model.chunks.front().parts) part.UpdateBounds();
}

// The floor's light at a place in metres, x and z, taken from the nearest sample without blending.
Vec3 Room::LightAt(Vec2 place) const {
    // The middle of the room falls on the middle of the map. Places beyond it get the value at its
    // edge, and the clamp to the last index keeps the read within the list.
    const Vec2 at = glm::clamp((place / LightMapMetres + 0.5f) * float(LightMapSize), 0.0f, float(LightMapSize - 1));
    return _lightMap[std::size_t(at.y) * LightMapSize + std::size_t(at.x)];
}

// Works on a copy, so the panels never appear in the room itself. They are added after baking and
// keep the strength given here.
CityModel Room::SeenByCars() const {
    CityModel seen = _model;
    const bool isCold = _plan.Look == RoomLook::Undertow;
    // Unlike in RoomBuilder, half.y is half the height here; heights below therefore come from the
    // plan's size.
    const Vec3 light = isCold ? Vec3(0.75f, 0.9f, 1) : Vec3(1, 0.88f, 0.72f), half = _plan.Size * 0.5f;
    // Bright along the middle, without an edge that a wing could bend.
    const auto add = [&](Vec3 corner, Vec3 across, Vec3 along, float strength) {
        constexpr int Steps = 12;
        for (int k = 0; k < Steps; ++k) {
            // Sampled at the middle of each of the twelve stripes and squared, the sine fades out
            // softly: the first stripe gets about 0.02 of the strength, the sixth about 0.98.
            const float glow = std::sin((float(k) + 0.5f) / Steps * Turn / 2);
            const Vec3 from = corner + across * (float(k) / Steps), to = corner + across * (float(k + 1) / Steps);
            seen.QuadBothSides(from, to, to + along, from + along,
                               {RoomLayer::Shine, light * (strength * glow * glow), {0, 0}, {0.1f, 0.1f}, true});
        }
    };
    for (const float side : {-1.0f, 1.0f}) {
        // The two upper panels lie over the car to the left and right of its middle, from 1.4 to
        // 3.2 m out, 0.9 m under the ceiling.
        add({side * 2.3f - 0.9f, _plan.Size.y - 0.9f, -5.5f}, {1.8f, 0, 0}, {0, 0, 11}, 1.67f);
        add({side * (half.x - 1), 1.7f, -half.z + 1}, {0, 1.6f, 0}, {0, 0, _plan.Size.z - 2}, 0.8f);
    }
    // The last panel stands behind the viewer. None goes in front, where the view is.
    add({-5, 1.8f, -half.z + 0.5f}, {0, 1.8f, 0}, {10, 0, 0}, 0.9f);
    return seen;
}

// Must run exactly once, after building: it multiplies into the colours already there and appends
// to the light map, so a second run would light the walls twice over and lengthen the map.
void Room::Bake() {
    // Adds up all lamps without testing what stands between, so nothing casts a shadow and lamps
    // shine through props.
    const auto lightOn = [&](Vec3 place, Vec3 normal) {
        Vec3 sum{0};
        for (const auto& [lamp, light] : _lamps) {
            const Vec3 way = lamp - place;
            // The 0.3 keeps light finite close to a lamp. Dividing by the power of 1.5 also takes
            // the length out of the dot product, which leaves cosine over squared distance: a lamp
            // 2 m above the floor gives 2 / 8.92 = 0.22, where the bare law gives 0.25.
            const float squared = glm::dot(way, way) + 0.3f;
            sum += light * (std::max(glm::dot(normal, way), 0.0f) / (squared * std::sqrt(squared)));
        }
        return sum;
    };
    for (const auto part : {Part::Walls, Part::Props})
        for (auto& vertex : _model.chunks.front().parts[std::size_t(part)].vertices) {
            // A fourth colour value of 0 exempts a vertex: it keeps the colour it was built with,
            // however near a lamp is.
            if (vertex.colour[3] == 0) continue;
            const Vec3 normal = Vec3(vertex.normal[0], vertex.normal[1], vertex.normal[2]) / 127.0f;
            // The small bluish base keeps surfaces that no lamp reaches from going black.
            Vec3 light = Vec3(0.05f, 0.05f, 0.085f) + lightOn(vertex.position, normal) * 1.6f;
            // Darkens the lowest metre, which no shadow would do here: 0.55 at the floor, 0.775 at
            // half a metre, full light from 1 m up.
            light *= glm::mix(0.55f, 1.0f, std::clamp(vertex.position.y, 0.0f, 1.0f));
            for (int k = 0; k < 3; ++k)
                vertex.colour[k] = WorldLook::PackLight(WorldLook::UnpackLight(vertex.colour[k]) * light[k]);
        }
    // Row by row along z, with x inside; LightAt computes its index from this order, so change
    // both together.
    for (int y = 0; y < LightMapSize; ++y)
        for (int x = 0; x < LightMapSize; ++x) {
            // The centre of the sample's square, so that LightAt, which rounds down, finds this
            // sample for any place within the square.
            const Vec2 place = (Vec2(x, y) + 0.5f) * (LightMapMetres / LightMapSize) - LightMapMetres / 2;
            _lightMap.push_back(lightOn({place.x, 0, place.y}, Up) * 0.7f + 0.03f);
        }
}

}  // namespace cook
