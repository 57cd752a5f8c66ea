// Grows a district from its plan: everything that is seen of it.
#pragma once
#include "cooker/city/CityModel.h"
#include "cooker/city/GroundPlan.h"
#include "cooker/city/Roadside.h"

namespace cook {

class District {
public:
    explicit District(const DistrictPlan& plan);

    const DistrictPlan& Plan() const { return _plan; }
    const GroundShape& Shape() const { return _shape; }
    const CityModel& Model() const { return _model; }
    // 2048 m about the origin, a texel every 2 m, the first row in the south; linear.
    const std::vector<Vec3>& LightMap() const { return _lightMap; }
    static constexpr int LightMapSize = 1024;
    Vec3 LightAt(Vec2 place) const;

private:
    float LandHeight(Vec2 place) const;  // behind the walls
    void BuildGround();
    void BuildSea();
    void BuildEdges();
    void BuildHouses();
    void BuildLamps();
    void BuildStreetLife();
    void BuildTrees();
    void BuildMarks();
    void BuildLandmarks();
    void BuildBridges();
    void BuildOverheads();
    void BuildYards();
    void BuildRamps();
    void BuildHarbour();
    void Bake();

    const DistrictPlan& _plan;
    RoadMap _roads;
    GroundShape _shape;
    GroundPlan _ground;
    std::vector<RoadsideThing> _things;
    CityModel _model;
    std::vector<Vec3> _lightMap;
};

}  // namespace cook
