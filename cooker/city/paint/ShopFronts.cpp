// Fronts of shops, 4 by 4: what they sell in a lit room behind glass, an awning, a name in neon.
#include <algorithm>

#include "cooker/city/paint/CityTextures.h"
#include "cooker/city/paint/Lettering.h"
#include "cooker/city/paint/shops/ShopRoom.h"
#include "cooker/city/paint/shops/Trades.h"

namespace cook {
namespace {

constexpr int Side = 256, Pane = 78;

Vec3 FrontOf(WallStyle style, Dice& dice) {
    if (style == WallStyle::Plaster) return glm::mix(Linear(0x3A4A4E), Linear(0x6A4038), dice.Share());
    return glm::mix(Linear(0x1E1A28), Linear(0x4A3038), dice.Share());
}

struct Front {
    Canvas& canvas;
    int left, bottom;
    Vec3 cover, neon;
    int door;  // which of three panes
    bool isShut;

    // Asks for the colour of each pixel between these.
    template<class Painter>
    void Paint(Canvas::Area area, const Painter& paint) const {
        canvas.Paint(Placed(area), [&](int x, int y, Vec4) { return paint(x - left, y - bottom); });
    }
    Canvas::Area Placed(Canvas::Area area) const {
        return {left + area.left, bottom + area.bottom, left + area.right, bottom + area.top};
    }

    void PaintWindow(const Stage& stage) const {
        Paint({10, 20, 246, 172}, [&](int px, int py) {
            const int x = px - 10, y = py - 20;
            if (x % Pane < 3 || y < 3) return Vec4(cover * 0.5f, 0);
            const int across = x - door * Pane - 3;
            if (across >= 0 && across < Pane - 3) {
                const bool isFrame = across < 6 || across > 68 || y < 14 || (y > 130 && y < 135);
                if (isFrame) return Vec4(cover * (across == 5 || across == 69 || y == 13 || y == 131 ? 0.5f : 1.1f), 0);
                if (across > 61 && across < 64 && y > 50 && y < 70) return Vec4(Shining(0xE8B04A) * 0.6f, 0.8f);
            }
            return isShut ? BehindGate(stage, x, y) : Vec4(Behind(stage, x, y, Vec3(1)), 0.95f);
        });
    }

    static Vec3 Behind(const Stage& stage, int x, int y, Vec3 tint) {
        constexpr float Shades = 85;          // of each colour: more take space that nobody sees
        const int sheen = (x * 2 + y) % 156;  // of the glass
        // Brighter ones than this break into other colours.
        const Vec3 seen = glm::min(stage.At(x, y) * tint + (sheen > 96 && sheen < 128 ? 0.03f : 0.0f), Vec3(0.97f));
        const Vec3 root = glm::round(glm::sqrt(Shining(Colour{seen.r, seen.g, seen.b, 1})) * Shades) / Shades;
        return root * root;
    }
    // A night light, and folding bars before it.
    static Vec4 BehindGate(const Stage& stage, int x, int y) {
        const int rising = (x + y * 3 / 4) % 15, falling = (x - y * 3 / 4 + 150) % 15;
        if (y % 38 < 3) return Vec4(Linear(0x54567A), 0);
        if (rising < 2 || falling < 2) return Vec4(Linear(0x464860), 0);
        return Vec4(Behind(stage, x, y, {0.5f, 0.48f, 0.6f}), 0.95f);
    }

    void PaintAwning() const {
        constexpr int Stripe = 18, Edge = 160;
        Paint({2, 152, 254, 184}, [&](int x, int y) {
            const int across = (x + 4) % Stripe - Stripe / 2;
            // Each stripe ends in a round tongue.
            if (y < Edge && across * across + (Edge - y) * (Edge - y) > 70) return canvas.At(left + x, bottom + y);
            const Vec3 stripe = (x + 4) / Stripe % 2 ? neon * 0.42f : Shining(0xE8D2B8) * 0.42f;
            return Vec4(stripe * (y == Edge ? 0.6f : 1.15f - 0.015f * float(184 - y)), 0.5f);
        });
    }
};

}  // namespace

Canvas PaintShops(const TownPlan& town, int set) {
    Canvas canvas(Side * 4, Side * 4);
    Dice dice(std::uint32_t(town.Walls) * 91 + std::uint32_t(set) * 17 + 3);
    for (int number = 0; number < 16; ++number) {
        const ShopPlan& shop = town.Shops[std::size_t(set * 16 + number)];
        const Front front{canvas,
                          number % 4 * Side,
                          number / 4 * Side,
                          FrontOf(town.Walls, dice),
                          Neon(number * 5 + 1 + set * 3),
                          dice.Below(3),
                          number == 5 + set * 4};
        canvas.Fill(front.Placed({0, 0, Side, Side}), front.cover);
        Stage stage;
        const ShopRoom room{stage, shop.Wall.Rgb(), shop.Goods.Rgb(), front.door, number + set * 16, front.isShut};
        room.PaintWalls();
        PaintTrade(shop.Trade, room);
        front.PaintWindow(stage);
        const int step = front.door * Pane + 17;
        canvas.Fill(front.Placed({step, 4, step + 67, 20}), Linear(0x3A3036));
        if (!front.isShut && dice.Falls(0.55f)) front.PaintAwning();
        const auto sign = front.Placed({6, 186, 250, 246});
        canvas.Fill(sign, front.neon * 0.05f + 0.006f, 0.7f);
        WriteWithin(canvas, shop.Name, sign, 34, {front.neon, 3, 14, 1});
    }
    return canvas;
}

}  // namespace cook
