/*
 * Paints the goods of harbour shops, from a coil of rope to a car, as flat layered drawings. The
 * Ware constants at the end tie a painter to its proportions, so control enters through them. A
 * painter gets a Spot and draws in its coordinates: x is 0 in the middle, y is 0 at the foot and
 * about 1 at the top. Calls run from back to front, because a later shape covers an earlier one.
 * The Spot's number picks variants, and nothing is kept between calls. PaintCar hands PaintTyre
 * smaller Spots for its wheels.
 */
#include "cooker/city/paint/shops/Wares.h"

namespace cook::wares {
namespace {

using namespace shades;

void PaintRope(const Spot& it) {  // coiled
    // One number in three takes its own hue; the others keep the colour of the Spot.
    const Vec3 rope = it.number % 3 == 1 ? HueOf(it.number) : it.colour;
    for (int i = 0; i < 5; ++i) {
        // Coils rise in steps of 0.17, less than twice their half height of 0.125, so a higher
        // coil overlaps the one below. Odd coils are 0.02 narrower, which makes the outline
        // uneven.
        const float y = 0.13f + 0.17f * float(i), half = 0.5f - 0.02f * float(i % 2);
        // The dark disc goes first and is a little larger. The lighter one sits 0.01 higher, so
        // the dark rim shows 0.03 below it but only 0.01 above.
        it.Disc(0, y, half, 0.125f, rope * 0.4f, 0), it.Disc(0, y + 0.01f, half, 0.105f, rope, 0.5f);
        for (int k = -4; k < 5; ++k) {  // its strands
            // The sine crowds the strands towards the edges, as on a round coil. With half at 0.5
            // the two next to the middle stand 0.17 away from it, while the last two on a side are
            // only 0.06 apart.
            const float x = half * std::sin(float(k) * 0.34f);
            it.Line({x - 0.02f, y - 0.06f}, {x + 0.02f, y + 0.05f}, 0.012f, rope * 0.6f);
        }
    }
    // The dark hollow and the loose end come after the loop, or the coils would cover them.
    it.Disc(0, 0.88f, 0.28f, 0.055f, Dark, 0);
    it.Cord({{0.36f, 0.84f}, {0.56f, 0.7f}, {0.54f, 0.3f}, {0.6f, 0.04f}}, 0.055f, rope);
}

void PaintKnot(const Spot& it) {  // on a board
    // The board and its inset panel lie under the knot. The panel alternates with number % 2 and
    // the knot with number % 3, so a pairing returns after six numbers.
    it.Box(-0.52f, 0, 0.52f, 1, PaleWood),
        it.Box(-0.46f, 0.06f, 0.46f, 0.94f, it.number % 2 ? AsSeen(0x1E3A5E) : AsSeen(0x6A2430));
    constexpr float Half = 0.062f;
    switch (it.number % 3) {
        case 0:  // a figure of eight
            it.Cord({{-0.36f, 0.14f},
                     {0.02f, 0.22f},
                     {0.24f, 0.36f},
                     {-0.02f, 0.52f},
                     {-0.24f, 0.7f},
                     {0, 0.86f},
                     {0.24f, 0.7f},
                     {0.02f, 0.52f},
                     {-0.24f, 0.36f},
                     {0, 0.2f},
                     {0.36f, 0.14f}},
                    Half, it.colour);
            break;
        case 1:  // a reef knot: two loops that hold each other
            it.Cord({{-0.52f, 0.62f},
                     {-0.1f, 0.62f},
                     {0.2f, 0.64f},
                     {0.26f, 0.5f},
                     {0.2f, 0.36f},
                     {-0.1f, 0.38f},
                     {-0.52f, 0.38f}},
                    Half, Red);
            // Drawn second, this loop lies over the red one wherever they cross.
            it.Cord({{0.52f, 0.62f},
                     {0.14f, 0.72f},
                     {-0.1f, 0.72f},
                     {-0.2f, 0.5f},
                     {-0.1f, 0.28f},
                     {0.14f, 0.28f},
                     {0.52f, 0.38f}},
                    Half, it.colour);
            // Repeats the right-hand bend of the red loop on top, so that red passes over here
            // while the other colour stays on top at the left, and the loops interlock. Its three
            // middle points must stay equal to those of the first red cord, and its ends must lie
            // on that cord, or a step would show.
            it.Cord({{0.04f, 0.63f}, {0.2f, 0.64f}, {0.26f, 0.5f}, {0.2f, 0.36f}, {0.04f, 0.37f}}, Half, Red);
            break;
        default:  // a bowline
            it.Cord({{0.02f, 0.92f},
                     {0, 0.66f},
                     {-0.06f, 0.5f},
                     {-0.28f, 0.32f},
                     {0, 0.12f},
                     {0.28f, 0.32f},
                     {0.08f, 0.52f},
                     {-0.14f, 0.6f},
                     {-0.02f, 0.74f},
                     {0.14f, 0.62f},
                     {0.06f, 0.42f}},
                    Half, it.colour);
    }
}

void PaintNet(const Spot& it) {  // between two hooks, with floats
    // The net hangs between two parabolas. In the middle it reaches from 0.13 to 0.78, at x = 0.5
    // from about 0.51 to 0.99, so it is narrower and higher at the hooks and still fits the
    // painted area.
    it.Paint({-0.5f, 0}, {0.5f, 1.02f}, [&](Vec2 at) {
        const float low = 0.13f + 1.5f * at.x * at.x, high = 0.78f + 0.85f * at.x * at.x;
        if (at.y < low || at.y > high) return Vec4(0);
        // Two sets of slanting stripes, 0.1 apart along x, make the mesh. The 22 keeps both sums
        // positive: the second falls to -15.2 in the corner without it, and fmod of a negative
        // number is negative, which would pass the test below as solid cord.
        const float a = std::fmod(at.x * 10 + at.y * 10 + 22, 1.0f), b = std::fmod(at.x * 10 - at.y * 10 + 22, 1.0f);
        const bool isCord = a < 0.22f || b < 0.22f || at.y > high - 0.035f || at.y < low + 0.035f;
        // Between the cords a quarter of the cover remains, so what is behind shimmers through.
        return Vec4(isCord ? it.colour : it.colour * 0.3f, isCord ? 1.0f : 0.25f);
    });
    for (int i = 0; i < 5; ++i) {
        const float x = -0.44f + 0.22f * float(i);
        // The floats use the same 0.85 bend as the upper edge and ride 0.01 above it, so change
        // both together.
        it.Disc(x, 0.79f + x * x * 0.85f, 0.06f, 0.06f, i % 2 ? Red : AsSeen(0xF09030));
    }
    // What was caught.
    const Spot fish{it.stage, it.At(0.02f, 0.34f), it.height * 0.2f, Steel, 0};
    // The fish has a Spot of its own, a fifth as high as the net, so these numbers are in fish
    // heights: its middle at 0.5 lies at 0.34 + 0.1 = 0.44 of the net.
    fish.Disc(0, 0.5f, 0.7f, 0.32f, AsSeen(0x88C4D8)),
        fish.Shape({{0.55f, 0.5f}, {1.05f, 0.9f}, {1.05f, 0.1f}}, AsSeen(0x68A4B8));
    fish.Disc(-0.45f, 0.58f, 0.08f, 0.08f, Dark, 0);
}

void PaintSail(const Spot& it) {  // a boat for the pond
    it.Line({0, 0.1f}, {0, 1}, 0.014f, Wood), it.Line({-0.3f, 0.21f}, {0.32f, 0.21f}, 0.012f, Wood);
    // Odd numbers swap the two cloths, so one sail is white and the other coloured in either case.
    const Vec3 cloth = it.number % 2 ? White : it.colour, other = it.number % 2 ? it.colour : White;
    // One painter serves both sails: side is 1 to the right of the mast and -1 to the left. The
    // min and max put the smaller x first in either case; for the left sail the area runs from
    // -0.3 to 0.
    const auto sail = [&](float side, float wide, float top, Vec3 cover) {
        it.Paint({std::min(0.0f, side * wide), 0.23f}, {std::max(0.0f, side * wide), top}, [&](Vec2 at) {
            // Both run from 0 to 1: share from the foot to the top, across from the mast outwards.
            // Multiplying by side makes across positive on the left too.
            const float share = (at.y - 0.23f) / (top - 0.23f), across = at.x * side / wide;
            // Five seams over the height, tilted because across adds to the phase.
            const bool isSeam = std::fmod(share * 5 + across * 0.4f, 1.0f) < 0.06f;
            // The outer edge follows 1 - share^1.5, which bulges beyond a straight line: half way
            // up the cloth still reaches 0.65 of its width. The first 0.04 is left free for the
            // mast.
            return Vec4(cover * (isSeam ? 0.7f : 1.06f - 0.3f * across),
                        across > 0.04f && across < 1 - share * std::sqrt(share));
        });
    };
    sail(1, 0.34f, 0.98f, cloth), sail(-1, 0.3f, 0.86f, other);
    it.Shape({{-0.34f, 0.16f}, {0.38f, 0.18f}, {0.24f, 0.02f}, {-0.24f, 0.02f}}, Red * 0.9f);
    // Shares its upper edge with the hull and covers only the top of it, so it must come second.
    it.Shape({{-0.34f, 0.16f}, {0.38f, 0.18f}, {0.36f, 0.13f}, {-0.32f, 0.12f}}, White);
    it.Shape({{0, 1}, {0, 0.94f}, {0.12f, 0.97f}}, Red);
}

void PaintLantern(const Spot& it) {
    // The glow lies beneath, the flame over the body, and the bars come last so that they cross
    // both.
    it.Glow(0, 0.42f, 0.8f, it.colour, 0.55f);
    it.Ring(0, 0.9f, 0.1f, 0.025f, Dark), it.Turned(0, 0.1f, 0.26f, "98", Dark);
    it.Turned(0.1f, 0.68f, 0.22f, "899998", it.colour), it.Disc(0, 0.36f, 0.12f, 0.2f, White, 0);
    it.Turned(0.68f, 0.84f, 0.28f, "9642", Dark);
    for (const float x : {-0.2f, 0.0f, 0.2f}) it.Line({x, 0.08f}, {x, 0.7f}, 0.016f, Dark);
}

void PaintBell(const Spot& it) {
    // The clapper goes first; the body starts at 0.08 and leaves only its lower part in view.
    it.Disc(0, 0.07f, 0.1f, 0.1f, Dark), it.Turned(0.08f, 0.86f, 0.46f, "98766555555554320", it.colour, 0.4f);
    it.Turned(0.17f, 0.21f, 0.4f, "99", Wood), it.Turned(0.62f, 0.65f, 0.27f, "99", Wood),
        it.Ring(0, 0.9f, 0.08f, 0.035f, Dark);
}

void PaintTyre(const Spot& it) {
    it.Disc(0, 0.5f, 0.5f, 0.5f, AsSeen(0x2A2632), 0.25f), it.Ring(0, 0.5f, 0.42f, 0.02f, AsSeen(0x5C5868));
    it.Disc(0, 0.5f, 0.32f, 0.32f, Steel * 1.15f, 0.25f), it.Disc(0, 0.5f, 0.27f, 0.27f, Dark * 1.4f, 0);
    // Five spokes for even numbers, six for odd ones.
    const int spokes = 5 + it.number % 2;
    for (int i = 0; i < spokes; ++i) {
        // Spreads the spokes over a full turn of 6.2832. An angle of 0 points straight up, as sine
        // gives x and cosine y; the 0.3 keeps the first spoke off the vertical.
        const float turn = float(i) * 6.2832f / float(spokes) + 0.3f;
        // A length of 0.28 carries the spokes just past the dark hollow of 0.27 onto the steel
        // rim. The hub drawn afterwards hides where they meet.
        it.Limb({0, 0.5f}, {0.28f * std::sin(turn), 0.5f + 0.28f * std::cos(turn)}, 0.06f, 0.035f, Steel * 1.15f);
    }
    it.Disc(0, 0.5f, 0.07f, 0.07f, it.colour, 0);
}

void PaintTyrePile(const Spot& it) {  // four, lying
    for (int i = 0; i < 4; ++i) {
        // A tyre is 0.24 high on a step of 0.25, so a thin gap parts it from the next. The top one
        // ends at 0.99, where the dark hole is set.
        const float low = 0.25f * float(i);
        it.Turned(low, low + 0.24f, 0.42f, "89998", AsSeen(0x3A3644), 0.05f);
        for (int k = -4; k < 5; ++k)
            it.Line({0.1f * float(k) - 0.02f, low + 0.06f}, {0.1f * float(k) + 0.02f, low + 0.18f}, 0.012f,
                    Dark * 0.7f);
    }
    it.Disc(0, 0.99f, 0.2f, 0.03f, Dark * 0.6f, 0);
}

void PaintCar(const Spot& it) {         // from its side, 4.2 m long where it is 1.34 m high
    // Gives the height of the body's upper edge at x. It slopes gently to the front and drops at
    // both ends: 0.62 in the middle, about 0.41 at x = 1.62 and 0.60 at x = -1.58.
    const auto outline = [](float x) {  // of the body without its roof
        return 0.62f - 0.03f * x - 0.16f * Smoothly(1.0f, 1.62f, x) - 0.07f * Smoothly(-1.4f, -1.58f, x);
    };
    // The shadow goes straight to the stage, which knows nothing of the Spot, hence At for the
    // place and the height as a factor for the size.
    it.stage.Shade(it.At(0, 0.03f), Vec2(1.75f, 0.1f) * it.height, 0.8f);
    // Roof and windows come before the body, which then covers their foot towards the rear: at x =
    // -0.9 the body reaches 0.65 and the glass begins at 0.63.
    it.Shape({{-1.1f, 0.6f}, {-0.72f, 0.96f}, {-0.6f, 1}, {0.2f, 1}, {0.32f, 0.96f}, {0.78f, 0.6f}}, it.colour * 0.92f);
    const Vec3 glass = AsSeen(0x2A3048);
    it.Shape({{-0.94f, 0.63f}, {-0.64f, 0.92f}, {-0.22f, 0.93f}, {-0.22f, 0.63f}}, glass);
    it.Shape({{-0.15f, 0.63f}, {-0.15f, 0.93f}, {0.22f, 0.92f}, {0.6f, 0.63f}}, glass);
    it.Shape({{-0.5f, 0.63f}, {-0.36f, 0.92f}, {-0.28f, 0.92f}, {-0.42f, 0.63f}}, glass * 1.8f);
    it.Shape({{0.06f, 0.63f}, {0.18f, 0.92f}, {0.24f, 0.9f}, {0.14f, 0.63f}}, glass * 1.8f);
    it.Paint({-1.58f, 0.16f}, {1.62f, 0.72f}, [&](Vec2 at) {
        // The underside lies at 0.19 and lifts to 0.25 towards both bumpers.
        const float top = outline(at.x), low = 0.19f + 0.06f * Smoothly(1.3f, 1.6f, std::abs(at.x));
        // Cuts dark arches of 0.285 around the wheels, whose own radius is 0.24. The two positions
        // must match those in the loop that paints the wheels.
        for (const float wheel : {-0.96f, 1.0f})
            if (glm::distance(at, {wheel, 0.24f}) < 0.285f) return Vec4(Dark * 0.6f, at.y > low && at.y < top);
        // The lamps above lie on its shoulders.
        const float shine = Smoothly(0.05f, 0.0f, std::abs(at.y - top + 0.06f)) * 0.55f;
        // Darkens the paint towards the underside, down to 0.55 of its colour.
        const float shade = glm::mix(0.55f, 1.0f, Smoothly(low, top, at.y));
        return Vec4(glm::mix(it.colour * shade, White, shine), at.y > low && at.y < top);
    });
    for (const float x : {-0.96f, 1.0f}) {
        // A Spot of 0.48 gives the wheel a radius of 0.24. The fixed number 1 means six spokes on
        // both wheels, whatever the number of the car.
        const Spot wheel{it.stage, it.At(x, 0), it.height * 0.48f, it.colour, 1};
        PaintTyre(wheel);
    }
    // The trim, door gaps and handle are drawn on the finished body and would vanish if moved
    // before it.
    it.Line({-1.5f, 0.34f}, {1.54f, 0.34f}, 0.012f, it.colour * 0.4f);
    for (const float gap : {-0.46f, 0.42f}) it.Line({gap, 0.26f}, {gap, 0.6f}, 0.007f, it.colour * 0.4f);
    it.Line({-0.34f, 0.52f}, {-0.22f, 0.52f}, 0.014f, Steel);
    it.Disc(1.5f, 0.43f, 0.07f, 0.05f, White, 0), it.Glow(1.56f, 0.43f, 0.3f, Lamp, 0.5f),
        it.Box(-1.57f, 0.44f, -1.48f, 0.53f, Red);
}

}  // namespace

// The first value is the width in heights and the second the height: the car spans -1.58 to 1.62,
// which is 3.2, and stands 1.34 high. A const at namespace scope is private to its file unless an
// extern declaration comes first, so a new ware needs one to be used elsewhere.
const Ware Rope{1.14f, 0.68f, PaintRope}, Knot{1.1f, 1.08f, PaintKnot}, Net{1.0f, 1.75f, PaintNet},
    Sail{0.76f, 1.2f, PaintSail}, Lantern{0.58f, 0.74f, PaintLantern}, Bell{0.96f, 0.66f, PaintBell},
    Tyre{1.04f, 0.8f, PaintTyre}, TyrePile{0.88f, 0.92f, PaintTyrePile}, Car{3.2f, 1.34f, PaintCar};

}  // namespace cook::wares
