// Things at the roadside that cars knock over: how they look, and where they stand.
#pragma once
#include "cooker/city/CityModel.h"
#include "cooker/city/GroundShape.h"

namespace cook {

enum class PropShape { Crate, Bollard, Table, Sign, Bin, Cone };
ENUM_NAMES(PropShape, Crate, Bollard, Table, Sign, Bin, Cone)

struct PropPlan {
    PropShape Shape = PropShape::Crate;
    Vec3 Size{1};
    float Mass = 10;
    std::string Force;  // of content/world/forces
    std::string Sound;
    FIELDS(PropPlan, Shape, Size, Mass, Force, Sound)
};

// Standing on the ground at the origin, in the evening light of a street.
MeshData MakeProp(const PropPlan& plan);

struct PropPlace {
    PropShape shape;
    Vec3 position;
    float heading;  // degrees
};
std::vector<PropPlace> PlaceProps(const GroundShape& shape);

}  // namespace cook
