// What shops sell, one piece at a time.
#pragma once
#include <initializer_list>

#include "cooker/city/paint/shops/Stage.h"

namespace cook {

// Where one ware stands. Measures are shares of its height, from the middle of its foot.
struct Spot {
    Stage& stage;
    Vec2 foot;
    float height;
    Vec3 colour;
    int number;  // for differences between wares of one kind

    Vec2 At(float x, float y) const { return foot + Vec2(x, y) * height; }
    void Box(float left, float bottom, float right, float top, Vec3 cover) const {
        stage.Box(At(left, bottom), At(right, top), cover);
    }
    void Disc(float x, float y, float across, float up, Vec3 cover, float round = 0.45f) const {
        stage.Disc(At(x, y), Vec2(across, up) * height, cover, round);
    }
    void Ring(float x, float y, float radius, float half, Vec3 cover) const {
        stage.Ring(At(x, y), radius * height, half * height, cover);
    }
    void Line(Vec2 from, Vec2 to, float half, Vec3 cover) const { Limb(from, to, half, half, cover); }
    void Limb(Vec2 from, Vec2 to, float halfFrom, float halfTo, Vec3 cover) const {
        stage.Limb(At(from.x, from.y), At(to.x, to.y), halfFrom * height, halfTo * height, cover);
    }
    void Glow(float x, float y, float radius, Vec3 light, float share) const {
        stage.Glow(At(x, y), radius * height, light, share);
    }
    void Turned(float from, float to, float half, std::string_view widths, Vec3 cover, float gloss = 0) const {
        stage.Turned(At(0, from), (to - from) * height, half * height, widths, cover, gloss);
    }
    void Shape(std::initializer_list<Vec2> corners, Vec3 cover) const;
    void Cord(std::initializer_list<Vec2> points, float half, Vec3 cover) const;
    // Asks for colour and cover at places measured like all others.
    template<class Painter>
    void Paint(Vec2 low, Vec2 high, const Painter& paint) const {
        stage.Paint(At(low.x, low.y), At(high.x, high.y), [&](Vec2 at) { return paint((at - foot) / height); });
    }
};

struct Ware {
    float width;   // for a height of 1
    float height;  // metres, in the front row: small things are three times as large as life, or nobody sees them
    void (*paint)(const Spot& it);
};

namespace wares {

extern const Ware Bottle, Flask, Barrel, BarrelEnd, Pickles, Honey, Tin, Sack, Salt, Cup, Cocoa, Teapot, Kettle;
extern const Ware Pot, Pie, Noodles, Crab, Oyster, Fish, Baguettes, Pretzel, Cake, Truffles, Cone, Cheese, Fruit,
    Groceries;
extern const Ware Oilskin, Dress, Suit, Hat, Glove, Mask;
extern const Ware Book, Spines, Chart, Globe, Stamp, Ink;
extern const Ware Rope, Knot, Net, Sail, Lantern, Bell, Tyre, TyrePile, Car;
extern const Ware Candle, Clock, Bust, Urn, Soap, Flowers, Ring;
extern const Ware Record, Sleeve, Radio, Violin, Organ, Domino, Cabinet;

}  // namespace wares
}  // namespace cook
