#include "SetUp.h"

#include "engine/frame/FrameLoop.h"
#include "world/VisibilityGrid.h"
#include "world/light/FogColour.h"
#include "world/light/PerLayerCullDistance.h"

void SetUpWorld() {
    SetUpCars();
    FrameLoop::Add("QvrUpdateVisibilityGrid", &VisibilityGrid::UpdateVisibilityGrid);
    RenderFeature::Add(std::make_shared<PerLayerCullDistanceFeature>());
    RenderFeature::Add(std::make_shared<ModifyFogColorVolumeFeature>(0.5f));
}
