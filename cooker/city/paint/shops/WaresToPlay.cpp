// Music and games.
#include "cooker/city/paint/CityTextures.h"
#include "cooker/city/paint/shops/Wares.h"

namespace cook::wares {
namespace {

using namespace shades;

void PaintRecord(const Spot& it) {
    it.Disc(0, 0.5f, 0.49f, 0.49f, AsSeen(0x1C1824), 0);
    for (const float radius : {0.26f, 0.34f, 0.42f}) it.Ring(0, 0.5f, radius, 0.012f, AsSeen(0x564E68));
    // Side turns both x and y, so the second wedge lies opposite the first through the centre and
    // is not its mirror image: one points to the upper right, the other to the lower left.
    for (const float side : {-1.0f, 1.0f})  // light on its grooves
        it.Shape({{0, 0.5f}, {side * 0.2f, 0.5f + side * 0.42f}, {side * 0.34f, 0.5f + side * 0.32f}},
                 AsSeen(0x4A4460));
    it.Disc(0, 0.5f, 0.18f, 0.18f, it.number % 2 ? HueOf(it.number) : it.colour, 0),
        it.Disc(0, 0.5f, 0.03f, 0.03f, Dark, 0);
}

void PaintSleeve(const Spot& it) {
    const Vec3 print = HueOf(it.number);
    // The record reaches x = 0.6 and the sleeve only 0.46, so a strip of 0.14 shows beside it. It
    // must be painted before the sleeve.
    it.Disc(0.16f, 0.48f, 0.44f, 0.44f, AsSeen(0x1C1824), 0);  // the record looks out
    it.Box(-0.5f, 0, 0.46f, 0.96f, print);
    switch (it.number % 3) {
        case 0:
            // The darker band is laid over the foot of the disc, which seems to sink behind it.
            it.Disc(0, 0.46f, 0.3f, 0.3f, Lamp, 0), it.Box(-0.5f, 0.12f, 0.46f, 0.4f, print * 0.45f);
            break;
        case 1:
            for (int i = 0; i < 4; ++i) it.Ring(0, 0.48f, 0.1f + 0.09f * float(i), 0.03f, i % 2 ? White : Dark);
            break;
        default:  // a singer
            it.Turned(0.02f, 0.4f, 0.3f, "99862", Dark), it.Disc(0, 0.54f, 0.15f, 0.18f, AsSeen(0xE8A880), 0);
            it.Disc(0, 0.66f, 0.2f, 0.14f, Dark, 0), it.Line({-0.12f, 0.56f}, {0.12f, 0.56f}, 0.035f, Dark);
    }
    // The title strip is common to all three prints and goes over them.
    it.Box(-0.42f, 0.82f, 0.2f, 0.9f, White);
}

void PaintRadio(const Spot& it) {
    // Painted after the aerial, the case covers its lower end. Odd numbers are of wood, even ones
    // have a hue.
    it.Line({0.4f, 0.78f}, {0.62f, 1.24f}, 0.025f, Steel),
        it.Box(-0.64f, 0, 0.64f, 0.84f, it.number % 2 ? Wood : HueOf(it.number));
    it.Box(-0.57f, 0.07f, 0.1f, 0.77f, Cream);
    for (int i = 0; i < 6; ++i) it.Box(-0.54f, 0.13f + 0.1f * float(i), 0.07f, 0.17f + 0.1f * float(i), Wood * 0.7f);
    // The glow comes before the dial it surrounds, and the red needle after it.
    it.Glow(0.36f, 0.6f, 0.4f, Lamp, 0.4f), it.Box(0.17f, 0.48f, 0.57f, 0.74f, Lamp),
        it.Line({0.3f, 0.5f}, {0.3f, 0.72f}, 0.016f, Red);
    it.Disc(0.26f, 0.24f, 0.1f, 0.1f, White), it.Disc(0.48f, 0.24f, 0.1f, 0.1f, White);
}

void PaintViolin(const Spot& it) {
    const Vec3 edge = it.colour * 0.5f;
    // Both dark discs precede both lighter ones. They are 0.02 larger and leave an edge around the
    // body, whereas drawing one half after the other would run a dark line across the place where
    // the two overlap.
    it.Disc(0, 0.2f, 0.2f, 0.2f, edge, 0), it.Disc(0, 0.45f, 0.16f, 0.15f, edge, 0);
    it.Disc(0, 0.2f, 0.18f, 0.18f, it.colour, 0.25f), it.Disc(0, 0.45f, 0.14f, 0.13f, it.colour, 0.2f);
    // Fills the waist between the two discs and covers the rest of the seam.
    it.Turned(0.2f, 0.46f, 0.12f, "9878889", it.colour);
    for (const float side : {-1.0f, 1.0f}) {
        it.Cord({{side * 0.06f, 0.24f}, {side * 0.095f, 0.28f}, {side * 0.06f, 0.34f}, {side * 0.09f, 0.38f}}, 0.008f,
                Dark);
        it.Line({side * 0.05f, 0.9f}, {side * 0.065f, 0.9f}, 0.014f, Dark),
            it.Line({side * 0.05f, 0.94f}, {side * 0.065f, 0.94f}, 0.014f, Dark);
    }
    it.Limb({0, 0.36f}, {0, 0.92f}, 0.028f, 0.02f, Dark), it.Disc(0, 0.96f, 0.035f, 0.04f, it.colour);
    it.Limb({0, 0.06f}, {0, 0.16f}, 0.015f, 0.03f, Dark), it.Line({-0.055f, 0.22f}, {0.055f, 0.22f}, 0.014f, Cream);
    it.Line({0.25f, 0.04f}, {0.23f, 0.96f}, 0.012f, Wood),
        it.Line({0.232f, 0.05f}, {0.212f, 0.95f}, 0.008f, White);  // its bow
}

void PaintOrgan(const Spot& it) {
    for (int i = -4; i <= 4; ++i) {
        // Nine pipes fall away from the middle: the centre one reaches 0.98, the outermost 0.62.
        const float x = 0.105f * float(i), top = 0.98f - 0.09f * std::abs(float(i));
        // The Turned of a Spot takes no x and stays in the middle, so these pipes go to the stage
        // directly. There the place must pass through At and the sizes must be multiplied by the
        // height.
        it.stage.Turned(it.At(x, 0.3f), (top - 0.3f) * it.height, 0.048f * it.height, "2499999999999", it.colour,
                        0.35f);
        it.Box(x - 0.022f, 0.42f, x + 0.022f, 0.455f, Dark);
    }
    // The case reaches 0.32 and hides the feet of the pipes, which start at 0.3.
    it.Box(-0.56f, 0, 0.56f, 0.32f, Wood), it.Box(-0.56f, 0.29f, 0.56f, 0.32f, PaleWood),
        it.Box(-0.44f, 0.13f, 0.44f, 0.22f, White);
    for (int i = 0; i < 12; ++i) it.Box(-0.42f + 0.072f * float(i), 0.165f, -0.39f + 0.072f * float(i), 0.22f, Dark);
}

void PaintDomino(const Spot& it) {
    // A row of spots is a set of three bits, the lowest for the left place. The entry for three is
    // {1, 2, 4}, a diagonal; the one for five is {5, 2, 5}, with both sides, the middle, and both
    // sides again.
    static const int rows[7][3] = {{0, 0, 0}, {0, 2, 0}, {1, 0, 4}, {1, 2, 4}, {5, 0, 5}, {5, 2, 5}, {5, 5, 5}};
    it.Box(-0.26f, 0, 0.26f, 1, AsSeen(0xB8A888)), it.Box(-0.24f, 0.03f, 0.24f, 0.98f, White);
    it.Line({-0.18f, 0.5f}, {0.18f, 0.5f}, 0.014f, Brass);
    for (int half = 0; half < 2; ++half) {
        // The remainder plus 1 gives 1 to 6, so the blank entry 0 is not picked.
        const auto& spots = rows[HashOf(it.number, half) % 6 + 1];
        for (int row = 0; row < 3; ++row)
            for (int i = 0; i < 3; ++i)
                if (spots[row] >> i & 1)
                    it.Disc(0.14f * float(i - 1), 0.12f + 0.13f * float(row) + 0.49f * float(half), 0.048f, 0.048f,
                            Dark, 0);
    }
}

void PaintCabinet(const Spot& it) {  // of an arcade: a game of ships against rows of invaders
    // The remainder keeps the index within the first eight colours, and one colour lights the
    // sides, the sign and the glow.
    const Vec3 light = AsSeen(NeonHex[std::size_t(it.number % 8)]);
    it.Box(-0.2f, 0, 0.2f, 0.96f, AsSeen(0x1A1428));
    for (const float side : {-0.185f, 0.185f}) it.Box(side - 0.015f, 0, side + 0.015f, 0.96f, light * 0.8f);
    it.Box(-0.17f, 0.84f, 0.17f, 0.95f, light), it.Box(-0.1f, 0.875f, 0.1f, 0.915f, White);
    it.Glow(0, 0.65f, 0.36f, light, 0.6f),
        it.Box(-0.155f, 0.53f, 0.155f, 0.82f, glm::mix(AsSeen(0x1A2068), light, 0.18f));
    // A place stays empty when its hash is divisible by 4, so the rows look partly shot away. The
    // number enters the hash, and cabinets differ.
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 5; ++i)
            if (HashOf(i + it.number * 5, row) % 4) {
                const float x = -0.125f + 0.054f * float(i), y = 0.67f + 0.04f * float(row);
                // Rows lie three colours apart, so the three differ: number 0 uses entries 0, 3
                // and 6.
                it.Box(x, y, x + 0.034f, y + 0.024f, AsSeen(NeonHex[std::size_t(row * 3 + it.number) % 8]));
            }
    // The ship and its shot belong to the screen, so they follow the box that fills it.
    it.Turned(0.55f, 0.59f, 0.03f, "9931", White), it.Box(-0.003f, 0.6f, 0.003f, 0.65f, Lamp);
    it.Box(-0.2f, 0.42f, 0.2f, 0.49f, AsSeen(0x7A68A8)), it.Line({-0.09f, 0.46f}, {-0.09f, 0.52f}, 0.008f, White);
    it.Disc(-0.09f, 0.525f, 0.02f, 0.018f, Red, 0);
    for (int i = 0; i < 3; ++i)
        it.Disc(0.02f + 0.05f * float(i), 0.46f, 0.016f, 0.013f, i == 1 ? Brass : AsSeen(0x1FE8D6), 0);
    it.Box(-0.07f, 0.14f, 0.07f, 0.28f, Dark * 0.5f);
    for (const float slot : {-0.02f, 0.02f}) it.Box(slot - 0.01f, 0.2f, slot + 0.01f, 0.24f, Red);
}

}  // namespace

const Ware Record{1.02f, 0.8f, PaintRecord}, Sleeve{1.14f, 0.8f, PaintSleeve}, Radio{1.34f, 0.62f, PaintRadio},
    Violin{0.52f, 1.1f, PaintViolin}, Organ{1.16f, 1.5f, PaintOrgan}, Domino{0.58f, 0.94f, PaintDomino},
    Cabinet{0.42f, 2, PaintCabinet};

}  // namespace cook::wares
