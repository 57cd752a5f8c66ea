// What stands in rooms.
#include "cooker/rooms/RoomPlan.h"

namespace cook {
namespace {

// Where its size is 0 it goes as far as the room.
struct Block : Thing {
    Vec3 Size{0};
    Cladding Of = Cladding::Paint;
    std::optional<Colour> Tint;  // the room's trim, or the cladding as it is
    float Brightness = 1;
    FIELDS_OF_DERIVED(Block, Thing, Size, Of, Tint, Brightness)

    void Build(const Site& site) const override {
        // Only width and height fall back to the room's reach; depth is taken as it stands. A Size
        // of {0, 1, 0.2} where the reach is 12 m wide gives a box from -6 to 6, 1 m high.
        const Vec3 size(Size.x > 0 ? Size.x : site.reach.x, Size.y > 0 ? Size.y : site.reach.y, Size.z);
        const Vec3 half = size * 0.5f;
        // Paint without a tint takes the room's trim. Other claddings ignore the trim and use a
        // default Colour.
        const auto look = Of == Cladding::Paint ? Site::Painted(Tint.value_or(site.plan.Trim), Brightness)
                                                : Covering{Of, Tint.value_or(Colour{}), Brightness}.Look(size);
        site.model.Box(site, {-half.x, 0, -half.z}, {half.x, size.y, half.z}, look, site.origin.y > 0);
    }
};
REGISTER_TYPE(Block);

struct Crate : Thing {
    Vec3 Size{1};
    bool IsStacked = false;  // with a smaller one on top
    FIELDS_OF_DERIVED(Crate, Thing, Size, IsStacked)

    void Build(const Site& site) const override {
        const Vec3 half = Size * 0.5f;
        const auto slats = Site::Picture(Detail::Slats, Vec3(1.4f));
        site.model.Box(site, {-half.x, 0, -half.z}, {half.x, Size.y, half.z}, slats);
        // The upper crate is 0.9 as wide and 0.85 as high, and its front is flush with the lower
        // one. On a crate of 1 m it spans y 1 to 1.85 and z -0.4 to 0.5.
        if (IsStacked)
            site.model.Box(site, {half.x * -0.9f, Size.y, half.z * -0.8f}, {half.x * 0.9f, Size.y * 1.85f, half.z},
                           slats);
    }
};
REGISTER_TYPE(Crate);

// With jars of paint.
struct Workbench : Thing {
    FIELDS_OF_DERIVED(Workbench, Thing)

    void Build(const Site& site) const override {
        // The back edge lies at z 0, so the bench's place is where it touches the wall, not its
        // middle.
        site.model.Box(site, {-2, 0.85f, 0}, {2, 0.95f, 1}, Site::Painted(Colour::FromHex(0x8A6244)));
        for (const float leg : {-1.8f, 1.8f})
            site.model.Box(site, {leg - 0.06f, 0, 0.1f}, {leg + 0.06f, 0.85f, 0.9f}, site.Trim());
        // Seven jars stand half a metre apart, from 1.7 down to -1.3. Their heights repeat as 0.1,
        // 0.2 and 0.3 m above the top at 0.95.
        for (int k = 0; k < 7; ++k) {
            const float right = 1.7f - float(k) * 0.5f;
            site.model.Box(site, {right - 0.25f, 0.95f, 0.3f}, {right, 1.05f + 0.1f * float(k % 3), 0.55f},
                           Site::Painted(Colour::FromHex(NeonHex[k]), 0.7f));
        }
    }
};
REGISTER_TYPE(Workbench);

// For tools, with five drawers.
struct Chest : Thing {
    Colour Paint;
    FIELDS_OF_DERIVED(Chest, Thing, Paint)

    void Build(const Site& site) const override {
        site.model.Box(site, {-0.6f, 0.05f, 0}, {0.6f, 1.05f, 0.85f}, Site::Painted(Paint));
        site.model.Box(site, {-0.62f, 1.05f, -0.02f}, {0.62f, 1.1f, 0.88f}, Site::Painted(Colour::FromHex(0x2A2A32)));
        for (int drawer = 0; drawer < 5; ++drawer) {
            // The strips start at 0.2, 0.37, 0.54, 0.71 and 0.88, so the last one ends at 0.905,
            // below the lid at 1.05. They stand 2 cm out from the front.
            const float y = 0.2f + float(drawer) * 0.17f;
            site.model.Box(site, {-0.5f, y, 0.85f}, {0.5f, y + 0.025f, 0.87f},
                           Site::Painted(Colour::FromHex(0xE8E0D0)));
        }
    }
};
REGISTER_TYPE(Chest);

struct Lifebuoy : Thing {
    FIELDS_OF_DERIVED(Lifebuoy, Thing)

    void Build(const Site& site) const override {
        // Its place is the middle of the lower edge. The corners run from +x to -x, as a Sign's
        // do, so it faces the same way from the wall.
        site.model.Quad(site.At(0.45f, 0, 0), site.At(-0.45f, 0, 0), site.At(-0.45f, 0.9f, 0), site.At(0.45f, 0.9f, 0),
                        Site::Picture(Detail::Ring, Vec3(1.4f)));
    }
};
REGISTER_TYPE(Lifebuoy);

// Axis and aside must be of length 1 and at right angles, or the tyre is skewed. Only the end
// towards +axis gets a side wall and a hub; the other stays open, so the axis has to point to
// where it is seen from.
void AddTyre(const Site& site, Vec3 centre, Vec3 axis, Vec3 aside) {
    constexpr int Sides = 14;
    const Vec3 over = glm::cross(axis, aside);
    for (int k = 0; k < Sides; ++k) {
        const auto at = [&](int step, float radius, float along) {
            const float angle = glm::radians(float(step) * 360 / Sides);
            return centre + (aside * std::cos(angle) + over * std::sin(angle)) * radius + axis * along;
        };
        const auto band = [&](float r0, float x0, float r1, float x1, std::uint32_t hex) {
            site.model.QuadBothSides(at(k, r0, x0), at(k + 1, r0, x0), at(k + 1, r1, x1), at(k, r1, x1),
                                     Site::Painted(Colour::FromHex(hex)));
        };
        // From outside in: the tread at radius 0.33, the side wall down to 0.2, then the hub,
        // which sinks from 0.11 to 0.06 along the axis.
        band(0.33f, -0.1f, 0.33f, 0.1f, 0x2C2C36);
        band(0.33f, 0.1f, 0.2f, 0.11f, 0x3A3A46);
        band(0.2f, 0.11f, 0.02f, 0.06f, 0x9A9AA6);
    }
}

struct TyreStack : Thing {
    int Tyres = 4;
    FIELDS_OF_DERIVED(TyreStack, Thing, Tyres)

    void Build(const Site& site) const override {
        // Tyres are 0.2 m wide with a face at 0.11, so a step of 0.235 leaves a gap of 2.5 cm.
        // Four of them reach up to 0.935 m. The axis is Up, which leaves the open end below.
        for (int k = 0; k < Tyres; ++k) AddTyre(site, site.At(0, 0.12f + float(k) * 0.235f, 0), Up, site.Way(1, 0, 0));
    }
};
REGISTER_TYPE(TyreStack);

// Three boards with six tyres each.
struct TyreRack : Thing {
    FIELDS_OF_DERIVED(TyreRack, Thing)

    void Build(const Site& site) const override {
        for (int shelf = 0; shelf < 3; ++shelf) {
            // The boards are at 0.3, 1.25 and 2.2 m.
            const float y = 0.3f + float(shelf) * 0.95f;
            site.model.Box(site, {-2.2f, y, -0.4f}, {2.2f, y + 0.05f, 0.4f}, Site::Painted(Colour::FromHex(0x8A8A96)),
                           true);
            // A centre 0.38 above the board's lower side is its 0.05 thickness plus the radius of
            // 0.33, so the tyres just rest on it. Along the board 0.7 m between centres leaves 4
            // cm between tyres.
            for (int k = 0; k < 6; ++k)
                AddTyre(site, site.At(float(k) * 0.7f - 1.75f, y + 0.38f, 0.05f), site.Way(0, 0, 1), Up);
        }
    }
};
REGISTER_TYPE(TyreRack);

// Hangs on two ropes, its keel at its place.
struct Dinghy : Thing {
    Colour Paint, Keel;
    FIELDS_OF_DERIVED(Dinghy, Thing, Paint, Keel)

    void Build(const Site& site) const override {
        // The rim goes round from the bow at z 2.2 to the flat stern at -1.7. The loop wraps with
        // % 5, so the order of these points is the outline.
        const Vec3 rim[] = {
            {0, 0.65f, 2.2f}, {0.75f, 0.5f, 0.8f}, {0.7f, 0.45f, -1.7f}, {-0.7f, 0.45f, -1.7f}, {-0.75f, 0.5f, 0.8f}};
        const auto hull = Site::Picture(Detail::Hull, Linear(Paint) * 2.6f), keel = Site::Painted(Keel);
        for (std::size_t k = 0; k < 5; ++k) {
            const Vec3 a = rim[k], b = rim[(k + 1) % 5];
            // Each rim point has a partner below, drawn in to 0.35 of its width and 0.85 of its
            // length.
            const auto low = [&](Vec3 p) { return site.At(p.x * 0.35f, -0.15f, p.z * 0.85f); };
            site.model.QuadBothSides(low(a), low(b), site.At(b.x, b.y, b.z), site.At(a.x, a.y, a.z), hull);
            // Both orders of the corners, so that the bottom is seen from below and from inside.
            site.model.Triangle(low(b), low(a), site.At(0, -0.2f, 0), keel);
            site.model.Triangle(low(a), low(b), site.At(0, -0.2f, 0), keel);
        }
        // reach.y is measured from the thing's own place up to the ceiling, so the ropes meet it
        // at whatever height the boat hangs.
        for (const float end : {-1.4f, 1.5f})
            site.model.Beam(site.At(0, 0.5f, end), site.At(0, site.reach.y, end), 0.025f,
                            Site::Painted(Colour::FromHex(0xC8B088)));
    }
};
REGISTER_TYPE(Dinghy);

// Flags on a line from wall to wall.
struct Bunting : Thing {
    FIELDS_OF_DERIVED(Bunting, Thing)

    void Build(const Site& site) const override {
        // About one flag per metre, and none at the two ends: 12.7 m gives 12 parts and 11 flags.
        // Below 2 m the loop does not run, so there is no division by zero.
        const int flags = int(site.reach.x);
        for (int k = 1; k < flags; ++k) {
            const float t = float(k) / float(flags);
            const auto at = [&](float x, float y) {
                // The line sags as a parabola, 0 at both ends and 0.8 m in the middle, where t is
                // 0.5.
                return site.At(site.reach.x * (t - 0.5f) + x, y - 3.2f * t * (1 - t), 0);
            };
            // Steps of 3 through 8 colours meet all of them before one repeats. The number shifts
            // the colours between lines of the same row.
            const auto paint = Site::Painted(Colour::FromHex(NeonHex[(k * 3 + site.number) % 8]), 1.1f);
            site.model.Triangle(at(0.3f, 0), at(-0.3f, 0), at(0, -0.55f), paint);
            site.model.Triangle(at(-0.3f, 0), at(0.3f, 0), at(0, -0.55f), paint);
        }
    }
};
REGISTER_TYPE(Bunting);

}  // namespace
}  // namespace cook
