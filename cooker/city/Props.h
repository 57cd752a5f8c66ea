// Things at the roadside that cars knock over: how they look, and where they stand.
#pragma once
#include "cooker/city/CityModel.h"
#include "cooker/city/GroundShape.h"

namespace cook {

enum class PropShape { Crate, Bollard, Table, Sign, Bin, Cone, Stool, Parasol, Stack, Terrace };
ENUM_NAMES(PropShape, Crate, Bollard, Table, Sign, Bin, Cone, Stool, Parasol, Stack, Terrace)

struct PropPiece {
    PropShape Shape = PropShape::Crate;
    Vec3 Size{1}, Place{0};
    float Heading = 0;  // degrees
    FIELDS(PropPiece, Shape, Size, Place, Heading)
};

struct PropPlan {
    PropShape Shape = PropShape::Crate;
    Vec3 Size{1};
    float Mass = 10;    // of each piece
    std::string Force;  // of content/world/forces
    std::string Sound;
    std::vector<PropPiece> Pieces;  // that fly apart; none: it is one itself
    FIELDS(PropPlan, Shape, Size, Mass, Force, Sound, Pieces)
};

// Standing on the ground at the origin, in the evening light of a street.
MeshData MakeProp(PropShape shape, Vec3 size);
MeshData MakeProp(const std::vector<PropPiece>& pieces);

struct PropPlace {
    PropShape shape;
    Vec3 position;
    float heading;  // degrees
};
std::vector<PropPlace> PlaceProps(const GroundShape& shape);

}  // namespace cook
