// The sky of a district: dusk with the sun low at one end, clouds, stars and far hills.
#pragma once
#include "cooker/city/DistrictPlan.h"
#include "cooker/city/paint/Canvas.h"
#include "engine/graphics/MeshData.h"

namespace cook {

// All the way round, from a little below the horizon to the zenith; higher rows are wider apart.
Canvas PaintSky(const LightPlan& light);
MeshData MakeSkyDome();                                                         // shows it: WorldLook's Sky
Vec3 SkyColour(const LightPlan& light, Vec3 direction, bool hasClouds = true);  // as a screen shows it

}  // namespace cook
