/*
 * Merges the garage car's build with the parts that are overridden and hands the result to the
 * receivers under the car. A new car, a single override and the clearing of all of them end alike
 * in ApplyToCar, which fills the six parts afresh from the base build, so a dropped override
 * leaves nothing behind. A changed stance also wakes the car's physics.
 */
#include "garage/home/CarOverrideController.h"

namespace {

constexpr float JumpOntoNewCamber = 20;  // metres per second squared, so that the springs are seen to settle

}  // namespace

void CarOverrideController::SetNewCar(const CarBuild& build, const Ref<CarManager>& car) {
    // Both start equal, so ApplyToCar finds a changed stance on a new car only where an override
    // makes one.
    _carBuild = _buildWithOverrides = build;
    _carManager = car;
    const auto receivers = car->Owner().GetAllInChildren<ICarBuildReceiver>(true);
    _carBuildReceivers.assign(receivers.begin(), receivers.end());
    ApplyToCar();
}

void CarOverrideController::ClearAllOverrides() {
    _neons.reset();
    _carWheels.reset();
    _suspension.reset();
    _camber.reset();
    _basePaint.reset();
    _badges.reset();
    ApplyToCar();
}

void CarOverrideController::ApplyToCar() {
    // Overrides set before there is a car are kept and applied by SetNewCar.
    if (!_carManager) return;
    const CarStance before = _buildWithOverrides.Stance;
    _buildWithOverrides.Neons = _neons.value_or(_carBuild.Neons);
    _buildWithOverrides.Wheels = _carWheels.value_or(_carBuild.Wheels);
    _buildWithOverrides.Stance.SuspensionDefinition = _suspension.value_or(_carBuild.Stance.SuspensionDefinition);
    _buildWithOverrides.Stance.CamberDefinition = _camber.value_or(_carBuild.Stance.CamberDefinition);
    _buildWithOverrides.BasePaint = _basePaint.value_or(_carBuild.BasePaint);
    _buildWithOverrides.Badges = _badges.value_or(_carBuild.Badges);
    for (const auto& receiver : _carBuildReceivers)
        if (receiver) receiver->SetCarBuild(_buildWithOverrides);

    const CarStance& now = _buildWithOverrides.Stance;
    if (now.IsSameAs(before)) return;
    _carManager->WakeUp();
    if (now.CamberDefinition != before.CamberDefinition)
        _carManager->Rigidbody().AddForce({0, JumpOntoNewCamber, 0}, ForceMode::Acceleration);
}
