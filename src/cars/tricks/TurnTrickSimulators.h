// Tricks of turning. A donut counts how far the car has turned in one go while it drifts: fast enough, or with the
// steering held into the turn. A handbrake turn is part of such a turn, stopped in time while the car still slides.
#pragma once
#include "cars/tricks/TrickSimulator.h"
#include "cars/tricks/TricksState.h"
#include "engine/scene/SceneObject.h"

class DonutTrickSimulator final : public OngoingTrickSimulatorBase<DonutTrickDefinition> {
public:
    void Simulate(const CarSimulatorState& state) override;
    CarEventSourceId GetCarEventSourceId() const override { return CarEventSourceId::DonutTrick; }
    const DonutTrickState& GetState() const { return _state; }
    void SetState(const DonutTrickState& state) { _state = state; }
    FIELDS(DonutTrickSimulator, TrickDefinition, _forwardReference)

protected:
    bool ShouldTrickActivate(const CarSimulatorState& state) override;
    std::optional<bool> ShouldTrickDeactivate(const CarSimulatorState& state) override;
    void OnTrickWillDeactivate() override { _state.TotalRotation = 0; }
    float CalculatePointGainPerSecond(const CarSimulatorState& state) const override;
    float CalculateQuality(const CarSimulatorState& state) const override;

private:
    Ref<SceneObject> _forwardReference;  // points where the car does
    DonutTrickState _state;
};

class HandbrakeTurnTrickSimulator final : public OneShotTrickSimulatorBase<HandbrakeTurnTrickDefinition> {
public:
    using Phase = HandbrakeTurnTrickState::TurnPhase;

    void Simulate(const CarSimulatorState& state) override;
    CarEventSourceId GetCarEventSourceId() const override { return CarEventSourceId::HandbrakeTurnTrick; }
    const HandbrakeTurnTrickState& GetState() const { return _state; }
    void SetState(const HandbrakeTurnTrickState& state) { _state = state; }
    FIELDS(HandbrakeTurnTrickSimulator, TrickDefinition, _donutTrickSimulator)

protected:
    std::optional<Trigger> ShouldTrickTrigger(const CarSimulatorState& state) override;
    void OnTrickWillBeTriggered() override { _state.Phase = Phase::NeedsReset; }

private:
    Phase NextPhase(const CarSimulatorState& state) const;
    Phase Track(const CarSimulatorState& state) const;
    Phase StraightenUp(const CarSimulatorState& state) const;

    Ref<DonutTrickSimulator> _donutTrickSimulator;
    HandbrakeTurnTrickState _state;
};
