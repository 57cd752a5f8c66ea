// The pictures of liveries: distances to the edge of a shape, so that they stay sharp at every size. Half grey is the
// edge, brighter is inside.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/math/Math.h"

class Texture;

namespace cook {

struct Decal {
    std::string name;  // "disc"
    float aspect;      // width by height
    // Below 0 inside. Height runs from -0.5 to 0.5, width as far as the aspect says.
    std::function<float(Vec2)> distance;
};
const std::vector<Decal>& Decals();
std::string DrawDecal(const Decal& decal);  // the bytes of a texture

}  // namespace cook
