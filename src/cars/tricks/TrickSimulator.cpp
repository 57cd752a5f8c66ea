#include "cars/tricks/TrickSimulator.h"

#include <limits>

#include "cars/events/TrickEvents.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"
#include "foundation/D.h"

void TrickSimulator::GetTrickStates(std::vector<TrickState>& output) const {
    output.insert(output.end(), _completedTrickStates.begin(), _completedTrickStates.end());
}

int TrickSimulator::NewInstanceId() {
    // Any number but the greatest.
    const auto low = std::uint32_t(Random::Below(1 << 16)), high = std::uint32_t(Random::Below(1 << 16));
    const auto id = std::int32_t(high << 16 | low);
    return id == std::numeric_limits<std::int32_t>::max() ? 0 : id;
}

void TrickSimulator::Log(std::string_view what) const { D::Log("{}: {}", Definition().AssetName(), what); }

bool TrickSimulator::IsOwn(const TrickState& state) const {
    return state.TrickDefinition && state.TrickDefinition->GetId() == Definition().GetId();
}

bool TrickSimulator::HasCollided(const CarSimulatorState& state, const TrickCollisionCancellationSettings& settings) {
    return (LayerMask(state.Body.Synced.CollisionLayers) & settings.Layers) != 0;
}
bool TrickSimulator::IsCooledDown(const CarSimulatorState& state, const TrickCollisionCancellationSettings& settings) {
    return state.Body.Dynamic.TimeSinceCollision > settings.CooldownAfterCollision;
}

// ----------------------------------------------------------------------------------------------------------- one-shot

void OneShotTrickSimulator::GenerateCarEvents(ICarEventRaiser& eventRaiser,
                                              const CarSimulatorState& carSimulatorState) {
    const auto trigger = ShouldTrickTrigger(carSimulatorState);
    if (!trigger) return;
    OnTrickWillBeTriggered();
    eventRaiser.Raise<TrickOneShotEvent>(*this, NewInstanceId(), &Definition(), trigger->Score, trigger->Quality);
}

void OneShotTrickSimulator::ProcessCarEvent(const CarEvent* carEvent) {
    const auto* trick = dynamic_cast<const TrickOneShotEvent*>(carEvent);
    if (!trick) return;
    Log("Trick Registered");
    _completedTrickStates.push_back(
        {trick->Id, trick->TrickDefinition, TrickPhase::Completed, trick->Score, trick->Quality});
}

float OneShotTrickSimulator::CalculatePointsForNitroGain() const {
    float points = 0;
    for (const auto& state : _completedTrickStates) points += state.Score;
    return points;
}

void OneShotTrickSimulator::SetTrickStates(const std::vector<TrickState>& states) {
    _completedTrickStates.clear();
    for (const auto& state : states)
        if (IsEnded(state) && IsOwn(state)) _completedTrickStates.push_back(state);
}

// ------------------------------------------------------------------------------------------------------------ ongoing

void OngoingTrickSimulator::GenerateCarEvents(ICarEventRaiser& eventRaiser,
                                              const CarSimulatorState& carSimulatorState) {
    if (IsOngoing()) {
        const auto wasSuccess = ShouldTrickDeactivate(carSimulatorState);
        if (!wasSuccess) return;
        OnTrickWillDeactivate();
        eventRaiser.Raise<TrickOngoingEndedEvent>(*this, *wasSuccess, _activeTrickState.Score,
                                                  _activeTrickState.Quality);
    } else if (ShouldTrickActivate(carSimulatorState)) {
        eventRaiser.Raise<TrickOngoingStartedEvent>(*this, NewInstanceId(), &Definition());
    }
}

void OngoingTrickSimulator::ProcessCarEvent(const CarEvent* carEvent) {
    if (const auto* start = dynamic_cast<const TrickOngoingStartedEvent*>(carEvent)) {
        _activeTrickState = {start->Id, start->TrickDefinition, TrickPhase::Ongoing, 0, 0};
    } else if (const auto* end = dynamic_cast<const TrickOngoingEndedEvent*>(carEvent)) {
        Log(end->Success ? "Trick Registered" : "Trick Failed");
        _activeTrickState.Phase = end->Success ? TrickPhase::Completed : TrickPhase::Cancelled;
        _activeTrickState.Score = end->Score;
        _activeTrickState.Quality = end->Quality;
        _completedTrickStates.push_back(_activeTrickState);
        ResetActiveTrickState();
    }
}

void OngoingTrickSimulator::Simulate(const CarSimulatorState& carSimulatorState) {
    _pointsForNitro = 0;
    if (!IsOngoing()) return;
    _pointsForNitro = CalculatePointGainPerSecond(carSimulatorState) * Time::DeltaTime();
    _activeTrickState.Score += _pointsForNitro;
    _activeTrickState.Quality = CalculateQuality(carSimulatorState);
}

void OngoingTrickSimulator::GetTrickStates(std::vector<TrickState>& output) const {
    if (_activeTrickState.Phase != TrickPhase::Inactive) output.push_back(_activeTrickState);
    TrickSimulator::GetTrickStates(output);
}

void OngoingTrickSimulator::SetTrickStates(const std::vector<TrickState>& states) {
    _completedTrickStates.clear();
    ResetActiveTrickState();
    for (const auto& state : states) {
        if (!IsOwn(state)) continue;
        if (IsEnded(state))
            _completedTrickStates.push_back(state);
        else if (state.Phase == TrickPhase::Inactive || state.Phase == TrickPhase::Ongoing)
            _activeTrickState = state;
    }
}
