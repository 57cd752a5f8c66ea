// A district as it is authored: points, the roads through them, and what stands and happens beside them.
#pragma once
#include <array>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Fields.h"

namespace cook {

// What a road is like decides its edges, lamps and props.
//   Quay      a sea wall outside, kerb and house fronts inside
//   Avenue    wide pavements with trees before the house fronts
//   Street    pavements before house fronts
//   Lane      low walls
//   Mountain  rock on the upper side, a guard rail towards the valley
enum class RoadKind { Quay, Avenue, Street, Lane, Mountain };
ENUM_NAMES(RoadKind, Quay, Avenue, Street, Lane, Mountain)

// What hangs across a road and gives it its own face.
enum class Overhead { Nothing, Lanterns, Bulbs, Bunting, Sails, Pipes };
ENUM_NAMES(Overhead, Nothing, Lanterns, Bulbs, Bunting, Sails, Pipes)

// What the houses along a road are like.
struct FrontagePlan {
    float Shops = 0.7f;               // share of houses with shops below
    Vec3 Houses{0.5f, 0.25f, 0.25f};  // shares of homes, works and halls
    std::vector<int> Neon;            // colours of its signs, as numbered in CityTextures; none: all
    int Floors = 4;                   // most of them, above the ground floor
    FIELDS(FrontagePlan, Shops, Houses, Neon, Floors)

    void AfterRead() const {
        if (Shops < 0 || Shops > 1) throw std::runtime_error("\"Shops\" is a share, from 0 to 1");
        if (Floors < 1) throw std::runtime_error("houses need at least one of \"Floors\"");
    }
};

struct RoadPlan {
    std::string Id, Name;
    RoadKind Kind = RoadKind::Street;
    Overhead Over = Overhead::Nothing;
    FrontagePlan Frontage;
    float Width = 14;  // from kerb to kerb
    bool IsClosed = false;
    std::vector<std::string> Points;
    FIELDS(RoadPlan, Id, Name, Kind, Over, Frontage, Width, IsClosed, Points)
};

enum class YardSides { Houses, Containers, Rails };
ENUM_NAMES(YardSides, Houses, Containers, Rails)

// Open tarmac beside a road, as high as the nearest place on it.
struct YardPlan {
    std::string Id, Name;
    YardSides Sides = YardSides::Houses;
    Vec2 Centre{0}, Size{0};  // east and north
    std::string Road;
    bool HasClock = false;  // beside its way in
    FIELDS(YardPlan, Id, Name, Sides, Centre, Size, Road, HasClock)
};

enum class LandmarkKind {
    Gantry,
    Smokehouse,
    Lighthouse,
    ColdStore,
    NetLoft,
    BellTower,
    Observatory,
    Sluice,
    Baths,
    CableHouse
};
ENUM_NAMES(LandmarkKind, Gantry, Smokehouse, Lighthouse, ColdStore, NetLoft, BellTower, Observatory, Sluice, Baths,
           CableHouse)

struct LandmarkPlan {
    LandmarkKind Kind = LandmarkKind::Gantry;
    std::string Name;
    Vec2 Centre{0}, Size{0};
    float Height = 10;
    FIELDS(LandmarkPlan, Kind, Name, Centre, Size, Height)
};

// Hangs from two towers far out over the water. Nobody drives there.
struct BridgePlan {
    Vec2 From{0}, To{0};
    float Deck = 22, Towers = 90;  // above the water
    FIELDS(BridgePlan, From, To, Deck, Towers)
};

// 6 m wide, 8 long, 1.2 high. It stands at a place, or some metres along a route.
struct RampPlan {
    Vec2 Place{0};
    float Heading = 0;  // clockwise from north
    std::string Route;
    float Distance = 0;
    FIELDS(RampPlan, Place, Heading, Route, Distance)
};

// What is driven: along a route, in a part of one, or within a yard.
struct ActivityPlan {
    std::string Id;
    std::string Route;                 // "a1>a2>a3"
    float From = 0, To = 0;            // metres from the route's first point; both 0: all of it
    std::string Yard;                  // its middle, facing north
    std::vector<std::string> Markers;  // points to collect in any order
    int Checkpoints = 0;               // 0: one every 75 m
    FIELDS(ActivityPlan, Id, Route, From, To, Yard, Markers, Checkpoints)
};

struct BarrierPlan {
    std::string Id;
    std::vector<std::string> Roads;  // "a3>c1" closes the way from a3 towards c1
    FIELDS(BarrierPlan, Id, Roads)
};

struct LightPlan {
    float SunHeading = 250, SunHeight = 6;
    Colour Sky, Horizon, Fog, Sun, Lamps;
    float WetAmount = 0.5f, WetSmoothness = 0.8f, WetRipple = 0.2f;
    FIELDS(LightPlan, SunHeading, SunHeight, Sky, Horizon, Fog, Sun, Lamps, WetAmount, WetSmoothness, WetRipple)
};

// What the houses are made of.
enum class WallStyle { Brick, Plaster };
ENUM_NAMES(WallStyle, Brick, Plaster)

struct FacadePlan {
    Colour Wall, Trim, Frame;  // the last around the panes
    float Lit = 0.35f;         // share of the windows
    std::vector<Colour> Lights;
    FIELDS(FacadePlan, Wall, Trim, Frame, Lit, Lights)

    void AfterRead() const {
        if (Lights.empty()) throw std::runtime_error("windows need at least one colour in \"Lights\"");
    }
};

enum class BoardPicture { Sunset, Stripes, Disc, Checks };
ENUM_NAMES(BoardPicture, Sunset, Stripes, Disc, Checks)

struct BoardPlan {
    std::string Name, Line;
    Colour From, To;  // upwards
    BoardPicture Picture = BoardPicture::Sunset;
    FIELDS(BoardPlan, Name, Line, From, To, Picture)
};

struct ShopPlan {
    std::string Name;
    std::string Trade;  // what stands in its windows: "Wine"
    Colour Goods, Wall;
    FIELDS(ShopPlan, Name, Trade, Goods, Wall)

    void AfterRead() const;
};

// What the houses look like, and what their signs say.
struct TownPlan {
    WallStyle Walls = WallStyle::Brick;
    FacadePlan Homes, Works, Halls;
    std::array<ShopPlan, 32> Shops;
    std::array<std::string, 8> WideSigns;
    std::array<std::string, 16> TallSigns;
    std::array<BoardPlan, 8> Boards;  // on roofs
    FIELDS(TownPlan, Walls, Homes, Works, Halls, Shops, WideSigns, TallSigns, Boards)

    void AfterRead() const;  // refuses what signs cannot show
};

struct DistrictPlan {
    std::string Name;
    Vec2 MapSize{1400, 1300}, MapOrigin{0};
    LightPlan Light;
    std::string Coast;  // the road beyond whose outer side lies water
    float WaterHeight = -3;
    TownPlan Town;
    std::vector<std::string> Probes;
    std::string Spawn;
    std::map<std::string, Vec3> Points;
    std::vector<RoadPlan> Roads;
    std::vector<YardPlan> Yards;
    std::vector<LandmarkPlan> Landmarks;
    std::vector<BridgePlan> Bridges;
    std::vector<RampPlan> Ramps;
    std::vector<ActivityPlan> Races, Challenges, Lessons;
    std::vector<BarrierPlan> Barriers;
    FIELDS(DistrictPlan, Name, MapSize, MapOrigin, Light, Coast, WaterHeight, Town, Probes, Spawn, Points, Roads, Yards,
           Landmarks, Bridges, Ramps, Races, Challenges, Lessons, Barriers)
};

// Throws an error that names what is wrong, and where.
DistrictPlan ReadDistrictPlan(std::string_view text);
DistrictPlan LoadDistrictPlan(const std::string& path);

}  // namespace cook
