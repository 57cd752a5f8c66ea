/*
 * Paints the inside of a shop onto a shared Stage, from the far wall to the counter. Later strokes
 * cover earlier ones, so what lies behind has to be painted first. The stage's haze outlives a
 * call: GoBack sets it, strokes after it fade towards a dimmed wall colour, and ComeForward clears
 * it again.
 */
#include "cooker/city/paint/shops/ShopRoom.h"

#include <cmath>

namespace cook {

using namespace shades;

void ShopRoom::PaintWalls() const {
    stage.Paint({0, 0}, {Stage::Width, Stage::Height}, [&](Vec2 at) {
        const float up = at.y / Stage::Height, along = std::fmod(at.x, Pane / 2) - Pane / 4;
        const Vec3 light = wall * (0.69f + 0.42f * up * up);
        // Spots wash the wall from above.
        const float cone = Smoothly(0.5f, 0.1f, std::abs(along) / (0.35f + 0.5f * (1 - up))) * Smoothly(0.45f, 1, up);
        return Vec4(glm::mix(light, Vec3(1, 0.92f, 0.76f), 0.6f * cone), 1);
    });
}

void ShopRoom::PaintFloor(Vec3 boards) const {
    constexpr float Back = 0.5f, Eye = 1.5f;
    stage.Paint({0, 0}, {Stage::Width, Back}, [&](Vec2 at) {
        const float near = (Eye - at.y) / (Eye - Back);  // 1 at the wall
        // Dividing by near makes the joints run together towards the back: boards 0.4 m wide at
        // the wall, where near is 1, are 0.6 m wide at y = 0, where it is 1.5.
        const float across = (at.x - Stage::Width / 2) / near, deep = 1 / (near - 0.7f);
        const bool isJoint =
            std::abs(across / 0.4f - std::round(across / 0.4f)) < 0.05f || std::fmod(deep * 1.3f, 1.0f) < 0.05f;
        return Vec4(boards * (isJoint ? 0.7f : 1.1f - 0.45f * at.y), at.y < Back);
    });
}

void ShopRoom::PaintBoard(float from, float to, float top, Vec3 cover) const {
    stage.Box({from, top - 0.05f}, {to, top}, cover);
    stage.Box({from, top - 0.085f}, {to, top - 0.05f}, cover * 0.4f);
    stage.Shade({(from + to) / 2, top - 0.12f}, {(to - from) * 0.6f, 0.12f}, 0.3f);
}

void ShopRoom::PaintLamp(Vec2 at, Vec3 cover) const {
    // With a share of 0 the glow leaves the stage as it was, so a shut shop keeps its lamp but not
    // the light.
    stage.Glow(at - Vec2(0, 0.06f), 0.8f, Lamp, isShut ? 0.0f : 0.6f);
    stage.Line(at + Vec2(0, 0.1f), {at.x, Stage::Height}, 0.013f, Dark);
    stage.Turned(at, 0.2f, 0.22f, "987532", cover);
    stage.Disc(at, {0.14f, 0.05f}, White, 0);
}

void ShopRoom::PaintWare(const Ware& ware, Vec2 foot, float height, int which) const {
    stage.Shade(foot, Vec2(ware.width * 0.62f, 0.09f) * height, 0.55f);
    ware.paint({stage, foot, height, colour * (which % 3 == 2 ? 0.85f : 1.0f), which});
}

void ShopRoom::PaintRow(const Ware& ware, float from, float to, float foot, float height, int which) const {
    // The 0.2 admits one more piece when it nearly fits, and the next line shrinks all of them to
    // make room. Clocks, 1.04 wide for a height of 1, at 0.42 m on a shelf of 1.72 m give 3.94, so
    // four stand there, each about 0.405 m high.
    const int count = std::max(int((to - from) / (ware.width * height) + 0.2f), 1);
    height = std::min(height, (to - from) / (ware.width * float(count) * 1.02f));
    for (int i = 0; i < count; ++i)
        PaintWare(ware, {from + (to - from) * (float(i) + 0.5f) / float(count), foot}, height, which + i);
}

void ShopRoom::PaintPersonAt(Vec2 foot, int which, Stance stance) const {
    if (!isShut) PaintPerson(stage, foot, OutfitOf(number * 5 + which), stance);
}

void ShopRoom::PaintShopBehindDoor(const Goods& goods) const {
    const float middle = MiddleOf(door), from = middle - 0.86f, to = middle + 0.86f;
    GoBack(0.5f);
    for (const float shelf : {1.32f, 1.86f}) {
        PaintBoard(from, to, shelf, wall * 0.4f);
        const Ware& ware = shelf > 1.5f ? goods.second : goods.first;
        // No piece gets wider than 0.6 m, so at least three fit on each shelf.
        PaintRow(ware, from, to, shelf, std::min(0.42f, 0.6f / ware.width), number * 7 + int(shelf * 4));
    }
    GoBack(0.12f);
    PaintLamp({middle, 2.3f}, wall * 0.5f);
    constexpr Stance Stances[] = {Stance::Serves, Stance::Offers, Stance::Stands};
    PaintPersonAt({middle + (number % 2 ? 0.2f : -0.22f), 0.08f}, 1, Stances[number % 3]);
    // Painted after the person, whose legs it hides. The board at height 1 follows, to lie over
    // the counter's front.
    stage.Box({from - 0.1f, 0}, {to + 0.1f, 0.95f}, wall * 0.42f);
    for (int i = 0; i < 3; ++i)
        stage.Box({from + 0.04f + 0.58f * float(i), 0.3f}, {from + 0.52f + 0.58f * float(i), 0.84f}, wall * 0.55f);
    PaintBoard(from - 0.1f, to + 0.1f, 1, glm::mix(wall, Cream, 0.5f));
    ComeForward();
}

}  // namespace cook
