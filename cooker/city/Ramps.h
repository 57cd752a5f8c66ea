// Where cars jump.
#pragma once
#include "cooker/city/RoadMap.h"

namespace cook {

struct Ramp {
    Vec2 place;      // its middle
    Vec2 direction;  // upwards
    static constexpr float Width = 6, Length = 8, Height = 1.2f;
};
std::vector<Ramp> PlaceRamps(const RoadMap& roads);

}  // namespace cook
