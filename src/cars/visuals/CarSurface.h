// What a part of a car is made of. The number travels in the vertices (MeshVertex::layer) to the car shaders.
#pragma once
#include <cstdint>

inline constexpr float CarUvScale = 32000;  // of the texture coordinates in car meshes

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
    Exhaust,   // glows when it is hot
    Plain,     // satin, in its own colour: seats, plates, badges
    Gap        // a line between panels: black close by, dark paint from afar
};
