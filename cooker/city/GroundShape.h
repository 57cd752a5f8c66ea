// The lie of the land: where tarmac ends, what stands at its edge, and how high everything is.
//
// Roads, junctions (discs of 20 m) and yards run into each other with rounded corners. The tarmac is flat across and
// follows its road's height; where roads meet, their heights blend. Further away the ground is the mean of all roads,
// weighted by 1/distance², a little lower.
#pragma once
#include <vector>

#include "cooker/city/RoadMap.h"

namespace cook {

enum class EdgeKind { HouseFront, SeaWall, LowWall, Rock, GuardRail, Containers };

struct Edge {
    EdgeKind kind = EdgeKind::HouseFront;
    float offset = 6;  // from the kerb to the wall
};

class GroundShape {
public:
    static constexpr float JunctionRadius = 20;
    static constexpr float KerbHeight = 0.12f;

    struct Yard {
        const YardPlan* plan;
        int road;
        Vec2 low, high;  // reaching over the edge of the road
        bool isRight;    // of the road
    };

    explicit GroundShape(const RoadMap& roads);  // which outlive it
    explicit GroundShape(RoadMap&&) = delete;

    const RoadMap& Roads() const { return *_roads; }
    const std::vector<Yard>& Yards() const { return _yards; }

    float DistanceTo(const Yard& yard, Vec2 place) const;  // negative within

    float Lane(Vec2 place) const;  // distance from the nearest road's own tarmac, negative on it
    float Kerb(Vec2 place) const;  // distance from all tarmac, that of junctions and yards, too
    Edge EdgeAt(Vec2 place) const;
    float Wall(Vec2 place) const;  // distance from where cars can be, negative there
    float Height(Vec2 place) const;
    // Pavements stand above the tarmac; where there is hardly one, it lies level with it.
    float PavementStep(Vec2 place) const;
    float Sea(Vec2 place) const;  // how far out at sea a place beyond the walls lies; 0 and less on land

    static Edge SideOf(const RoadPlan& road, bool isRight);
    static Edge SideOf(const YardPlan& yard);

private:
    float DistanceTo(const Yard& yard, Vec2 place, const std::vector<RoadHit>& hits) const;
    float Kerb(Vec2 place, const std::vector<RoadHit>& hits) const;
    float FarGround(Vec2 place) const;

    struct Stretch {  // of a road from point to point
        std::vector<Vec3> line;
    };
    const RoadMap* _roads;
    std::vector<Yard> _yards;
    std::vector<Stretch> _stretches;
    std::vector<float> _shore;  // how far south the coast road runs, every metre from west to east
    float _shoreWest = 0;
};

}  // namespace cook
