// What a part of a car is made of. The number travels in the vertices (MeshVertex::layer) to the car shaders.
#pragma once
#include <cstdint>

enum class CarSurface : std::int8_t {
    Paint,  // body paint and livery
    Glass,
    Trim,
    Metal,
    Headlight,
    Taillight,
    Tyre,  // the texture of the tyre's sidewall
    Dark,  // openings, wheel wells: takes no light
    Neon,
    Chrome,
    BrakeLight,
    ReverseLight,
    Rim,       // the wheel's rim paint
    Spoke,     // the wheel's spoke paint
    Calliper,  // the calliper's colour
    Plain,     // satin, in its own colour: seats, plates, badges
    Count
};
