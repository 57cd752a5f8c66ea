// The ground seen from above, cut into triangles: tarmac, pavements up to the walls, and the land behind them.
//
// Along a road the triangles stand in rows across it. Elsewhere they follow the kerbs and walls.
#pragma once
#include <array>
#include <vector>

#include "cooker/city/GroundShape.h"

namespace cook {

enum class Surface : std::uint8_t { Tarmac, Pavement, Land };

struct GroundPlan {
    struct Point {
        Vec2 place{0};
        // Where it stands in a row of a road that runs by itself; -1 elsewhere.
        int road = -1;
        int row = 0;
        float lateral = 0;
    };
    struct Triangle {
        std::array<int, 3> corner;  // counter-clockwise seen from above
        Surface surface;
    };
    std::vector<Point> points;
    std::vector<Triangle> triangles;
    // Lines with what cars drive on to their left; each ends where it began.
    std::vector<std::vector<int>> kerbs, walls;
    std::vector<int> rowCounts;  // of each road
    float RowSpacing(const RoadMap& roads, int road) const {
        return roads.Roads()[std::size_t(road)].length / float(rowCounts[std::size_t(road)]);
    }
};

struct GroundPlanOptions {
    float rowSpacing = 3;    // metres between rows
    int innerPoints = 1;     // of a row, between the kerbs
    float openSpacing = 5;   // between points on junctions and yards
    float landSpacing = 30;  // behind the walls
    float landMargin = 60;   // how far it goes on beyond the roads
};
GroundPlan MakeGroundPlan(const GroundShape& shape, const GroundPlanOptions& options);

}  // namespace cook
