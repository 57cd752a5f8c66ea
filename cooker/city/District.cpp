#include "cooker/city/District.h"

#include "cooker/city/Pieces.h"

namespace cook {

District::District(const DistrictPlan& plan)
    : _plan(plan),
      _roads(plan),
      _shape(_roads),
      _ground(MakeGroundPlan(_shape, {.rowSpacing = 6, .innerPoints = 0, .openSpacing = 9, .landMargin = 220})),
      _things(PlaceRoadside(_shape)),
      _model(_roads.Low() - 160.0f, _roads.High() + 160.0f, 130) {
    BuildGround();
    BuildSea();
    BuildEdges();
    BuildHouses();
    BuildLamps();
    BuildStreetLife();
    BuildTrees();
    BuildMarks();
    BuildLandmarks();
    BuildBridges();
    BuildOverheads();
    BuildYards();
    BuildRamps();
    BuildHarbour();
    Bake();
    CutIntoPieces(_model);
}

}  // namespace cook
