#include "cars/tricks/SpeedTrickSimulators.h"

#include "engine/core/Time.h"
#include "foundation/MathUtility.h"

REGISTER_TYPE(HighSpeedTrickSimulator);
REGISTER_TYPE(CleanDrivingTrickSimulator);
REGISTER_TYPE(JumpTrickSimulator);

// --------------------------------------------------------------------------------------------------------- high speed

bool HighSpeedTrickSimulator::ShouldTrickActivate(const CarSimulatorState& state) {
    return IsCooledDown(state, *Trick().CollisionCancellationSettings) && state.Body.Dynamic.Input.IsAccelerating() &&
           state.Body.Dynamic.Speed > Trick().SpeedRequiredToActivate;
}

std::optional<bool> HighSpeedTrickSimulator::ShouldTrickDeactivate(const CarSimulatorState& state) {
    if (HasCollided(state, *Trick().CollisionCancellationSettings)) return false;
    if (state.Body.Dynamic.Speed < Trick().SpeedRequiredForMinimumQuality) return true;
    return std::nullopt;
}

float HighSpeedTrickSimulator::CalculateQuality(const CarSimulatorState& state) const {
    return MathUtility::Clamp01(MathUtility::InverseLerpUnclamped(
        Trick().SpeedRequiredForMinimumQuality, Trick().SpeedRequiredForMaximumQuality, state.Body.Dynamic.Speed));
}

float HighSpeedTrickSimulator::CalculatePointGainPerSecond(const CarSimulatorState& state) const {
    return MathUtility::Lerp(Trick().PointsPerSecondMinimumQuality, Trick().PointsPerSecondMaximumQuality,
                             CalculateQuality(state));
}

// ------------------------------------------------------------------------------------------------------ clean driving

void CleanDrivingTrickSimulator::Simulate(const CarSimulatorState& state) {
    if (HasCollided(state, *Trick().CollisionCancellationSettings))
        _state.TimeCleanDriving = 0;
    else if (state.Body.Synced.Grounded && state.Body.Dynamic.Speed > Trick().SpeedRequirement)
        _state.TimeCleanDriving += Time::DeltaTime();
}

std::optional<CleanDrivingTrickSimulator::Trigger> CleanDrivingTrickSimulator::ShouldTrickTrigger(
    const CarSimulatorState&) {
    if (_state.TimeCleanDriving <= Trick().CleanDrivingTime) return {};
    return Trigger{Trick().Score};
}

// --------------------------------------------------------------------------------------------------------------- jump

bool JumpTrickSimulator::ShouldTrickActivate(const CarSimulatorState& state) {
    return IsCooledDown(state, *Trick().CollisionCancellationSettings) && !state.Body.Synced.Grounded &&
           state.Body.Dynamic.TimeAirborne > Trick().AirborneTimeForActivation;
}

std::optional<bool> JumpTrickSimulator::ShouldTrickDeactivate(const CarSimulatorState& state) {
    if (HasCollided(state, *Trick().CollisionCancellationSettings)) return false;
    if (state.Body.Synced.Grounded) return true;
    return std::nullopt;
}
