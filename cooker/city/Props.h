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
    std::vector<PropPiece> Pieces;  // that fly apart; none: it is one itself, of its shape
    bool FacesRoad = false;         // others stand as they were put down
    FIELDS(PropPlan, Shape, Size, Mass, Force, Sound, Pieces, FacesRoad)
};

struct PropWish {
    std::string Prop;
    int Count = 1;     // on 100 m of road
    float Beyond = 1;  // metres from the kerb; below 0 on the road
    FIELDS(PropWish, Prop, Count, Beyond)
};

// content/world/props.props.json
struct PropsDocument {
    std::map<std::string, PropPlan> Props;
    std::map<RoadKind, std::vector<PropWish>> Along;
    FIELDS(PropsDocument, Props, Along)

    void AfterRead() const;  // each prop stands somewhere
};

// Standing on the ground at the origin, in the evening light of a street.
MeshData MakeProp(PropShape shape, Vec3 size);
MeshData MakeProp(const std::vector<PropPiece>& pieces);
// As it is seen from a few metres.
void AddCloseProp(CityModel& model, const Frame3& frame, PropShape shape, Vec3 size);
// What a sign says, on both of its faces.
void AddLimit(CityModel& model, const Frame3& frame, float radius, float middle, const CityModel::Look& look);

struct PropPlace {
    std::string prop;
    Vec3 position;
    float heading;  // degrees
};
std::vector<PropPlace> PlaceProps(const GroundShape& shape, const PropsDocument& props);

}  // namespace cook
