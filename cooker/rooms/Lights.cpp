// What shines in rooms. Lamps have the room's own light; neon has a colour, as the screen shows it.
#include "cooker/city/paint/Lettering.h"
#include "cooker/rooms/RoomPlan.h"

namespace cook {
namespace {

// A ring of light in the floor around a car.
struct Turntable : Thing {
    Colour Neon;
    FIELDS_OF_DERIVED(Turntable, Thing, Neon)

    void Build(const Site& site) const override {
        const auto at = [&](float degrees, float radius, float height) {
            const float angle = glm::radians(degrees);
            return site.At(std::cos(angle) * radius, height, std::sin(angle) * radius);
        };
        const auto ring = [&](float inner, float outer, float height, const CityModel::Look& look) {
            // The step is 2.8125 degrees, which a float holds exactly. The sum therefore reaches
            // 360 without rounding and the ring closes after 128 pieces.
            constexpr float Step = 360.0f / 128;
            for (float from = 0; from < 360; from += Step)
                site.model.Quad(at(from, outer, height), at(from + Step, outer, height), at(from + Step, inner, height),
                                at(from, inner, height), look, Up);
        };
        // The heights keep the layers apart: the dark band at 0.008, the marks at 0.012 and the
        // light at 0.014, all just above the floor. At equal heights they would flicker through
        // each other.
        ring(3.02f, 3.08f, 0.014f, Site::Lit(Shining(Neon) * 1.5f));
        ring(2.9f, 3.2f, 0.008f, Site::Painted(Colour::FromHex(0x1A1820)));
        for (int k = 0; k < 36; ++k) {
            // A mark every 10 degrees, with a longer one at each quarter turn, where k is 0, 9, 18
            // or 27.
            const float angle = float(k) * 10, from = k % 9 == 0 ? 2.5f : 2.72f;
            // The point 90 degrees further round gives the direction across the mark, here half of
            // its width of 2.4 cm.
            const Vec3 aside = glm::normalize(at(angle + 90, 1, 0) - site.origin) * 0.012f;
            const Vec3 start = at(angle, from, 0.012f), end = at(angle, 2.88f, 0.012f);
            site.model.QuadBothSides(start - aside, start + aside, end + aside, end - aside, Site::Lit(Vec3(0.28f)));
        }
    }
};
REGISTER_TYPE(Turntable);

struct Sign : Thing {
    std::string Text;
    Colour Neon, Frame;  // of the letters and around them
    Vec2 Size{4, 2};
    float Brightness = 1, Power = 0;  // of the sign itself, and of what it throws into the room
    bool Hangs = false;               // on two rods from the ceiling, before what stands along the wall
    FIELDS_OF_DERIVED(Sign, Thing, Text, Neon, Frame, Size, Brightness, Power, Hangs)

    void AfterRead() const { RefuseUnknownLetters(Text); }
    void Build(const Site& site) const override {
        const float half = Size.x / 2;
        site.model.Quad(site.At(half, 0, 0), site.At(-half, 0, 0), site.At(-half, Size.y, 0), site.At(half, Size.y, 0),
                        Look(site.signs));
        const Vec3 light = Shining(Neon);
        // The halo grows with the sign: 1.2 + 0.4 * 4 gives 2.8 for the default width.
        site.model.Halo(site.At(0, Size.y / 2, 0.3f), 1.2f + 0.4f * Size.x, light * 0.1f);
        // A hanging sign throws its light behind itself, onto what stands along the wall. One on
        // the wall throws it 1.1 m into the room.
        if (Power > 0) site.Throw(site.At(0, Size.y / 2, Hangs ? -0.65f : 1.1f), light * Power);
        if (!Hangs) return;
        for (const float rod : {-0.7f * half, 0.7f * half})
            site.model.Beam(site.At(rod, Size.y, 0), site.At(rod, site.reach.y, 0), 0.04f, site.Trim());
    }

private:
    // Equal signs share one picture. A new one goes to the end of the list, because its index
    // decides the corner in the signs' layer and looks already made keep theirs. Nothing may be
    // sorted or taken out later.
    CityModel::Look Look(std::vector<SignPicture>& signs) const {
        const SignPicture picture{Text, Neon, Frame};
        auto found = std::ranges::find(signs, picture);
        // Insert gives back a fresh iterator, as the old ones may be invalid once the vector has
        // grown.
        if (found == signs.end()) found = signs.insert(found, picture);
        const auto corner = SignCorner(found - signs.begin());
        return {RoomLayer::Signs, Vec3(1.3f * Brightness), corner, corner + SignShare, true};
    }
};
REGISTER_TYPE(Sign);

// Below a shade on a cord.
struct HangingLamp : Thing {
    Colour Shade;
    float Width = 0.6f, Power = 1;
    bool IsMisty = false;  // its light shows in the air
    FIELDS_OF_DERIVED(HangingLamp, Thing, Shade, Width, Power, IsMisty)

    void Build(const Site& site) const override {
        // The shining square fits below the round shade: at a width of 0.6 its corners are about
        // 0.28 from the middle and the rim is at 0.3.
        const float half = Width / 2, inner = Width / 3;
        const Vec3 light = site.LampLight();
        site.model.Drum(site, 0, 0.25f, half, 0.1f, 8, Site::Painted(Shade));
        site.model.Quad(site.At(-inner, -0.01f, inner), site.At(inner, -0.01f, inner), site.At(inner, -0.01f, -inner),
                        site.At(-inner, -0.01f, -inner), Site::Lit(light * 3.0f), -Up);
        site.HangFromCeiling(site.At(0, 0.25f, 0));
        // The cone is as long as the lamp is high, less 5 cm, so it ends just above the floor.
        // Squaring the light makes its colour stronger. Other lamps get a halo instead.
        if (IsMisty)
            site.model.Cone(site.origin, light * light * 0.8f, site.origin.y - 0.05f);
        else
            site.model.Halo(site.At(0, -0.05f, 0), 1.4f, light * 0.3f);
        site.Throw(site.At(0, -0.15f, 0), light * (2.6f * Power));
    }
};
REGISTER_TYPE(HangingLamp);

// A row of bare bulbs; those at its ends hang higher.
struct Bulbs : Thing {
    int Count = 7;  // 2 m apart
    FIELDS_OF_DERIVED(Bulbs, Thing, Count)

    void Build(const Site& site) const override {
        const Vec3 light = site.LampLight();
        for (int k = 0; k < Count; ++k) {
            // Counts from the middle of the row. Seven bulbs give -3 to 3, so they hang from -6 to
            // 6 m and the outer ones 0.3 m higher. With an even count the middle stays free.
            const float aside = float(k) - float(Count - 1) / 2;
            const Vec3 bulb = site.At(aside * 2, 0.1f * std::abs(aside), 0);
            site.model.Drum({bulb}, -0.1f, 0.1f, 0.05f, 0.08f, 5, Site::Lit(light * 3.0f));
            site.model.Halo(bulb, 0.8f, light * 0.28f);
            site.HangFromCeiling(bulb + Up * 0.1f);
            // The root lifts the weaker channels most: (1, 0.64, 0.25) becomes (1, 0.8, 0.5).
            site.Throw(bulb, glm::sqrt(light) * 0.75f);  // paler than they look
        }
    }
};
REGISTER_TYPE(Bulbs);

// A long tube below the ceiling.
struct LightBar : Thing {
    float Length = 10;
    FIELDS_OF_DERIVED(LightBar, Thing, Length)

    void Build(const Site& site) const override {
        const float end = Length / 2;
        const Vec3 light = site.LampLight();
        site.model.Box(site, {-0.3f, 0, -end}, {0.3f, 0.15f, end}, Site::Painted(Colour::FromHex(0x22222C)), true);
        // The shining face lies 1 cm below the box, so that the two do not coincide, and faces
        // down.
        site.model.Quad(site.At(-0.2f, -0.01f, end), site.At(0.2f, -0.01f, end), site.At(0.2f, -0.01f, -end),
                        site.At(-0.2f, -0.01f, -end), Site::Lit(light * 1.8f), -Up);
        // One lamp for every 2 m, the first 1 m from the end. A length of 10 gives -4, -2, 0, 2
        // and 4; a length of 1 or less gives none.
        for (float lamp = 1 - end; lamp < end; lamp += 2) {
            site.Throw(site.At(0, -0.2f, lamp), light * 1.15f);
            site.model.Halo(site.At(0, -0.1f, lamp), 1.3f, light * 0.05f);
        }
    }
};
REGISTER_TYPE(LightBar);

// On a wall or a column.
struct Lantern : Thing {
    FIELDS_OF_DERIVED(Lantern, Thing)

    void Build(const Site& site) const override {
        const Vec3 light = site.LampLight();
        site.model.Drum(site, -0.2f, 0.2f, 0.1f, 0.16f, 6, Site::Lit(light * 2.4f));
        site.model.Halo(site.origin, 1.5f, light * 0.3f);
        // The light stands 0.3 m off the wall. Room::Bake weighs by the angle between surface and
        // lamp, so a lamp in the plane of the wall would leave that wall dark.
        site.Throw(site.At(0, 0, 0.3f), light * 1.5f);
    }
};
REGISTER_TYPE(Lantern);

struct Chandelier : Thing {
    FIELDS_OF_DERIVED(Chandelier, Thing)

    void Build(const Site& site) const override {
        const Vec3 light = site.LampLight();
        // Its place is the middle of the ring's underside, and the rod goes from there up to the
        // ceiling.
        site.model.Beam(site.origin, site.At(0, site.reach.y, 0), 0.03f, site.Trim());
        const auto rim = [&](int k) {
            const float angle = glm::radians(float(k) * 30);
            return site.At(std::cos(angle) * 1.3f, 0.13f, std::sin(angle) * 1.3f);
        };
        for (int k = 0; k < 12; ++k) {
            const Vec3 flame = rim(k);
            // Twelve beams of 30 degrees each; rim(12) falls on rim(0) again and closes the ring.
            site.model.Beam(flame, rim(k + 1), 0.04f, site.Trim());
            site.model.Box({flame}, {-0.04f, 0, -0.04f}, {0.04f, 0.22f, 0.04f}, Site::Lit(light * 3.0f));
            site.model.Halo(flame + Up * 0.2f, 0.5f, light * 0.35f);
        }
        // A single strong lamp stands for all twelve flames. Baking goes through every lamp for
        // every vertex, so twelve would cost far more and look much the same.
        site.Throw(site.At(0, -0.3f, 0), light * 7.5f);
    }
};
REGISTER_TYPE(Chandelier);

// A line of light along a wall, all of it where it has no length.
struct NeonTube : Thing {
    Colour Neon;
    // With the default Power the tube itself glows but adds no lamps to the room.
    float Length = 0, Power = 0;  // what it throws into the room
    FIELDS_OF_DERIVED(NeonTube, Thing, Neon, Length, Power)

    void Build(const Site& site) const override {
        // Length counts from end to end and is halved here, so the tube lies evenly around its
        // place.
        const float end = (Length > 0 ? Length : site.reach.x) / 2, half = 0.03f;
        const Vec3 light = Shining(Neon);
        site.model.QuadBothSides(site.At(end, -half, 0), site.At(-end, -half, 0), site.At(-end, half, 0),
                                 site.At(end, half, 0), Site::Lit(light * 1.4f));
        for (float lamp = 1 - site.reach.x / 2; Power > 0 && lamp < site.reach.x / 2; lamp += 2)
            site.Throw(site.At(lamp, 0, 0.35f), light * Power);
    }
};
REGISTER_TYPE(NeonTube);

}  // namespace
}  // namespace cook
