#include "cars/tricks/TurnTrickSimulators.h"

#include <limits>

#include "engine/core/Time.h"

#include "foundation/VectorUtility.h"

REGISTER_TYPE(DonutTrickSimulator);
REGISTER_TYPE(HandbrakeTurnTrickSimulator);

namespace {

float SignOf(float value) { return value >= 0 ? 1.0f : -1.0f; }

// At this pace, degrees in one step.
float TimePerDonut(float turnInStep) {
    return MathUtility::IsRelativelySame(turnInStep, 0) ? std::numeric_limits<float>::max()
                                                        : 360 / std::abs(turnInStep) * Time::DeltaTime();
}

}  // namespace

// -------------------------------------------------------------------------------------------------------------- donut

void DonutTrickSimulator::Simulate(const CarSimulatorState& state) {
    OngoingTrickSimulator::Simulate(state);
    const Vec3 forward = VectorUtility::Normalised(VectorUtility::ZeroY(_forwardReference->ForwardAxis()));
    const float heading = SignedAngle(Forward, forward, Up);
    const float difference = _state.LastAngle - heading;
    float delta = difference - std::floor(difference / 360) * 360;
    if (delta > 180) delta -= 360;

    const float slowest = IsOngoing() ? Trick().MinTimePerDonutToMaintain : Trick().MinTimePerDonutToEnter;
    const auto& input = state.Body.Dynamic.Input;
    const bool isSpinning =
        TimePerDonut(delta) <= slowest || (input.IsSteering() && SignOf(input.Steering()) == -SignOf(delta));
    const bool isSameWay = state.Body.Synced.Drifting && SignOf(delta) == SignOf(_state.LastAngleDelta);
    _state.TotalRotation = isSpinning && isSameWay ? _state.TotalRotation + std::abs(delta) : 0;
    _state.LastAngleDelta = delta;
    _state.LastAngle = heading;
}

bool DonutTrickSimulator::ShouldTrickActivate(const CarSimulatorState& state) {
    return IsCooledDown(state, *Trick().CollisionCancellationSettings) &&
           _state.DonutCount() >= Trick().CompletedDonutsToTrigger;
}

std::optional<bool> DonutTrickSimulator::ShouldTrickDeactivate(const CarSimulatorState& state) {
    if (HasCollided(state, *Trick().CollisionCancellationSettings)) return false;
    if (_state.DonutCount() < Trick().CompletedDonutsToTrigger) return true;
    return std::nullopt;
}

float DonutTrickSimulator::CalculateQuality(const CarSimulatorState&) const {
    return MathUtility::Clamp01(MathUtility::InverseLerpUnclamped(Trick().LowScoringConditions.TimePerDonut,
                                                                  Trick().HighScoringConditions.TimePerDonut,
                                                                  TimePerDonut(_state.LastAngleDelta)));
}

float DonutTrickSimulator::CalculatePointGainPerSecond(const CarSimulatorState& state) const {
    return MathUtility::Lerp(Trick().LowScoringConditions.PointsPerSecond,
                             Trick().HighScoringConditions.PointsPerSecond, CalculateQuality(state)) *
           state.Body.Dynamic.Speed * Trick().SpeedMultiplier;
}

// ----------------------------------------------------------------------------------------------------- handbrake turn

void HandbrakeTurnTrickSimulator::Simulate(const CarSimulatorState& state) { _state.Phase = NextPhase(state); }

HandbrakeTurnTrickSimulator::Phase HandbrakeTurnTrickSimulator::NextPhase(const CarSimulatorState& state) const {
    const bool isDrifting = state.Body.Synced.Drifting;
    switch (_state.Phase) {
        case Phase::Ready:
            return isDrifting && state.Body.Dynamic.Input.Handbrake ? Track(state) : Phase::Ready;
        case Phase::Tracking:
            return isDrifting ? Track(state) : Phase::Ready;
        case Phase::NeedsToStraightenUp:
            return isDrifting ? StraightenUp(state) : Phase::Ready;
        case Phase::NeedsReset:
            return isDrifting ? Phase::NeedsReset : Phase::Ready;
        case Phase::ReadyToTrigger:
            break;
    }
    return _state.Phase;
}

HandbrakeTurnTrickSimulator::Phase HandbrakeTurnTrickSimulator::Track(const CarSimulatorState& state) const {
    if (state.Body.Dynamic.TimeSinceDriftStateChange >= Trick().MaxPermittedTimeInDriftMode) return Phase::NeedsReset;
    const bool hasTurned =
        _donutTrickSimulator->GetState().DonutCount() >= Trick().MinDonutCountToCompleteTrackingPhase;
    return hasTurned ? StraightenUp(state) : Phase::Tracking;
}

HandbrakeTurnTrickSimulator::Phase HandbrakeTurnTrickSimulator::StraightenUp(const CarSimulatorState& state) const {
    if (state.Body.Dynamic.TimeSinceDriftStateChange >= Trick().MaxPermittedTimeInDriftMode) return Phase::NeedsReset;
    return _donutTrickSimulator->GetState().DonutCount() <= 0 ? Phase::ReadyToTrigger : Phase::NeedsToStraightenUp;
}

std::optional<HandbrakeTurnTrickSimulator::Trigger> HandbrakeTurnTrickSimulator::ShouldTrickTrigger(
    const CarSimulatorState&) {
    if (_state.Phase != Phase::ReadyToTrigger) return {};
    return Trigger{Trick().Score};
}
