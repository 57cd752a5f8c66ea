// What stands beside the roads for good: lamps, trees, signals, parked cars, people. What is seen of it and what cars
// touch both come from here.
#pragma once
#include "cooker/city/GroundShape.h"

namespace cook {

enum class ThingKind { Lamp, CornerLamp, Mast, Tree, Palm, Signal, Car, Person, Containers, Stall, Planter, Clock };

struct RoadsideThing {
    ThingKind kind = ThingKind::Lamp;
    Vec2 place{0}, forward{0, 1};      // lamps and signals look at the road
    RoadKind road = RoadKind::Street;  // beside which it stands
    float arm = 0;                     // how much further than others of its kind it must reach
    std::uint32_t look = 0;            // chance
    Vec2 half{0};                      // of what cars touch, aside and forwards; none where they can't come
    float height = 5;
    bool talks = false;  // to whoever stands before them

    Vec2 At(float aside, float ahead) const { return place + RightOf(forward) * aside + forward * ahead; }
};

// Where cars park on a yard, nose to its edge.
struct Bay {
    static constexpr float Width = 2.8f, Length = 5;
    Vec2 place{0}, forward{0, 1};

    Vec2 At(float aside, float ahead) const { return place + RightOf(forward) * aside + forward * ahead; }
};
std::vector<Bay> PlaceBays(const GroundShape& shape);

std::vector<RoadsideThing> PlaceRoadside(const GroundShape& shape);
float LampSpacing(RoadKind kind);

}  // namespace cook
