// Where people sit at a counter: kitchens and bars.
#include <cmath>

#include "cooker/city/paint/shops/ShopRoom.h"

namespace cook {
namespace {

using namespace shades;

void PaintCounter(const ShopRoom& room, float top, Vec3 front) {
    room.stage.Paint({0, 0}, {Stage::Width, top}, [&](Vec2 at) {
        const bool isJoint = std::fmod(at.x, 0.3f) < 0.018f;
        return Vec4(front * (isJoint ? 0.6f : 0.72f + 0.34f * at.y / top), at.y < top);
    });
    room.PaintBoard(0, Stage::Width, top + 0.05f, AsSeen(0xF0C080));
}

// Guests sit on some of the stools, but never before `free`, where somebody serves.
void PaintStools(const ShopRoom& room, float free) {
    int guest = 0;
    for (int stool = 0; stool < 6; ++stool) {
        const float x = ShopRoom::MiddleOf(stool / 2) + (stool % 2 ? 0.43f : -0.43f);
        room.stage.Line({x, 0.05f}, {x, 0.62f}, 0.025f, Dark), room.stage.Disc({x, 0.05f}, {0.15f, 0.03f}, Dark);
        room.stage.Turned({x, 0.62f}, 0.08f, 0.18f, "99", Red * 0.85f);
        if ((stool + room.number) % 3 == 1 && std::abs(x - free) > 0.55f)
            room.PaintPersonAt({x, 0.7f}, guest++, Stance::Sits);
    }
}

// A thin curl that leaves what is behind it to be seen.
void PaintSteam(const ShopRoom& room, Vec2 from) {
    if (room.isShut) return;
    for (const float strand : {-0.07f, 0.07f})
        for (int i = 0; i < 9; ++i) {
            const Vec2 at = from + Vec2(strand + 0.035f * std::sin(float(i) * 0.9f + strand * 30), 0.045f * float(i));
            room.stage.Glow(at, 0.06f, White, 0.75f - 0.07f * float(i));
        }
}

void PaintMenu(const ShopRoom& room, float middle) {
    room.stage.Box({middle - 0.5f, 1.42f}, {middle + 0.5f, 2.28f}, Wood);
    room.stage.Box({middle - 0.45f, 1.47f}, {middle + 0.45f, 2.23f}, AsSeen(0x20282C));
    for (int i = 0; i < 4; ++i) {
        const float y = 2.1f - 0.165f * float(i);
        room.stage.Line({middle - 0.36f, y}, {middle + 0.16f * ChanceAt(i, room.number), y}, 0.024f, Cream);
        room.stage.Line({middle + 0.26f, y}, {middle + 0.36f, y}, 0.024f, AsSeen(0xFFC83A));
    }
}

}  // namespace

void ShowKitchen(const ShopRoom& room, const Goods& goods) {
    room.GoBack(0.3f);
    room.stage.Paint({0, 0.9f}, {Stage::Width, 1.78f}, [&](Vec2 at) {  // tiles
        const float across = std::fmod(at.x + (int(at.y / 0.15f) % 2 ? 0.15f : 0), 0.3f);
        return Vec4(
            glm::mix(room.wall, Cream, 0.4f) * (across < 0.02f || std::fmod(at.y, 0.15f) < 0.014f ? 0.64f : 0.9f), 1);
    });
    room.PaintBoard(0, Stage::Width, 1.84f, room.wall * 0.4f);
    room.PaintRow(goods.second, 0.1f, Stage::Width, 1.84f, std::min(0.4f, 0.6f / goods.second.width), room.number);
    room.ComeForward();
    PaintMenu(room, ShopRoom::MiddleOf((room.door + 2) % 3));
    const float cook = ShopRoom::MiddleOf((room.door + 1) % 3);
    if (!room.isShut) PaintCook(room.stage, {cook, 0.14f}, room.number);
    PaintCounter(room, 0.92f, room.wall * 0.5f);
    const float height = std::min(goods.first.height, 0.78f / goods.first.width);
    for (int i = 0; i < 6; ++i) {
        const float x = 0.54f + 0.97f * float(i);
        if (std::abs(x - cook) < 0.5f) continue;
        room.PaintWare(goods.first, {x, 0.97f}, height, i + room.number);
        if (std::abs(x - cook) > 0.9f) PaintSteam(room, {x, 1.02f + height});
    }
    PaintStools(room, cook);
    for (int pane = 0; pane < 3; ++pane) room.PaintLamp({ShopRoom::MiddleOf(pane) - 0.62f, 2.34f}, room.colour * 0.8f);
}

void ShowBar(const ShopRoom& room, const Goods& goods) {
    room.stage.Box({0.15f, 1.1f}, {Stage::Width - 0.15f, 2.24f}, AsSeen(0x2C1A20));
    for (int shelf = 0; shelf < 2; ++shelf) {
        const float foot = 1.16f + 0.54f * float(shelf);
        room.stage.Paint({0.22f, foot}, {Stage::Width - 0.22f, foot + 0.48f}, [&](Vec2 at) {  // a wall of light
            return Vec4(glm::mix(AsSeen(0xFFC060), room.wall, 0.35f) * (1.05f - 0.9f * (at.y - foot)), 1);
        });
        for (int i = 0; i < 26; ++i)
            if (HashOf(i, shelf + room.number) % 7) {
                const Ware& ware = HashOf(i, shelf) % 4 ? goods.first : goods.second;
                const Vec3 glass = i % 3 ? room.colour * 0.85f : HueOf(i + shelf) * 0.75f;
                ware.paint({room.stage,
                            {0.38f + 0.206f * float(i), foot},
                            0.38f + 0.07f * ChanceAt(i, shelf),
                            glass,
                            i * 3 + shelf});
            }
    }
    const float keeper = ShopRoom::MiddleOf((room.number + 1) % 3) + 0.3f,
                tap = ShopRoom::MiddleOf(room.number % 3) - 0.2f;
    room.PaintPersonAt({keeper, 0.12f}, 3, Stance::Offers);
    PaintCounter(room, 0.98f, AsSeen(0x8A4E2C) * 0.62f);
    for (int i = 0; i < 6; ++i) {  // beer
        const Vec2 foot(0.5f + 0.98f * float(i), 1.03f);
        room.stage.Ring(foot + Vec2(0.1f, 0.11f), 0.055f, 0.018f, AsSeen(0xF0C878));
        room.stage.Turned(foot, 0.2f, 0.085f, "8889", AsSeen(0xF0A830), 0.3f);
        room.stage.Disc(foot + Vec2(0, 0.22f), {0.095f, 0.045f}, White, 0.1f);
    }
    room.stage.Turned({tap, 1.03f}, 0.32f, 0.07f, "9555", Brass, 0.3f);
    room.stage.Box({tap - 0.22f, 1.32f}, {tap + 0.22f, 1.4f}, Brass);
    for (const float x : {-0.16f, 0.0f, 0.16f}) room.stage.Limb({tap + x, 1.4f}, {tap + x, 1.56f}, 0.02f, 0.034f, Red);
    PaintStools(room, keeper);
    for (int i = 0; i < 4; ++i) room.PaintLamp({0.75f + 1.47f * float(i), 2.34f}, room.colour * 0.7f);
}

}  // namespace cook
