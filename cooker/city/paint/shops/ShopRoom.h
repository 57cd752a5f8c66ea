// The room behind a shop's window, and what all rooms are furnished with.
#pragma once
#include "cooker/city/paint/shops/People.h"
#include "cooker/city/paint/shops/Wares.h"

namespace cook {

// A row of wares that are of one kind: in front, and the one that stands behind or between.
struct Goods {
    const Ware& first;
    const Ware& second;
};

struct ShopRoom {
    Stage& stage;
    Vec3 wall, colour;  // of the goods
    int door;           // which of three panes
    int number;
    bool isShut;

    static constexpr float Pane = 1.95f, Podium = 0.26f;
    static float MiddleOf(int pane) { return 1.01f + Pane * float(pane); }

    // 0: at the glass.
    void GoBack(float share) const { stage.haze = {wall * 0.62f, share}; }
    void ComeForward() const { stage.haze = {}; }

    void PaintWalls() const;
    void PaintFloor(Vec3 boards) const;
    void PaintBoard(float from, float to, float top, Vec3 cover) const;
    void PaintLamp(Vec2 at, Vec3 cover) const;
    void PaintWare(const Ware& ware, Vec2 foot, float height, int which) const;
    // As many as fit between two places, each a little different.
    void PaintRow(const Ware& ware, float from, float to, float foot, float height, int which) const;
    // Nobody is in who has shut.
    void PaintPersonAt(Vec2 foot, int which, Stance stance) const;
    // What one sees through the door: shelves, a counter, who serves.
    void PaintShopBehindDoor(const Goods& goods) const;
};

// The ways to show goods.
void ShowInWindows(const ShopRoom& room, const Goods& goods);
void ShowOnWalls(const ShopRoom& room, const Goods& goods);
void ShowHanging(const ShopRoom& room, const Goods& goods);
void ShowOnFigures(const ShopRoom& room, const Goods& goods);
void ShowKitchen(const ShopRoom& room, const Goods& goods);
void ShowBar(const ShopRoom& room, const Goods& goods);
void ShowArcade(const ShopRoom& room, const Goods& goods);
void ShowHotel(const ShopRoom& room, const Goods& goods);
void ShowOpera(const ShopRoom& room, const Goods& goods);
void ShowBaths(const ShopRoom& room, const Goods& goods);
void ShowCar(const ShopRoom& room, const Goods& goods);

}  // namespace cook
