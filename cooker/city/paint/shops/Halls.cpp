// Houses that one enters for what happens in them.
#include <cmath>

#include "cooker/city/paint/shops/ShopRoom.h"

namespace cook {
namespace {

using namespace shades;

void PaintCurtain(const ShopRoom& room, float from, float to) {
    room.stage.Paint({from, 0.1f}, {to, Stage::Height}, [&](Vec2 at) {
        const float fold = 0.66f + 0.32f * std::sin(at.x * 26 + 0.4f * std::sin(at.y * 2));
        return Vec4(room.colour * fold, at.x > from && at.x < to);
    });
    room.stage.Box({from, 1.0f}, {to, 1.07f}, Brass);
}

void PaintChandelier(const ShopRoom& room, float x) {
    room.stage.Glow({x, 2.2f}, 1.2f, Lamp, 0.65f), room.stage.Line({x, 2.1f}, {x, Stage::Height}, 0.015f, Brass);
    for (int i = -3; i < 4; ++i) {
        const Vec2 arm(x + 0.17f * float(i), 2.14f + 0.014f * float(i * i));
        room.stage.Line({x, 2.02f}, arm, 0.016f, Brass), room.stage.Turned(arm, 0.14f, 0.04f, "998765420", White);
    }
}

void PaintPalm(const ShopRoom& room, Vec2 foot) {
    for (int leaf = 0; leaf < 9; ++leaf) {
        const float turn = float(leaf - 4) * 0.36f;
        Vec2 at = foot + Vec2(0, 0.52f);
        for (int i = 0; i < 7; ++i) {
            const float bend = turn * (1 + 0.16f * float(i));
            const Vec2 next = at + Vec2(std::sin(bend), std::cos(bend)) * 0.13f;
            room.stage.Line(at, next, 0.05f - 0.006f * float(i), leaf % 2 ? AsSeen(0x2E7A4C) : AsSeen(0x56B066)),
                at = next;
        }
    }
    room.stage.Turned(foot, 0.56f, 0.22f, "6789", AsSeen(0xC87A44), 0.15f);
}

void PaintPicture(const ShopRoom& room, Vec2 low, Vec2 high) {
    room.stage.Box(low - 0.05f, high + 0.05f, Brass);
    room.stage.Paint(low, high, [&](Vec2 at) {
        const Vec2 share = (at - low) / (high - low);
        const float hills = 0.32f + 0.12f * std::sin(share.x * 5),
                    sun = glm::distance(at, glm::mix(low, high, Vec2(0.64f, 0.56f)));
        const Vec3 sky = glm::mix(AsSeen(0xFFC070), AsSeen(0x8A5A98), share.y);
        return Vec4(share.y < hills ? AsSeen(0x3A4A70) : sun < 0.12f ? White : sky, 1);
    });
}

}  // namespace

void ShowArcade(const ShopRoom& room, const Goods& goods) {
    room.stage.Paint({0, 0}, {Stage::Width, Stage::Height}, [&](Vec2 at) {
        const float wave = std::fmod(at.y + 0.12f * std::sin(at.x * 2.2f) + 1, 0.42f) - 0.2f;
        const bool isTube = std::abs(wave) < 0.02f && at.y > 1.7f;
        return Vec4(isTube ? AsSeen(0xD84BFF) * 0.85f : room.wall * (0.6f + 0.35f * at.y / Stage::Height), 1);
    });
    room.PaintFloor(AsSeen(0x4A2A6A));
    for (int i = 0; i < 7; ++i)
        room.PaintWare(goods.first, {0.43f + 0.84f * float(i), 0.16f}, goods.first.height, i * 3 + room.number);
    room.PaintPersonAt({1.28f, 0}, 1, Stance::Looks), room.PaintPersonAt({4.66f, 0}, 2, Stance::Looks);
}

void ShowHotel(const ShopRoom& room, const Goods& goods) {
    const float desk = ShopRoom::MiddleOf((room.door + 1) % 3), sofa = ShopRoom::MiddleOf((room.door + 2) % 3),
                way = ShopRoom::MiddleOf(room.door);
    room.PaintFloor(AsSeen(0x9A5A3A));
    for (int i = 0; i < 24; ++i) {  // keys
        const Vec2 at(desk - 0.63f + 0.21f * float(i % 6), 1.24f + 0.23f * float(i / 6));
        room.stage.Box(at, at + Vec2(0.18f, 0.2f), AsSeen(0x5A3020));
        if (HashOf(i, 5) % 4) room.stage.Disc(at + Vec2(0.09f, 0.09f), {0.038f, 0.055f}, AsSeen(0xFFD060), 0);
    }
    room.PaintPersonAt({desk + 0.15f, 0.12f}, 2, Stance::Serves);
    room.stage.Box({desk - 0.85f, 0.08f}, {desk + 0.85f, 1}, Wood);
    for (int i = 0; i < 3; ++i)
        room.stage.Box({desk - 0.78f + 0.54f * float(i), 0.2f}, {desk - 0.3f + 0.54f * float(i), 0.88f},
                       AsSeen(0xA8603A));
    room.PaintBoard(desk - 0.9f, desk + 0.9f, 1.06f, AsSeen(0xF0C080));
    room.PaintWare(goods.first, {desk - 0.5f, 1.06f}, 0.24f, 0);

    PaintPicture(room, {sofa - 0.42f, 1.5f}, {sofa + 0.42f, 2.1f});
    room.stage.Turned({sofa - 0.15f, 0.46f}, 0.62f, 0.68f, "9999987", room.colour * 0.85f);
    room.stage.Box({sofa - 0.8f, 0.24f}, {sofa + 0.5f, 0.6f}, room.colour);
    for (const float side : {-0.85f, 0.55f})
        room.stage.Turned({sofa + side, 0.18f}, 0.62f, 0.12f, "9999", room.colour * 0.8f);
    PaintPalm(room, {sofa + 0.74f, 0.1f});

    room.stage.Box({way - 0.5f, 0}, {way + 0.5f, 0.44f}, room.colour * 0.8f);  // a carpet
    room.PaintPersonAt({way - 0.18f, 0.12f}, 3, Stance::Looks);
    room.stage.Box({way + 0.14f, 0.12f}, {way + 0.56f, 0.52f}, AsSeen(0x8A5A34)),
        room.stage.Ring({way + 0.35f, 0.54f}, 0.07f, 0.02f, Dark);
    for (const float x : {0.24f, 0.46f}) room.stage.Box({way + x - 0.02f, 0.12f}, {way + x + 0.02f, 0.52f}, Brass);
    PaintChandelier(room, way), PaintChandelier(room, sofa);
}

void ShowOpera(const ShopRoom& room, const Goods& goods) {
    constexpr float Middle = Stage::Width / 2;
    room.PaintFloor(AsSeen(0x8A3A30));
    for (int step = 0; step < 7; ++step) {
        const float half = 1.45f - 0.09f * float(step), low = 0.13f * float(step);
        room.stage.Box({Middle - half, low}, {Middle + half, low + 0.13f}, Cream * (step % 2 ? 0.8f : 0.7f));
        room.stage.Box({Middle - half * 0.62f, low}, {Middle + half * 0.62f, low + 0.13f},
                       room.colour * (step % 2 ? 1.0f : 0.78f));
    }
    for (const float side : {-1.0f, 1.0f}) {
        room.stage.Turned({Middle + side * 1.68f, 0.1f}, 2.4f, 0.18f, "97666666666666668", Cream);
        const Vec2 picture(Middle + side * 0.98f, 1.2f);
        room.stage.Box(picture + Vec2(-0.3f, 0), picture + Vec2(0.3f, 0.86f), Brass);
        room.stage.Box(picture + Vec2(-0.26f, 0.04f), picture + Vec2(0.26f, 0.82f), AsSeen(0x3A2058));
        room.PaintWare(goods.first, picture + Vec2(0, 0.14f), 0.52f, side > 0);
    }
    PaintChandelier(room, Middle), PaintChandelier(room, 1.9f), PaintChandelier(room, 4);
    if (!room.isShut) {
        Outfit gentleman = OutfitOf(2), lady = OutfitOf(1);
        gentleman.top = gentleman.legs = Dark * 1.6f, gentleman.hasLongHair = gentleman.hasSkirt = false,
        gentleman.height = 1.78f;
        lady.top = AsSeen(0x3EB0A4), lady.hasLongHair = true, lady.height = 1.66f;
        PaintPerson(room.stage, {Middle - 0.32f, 0.26f}, gentleman, Stance::Stands);
        PaintPerson(room.stage, {Middle + 0.24f, 0.24f}, lady, Stance::Stands);
        room.stage.Turned({Middle + 0.24f, 0.24f}, 0.86f, 0.34f, "987665544", lady.top);
        gentleman = OutfitOf(6), gentleman.top = room.colour;
        PaintPerson(room.stage, {1.02f, 0.06f}, gentleman, Stance::Serves);
    }
    PaintCurtain(room, 0, 0.62f), PaintCurtain(room, Stage::Width - 0.62f, Stage::Width);
}

void ShowBaths(const ShopRoom& room, const Goods& goods) {
    constexpr float Water = 0.72f, Arch = Stage::Width / 4;
    const Vec3 skin = AsSeen(0xE0A080);
    room.stage.Paint({0, 0}, {Stage::Width, Stage::Height}, [&](Vec2 at) {
        const Vec2 arch(std::fmod(at.x, Arch) - Arch / 2, at.y - 1.5f);
        const bool isOpen = std::abs(arch.x) < 0.5f && (arch.y < 0 || glm::length(arch) < 0.5f);
        if (isOpen) {  // the evening outside
            const float sun = glm::distance(at, {3.56f, 1.06f});
            return Vec4(
                sun < 0.2f ? AsSeen(0xFFF0C0) : glm::mix(AsSeen(0xF8A060), AsSeen(0x6A4A90), (at.y - Water) / 1.4f), 1);
        }
        const bool isJoint = std::fmod(at.x, 0.16f) < 0.014f || std::fmod(at.y, 0.16f) < 0.014f;
        return Vec4((at.y > 2.1f && at.y < 2.26f ? Brass : AsSeen(0xBFE4DC)) * (isJoint ? 0.6f : 0.8f), 1);
    });
    room.PaintBoard(0, Stage::Width, Water + 0.04f, White);
    const auto ripples = [&](float top, float cover) {
        room.stage.Paint({0, 0}, {Stage::Width, top}, [&](Vec2 at) {
            const float ripple = std::sin(at.x * 9 + std::sin(at.y * 34) * 1.6f) * std::sin(at.y * 30);
            const Vec3 water =
                glm::mix(AsSeen(0x1E8AA0), AsSeen(0xA8F4E8), Smoothly(0.35f, 0.9f, ripple) * 0.8f + 0.15f * at.y);
            return Vec4(water, at.y < top ? cover : 0.0f);
        });
    };
    ripples(Water, 1);
    for (const float x : {1.2f, 3.5f, 4.5f}) {  // who bathes
        room.stage.Limb({x, 0.5f}, {x, 0.62f}, 0.24f, 0.17f, skin),
            room.stage.Limb({x, 0.66f}, {x, 0.82f}, 0.06f, 0.05f, skin * 0.85f);
        room.stage.Disc({x, 0.92f}, {0.085f, 0.11f}, skin, 0.2f);
        if (x > 4)
            room.stage.Disc({x, 0.98f}, {0.1f, 0.08f}, AsSeen(0x4A2A20), 0);
        else
            room.stage.Turned({x, 0.97f}, 0.14f, 0.12f, "99865", White);  // a towel
    }
    ripples(0.56f, 0.85f);
    room.stage.Box({0, 0}, {Stage::Width, 0.12f}, White * 0.85f);
    PaintPalm(room, {2.5f, 0.12f}), PaintPalm(room, {5.5f, 0.12f});
    room.PaintWare(goods.first, {0.4f, 0.12f}, goods.first.height, room.number);
    for (int pane = 0; pane < 3; ++pane) room.PaintLamp({ShopRoom::MiddleOf(pane), 2.4f}, Brass);
}

void ShowCar(const ShopRoom& room, const Goods& goods) {
    room.PaintFloor(glm::mix(room.wall, Cream, 0.3f) * 0.9f);
    for (int i = 0; i < 4; ++i) PaintPicture(room, {0.3f + 1.5f * float(i), 1.62f}, {1.1f + 1.5f * float(i), 2.16f});
    room.GoBack(0.15f), room.PaintPersonAt({5.4f, 0.2f}, 1, Stance::Offers), room.ComeForward();
    room.stage.Disc({2.65f, 0.2f}, {2.55f, 0.17f}, glm::mix(room.wall, White, 0.6f), 0.2f);
    room.stage.Glow({2.65f, 1.3f}, 2, White, 0.35f);
    room.PaintWare(goods.first, {2.65f, 0.16f}, goods.first.height, room.number);
}

}  // namespace cook
