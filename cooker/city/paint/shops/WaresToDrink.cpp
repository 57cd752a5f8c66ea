// Drinks, what they are made of, and what they are kept in.
#include "cooker/city/paint/shops/Wares.h"

namespace cook::wares {
namespace {

using namespace shades;

// A cream band between two heights with a mark on its middle third. Callers pass a half width
// slightly above that of the vessel, 0.147 on a bottle of 0.145, so the paper covers the glass
// right to its edge.
void Label(const Spot& it, float from, float to, float half, Vec3 mark) {
    it.Turned(from, to, half, "99", Cream);
    it.Box(-half * 0.55f, glm::mix(from, to, 0.35f), half * 0.4f, glm::mix(from, to, 0.65f), mark);
}

void Handle(const Spot& it, float x, float y, float radius, Vec3 cover) { it.Ring(x, y, radius, 0.05f, cover); }

void PaintCup(const Spot& it) {
    it.Turned(0, 0.09f, 0.52f, "69", White);
    // The handle is a whole ring. The cup painted after it hides the inner part, so this order
    // makes it look attached.
    Handle(it, 0.38f, 0.5f, 0.17f, it.colour * 0.85f);
    it.Turned(0.09f, 0.84f, 0.4f, "5678899999", it.colour, 0.2f);
    it.Turned(0.44f, 0.54f, 0.385f, "99", White);
}

void PaintBottle(const Spot& it) {
    // One number in four has green glass. As number % 2 decides the mark and the cap, which
    // therefore match, such a bottle has both in red.
    const Vec3 glass = it.number % 4 == 3 ? AsSeen(0x2E6A48) : it.colour;
    it.Turned(0, 0.95f, 0.145f, "89999999999987533333", glass, 0.5f);
    Label(it, 0.2f, 0.46f, 0.147f, it.number % 2 ? Red : Brass);
    it.Turned(0.84f, 1, 0.055f, "999", it.number % 2 ? Red : Brass);
}

// Of rum: squat, with a cork.
void PaintFlask(const Spot& it) {
    it.Turned(0, 0.86f, 0.26f, "8999999999863333", it.colour, 0.55f);
    Label(it, 0.16f, 0.48f, 0.262f, it.number % 2 ? Dark : Red);
    it.Turned(0.84f, 1, 0.08f, "889", PaleWood);
}

void PaintBarrel(const Spot& it) {
    it.Turned(0, 1, 0.38f, "7788899999888877", it.colour, 0.1f);
    // Two limbs that meet at half height bend a stave outwards: the one at 0.2 runs from 0.18
    // through 0.22 and back to 0.18, along with the bulge of the barrel.
    for (const float stave : {-0.2f, -0.07f, 0.07f, 0.2f})
        it.Limb({stave * 0.9f, 0.03f}, {stave * 1.1f, 0.5f}, 0.008f, 0.008f, it.colour * 0.5f),
            it.Limb({stave * 1.1f, 0.5f}, {stave * 0.9f, 0.97f}, 0.008f, 0.008f, it.colour * 0.5f);
    // The two hoops near the middle are wider, 0.378 against 0.35, because the barrel bulges
    // there.
    for (const float hoop : {0.08f, 0.26f, 0.68f, 0.86f})
        it.Turned(hoop, hoop + 0.06f, hoop > 0.2f && hoop < 0.7f ? 0.378f : 0.35f, "99", Steel * 0.5f);
}

// A barrel that lies, seen from its end.
void PaintBarrelEnd(const Spot& it) {
    it.Disc(0, 0.5f, 0.5f, 0.5f, Steel * 0.55f);
    it.Disc(0, 0.5f, 0.45f, 0.45f, it.colour * 0.75f);
    it.Disc(0, 0.5f, 0.4f, 0.4f, it.colour, 0.25f);
    // The outer gaps are shorter to stay inside the round lid: from 0.23 to 0.77 at the sides,
    // from 0.17 to 0.83 in the middle.
    for (const float gap : {-0.2f, 0.0f, 0.2f})
        it.Line({gap, 0.17f + std::abs(gap) * 0.3f}, {gap, 0.83f - std::abs(gap) * 0.3f}, 0.012f, it.colour * 0.45f);
    // Only even numbers have a tap.
    if (it.number % 2 == 0) it.Limb({0, 0.3f}, {0, 0.2f}, 0.06f, 0.04f, Brass);
}

void PaintPickles(const Spot& it) {
    // Nearly half pale yellow is mixed in, so the brine stays lighter than the gherkins.
    const Vec3 brine = glm::mix(it.colour, AsSeen(0xF0F0B0), 0.45f);
    it.Turned(0, 0.86f, 0.34f, "7999999999986", brine, 0.3f);
    for (int i = 0; i < 6; ++i) {
        // Two rows of three: the remainder gives the column and the whole division the row. The
        // fifth, i = 4, stands at x = 0, y = 0.46.
        const float x = -0.19f + 0.19f * float(i % 3), y = 0.12f + 0.34f * float(i / 3);
        const Vec3 skin = i % 2 ? AsSeen(0x4E8A30) : AsSeen(0x3A7034);
        it.Line({x - 0.02f, y}, {x + 0.03f, y + 0.22f}, 0.075f, skin);
        it.Line({x - 0.03f, y + 0.04f}, {x, y + 0.2f}, 0.018f, skin * 1.7f);
    }
    it.Turned(0.84f, 1, 0.28f, "999", it.number % 2 ? Red : Brass);
}

void PaintHoney(const Spot& it) {
    it.Glow(0, 0.45f, 0.6f, Lamp, 0.4f);
    it.Turned(0, 0.84f, 0.33f, "7999999999986", it.colour, 0.5f);
    // The bee is built on this label: wings first, then the body over their lower edge, then the
    // stripes.
    it.Turned(0.2f, 0.58f, 0.332f, "99", Cream);
    // A bee.
    it.Disc(-0.05f, 0.47f, 0.08f, 0.055f, Steel, 0), it.Disc(0.07f, 0.48f, 0.08f, 0.055f, Steel, 0);
    it.Disc(0, 0.37f, 0.14f, 0.085f, AsSeen(0xF0A820), 0.2f);
    for (const float stripe : {-0.05f, 0.04f}) it.Line({stripe, 0.32f}, {stripe, 0.42f}, 0.018f, Dark);
    it.Turned(0.82f, 1, 0.3f, "8999", PaleWood);
}

void PaintTin(const Spot& it) {
    // Two numbers in three take a hue of their own; multiples of three keep the given colour.
    const Vec3 cover = it.number % 3 ? HueOf(it.number) : it.colour;
    it.Turned(0, 0.9f, 0.3f, "99", cover, 0.2f);
    it.Turned(0.24f, 0.66f, 0.302f, "99", Cream);
    it.Disc(0, 0.45f, 0.12f, 0.14f, Green, 0.2f), it.Line({0, 0.34f}, {0, 0.56f}, 0.015f, Cream);
    it.Turned(0.88f, 1, 0.32f, "99", cover * 0.7f);
}

void PaintSack(const Spot& it) {
    it.Turned(0, 1, 0.4f, "8999999998876546", AsSeen(0xDCC8A0));
    it.Disc(0, 0.38f, 0.2f, 0.2f, it.colour, 0);
    for (int i = 0; i < 3; ++i) {
        // Steps of 60 degrees. A line runs both ways from the centre, so three of them make a star
        // with six arms.
        const Vec2 way(std::sin(float(i) * 1.047f), std::cos(float(i) * 1.047f));
        it.Line(Vec2(0, 0.38f) - way * 0.14f, Vec2(0, 0.38f) + way * 0.14f, 0.02f, White);
    }
    it.Line({-0.17f, 0.85f}, {0.17f, 0.85f}, 0.03f, Red);
}

// Loose, on a dish, with a scoop in it.
void PaintSalt(const Spot& it) {
    // The scoop comes before the heap, which buries its lower end. The dish comes last and hides
    // the foot of the heap.
    it.Limb({0.2f, 0.6f}, {0.52f, 1.0f}, 0.05f, 0.035f, PaleWood);
    it.Turned(0.14f, 0.9f, 0.52f, "9987765432210", White);
    // Scattered grains, whose possible height shrinks from the full 0.3 in the middle to a fifth
    // of it at both ends, so that they follow the slope of the heap.
    for (int i = 0; i < 9; ++i)
        it.Disc(-0.34f + 0.085f * float(i), 0.22f + 0.3f * ChanceAt(i, 3) * (1 - std::abs(float(i) - 4) / 5), 0.03f,
                0.03f, AsSeen(0xC4D4E8), 0);
    it.Turned(0, 0.2f, 0.66f, "5789", it.colour, 0.2f);
}

// The cream and the stick are painted before the cup, whose wall reaches 0.84 and hides their
// lower parts. Calling PaintCup first would leave them floating in front.
void PaintCocoa(const Spot& it) {
    // Cream on top.
    for (int i = 0; i < 3; ++i) it.Disc(-0.17f + 0.17f * float(i), 0.84f, 0.16f, 0.12f, White, 0.25f);
    it.Disc(0.02f, 0.96f, 0.14f, 0.1f, White, 0.25f);
    it.Line({0.2f, 0.8f}, {0.34f, 1.12f}, 0.03f, AsSeen(0x7A4428));
    PaintCup(it);
}

void PaintTeapot(const Spot& it) {
    Handle(it, -0.46f, 0.45f, 0.2f, it.colour * 0.8f);
    // Handle and spout start inside the outline of the pot, and the body painted next covers their
    // roots.
    it.Limb({0.3f, 0.28f}, {0.64f, 0.74f}, 0.11f, 0.05f, it.colour * 0.85f);
    it.Turned(0, 0.78f, 0.46f, "56789999887654", it.colour, 0.3f);
    it.Turned(0.76f, 0.86f, 0.24f, "97", it.colour * 0.7f), it.Disc(0, 0.92f, 0.07f, 0.07f, Brass);
    for (int i = -1; i < 2; ++i) it.Disc(float(i) * 0.2f, 0.4f, 0.07f, 0.07f, i ? White : Lamp, 0);
}

// For the stove: a bail above, a short spout.
void PaintKettle(const Spot& it) {
    // The ends of the bail stand at 0.5, below the top of the body at 0.6, so the body hides them.
    it.Cord({{-0.32f, 0.5f}, {-0.3f, 0.84f}, {0, 0.97f}, {0.3f, 0.84f}, {0.32f, 0.5f}}, 0.035f, Dark * 1.5f);
    it.Limb({0.3f, 0.3f}, {0.6f, 0.62f}, 0.12f, 0.05f, it.colour * 0.85f);
    it.Turned(0, 0.6f, 0.46f, "9999988765", it.colour, 0.5f);
    it.Turned(0.58f, 0.66f, 0.2f, "97", it.colour * 0.7f), it.Disc(0, 0.7f, 0.06f, 0.06f, Dark);
}

}  // namespace

// Cocoa uses the drawing of Cup but is higher, 0.72 against 0.6, so the same cup comes out larger
// there.
const Ware Bottle{0.34f, 0.86f, PaintBottle}, Flask{0.58f, 0.72f, PaintFlask}, Barrel{0.78f, 0.92f, PaintBarrel},
    BarrelEnd{1.04f, 0.72f, PaintBarrelEnd}, Pickles{0.74f, 0.82f, PaintPickles}, Honey{0.74f, 0.82f, PaintHoney},
    Tin{0.66f, 0.66f, PaintTin}, Sack{0.84f, 0.92f, PaintSack}, Salt{1.36f, 0.56f, PaintSalt},
    Cocoa{1.0f, 0.72f, PaintCocoa}, Teapot{1.34f, 0.64f, PaintTeapot}, Kettle{1.24f, 0.72f, PaintKettle},
    Cup{1.06f, 0.6f, PaintCup};

}  // namespace cook::wares
