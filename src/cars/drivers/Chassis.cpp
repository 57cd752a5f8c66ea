#include "cars/drivers/Chassis.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Template.h"
#include "foundation/InstancingStage.h"

CarManager& SpawnChassis(const CarBuild& build, const Pose& pose) {
    const HeldAsset<Template> chassis("driving/Chassis");
    auto& car = InstancingStage::Instantiate(chassis->Root(), [&](SceneObject& car) {
        for (auto* receiver : car.GetAllInChildren<ICarBuildReceiver>(true)) receiver->SetCarBuild(build);
        car.SetPose(pose);
    });
    return *car.GetComponent<CarManager>();
}
