// What bodies and heads of people have alike.
#pragma once
#include "cooker/city/CityModel.h"

namespace cook {

// The colours that they are given where they stand: CityModel::Given.
enum Clothes { Coat = 1, Second, Skin, Hair, Trousers };
// As bright as they are from afar, where nothing faces down.
inline CityModel::Look In(Clothes colour, float shade = 1) { return CityModel::Given(colour, Vec3(shade * 1.22f)); }

// How wide and deep a body is at a height, and how far its middle lies ahead.
struct Girth {
    float height, wide, deep, ahead = 0;
};
Girth GirthAt(std::span<const Girth> body, float height);

}  // namespace cook
