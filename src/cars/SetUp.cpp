#include "SetUp.h"

#include "cars/CarManagerPhysicsJobScheduler.h"
#include "cars/input/GravityToRoll.h"
#include "cars/visuals/CarGroundQuad.h"
#include "cars/visuals/CarLightsFeature.h"
#include "cars/visuals/QvrReflectionProbeManager.h"
#include "cars/visuals/SkidMarkRenderer.h"
#include "cars/visuals/livery/QvrDecalTextureBakingSystem.h"
#include "cars/visuals/properties/QvrMaterialPropertyManager.h"

void SetUpCars() {
    SetUpModel();
    GravityToRoll::Init();
    CarManagerPhysicsJobScheduler::Init();
    CarGroundQuadJobScheduler::Init();
    QvrReflectionProbeJobScheduler::Init();
    QvrSkidmarkJobRunner::Init();
    QvrDecalTextureBakingSystem::Init();
    QvrMaterialPropertyManagerApplyScheduler::Init();
    RenderFeature::Add(std::make_shared<CarLightsFeature>());
}
