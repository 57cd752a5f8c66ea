/*
 * Paints candles, clocks, busts and other things for a home, each by a function that builds one
 * piece from simple shapes. Measures are shares of the ware's height, which Spot turns into
 * metres. Parts are painted from back to front, and the spot's number varies colour or form
 * between neighbours. The constants at the end tie each painter to its proportions and are what
 * the table of trades refers to.
 */
#include "cooker/city/paint/shops/Wares.h"

namespace cook::wares {
namespace {

using namespace shades;

void PaintCandle(const Spot& it) {
    it.Turned(0, 0.12f, 0.18f, "95333", Brass), it.Turned(0.1f, 0.74f, 0.085f, "99", it.number % 3 ? White : it.colour);
    // The glow comes after the wax, so it tints that too, and before the flame, which stays clear
    // on top of it.
    it.Glow(0, 0.86f, 0.5f, AsSeen(0xFFB040), 0.75f), it.Turned(0.76f, 1.02f, 0.06f, "5999864210", AsSeen(0xFFF4C0));
}

void PaintClock(const Spot& it) {
    it.Disc(0, 0.5f, 0.5f, 0.5f, it.number % 2 ? Wood : it.colour, 0.4f), it.Disc(0, 0.5f, 0.42f, 0.42f, White, 0.08f);
    for (int i = 0; i < 12; ++i) {
        // 0.5236 is a twelfth of a full turn in radians. Sine for x and cosine for y start at the
        // top and go clockwise, so every third mark, the longer and thicker one, falls on 12, 3, 6
        // and 9.
        const Vec2 way(std::sin(float(i) * 0.5236f), std::cos(float(i) * 0.5236f)), middle(0, 0.5f);
        it.Line(middle + way * (i % 3 ? 0.33f : 0.28f), middle + way * 0.36f, i % 3 ? 0.012f : 0.022f, Dark);
    }
    // The angle of the hour hand in radians. The other hand turns twelve times as far, so the two
    // agree: number 1 gives 1.7, about 3.25 hours, and the red hand stands near a quarter past.
    const float hours = float(it.number) * 1.7f;
    it.Line({0, 0.5f}, {0.2f * std::sin(hours), 0.5f + 0.2f * std::cos(hours)}, 0.034f, Dark);
    it.Line({0, 0.5f}, {0.3f * std::sin(hours * 12), 0.5f + 0.3f * std::cos(hours * 12)}, 0.022f, Red);
}

void PaintBust(const Spot& it) {
    const Vec3 stone = it.colour;
    it.Turned(0, 0.16f, 0.22f, "9857", stone * 0.8f), it.Turned(0.14f, 0.5f, 0.39f, "4789998742", stone);
    it.Line({-0.2f, 0.36f}, {0.12f, 0.2f}, 0.016f, stone * 0.6f),
        it.Line({-0.08f, 0.42f}, {0.22f, 0.26f}, 0.016f, stone * 0.6f);
    it.Limb({0, 0.42f}, {0, 0.58f}, 0.1f, 0.08f, stone * 0.8f);
    // Curls around a face.
    for (int i = 0; i < 9; ++i) {
        // Nine curls spread to 1.68 radians on either side of the top. The face is painted after
        // them and covers their inner parts.
        const float turn = (float(i) - 4) * 0.42f;
        it.Disc(0.17f * std::sin(turn), 0.74f + 0.18f * std::cos(turn), 0.075f, 0.07f, stone * (i % 2 ? 0.72f : 0.88f),
                0.3f);
    }
    it.Disc(0, 0.72f, 0.13f, 0.175f, stone * 1.03f, 0.25f);
    for (const float side : {-1.0f, 1.0f})
        it.Line({side * 0.035f, 0.745f}, {side * 0.08f, 0.745f}, 0.015f, stone * 0.45f);
    it.Limb({0, 0.74f}, {0, 0.67f}, 0.012f, 0.022f, stone * 0.7f),
        it.Line({-0.035f, 0.62f}, {0.035f, 0.62f}, 0.012f, stone * 0.5f);
}

void PaintUrn(const Spot& it) {  // of painted china
    // Full rings, of which the body then hides the inner part, so that handles remain.
    for (const float side : {-1.0f, 1.0f}) it.Ring(side * 0.27f, 0.7f, 0.12f, 0.03f, Brass);
    it.Turned(0, 0.96f, 0.34f, "7435789999875445", AsSeen(0xE8F0F8), 0.3f);
    for (int i = -2; i < 3; ++i) {
        // In C++ i % 2 keeps the sign of i, so the heights run 0.5, 0.45, 0.5, 0.55, 0.5 and the
        // blossoms form a wave.
        it.Disc(float(i) * 0.12f, 0.5f + 0.05f * float(i % 2), 0.07f, 0.08f, AsSeen(0x2E5AB0), 0);
        it.Disc(float(i) * 0.12f, 0.5f + 0.05f * float(i % 2), 0.025f, 0.03f, White, 0);
    }
    it.Turned(0.32f, 0.36f, 0.3f, "99", AsSeen(0x2E5AB0)), it.Turned(0.66f, 0.7f, 0.28f, "99", AsSeen(0x2E5AB0));
}

void PaintSoap(const Spot& it) {  // bars with a band, piled up
    for (int i = 0; i < 3; ++i) {
        const Vec3 bar = glm::mix(HueOf(it.number * 3 + i), White, 0.45f);
        // Each bar is narrower than the one below, by 0.07 on either side, and the middle one sits
        // a little askew. Bars are 0.26 high in steps of 0.28, which leaves a thin gap.
        const float low = 0.28f * float(i), half = 0.48f - 0.07f * float(i), aside = i == 1 ? 0.04f : 0;
        it.Box(aside - half, low, aside + half, low + 0.26f, bar),
            it.Box(aside - half, low, aside + half, low + 0.06f, bar * 0.72f);
        it.Box(aside - 0.14f, low, aside + 0.14f, low + 0.26f, White),
            it.Disc(aside, low + 0.14f, 0.06f, 0.06f, bar * 0.7f, 0);
    }
    // A bubble is packed into a Vec3 as x, y and radius.
    for (const Vec3& bubble : {Vec3(-0.3f, 0.96f, 0.1f), Vec3(0.02f, 0.98f, 0.14f), Vec3(0.26f, 0.94f, 0.08f)})
        it.Ring(bubble.x, bubble.y, bubble.z, 0.018f, White),
            it.Disc(bubble.x - 0.04f, bubble.y + 0.04f, 0.025f, 0.025f, White, 0);
}

void PaintFlowers(const Spot& it) {  // in a vase
    for (int i = 0; i < 11; ++i) {
        const float turn = (float(i) - 5) * 0.26f;
        it.Limb({0, 0.34f}, {0.46f * std::sin(turn), 0.4f + 0.44f * std::cos(turn)}, 0.02f, 0.06f,
                i % 2 ? Green : Green * 1.35f);
    }
    const int kind = it.number % 3;
    for (int i = 0; i < 9; ++i) {
        // The first five heads form a wide lower row; the other four stand higher and closer
        // together.
        const Vec2 head(0.42f * std::sin((float(i % 5) - 2) * 0.62f) * (i < 5 ? 1.0f : 0.6f),
                        (i < 5 ? 0.6f : 0.8f) + 0.1f * std::cos((float(i % 5) - 2) * 0.9f));
        const Vec3 petals = kind == 0 ? it.colour : glm::mix(HueOf(it.number + i % 2), White, kind == 1 ? 0.15f : 0.4f);
        for (int petal = 0; petal < 5; ++petal) {
            // 1.2566 is a fifth of a full turn; adding i turns each flower differently from the
            // next.
            const float turn = float(petal) * 1.2566f + float(i);
            it.Disc(head.x + 0.065f * std::sin(turn), head.y + 0.065f * std::cos(turn), 0.06f, 0.06f,
                    petals * (petal % 2 ? 1.0f : 0.86f), 0.2f);
        }
        it.Disc(head.x, head.y, 0.035f, 0.035f, Lamp, 0);
    }
    // The vase comes last because the stems start at 0.34, below its rim at 0.42.
    it.Turned(0, 0.42f, 0.21f, "5678999899", it.number % 2 ? AsSeen(0xC06A44) : AsSeen(0x3E7FA8), 0.25f);
}

void PaintRing(const Spot& it) {  // with a stone, on its cushion
    it.Ring(0, 0.44f, 0.26f, 0.055f, Brass);
    it.Shape({{0, 0.62f}, {0.2f, 0.84f}, {0.12f, 0.96f}, {-0.12f, 0.96f}, {-0.2f, 0.84f}}, AsSeen(0x8AE8F8));
    it.Shape({{0, 0.62f}, {0.07f, 0.84f}, {-0.07f, 0.84f}}, White);
    // The ring reaches down to 0.125, so the cushion, painted last and 0.3 high, makes it look
    // stuck in.
    it.Turned(0, 0.3f, 0.44f, "99986", it.colour);
}

}  // namespace

// Width for a height of 1, height in metres, painter. A candle 0.86 m high thus takes up about
// 0.31 m. The header's extern declarations give these constants external linkage, which const
// alone would not.
const Ware Candle{0.36f, 0.86f, PaintCandle}, Clock{1.04f, 0.8f, PaintClock}, Bust{0.82f, 0.96f, PaintBust},
    Urn{0.8f, 0.86f, PaintUrn}, Soap{1.04f, 0.68f, PaintSoap}, Flowers{0.96f, 0.9f, PaintFlowers},
    Ring{0.94f, 0.5f, PaintRing};

}  // namespace cook::wares
