/*
 * Paints food for shop windows, from pots and pies to a shelf of groceries. The Ware constants at
 * the end hand the painters out together with width and height. A painter works in the coordinates
 * of its Spot, with y from 0 at the foot to about 1 at the top, and builds from back to front:
 * contents first, then the bowl, basket or crate that holds them. Variety comes from the Spot's
 * number, used directly or passed to HueOf, ChanceAt and HashOf. PaintGroceries makes a smaller
 * Spot for every article on its shelf.
 */
#include "cooker/city/paint/shops/Wares.h"

namespace cook::wares {
namespace {

using namespace shades;

const Vec3 Crust = AsSeen(0xD08438), Ice = AsSeen(0xC8ECF8);

void PaintPot(const Spot& it) {
    // One bar behind the pot gives both handles: it reaches 0.5 to either side and the pot covers
    // all but the last 0.05.
    it.Line({-0.5f, 0.56f}, {0.5f, 0.56f}, 0.045f, Dark);
    it.Turned(0, 0.74f, 0.45f, "899999999", it.colour, 0.35f);
    it.Disc(0, 0.76f, 0.46f, 0.08f, it.colour * 1.3f, 0);
    // The soup is smaller than the lighter disc beneath, which stays visible as the rim. The spoon
    // follows, so it stands in front of both.
    it.Disc(0, 0.77f, 0.4f, 0.055f, AsSeen(0xF4D8A0), 0);
    it.Limb({0.12f, 0.78f}, {0.34f, 1.12f}, 0.03f, 0.04f, PaleWood);
}

void PaintPie(const Spot& it) {
    it.Disc(0, 0.46f, 0.68f, 0.46f, AsSeen(0xE8A048));
    for (int i = -1; i < 2; ++i)
        it.Line({float(i) * 0.3f - 0.05f, 0.58f}, {float(i) * 0.3f + 0.05f, 0.78f}, 0.04f, Wood);
    for (int i = -3; i < 4; ++i) it.Disc(float(i) * 0.21f, 0.45f, 0.13f, 0.1f, AsSeen(0xF4BC68));
    // The dish comes last and cuts off the lower half of the crust and of the crimps along its
    // edge.
    it.Turned(0, 0.4f, 0.74f, "67789", Steel);
}

void PaintNoodles(const Spot& it) {
    // Sticks, noodles, egg and greens precede the bowl, which covers whatever hangs below its rim
    // at 0.78.
    it.Line({0.2f, 0.74f}, {0.74f, 1.34f}, 0.035f, Wood), it.Line({0.32f, 0.74f}, {0.9f, 1.28f}, 0.035f, Wood);
    it.Disc(0, 0.76f, 0.74f, 0.24f, AsSeen(0xF4C468), 0.1f);
    it.Disc(-0.3f, 0.88f, 0.17f, 0.12f, White, 0), it.Disc(-0.3f, 0.88f, 0.09f, 0.07f, AsSeen(0xF08A20), 0);
    it.Disc(0.14f, 0.9f, 0.16f, 0.08f, AsSeen(0x58A850), 0.2f);
    it.Turned(0, 0.78f, 0.78f, "4456788999", it.colour, 0.15f);
    it.Turned(0.56f, 0.64f, 0.74f, "99", White);
}

void PaintCrab(const Spot& it) {
    // Both halves come from the same numbers, as side mirrors every x.
    for (const float side : {-1.0f, 1.0f}) {
        for (int i = 0; i < 3; ++i) {
            // The knees of later legs lie lower and further out while their feet move inwards:
            // from knee 0.6 and foot 0.68 for the first to knee 0.72 and foot 0.56 for the third.
            const Vec2 knee(side * (0.6f + 0.06f * float(i)), 0.46f - 0.13f * float(i));
            it.Line({side * 0.3f, 0.34f}, knee, 0.045f, it.colour * 0.8f);
            it.Limb(knee, {side * (0.68f - 0.06f * float(i)), 0.03f}, 0.04f, 0.02f, it.colour * 0.8f);
        }
        it.Line({side * 0.35f, 0.5f}, {side * 0.6f, 0.72f}, 0.07f, it.colour);
        it.Disc(side * 0.58f, 0.88f, 0.19f, 0.17f, it.colour, 0.2f);
        // A dark wedge with its point in the middle of the claw makes it look open.
        it.Shape({{side * 0.58f, 0.88f}, {side * 0.42f, 1.1f}, {side * 0.6f, 1.1f}}, Dark);
        it.Line({side * 0.13f, 0.6f}, {side * 0.13f, 0.76f}, 0.03f, it.colour);
        it.Disc(side * 0.13f, 0.79f, 0.06f, 0.06f, Dark, 0);
    }
    // The shell covers the inner ends of legs and arms, so it has to follow the loop.
    it.Disc(0, 0.42f, 0.48f, 0.3f, it.colour);
    it.Disc(0, 0.52f, 0.3f, 0.1f, it.colour * 1.25f, 0);
}

// Open on ice: the upper shell stands behind, a pearl lies in the lower one.
void PaintOyster(const Spot& it) {
    for (int i = -3; i <= 3; ++i) {
        const float turn = float(i) * 0.36f;
        // Seven ribs fan out from the hinge and widen from 0.05 to 0.13, so that they close into a
        // shell. The test i % 2 also holds for negative odd numbers, where it yields -1, so the
        // tints alternate right across.
        it.Limb({0, 0.34f}, {0.46f * std::sin(turn), 0.4f + 0.46f * std::cos(turn)}, 0.05f, 0.13f,
                i % 2 ? AsSeen(0xD890A0) : AsSeen(0xF8C4BC));
    }
    it.Disc(0, 0.3f, 0.58f, 0.2f, AsSeen(0x7A5068));
    it.Disc(0, 0.34f, 0.5f, 0.15f, AsSeen(0xFFEAE4), 0.15f);
    it.Disc(0, 0.42f, 0.13f, 0.13f, White, 0.4f);
    // The ice lies in front and hides the underside of the lower shell.
    for (int i = 0; i < 8; ++i) it.Disc(-0.56f + 0.16f * float(i), 0.07f, 0.12f, 0.1f, i % 2 ? Ice : Ice * 0.8f, 0.25f);
}

void PaintFish(const Spot& it) {  // hung by its tail
    it.Line({0, 0.94f}, {0, 1.1f}, 0.012f, Dark);
    // The head points down: the tail is near 0.98 and the eye at 0.12. Tail and fin go first, so
    // the body covers where they join.
    it.Shape({{0, 0.74f}, {0.2f, 0.98f}, {0, 0.9f}, {-0.2f, 0.98f}}, it.colour * 0.75f);
    it.Shape({{0.1f, 0.5f}, {0.24f, 0.34f}, {0.1f, 0.3f}}, it.colour * 0.65f);
    it.Turned(0, 0.8f, 0.17f, "36899999876543222", it.colour, 0.25f);
    for (int i = 0; i < 4; ++i)
        it.Line({-0.07f, 0.3f + 0.1f * float(i)}, {0.07f, 0.28f + 0.1f * float(i)}, 0.012f, it.colour * 0.6f);
    it.Disc(0.05f, 0.12f, 0.035f, 0.03f, Dark, 0);
    it.Line({-0.12f, 0.2f}, {0.13f, 0.2f}, 0.014f, Dark);
}

void PaintBaguettes(const Spot& it) {  // upright in a basket
    for (int i = 0; i < 5; ++i) {
        const float x = -0.24f + 0.12f * float(i), top = 0.84f + 0.1f * ChanceAt(i, it.number);
        // Tips stand half as far out again as the feet, so the loaves spread like a fan: the one
        // at -0.24 ends at -0.36.
        const Vec2 tip(x * 1.5f, top);
        it.Limb({x, 0.3f}, tip, 0.08f, 0.06f, Crust * (i % 2 ? 1.0f : 0.82f));
        for (int cut = 1; cut < 4; ++cut) {
            // The cuts are placed along the line from foot to tip, at 0.27, 0.54 and 0.81 of it,
            // and so follow the slant of the loaf.
            const Vec2 at = glm::mix(Vec2(x, 0.38f), tip, float(cut) * 0.27f);
            it.Line(at - Vec2(0.03f, 0.02f), at + Vec2(0.03f, 0.03f), 0.018f, AsSeen(0xFFE0A0));
        }
    }
    // The basket hides the lower ends of the loaves, and its woven lines widen with it, by 0.03 a
    // row.
    it.Turned(0, 0.42f, 0.36f, "6789", PaleWood * 0.8f);
    for (int i = 0; i < 3; ++i)
        it.Line({-0.26f - 0.03f * float(i), 0.09f + 0.12f * float(i)},
                {0.26f + 0.03f * float(i), 0.09f + 0.12f * float(i)}, 0.016f, Wood);
}

void PaintPretzel(const Spot& it) {
    // The right half mirrors the left about x = 0, and the cord crosses itself near y = 0.46. Move
    // points in pairs to keep it even.
    it.Cord({{-0.34f, 0.12f},
             {0.02f, 0.46f},
             {0.36f, 0.8f},
             {0.56f, 0.62f},
             {0.42f, 0.26f},
             {0, 0.1f},
             {-0.42f, 0.26f},
             {-0.56f, 0.62f},
             {-0.36f, 0.8f},
             {-0.02f, 0.46f},
             {0.34f, 0.12f}},
            0.085f, AsSeen(0xC87830));
}

void PaintCake(const Spot& it) {  // on a stand
    it.Turned(0, 0.14f, 0.2f, "9522", White), it.Turned(0.14f, 0.18f, 0.5f, "99", White);
    it.Turned(0.18f, 0.5f, 0.42f, "99", it.colour), it.Turned(0.5f, 0.78f, 0.28f, "99", it.colour);
    // Dots of cream run along the upper edge of a tier, seven below and five above. They follow
    // the tiers so that they cover the edge.
    for (int i = -3; i < 4; ++i) it.Disc(float(i) * 0.125f, 0.49f, 0.07f, 0.06f, White, 0.2f);
    for (int i = -2; i < 3; ++i) it.Disc(float(i) * 0.12f, 0.77f, 0.07f, 0.06f, White, 0.2f);
    it.Disc(0, 0.88f, 0.09f, 0.09f, Red);
}

void PaintTruffles(const Spot& it) {  // a heap on a stand
    it.Turned(0, 0.2f, 0.24f, "9522", Brass), it.Turned(0.18f, 0.25f, 0.68f, "99", Brass);
    for (int row = 0; row < 4; ++row)
        for (int i = 0; i < 4 - row; ++i) {
            // Rows hold 4, 3, 2 and 1. Subtracting half of 3 - row centres them: the lowest runs
            // from -0.45 to 0.45 and the top one sits at 0.
            const float x = 0.3f * (float(i) - 0.5f * float(3 - row)), y = 0.36f + 0.19f * float(row);
            // Two in three along a row have the given colour; the rest are white or red, depending
            // on whether i + row is odd.
            const Vec3 cover = (i + row + it.number) % 3 ? it.colour : (i + row) % 2 ? White : Red;
            it.Disc(x, y, 0.155f, 0.14f, cover, 0.4f), it.Disc(x - 0.04f, y + 0.05f, 0.04f, 0.03f, Cream, 0);
        }
}

void PaintCone(const Spot& it) {
    // The digits describe the outline from the foot upwards, so this one starts narrow and widens
    // to the rim.
    it.Turned(0, 0.54f, 0.2f, "12345678", AsSeen(0xE0A050));
    for (int i = 1; i < 4; ++i)
        it.Line({-0.04f * float(i), 0.08f + 0.12f * float(i)}, {0.04f * float(i), 0.14f + 0.12f * float(i)}, 0.01f,
                Wood);
    static const std::uint32_t scoops[] = {0xFFA8C0, 0xFFF0C8, 0xA8E0B0, 0x8A5438, 0xF8B060};
    // Two scoops side by side, then the third on top and in front of them. Consecutive entries of
    // the table, wrapped at five, keep the three different: number 4 takes entries 4, 0 and 1.
    for (int i = 0; i < 3; ++i)
        it.Disc(i == 2 ? 0 : 0.24f * float(i) - 0.12f, i == 2 ? 0.83f : 0.62f, 0.17f, 0.165f,
                AsSeen(scoops[(it.number + i) % 5]), 0.3f);
}

void PaintCheese(const Spot& it) {  // a wheel with a piece cut out
    const Vec3 rind = it.number % 3 == 1 ? Red : it.colour * 0.88f, inside = AsSeen(0xFFE08A);
    it.Turned(0, 0.62f, 0.74f, "8999998", rind, 0.1f);
    it.Disc(0, 0.64f, 0.73f, 0.2f, rind * 1.15f, 0);
    // The two cut faces share the edge from 0.68 down to 0.22 at x = 0. The narrow one is darker,
    // which makes the notch look deep.
    it.Shape({{0, 0.68f}, {0.16f, 0.46f}, {0.16f, 0.02f}, {0, 0.22f}}, inside * 0.85f);
    it.Shape({{0, 0.68f}, {0.62f, 0.54f}, {0.62f, 0.1f}, {0, 0.22f}}, inside);
    for (const Vec2& hole : {Vec2(0.2f, 0.46f), Vec2(0.42f, 0.34f), Vec2(0.16f, 0.3f), Vec2(0.52f, 0.46f)})
        it.Disc(hole.x, hole.y, 0.055f, 0.06f, AsSeen(0xC08828), 0);
}

void PaintFruit(const Spot& it) {  // heaped in a crate
    static const std::uint32_t kinds[] = {0xF08A20, 0xD83A30, 0xF4D040, 0x78B040};
    const Vec3 skin = AsSeen(kinds[it.number % 4]);
    // From the top row of three down to the lowest of five, so the nearer, lower fruit overlaps
    // what lies above. The crate then hides the bottom of the lowest row.
    for (int row = 2; row >= 0; --row)
        for (int i = 0; i < 5 - row; ++i)
            it.Disc(0.23f * (float(i) - 0.5f * float(4 - row)), 0.5f + 0.17f * float(row), 0.135f, 0.135f,
                    skin * (0.85f + 0.15f * ChanceAt(i, row)), 0.35f);
    it.Box(-0.64f, 0, 0.64f, 0.46f, PaleWood), it.Box(-0.64f, 0.2f, 0.64f, 0.25f, Wood * 0.7f);
    it.Box(-0.64f, 0, -0.56f, 0.46f, Wood), it.Box(0.56f, 0, 0.64f, 0.46f, Wood);
}

// Tins, packets and bottles, side by side.
void PaintGroceries(const Spot& it) {
    for (int i = 0; i < 7; ++i) {
        const float x = -0.81f + 0.27f * float(i), top = 0.62f + 0.36f * ChanceAt(i, it.number);
        // Seven hues are set aside for a number, so neighbouring numbers share no index: number 2
        // uses 14 to 20.
        const Vec3 cover = HueOf(it.number * 7 + i);
        // An article gets its own Spot, so the shapes below run from 0 to 1 of its height, and a
        // lower article is also narrower.
        const Spot one{it.stage, it.At(x, 0), it.height * top, cover, i};
        switch (HashOf(i, it.number) % 3) {
            case 0:
                one.Turned(0, 1, 0.16f, "9999998433", cover, 0.4f), one.Turned(0.2f, 0.5f, 0.162f, "99", Cream);
                break;
            case 1:
                one.Turned(0, 0.8f, 0.17f, "99", cover, 0.2f), one.Turned(0.24f, 0.56f, 0.172f, "99", Cream);
                break;
            default:
                // The remaining case is a packet: a box with a white strip and a round badge.
                one.Box(-0.15f, 0, 0.15f, 0.94f, cover), one.Box(-0.15f, 0.62f, 0.15f, 0.78f, White);
                one.Disc(0, 0.34f, 0.1f, 0.12f, White, 0);
        }
    }
}

}  // namespace

// The second value scales everything a painter draws, so strokes keep their share of the height
// when it changes.
const Ware Pot{1.1f, 0.6f, PaintPot}, Pie{1.56f, 0.42f, PaintPie}, Noodles{1.62f, 0.46f, PaintNoodles},
    Crab{1.5f, 0.52f, PaintCrab}, Oyster{1.24f, 0.74f, PaintOyster}, Fish{0.46f, 1.05f, PaintFish},
    Baguettes{0.8f, 0.94f, PaintBaguettes}, Pretzel{1.3f, 0.6f, PaintPretzel}, Cake{1.02f, 0.72f, PaintCake},
    Truffles{1.4f, 0.56f, PaintTruffles}, Cone{0.56f, 0.92f, PaintCone}, Cheese{1.6f, 0.5f, PaintCheese},
    Fruit{1.36f, 0.56f, PaintFruit}, Groceries{1.9f, 0.46f, PaintGroceries};

}  // namespace cook::wares
