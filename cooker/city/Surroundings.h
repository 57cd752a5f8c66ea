// What shiny things mirror at a place: the town around it, in the six pictures of a cube.
#pragma once
#include "cooker/city/District.h"
#include "cooker/city/Room.h"

namespace cook {

// The order and turn of a cube texture's sides; the first row is the top one. Light is divided by what
// ReflectionProbe::HdrDecodeValues multiplies with.
std::vector<Canvas> SeeAround(const District& district, const std::vector<Canvas>& cityLayers, Vec3 eye);
std::vector<Canvas> SeeAround(const Room& room, const std::vector<Canvas>& roomLayers,
                              const std::vector<Canvas>& floors, Vec3 eye);

}  // namespace cook
