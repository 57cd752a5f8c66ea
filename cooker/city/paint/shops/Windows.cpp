// Goods in the two panes beside the door.
#include "cooker/city/paint/shops/ShopRoom.h"

namespace cook {

using namespace shades;

namespace {

// For each pane beside the door: its middle, and whether it is the first one.
template<class Painter>
void EachWindow(const ShopRoom& room, const Painter& paint) {
    for (int pane = 0; pane < 3; ++pane)
        if (pane != room.door) paint(ShopRoom::MiddleOf(pane), pane == (room.door + 1) % 3);
}

void PaintPodium(const ShopRoom& room, float middle) {
    room.stage.Box({middle - 0.93f, 0}, {middle + 0.93f, ShopRoom::Podium}, glm::mix(room.wall, Cream, 0.25f) * 0.6f);
    room.PaintBoard(middle - 0.93f, middle + 0.93f, ShopRoom::Podium + 0.03f, glm::mix(room.wall, Cream, 0.65f));
}

// A large piece on a block between two others.
void PaintGroup(const ShopRoom& room, const Goods& goods, float middle) {
    const auto& [first, second] = goods;
    const float high = std::min(first.height * 1.5f, 1.2f / first.width), block = 0.5f, foot = ShopRoom::Podium + 0.03f;
    const float half = std::clamp(first.width * high * 0.5f, 0.3f, 0.6f);
    room.stage.Glow({middle, foot + block + high * 0.5f}, 1.1f, White, 0.35f);
    room.stage.Box({middle - half, foot}, {middle + half, foot + block}, glm::mix(room.wall, Cream, 0.4f) * 0.8f);
    room.PaintBoard(middle - half - 0.03f, middle + half + 0.03f, foot + block, glm::mix(room.wall, White, 0.7f));
    room.PaintWare(first, {middle, foot + block}, high, room.number);
    for (const float side : {-1.0f, 1.0f}) {
        const Ware& ware = side > 0 ? second : first;
        const float height = std::min(ware.height * 0.86f, 0.62f / ware.width);
        room.PaintWare(ware, {middle + side * 0.6f, foot}, height, room.number + 2 + int(side));
    }
}

}  // namespace

void ShowInWindows(const ShopRoom& room, const Goods& goods) {
    room.PaintShopBehindDoor(goods);
    EachWindow(room, [&](float middle, bool isFirst) {
        const float from = middle - 0.9f, to = middle + 0.9f, foot = ShopRoom::Podium + 0.03f;
        if (isFirst) {
            PaintPodium(room, middle);
            return PaintGroup(room, goods, middle);
        }
        room.GoBack(0.16f);
        int level = 0;
        for (float shelf = foot + goods.first.height + 0.2f; shelf < 2.1f; ++level) {
            const Ware& ware = level % 2 ? goods.first : goods.second;
            const float height = ware.height * 0.82f;
            if (shelf + height > 2.5f) break;  // an awning may hang there
            room.PaintBoard(from, to, shelf, room.wall * 0.42f);
            room.PaintRow(ware, from, to, shelf, height, room.number * 5 + level * 3);
            shelf += height + 0.2f;
        }
        room.ComeForward();
        PaintPodium(room, middle);
        room.PaintRow(goods.first, from, to, foot, goods.first.height, room.number * 3);
    });
}

void ShowOnFigures(const ShopRoom& room, const Goods& goods) {
    room.PaintShopBehindDoor(goods);
    EachWindow(room, [&](float middle, bool isFirst) {
        room.stage.Glow({middle, 1.2f}, 1.2f, White, 0.3f);
        PaintPodium(room, middle);
        room.PaintRow(goods.first, middle - 0.9f, middle + 0.9f, ShopRoom::Podium, goods.first.height,
                      room.number + isFirst * 4);
    });
}

void ShowOnWalls(const ShopRoom& room, const Goods& goods) {
    room.PaintShopBehindDoor(goods);
    EachWindow(room, [&](float middle, bool isFirst) {
        const bool isOnShelves = isFirst && &goods.first != &goods.second;
        const Ware& ware = isOnShelves ? goods.second : goods.first;
        for (int row = 0; row < 2; ++row) {
            const float foot = 0.16f + 1.17f * float(row) + (isOnShelves ? 0.0f : (1.1f - ware.height) / 2);
            if (isOnShelves) room.PaintBoard(middle - 0.93f, middle + 0.93f, foot, glm::mix(room.wall, Cream, 0.4f));
            room.PaintRow(ware, middle - 0.92f, middle + 0.92f, foot, ware.height, room.number + row * 4 + isFirst * 5);
        }
    });
}

void ShowHanging(const ShopRoom& room, const Goods& goods) {
    constexpr float Rail = 2.42f;
    room.PaintShopBehindDoor(goods);
    EachWindow(room, [&](float middle, bool isFirst) {
        const auto& [first, second] = goods;
        const int count = std::max(int(1.8f / (first.width * first.height * 1.1f)), 1);
        for (int i = 0; i < count; ++i) {
            const float x = middle + 1.8f * ((float(i) + 0.5f) / float(count) - 0.5f);
            const float top = first.height > 1.5f ? Rail : Rail - 0.06f - 0.34f * float((i + isFirst) % 2);
            room.stage.Line({x, top - 0.1f}, {x, Rail}, 0.013f, Dark);
            first.paint({room.stage, {x, top - first.height}, first.height, room.colour, room.number + i});
        }
        room.stage.Box({middle - 0.93f, Rail}, {middle + 0.93f, Rail + 0.05f}, Dark);
        PaintPodium(room, middle);
        room.PaintRow(second, middle - 0.9f, middle + 0.9f, ShopRoom::Podium + 0.03f, std::min(second.height, 0.56f),
                      room.number);
    });
}

}  // namespace cook
