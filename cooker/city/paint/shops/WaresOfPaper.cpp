/*
 * Paints books, maps, stamps and ink, each by a function that lays flat shapes over one another in
 * shares of the ware's height. The remainder of the spot's number picks a picture or a colour, so
 * pieces in a row differ while the same number keeps its look. Chart and globe share one function
 * for land and sea. The constants at the end join each painter to its proportions.
 */
#include "cooker/city/paint/shops/Wares.h"

namespace cook::wares {
namespace {

using namespace shades;

// Land and sea, at shares of a sheet.
Vec3 PaintCoast(Vec2 at, int number) {
    // Each number looks at a stretch of the noise 3.3 farther along, so charts differ. The 9 and 5
    // keep both coordinates above zero for the places that chart and globe show.
    const float land = Noise(at.x * 2.6f + float(number) * 3.3f + 9, at.y * 2.6f + 5, 64, 3);
    // Tested from the highest down: land, a thin dark shore between 0.5 and 0.54, shallow water,
    // then the open sea.
    return AsSeen(land > 0.54f ? 0xE0A45C : land > 0.5f ? 0x8A5A38 : land > 0.45f ? 0x9CD0C4 : 0x4E9CA8);
}

void PaintBook(const Spot& it) {  // its front
    // Colour goes by twos and the picture by threes, so the combinations repeat after six numbers.
    const Vec3 cover = it.number % 2 ? HueOf(it.number) : it.colour;
    it.Box(-0.38f, 0, 0.38f, 1, cover), it.Box(-0.38f, 0, -0.3f, 1, cover * 0.6f),
        it.Box(0.38f, 0.03f, 0.42f, 0.97f, White);
    it.Box(-0.2f, 0.68f, 0.28f, 0.75f, Cream), it.Box(-0.12f, 0.58f, 0.2f, 0.63f, Cream);
    switch (it.number % 3) {
        case 0:  // a ship
            it.Shape({{-0.14f, 0.24f}, {0.2f, 0.24f}, {0.14f, 0.14f}, {-0.08f, 0.14f}}, Cream);
            it.Shape({{0.02f, 0.28f}, {0.02f, 0.5f}, {0.2f, 0.28f}}, Cream);
            break;
        case 1:  // a moon
            // The second disc has the colour of the cover and cuts the first down to a crescent,
            // so it must stay flat and follow the lamp-coloured one.
            it.Disc(0.04f, 0.32f, 0.16f, 0.15f, Lamp, 0), it.Disc(0.11f, 0.35f, 0.13f, 0.12f, cover, 0);
            break;
        default:  // a heart
            for (const float side : {-1.0f, 1.0f}) it.Disc(0.04f + side * 0.07f, 0.37f, 0.085f, 0.08f, White, 0);
            it.Shape({{-0.11f, 0.34f}, {0.19f, 0.34f}, {0.04f, 0.16f}}, White);
    }
}

void PaintSpines(const Spot& it) {
    float x = -0.62f;
    for (int i = 0; x < 0.5f; ++i) {
        // Swapping the arguments of ChanceAt draws the width and the height separately.
        const float wide = 0.12f + 0.08f * ChanceAt(i, it.number), top = 0.74f + 0.26f * ChanceAt(it.number, i);
        const Vec3 cover = HueOf(it.number * 11 + i);
        // With an odd number the row ends here, at the first book that starts beyond 0.3; with an
        // even one, upright books go on until x reaches 0.5.
        if (x > 0.3f && it.number % 2) {  // the last one leans
            it.Shape({{x + 0.02f, 0}, {x + 0.14f, 0}, {x + 0.3f, top}, {x + 0.18f, top}}, cover);
            break;
        }
        it.Box(x, 0, x + wide, top, cover), it.Box(x, 0, x + 0.02f, top, cover * 0.55f);
        // The step to the next book is at the end of this line, and the loop relies on it to
        // finish.
        it.Box(x + 0.03f, top * 0.68f, x + wide, top * 0.8f, i % 2 ? Brass : Cream), x += wide;
    }
}

void PaintChart(const Spot& it) {  // framed
    it.Box(-0.66f, 0, 0.66f, 0.96f, Wood), it.Box(-0.61f, 0.05f, 0.61f, 0.91f, Cream);
    it.Paint({-0.56f, 0.1f}, {0.56f, 0.86f}, [&](Vec2 at) {
        // The 2.2 and 0.1 keep both sums positive. A negative one would give a negative remainder,
        // which is below 0.012, and darken the whole area as grid.
        const bool isGrid = std::fmod(at.x + 2.2f, 0.28f) < 0.012f || std::fmod(at.y + 0.1f, 0.25f) < 0.012f;
        return Vec4(PaintCoast(at, it.number) * (isGrid ? 0.82f : 1.0f), 1);
    });
    const Vec2 rose(0.4f, 0.26f);
    for (int i = 0; i < 4; ++i) {
        // The four ways are right, up, left and down for i from 0 to 3; aside is at a right angle
        // to each and gives the needle its width.
        const Vec2 way(i % 2 ? 0.0f : float(1 - i), i % 2 ? float(2 - i) : 0.0f), aside(way.y, -way.x);
        it.Shape({rose + way * 0.14f, rose + aside * 0.035f, rose - aside * 0.035f}, i % 2 ? Red : Dark);
    }
    for (int i = 0; i < 5; ++i) {  // the way to the treasure
        // Runs from 0 to 0.8, so the dashes stop short of the cross at (0.12, 0.65).
        const float along = float(i) / 5;
        const Vec2 at(-0.42f + 0.5f * along, 0.26f + 0.3f * along + 0.08f * std::sin(along * 6));
        it.Line(at, at + Vec2(0.05f, 0.03f), 0.016f, Red);
    }
    it.Line({0.06f, 0.58f}, {0.18f, 0.72f}, 0.022f, Red), it.Line({0.18f, 0.58f}, {0.06f, 0.72f}, 0.022f, Red);
}

void PaintGlobe(const Spot& it) {
    it.Turned(0, 0.2f, 0.3f, "9643", Wood), it.Ring(0, 0.58f, 0.42f, 0.03f, Brass);
    it.Paint({-0.38f, 0.2f}, {0.38f, 0.96f}, [&](Vec2 at) {
        const Vec2 off = (at - Vec2(0, 0.58f)) / 0.37f;
        // One minus the squared distance from the middle, so it falls below zero outside the ball:
        // the root needs its limit, and the cover ends there.
        const float deep = 1 - glm::dot(off, off);
        // The divisor falls from 1.2 in the middle to 0.6 at the rim, which crowds the coasts
        // there as on a ball.
        const Vec2 round = off / (0.6f + 0.6f * std::sqrt(std::max(deep, 0.0f)));
        return Vec4(PaintCoast(round, it.number + 3) * (0.62f + 0.45f * std::max(0.0f, deep)), deep > 0);
    });
}

void PaintStamp(const Spot& it) {
    it.Box(-0.38f, 0, 0.38f, 1, White);
    for (int i = 0; i <= 6; ++i)  // its teeth
        for (const float side : {-1.0f, 1.0f}) {
            it.Disc(side * 0.385f, float(i) / 6, 0.038f, 0.038f, Dark * 1.5f, 0);
            it.Disc(-0.38f + 0.76f * float(i) / 6, 0.5f + side * 0.505f, 0.038f, 0.038f, Dark * 1.5f, 0);
        }
    // Queen and ship fall on even numbers and so take the shop's colour; sun and gull get a hue of
    // their own.
    const Vec3 print = it.number % 2 ? HueOf(it.number) : it.colour;
    it.Box(-0.29f, 0.1f, 0.29f, 0.9f, print);
    switch (it.number % 4) {
        case 0:  // a queen
            it.Turned(0.1f, 0.36f, 0.24f, "99862", White), it.Limb({0.02f, 0.3f}, {0, 0.5f}, 0.06f, 0.06f, White);
            it.Disc(0, 0.56f, 0.11f, 0.14f, White, 0.2f), it.Disc(0.09f, 0.56f, 0.1f, 0.12f, print * 0.5f, 0);
            for (int i = -1; i < 2; ++i)
                it.Shape(
                    {{float(i) * 0.09f - 0.05f, 0.67f}, {float(i) * 0.09f + 0.05f, 0.67f}, {float(i) * 0.1f, 0.8f}},
                    Lamp);
            break;
        case 1:  // the evening sun
            // The sea is painted over the sun and leaves only what rises above 0.4.
            it.Disc(0, 0.42f, 0.19f, 0.19f, Lamp, 0), it.Box(-0.29f, 0.1f, 0.29f, 0.4f, AsSeen(0x28406A));
            it.Line({-0.14f, 0.3f}, {0.14f, 0.3f}, 0.02f, Lamp), it.Line({-0.08f, 0.2f}, {0.08f, 0.2f}, 0.02f, Lamp);
            break;
        case 2:  // a ship
            it.Shape({{-0.2f, 0.32f}, {0.2f, 0.32f}, {0.13f, 0.2f}, {-0.13f, 0.2f}}, White);
            it.Shape({{0.02f, 0.36f}, {0.02f, 0.8f}, {0.21f, 0.36f}}, White);
            it.Shape({{-0.02f, 0.36f}, {-0.02f, 0.72f}, {-0.18f, 0.36f}}, Lamp);
            break;
        default:  // a gull
            it.Limb({0, 0.46f}, {-0.2f, 0.62f}, 0.05f, 0.02f, White),
                it.Limb({0, 0.46f}, {0.2f, 0.66f}, 0.05f, 0.02f, White);
            it.Limb({-0.05f, 0.4f}, {0.09f, 0.5f}, 0.05f, 0.035f, White);
    }
}

void PaintInk(const Spot& it) {  // with a quill
    // The quill starts at 0.5 and the bottle reaches 0.6, so the glass, painted later, hides its
    // tip.
    it.Limb({0.02f, 0.5f}, {0.34f, 1.12f}, 0.02f, 0.02f, White),
        it.Limb({0.14f, 0.72f}, {0.36f, 1.14f}, 0.05f, 0.09f, White);
    it.Line({0.08f, 0.62f}, {0.34f, 1.1f}, 0.012f, Steel * 0.7f);
    const Vec3 ink = it.number % 2 ? HueOf(it.number) * 0.8f : it.colour;
    it.Turned(0, 0.6f, 0.4f, "8999999863333", ink, 0.5f), it.Turned(0.58f, 0.68f, 0.17f, "99", Brass);
    // The label is a trifle wider than the bottle, 0.402 against 0.4, so no glass shows beside it.
    it.Turned(0.12f, 0.34f, 0.402f, "99", Cream), it.Disc(0, 0.23f, 0.08f, 0.08f, ink, 0);
}

}  // namespace

// A painter may use the full width given here: a chart's frame spans 1.32 of its 1.4, which leaves
// a gap between neighbours in a row.
const Ware Book{0.86f, 0.8f, PaintBook}, Spines{1.4f, 0.5f, PaintSpines}, Chart{1.4f, 1.1f, PaintChart},
    Globe{0.98f, 0.86f, PaintGlobe}, Stamp{0.9f, 0.96f, PaintStamp}, Ink{0.98f, 0.68f, PaintInk};

}  // namespace cook::wares
