// Fronts of shops, 4 by 4: a lit room behind glass, an awning, a name in neon.
#include <algorithm>

#include "cooker/city/paint/CityTextures.h"
#include "cooker/city/paint/Lettering.h"

namespace cook {
namespace {

constexpr int Side = 256;

// What is seen through the window, at x across from 0 to 128 and at a share v of its height.
struct Shop {
    int number;
    Vec3 front, neon, room;
    bool isShut;
    int people[2];

    Vec4 WindowAt(float x, float y, int kind) const {
        const float v = (y - 10) / 76;
        if (std::fmod(x, 39.0f) < 1.5f || y < 12.5f) return Vec4(front * 0.5f, 0);
        if (isShut) return Vec4(Linear(0x3C3E50) * (0.6f + 0.5f * float(int(y / 3) & 1)), 0);
        if (kind == 3) return Vec4(Clothes(x, v), 0.95f);
        if (IsBehindSomebody(x, v)) return Vec4(0.012f, 0.01f, 0.02f, 0.95f);
        return Vec4(kind == 0 ? Shelves(x, v) : kind == 1 ? Bar(x, v) : Machines(x, y, v), 0.95f);
    }

    float FromLamp(float x) const { return std::abs(std::fmod(x + float(number) * 7, 26.0f) - 13); }

    Vec3 Shelves(float x, float v) const {
        Vec3 colour = room * (0.3f + 0.55f * v * v);
        const int shelf = int(v * 5), goods = int(x / 6);
        const float over = v * 5 - float(shelf);
        if (v < 0.78f && (int(x / 19) + number) % 3 != 0) {
            const Vec3 wares[] = {room * 0.9f, Neon(number * 3 + 1) * 0.3f, Vec3(0.3f, 0.26f, 0.2f)};
            if (over < 0.1f)
                colour = room * 0.1f;
            else if (over < 0.35f + 0.5f * ChanceAt(goods + number * 7, shelf + 5) && std::fmod(x, 6.0f) > 1)
                colour =
                    wares[HashOf(goods + number * 31, shelf) % 3] * (0.35f + 0.5f * ChanceAt(goods, shelf + number));
        }
        if (v > 0.88f) colour += Vec3(1, 0.86f, 0.62f) * (Smoothly(9, 2, FromLamp(x)) * 0.8f);
        return colour;
    }

    // With lamps hanging over it.
    Vec3 Bar(float x, float v) const {
        Vec3 colour = room * (0.2f + 0.3f * v);
        if (v < 0.3f) colour = room * 0.1f;
        if (v > 0.3f && v < 0.335f) colour = room * 0.9f;
        const float distance = glm::length(Vec2(FromLamp(x), (v - 0.76f) * 76));
        colour += Vec3(1, 0.72f, 0.38f) * (Smoothly(5, 2, distance) * 1.1f + 0.35f * Smoothly(22, 0, distance));
        if (v > 0.42f && v < 0.6f && int(x / 3) % 2 == 0 && int(x / 24) % 2 == 0)
            colour = glm::mix(Neon(int(x / 3) + number), room, 0.5f) * 0.45f;
        return colour;
    }

    // Or pictures on a dark wall.
    Vec3 Machines(float x, float y, float v) const {
        Vec3 colour = Vec3(0.03f, 0.02f, 0.06f) + room * 0.08f;
        const int cell = int(x / 15);
        const float across = std::fmod(x, 15.0f);
        if (v < 0.62f && across > 2 && across < 13) {
            colour = Vec3(0.015f, 0.012f, 0.03f);
            if (v > 0.3f && v < 0.54f)
                colour = Neon(int(HashOf(cell, number) % 8)) * (0.5f + 0.5f * ChanceAt(int(x / 2), int(y / 2)));
            if (v > 0.55f) colour = Neon(int(HashOf(cell, number + 3) % 8)) * 0.8f;
        }
        if (v > 0.9f) colour = neon * 0.9f;
        return colour;
    }

    // On figures.
    Vec3 Clothes(float x, float v) const {
        const float along = x + float(number) * 9, across = std::fmod(along, 30.0f) - 15;
        Vec3 colour = room * (0.34f + 0.45f * v);
        if (std::abs(across) < 3.2f && v < 0.6f && v > 0.14f)
            colour = v < 0.45f ? Neon(int(HashOf(int(along / 30), number) % 8)) * 0.35f : room * 0.2f;
        if (std::abs(across) < 9 && v < 0.14f) colour = room * 0.9f;
        if (across * across + (v - 0.66f) * (v - 0.66f) * 5776 < 7) colour = room * 0.2f;
        colour += Vec3(1, 0.9f, 0.7f) * (0.5f * Smoothly(12, 0, std::abs(across)) * Smoothly(0.6f, 1, v));
        return colour;
    }

    bool IsBehindSomebody(float x, float v) const {
        return std::ranges::any_of(people, [&](int person) {
            const float off = x - float(person) / 2, head = (v - 0.56f) * 76;
            return (std::abs(off) < 4.2f && v < 0.46f && std::abs(off) < 2.2f + v * 6) || off * off + head * head < 13;
        });
    }
};

Vec3 FrontOf(WallStyle style, Dice& dice) {
    if (style == WallStyle::Plaster) return glm::mix(Linear(0x3A4A4E), Linear(0x6A4038), dice.Share());
    return glm::mix(Linear(0x1E1A28), Linear(0x4A3038), dice.Share());
}

}  // namespace

Canvas PaintShops(const TownPlan& town, int set) {
    Canvas canvas(Side * 4, Side * 4);
    Dice dice(std::uint32_t(town.Walls) * 91 + std::uint32_t(set) * 17 + 3);
    static const std::uint32_t walls[] = {0xD98A4A, 0x3E7FA8, 0xB8443C, 0x8A3FB0,
                                          0xE0A85A, 0x2E8C88, 0xC86A3A, 0xD8B890};
    for (int number = 0; number < 16; ++number) {
        const int left = number % 4 * Side, bottom = number / 4 * Side;
        const auto within = [&](int l, int b, int r, int t) {
            return Canvas::Area{left + l, bottom + b, left + r, bottom + t};
        };
        Shop shop{number, FrontOf(town.Walls, dice), Neon(number * 5 + 1 + set * 3),
                  Shining(walls[(number * 3 + set) % 8]), number == 5 + set * 4};
        const int door = dice.Below(3);
        shop.people[0] = 40 + dice.Below(60), shop.people[1] = 140 + dice.Below(72);
        canvas.Fill(within(0, 0, Side, Side), shop.front);
        canvas.Paint(within(10, 20, 246, 172), [&](int px, int py, Vec4) {
            return shop.WindowAt(float(px - left) / 2, float(py - bottom) / 2, (number + set) % 4);
        });
        canvas.Fill(within(door * 78 + 12, 4, door * 78 + 68, 20), Linear(0x3A3036));
        if (!shop.isShut && dice.Falls(0.55f))  // a striped awning
            canvas.Paint(within(4, 156, 252, 184), [&](int x, int y, Vec4) {
                const Vec3 stripe = (x - left) / 18 % 2 ? shop.neon * 0.42f : Shining(0xE8D2B8) * 0.42f;
                return Vec4(stripe * (1.15f - 0.015f * float(184 - (y - bottom))), 0.5f);
            });
        const auto sign = within(6, 186, 250, 246);
        canvas.Fill(sign, shop.neon * 0.05f + 0.006f, 0.7f);
        WriteWithin(canvas, town.Shops[std::size_t(set * 16 + number)], sign, 34, {shop.neon, 3, 14, 1});
    }
    return canvas;
}

}  // namespace cook
