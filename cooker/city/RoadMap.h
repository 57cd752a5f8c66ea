// The roads of a district as smooth lines on the ground, and what lies nearest to a place.
#pragma once
#include <string_view>
#include <vector>

#include "cooker/city/DistrictPlan.h"
#include "engine/data/Spline.h"

namespace cook {

inline Vec2 OnGround(Vec3 point) { return {point.x, point.z}; }
inline Vec2 RightOf(Vec2 direction) { return {direction.y, -direction.x}; }  // clockwise seen from above

struct Road {
    struct Sample {
        Vec2 position{0};
        Vec2 direction{0};
        float height = 0;
    };
    const RoadPlan* plan = nullptr;
    Spline line;
    std::vector<Sample> samples;  // about a metre apart; a closed road's last one is its first
    float length = 0;             // on the ground
    std::vector<float> knots;     // how far along its points lie

    float HalfWidth() const { return plan->Width / 2; }
    float Spacing() const { return length / float(samples.size() - 1); }
    Sample At(float along) const;  // a closed road goes on over its end
    Vec2 Beside(float along, float lateral) const {
        const auto [position, direction, height] = At(along);
        return position + RightOf(direction) * lateral;
    }
};

// The nearest place on a road.
struct RoadHit {
    int road = -1;
    float along = 0;
    float lateral = 0;  // to the right is positive
    float distance = 0;
    float height = 0;
    Vec2 direction{0};
    bool isBeyondEnd = false;
};

// Where roads meet.
struct Junction {
    struct Arm {
        int road;
        bool isForward;  // leads away along the road's own direction
        float angle;     // of the way out, counter-clockwise from east, in radians
    };
    std::string point;
    Vec3 position;
    std::vector<Arm> arms;  // by angle
};

class RoadMap {
public:
    static constexpr float Reach = 60;  // how far from a road it is still found

    explicit RoadMap(const DistrictPlan& plan);  // which outlives it
    explicit RoadMap(DistrictPlan&&) = delete;

    const DistrictPlan& Plan() const { return *_plan; }
    const std::vector<Road>& Roads() const { return _roads; }
    const std::vector<Junction>& Junctions() const { return _junctions; }
    int RoadNamed(std::string_view id) const;  // throws where there is none
    Vec2 Low() const { return _low; }          // of what lies within reach
    Vec2 High() const { return _high; }

    // One for each road within reach, in no order.
    void FindNear(Vec2 place, std::vector<RoadHit>& hits) const;
    RoadHit FindOn(int road, Vec2 place) const;  // from any distance

private:
    struct Range {
        int road, first, last;  // samples
    };
    RoadHit Search(const Range& range, Vec2 place) const;
    void FindJunctions();
    void MakeCells();
    void EaseHeights();

    const DistrictPlan* _plan;
    std::vector<Road> _roads;
    std::vector<Junction> _junctions;
    Vec2 _low{0}, _high{0};
    static constexpr float CellSize = 16;
    int _columns = 0;
    std::vector<std::vector<Range>> _cells;
};

}  // namespace cook
