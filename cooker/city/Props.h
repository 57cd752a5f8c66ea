// Things at the roadside that cars knock over: how they look, and where they stand.
#pragma once
#include "cooker/city/CityModel.h"
#include "cooker/city/GroundShape.h"

namespace cook {

enum class PropShape { Crate, Bollard, Table, Sign, Bin, Cone, Stool, Parasol };
ENUM_NAMES(PropShape, Crate, Bollard, Table, Sign, Bin, Cone, Stool, Parasol)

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
    bool FacesRoad = false;
    FIELDS(PropPlan, Shape, Size, Mass, Force, Sound, Pieces, FacesRoad)
};

struct PropRow {
    std::string Prop;
    int Count = 1;       // on 100 m
    float FromKerb = 1;  // metres; below 0 on the road
    FIELDS(PropRow, Prop, Count, FromKerb)
};

struct PropDocument {
    std::map<std::string, PropPlan> Props;
    std::map<RoadKind, std::vector<PropRow>> Roadsides;
    FIELDS(PropDocument, Props, Roadsides)

    void AfterRead() const;  // refuses rows of nothing
    std::vector<PropRow> RowsAlong(RoadKind kind) const {
        const auto rows = Roadsides.find(kind);
        return rows == Roadsides.end() ? std::vector<PropRow>() : rows->second;
    }
};

// Standing on the ground at the origin, in the evening light of a street.
MeshData MakeProp(PropShape shape, Vec3 size);
MeshData MakeProp(const std::vector<PropPiece>& pieces);

struct PropPlace {
    std::string prop;
    Vec3 position;
    float heading;  // degrees
};
std::vector<PropPlace> PlaceProps(const GroundShape& shape, const PropDocument& document);

}  // namespace cook
