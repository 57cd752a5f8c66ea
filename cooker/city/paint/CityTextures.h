// The pictures that a district is clad in. All layers of an array have one size; each district paints its own.
#pragma once
#include <vector>

#include "cooker/city/DistrictPlan.h"
#include "cooker/city/paint/Canvas.h"

namespace cook {

// Of the array for houses and things, 1024 x 1024 each.
enum class CityLayer : std::int8_t {
    Plain,      // rough grey, coloured by what wears it
    Shine,      // white light
    Homes,      // facades: 16 x 16 windows
    Works,      //
    Halls,      //
    Roof,       //
    Shops,      // fronts: 4 x 4
    MoreShops,  //
    WideSigns,  // 2 x 4, 4 with two districts' worth of names
    TallSigns,  // 8 x 2
    Boards,     // billboards, 2 x 4
    Stone,      // blocks: sea walls, towers
    Rock,
    Details,  // 4 x 4, see Detail
    Count
};

enum class Detail {
    ContainerSide,
    ContainerEnd,
    RollerDoor,
    Door,
    Clock,
    Nine,
    CarEnds,  // below: front and rear; above: a wheel and the windscreen
    Slats,
    CarSide,      // below: the body; above: its windows
    CarSideRest,  // the front half of the same picture
    Leaves,
    Hull,
    Grating,
    Shutter,
    Ring,
    Mosaic
};

// Of the array for the ground, 512 across x 128 along: few along keep distant lines sharp.
enum class RoadLayer : std::int8_t {
    Quay,  // roads of each kind, in its order: once across, 32 m along; cobbles 4 m
    Avenue,
    Street,
    Lane,
    Mountain,
    Tarmac,  // 16 m x 16 m
    Yard,
    Pavement,  // 8 m x 8 m
    Land,      // 32 m x 32 m
    Water,
    // What lies on the others, and is drawn over them.
    Crossing,  // zebra stripes, 4 m along
    Paint,     // 16 m x 16 m
    Count
};
inline RoadLayer LayerOf(RoadKind kind) { return RoadLayer(kind); }
inline float MetresAlong(RoadLayer layer) { return layer == RoadLayer::Lane ? 4.0f : 32.0f; }

inline const std::uint32_t NeonHex[8] = {0xFF2E6A, 0xFF8420, 0x1FE8D6, 0xFFC83A,
                                         0xD84BFF, 0x2F8CFF, 0xFF4F30, 0x6BFF9A};
Vec3 Neon(int index);
int WideSignNeon(int sign);  // the colour that it throws on the street
int TallSignNeon(int sign);

std::vector<Canvas> PaintCityLayers(const TownPlan& town);
std::vector<Canvas> PaintRoadLayers(WallStyle style);

// The parts, each in a file of its own.
Canvas PaintFacade(CityLayer layer, const TownPlan& town);
Canvas PaintShops(const TownPlan& town, int set);
Canvas PaintWideSigns(const TownPlan& town);
Canvas PaintTallSigns(const TownPlan& town);
Canvas PaintBoards(const TownPlan& town);
Canvas PaintMaterial(CityLayer layer, WallStyle style);  // Plain, Roof, Stone, Rock
Canvas PaintDetails(WallStyle style);
Vec4 PaintCarSide(Vec2 at);  // shares of the picture, from its bottom left
Vec4 PaintCarEnds(Vec2 at);

}  // namespace cook
