// Clothes on figures 1.8 m high, and what goes with them.
#include "cooker/city/paint/shops/Wares.h"

namespace cook::wares {
namespace {

using namespace shades;

const Vec3 Wax = AsSeen(0xF8E4D0);  // what the figures are made of

// Some come in another colour.
Vec3 ClothOf(const Spot& it, std::initializer_list<std::uint32_t> others) {
    const auto which = std::size_t(it.number) % (others.size() + 1);
    return which ? AsSeen(others.begin()[which - 1]) : it.colour;
}

void PaintStand(const Spot& it) {
    it.Line({0, 0.02f}, {0, 0.3f}, 0.01f, Dark), it.Disc(0, 0.015f, 0.12f, 0.016f, Dark);
}

void PaintHead(const Spot& it) {
    it.Limb({0, 0.83f}, {0, 0.9f}, 0.03f, 0.024f, Wax * 0.9f), it.Disc(0, 0.93f, 0.046f, 0.064f, Wax, 0.6f);
}

// From the shoulder over the elbow to the hand.
void PaintSleeves(const Spot& it, float width, Vec3 cover) {
    for (const float side : {-1.0f, 1.0f}) {
        const Vec2 shoulder(side * 0.1f, 0.785f), elbow(side * 0.155f, 0.64f), hand(side * 0.135f, 0.5f);
        it.Disc(hand.x, hand.y - 0.015f, 0.022f, 0.026f, Wax);
        it.Limb(shoulder, elbow, width, width * 0.85f, cover),
            it.Limb(elbow, hand, width * 0.85f, width * 0.75f, cover);
    }
}

void PaintOilskin(const Spot& it) {
    const Vec3 cloth = ClothOf(it, {0xE8682C, 0x2E6AA0});
    for (const float side : {-1.0f, 1.0f}) {  // boots
        it.Limb({side * 0.05f, 0.26f}, {side * 0.055f, 0.04f}, 0.036f, 0.036f, Dark * 1.6f);
        it.Disc(side * 0.07f, 0.022f, 0.05f, 0.024f, Dark * 1.6f);
    }
    PaintHead(it);
    PaintSleeves(it, 0.038f, cloth * 0.76f);
    it.Turned(0.19f, 0.85f, 0.145f, "99888777777777777853", cloth, 0.12f);
    it.Line({0, 0.21f}, {0, 0.8f}, 0.006f, Dark);
    for (int i = 0; i < 4; ++i) it.Disc(0.03f, 0.36f + 0.11f * float(i), 0.014f, 0.014f, Dark, 0);
    for (const float side : {-1.0f, 1.0f})
        it.Box(side * 0.07f - 0.03f, 0.41f, side * 0.07f + 0.03f, 0.43f, cloth * 0.55f);
    it.Turned(0.82f, 0.88f, 0.07f, "97", cloth * 0.65f);
    // The sou'wester.
    it.Turned(0.93f, 1.01f, 0.075f, "999864", cloth), it.Disc(0, 0.945f, 0.115f, 0.02f, cloth * 0.8f);
}

void PaintDress(const Spot& it) {
    const Vec3 cloth = ClothOf(it, {0x2E9A90, 0xE0A040});
    PaintStand(it);
    PaintHead(it);
    for (const float side : {-1.0f, 1.0f}) {  // hands on the hips
        it.Limb({side * 0.085f, 0.79f}, {side * 0.155f, 0.67f}, 0.022f, 0.018f, Wax);
        it.Limb({side * 0.155f, 0.67f}, {side * 0.07f, 0.575f}, 0.018f, 0.014f, Wax);
    }
    it.Turned(0.76f, 0.84f, 0.1f, "98643", Wax);
    it.Turned(0.04f, 0.8f, 0.235f, "99876655443333444", cloth, 0.1f);
    for (int i = -3; i < 4; ++i)  // folds
        it.Limb({float(i) * 0.02f, 0.53f}, {float(i) * 0.062f, 0.06f}, 0.003f, 0.011f, cloth * (i % 2 ? 0.66f : 1.3f));
    it.Turned(0.55f, 0.58f, 0.083f, "99", Brass);
    it.Ring(0, 0.835f, 0.036f, 0.008f, Brass);
}

void PaintSuit(const Spot& it) {
    const Vec3 cloth = ClothOf(it, {0x6A4A3A, 0x2E6A68});
    for (const float side : {-1.0f, 1.0f}) {
        it.Disc(side * 0.07f, 0.018f, 0.045f, 0.02f, Dark);
        it.Limb({side * 0.048f, 0.46f}, {side * 0.06f, 0.04f}, 0.05f, 0.036f, cloth * 0.8f);
    }
    PaintHead(it);
    PaintSleeves(it, 0.036f, cloth * 0.78f);
    it.Turned(0.4f, 0.85f, 0.135f, "8877666777788853", cloth, 0.05f);
    it.Shape({{0, 0.6f}, {0.05f, 0.84f}, {-0.05f, 0.84f}}, White);
    it.Limb({0, 0.66f}, {0, 0.8f}, 0.016f, 0.01f, Red);
    for (const float side : {-1.0f, 1.0f})  // lapels
        it.Shape({{0, 0.58f}, {side * 0.07f, 0.73f}, {side * 0.045f, 0.85f}, {side * 0.03f, 0.76f}}, cloth * 1.35f);
    it.Box(0.05f, 0.7f, 0.085f, 0.72f, White);
    it.Line({0, 0.42f}, {0, 0.58f}, 0.004f, Dark);
}

void PaintHat(const Spot& it) {  // on a stand
    it.Turned(0, 0.42f, 0.3f, "9432222222", Brass);
    it.Disc(0, 0.46f, 0.66f, 0.11f, it.colour * 0.8f, 0.3f);
    if (it.number % 2)
        it.Turned(0.46f, 1, 0.36f, "999888888889", it.colour, 0.1f);
    else
        it.Turned(0.46f, 0.9f, 0.4f, "9999988764", it.colour, 0.06f);
    it.Turned(0.47f, 0.6f, 0.4f, "99", it.number % 2 ? Red : Cream);
    if (it.number % 3 == 1) it.Limb({0.3f, 0.55f}, {0.5f, 1.02f}, 0.05f, 0.03f, HueOf(it.number));
}

void PaintGlove(const Spot& it) {
    const Vec3 cloth = ClothOf(it, {0x3A4A88, 0xD8A040, 0x4A8A50});
    it.Turned(0, 0.1f, 0.2f, "97", PaleWood);
    it.Turned(0.08f, 0.34f, 0.2f, "9777", cloth * 0.7f), it.Turned(0.28f, 0.34f, 0.19f, "99", White);
    it.Turned(0.33f, 0.64f, 0.19f, "7999", cloth);
    for (int i = 0; i < 4; ++i)
        it.Limb({-0.135f + 0.09f * float(i), 0.62f}, {-0.18f + 0.12f * float(i), 0.87f + (i % 3 ? 0.07f : 0.0f)},
                0.047f, 0.04f, cloth * (i % 2 ? 0.92f : 1.04f));
    it.Limb({0.13f, 0.42f}, {0.31f, 0.62f}, 0.055f, 0.045f, cloth);
}

void PaintMask(const Spot& it) {
    const Vec3 face = it.number % 2 ? Cream : it.colour;
    for (int i = -2; i < 3; ++i)  // feathers
        it.Limb({float(i) * 0.08f, 0.84f}, {float(i) * 0.17f, 1.1f - 0.03f * float(i * i)}, 0.03f, 0.07f,
                i % 2 ? HueOf(it.number) : it.colour);
    it.Turned(0.12f, 0.92f, 0.34f, "13578999999987", face);
    for (const float side : {-1.0f, 1.0f}) {
        it.Disc(side * 0.145f, 0.64f, 0.115f, 0.085f, Brass, 0), it.Disc(side * 0.145f, 0.64f, 0.085f, 0.05f, Dark, 0);
        it.Line({side * 0.06f, 0.76f}, {side * 0.22f, 0.79f}, 0.02f, Dark);
        it.Disc(side * 0.19f, 0.46f, 0.06f, 0.05f, Red * 1.1f, 0);
    }
    it.Limb({0, 0.62f}, {0, 0.46f}, 0.02f, 0.035f, face * 0.75f), it.Disc(0, 0.33f, 0.09f, 0.04f, Red, 0);
}

}  // namespace

const Ware Oilskin{0.44f, 1.82f, PaintOilskin}, Dress{0.46f, 1.8f, PaintDress}, Suit{0.42f, 1.84f, PaintSuit},
    Hat{1.36f, 0.56f, PaintHat}, Glove{0.54f, 0.84f, PaintGlove}, Mask{0.78f, 0.92f, PaintMask};

}  // namespace cook::wares
