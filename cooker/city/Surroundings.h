// What shiny things mirror at a place, in the six pictures of a cube.
#pragma once
#include <functional>

#include "cooker/city/District.h"

namespace cook {

// The order and turn of a cube texture's sides; the first row is the top one. Light is divided by what
// ReflectionProbe::HdrDecodeValues multiplies with.
std::vector<Canvas> LookAround(const CityModel& model, const std::vector<Canvas>& layers, Vec3 eye,
                               const std::function<Vec3(Vec3 way)>& background,
                               const std::function<Vec3(Vec2 place)>& groundAt);
std::vector<Canvas> SeeAround(const District& district, const std::vector<Canvas>& cityLayers, Vec3 eye);
// Everywhere the mean of what lies within some degrees: bodywork that bends a lamp to a line shows none of its edges.
std::vector<Canvas> Soften(const std::vector<Canvas>& sides, float degrees);

}  // namespace cook
