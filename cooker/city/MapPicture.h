// A district from above, as maps show it: a pixel for each metre of its plan's map area, clear where it ends.
#pragma once
#include "cooker/city/District.h"

namespace cook {

Canvas PaintMap(const District& district);  // as screens show it, not linear

struct MapMask {
    int width = 0;
    std::vector<float> shares;  // 0 to 1, row by row from the south
};
MapMask PaintMapRoads(const District& district);  // a pixel for each metre: how much of it is road
// How far the land of a map is, from 0 to ShoreReach metres: a pixel for ten metres. It reaches as far beyond the map
// on each side.
constexpr int ShoreReach = 600;
MapMask PaintMapShore(const Canvas& map);

}  // namespace cook
