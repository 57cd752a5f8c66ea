// Panels are cut from the skin.
#pragma once
#include "cooker/cars/CarMesh.h"
#include "cooker/cars/Chart.h"

namespace cook {

struct PanelStyle {
    Finish finish;
    float lift = 0;      // above the skin; below 0 it lies sunk
    float gap = 0.003f;  // how far it keeps from its outline
    float hem = 0.014f;  // how deep its edge is folded in
    float tolerance = 0.001f;
    int island = -1;            // none: a new one
    std::vector<float> hems{};  // one for each outline, where they differ
};
// The first outline is the outer edge, the others are holes.
void CutPanel(CarMesh& mesh, const Chart& chart, const std::vector<Path>& outlines, const PanelStyle& style);

}  // namespace cook
