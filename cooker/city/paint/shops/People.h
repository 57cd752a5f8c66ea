// Who serves, buys and waits behind the glass.
#pragma once
#include "cooker/city/paint/shops/Stage.h"

namespace cook {

struct Outfit {
    float height = 1.75f;
    Vec3 top{0}, legs{0}, skin{0}, hair{0};
    bool hasLongHair = false, hasSkirt = false;
};
Outfit OutfitOf(int number);  // neighbours never wear the same colour

enum class Stance {
    Stands,
    Serves,  // the hands on a counter
    Offers,  // one hand holds something out
    Looks,   // from behind, the hands in the pockets
    Sits     // on a stool, from behind, the elbows on a counter; the foot is the seat
};
void PaintPerson(Stage& stage, Vec2 foot, const Outfit& outfit, Stance stance);
void PaintCook(Stage& stage, Vec2 foot, int number);

}  // namespace cook
