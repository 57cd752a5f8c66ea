#include "cars/tricks/DriftTrickSimulators.h"

#include "cars/tricks/TurnTrickSimulators.h"
#include "foundation/MathUtility.h"
#include "model/PerformanceRankUtility.h"

REGISTER_TYPE(DriftTrickSimulator);
REGISTER_TYPE(BigDriftTrickSimulator);
REGISTER_TYPE(DriftSwitchTrickSimulator);
REGISTER_TYPE(LandIntoDriftTrickSimulator);

// -------------------------------------------------------------------------------------------------------------- drift

void DriftTrickSimulator::SetCarBuild(const CarBuild& carBuild) {
    _prMultiplier = MathUtility::Lerp(Trick().LowPerformanceRankMultiplier, Trick().HighPerformanceRankMultiplier,
                                      PerformanceRankUtility::GetProgressThroughPrRange(carBuild).Value0To1());
}

bool DriftTrickSimulator::ShouldTrickActivate(const CarSimulatorState& state) {
    return !_donutTrickSimulator->IsOngoing() && state.Body.Synced.Drifting &&
           IsCooledDown(state, *Trick().CollisionCancellationSettings);
}

std::optional<bool> DriftTrickSimulator::ShouldTrickDeactivate(const CarSimulatorState& state) {
    const bool hasCollided = HasCollided(state, *Trick().CollisionCancellationSettings);
    const bool ends = !state.Body.Synced.Drifting && state.Body.Dynamic.DriftFactor < Trick().DriftFactorToExit;
    if (!_donutTrickSimulator->IsOngoing() && !hasCollided && !ends) return std::nullopt;
    return !hasCollided;
}

float DriftTrickSimulator::CalculateQuality(const CarSimulatorState& state) const {
    const auto &low = Trick().LowScoringConditions, &high = Trick().HighScoringConditions;
    const auto share = [](float from, float to, float value) {
        return MathUtility::Clamp01(MathUtility::InverseLerpUnclamped(from, to, value));
    };
    return share(low.Speed, high.Speed, state.Body.Dynamic.Speed) *
           share(low.DriftAngle, high.DriftAngle, std::abs(state.Body.Dynamic.DriftAngle));
}

float DriftTrickSimulator::CalculatePointGainPerSecond(const CarSimulatorState& state) const {
    const float speed = std::min(state.Body.Dynamic.Speed, Trick().SpeedMultiplierMaxSpeed);
    const float raised = std::pow(speed, Trick().SpeedMultiplierPow);
    if (std::isnan(raised)) return 0;  // backwards, with a power that negative numbers lack
    return _prMultiplier * Trick().SpeedMultiplier * raised *
           MathUtility::Lerp(Trick().LowScoringConditions.PointsPerSecond,
                             Trick().HighScoringConditions.PointsPerSecond, CalculateQuality(state));
}

// ---------------------------------------------------------------------------------------------------------- big drift

void BigDriftTrickSimulator::Simulate(const CarSimulatorState&) {
    if (!_driftTrickSimulator->IsOngoing()) _state.TriggerCount = 0;
}

std::optional<BigDriftTrickSimulator::Trigger> BigDriftTrickSimulator::ShouldTrickTrigger(const CarSimulatorState&) {
    const float threshold = Trick().DriftScoreToTrigger * float(_state.TriggerCount + 1);
    if (!_driftTrickSimulator->IsOngoing() || _driftTrickSimulator->GetActiveTrickState().Score < threshold) return {};
    return Trigger{Trick().Score};
}

// ------------------------------------------------------------------------------------------------------- drift switch

std::optional<DriftSwitchTrickSimulator::Trigger> DriftSwitchTrickSimulator::ShouldTrickTrigger(
    const CarSimulatorState& state) {
    const float angle = state.Body.Dynamic.DriftAngle;
    if (!_driftTrickSimulator->IsOngoing()) {
        _state = {};
    } else if (std::abs(angle) > Trick().OppositeDriftAngleForSwitchTrigger) {
        const float sign = angle >= 0 ? 1 : -1;
        const bool hasSwitched = _state.Tracking && sign != _state.LastDriftSign;
        _state = {true, sign};
        if (hasSwitched) return Trigger{Trick().ScoreOnTrigger};
    }
    return {};
}

// ---------------------------------------------------------------------------------------------------- land into drift

std::optional<LandIntoDriftTrickSimulator::Trigger> LandIntoDriftTrickSimulator::ShouldTrickTrigger(
    const CarSimulatorState& state) {
    const bool wasInTheAir = std::exchange(_state.Tracking, !state.Body.Synced.Grounded);
    if (!wasInTheAir || !state.Body.Synced.Grounded || !state.Body.Synced.Drifting) return {};
    return Trigger{Trick().Score};
}
