// Sliding and what grows out of it: a long slide earns a big drift at each further threshold, a slide that changes
// sides a switch, one that begins in the air a landing. A donut takes over from a drift.
#pragma once
#include "cars/CarReceivers.h"
#include "cars/tricks/TrickSimulator.h"
#include "cars/tricks/TricksState.h"

class DonutTrickSimulator;

class DriftTrickSimulator final : public OngoingTrickSimulatorBase<DriftTrickDefinition>, public ICarBuildReceiver {
public:
    void SetCarBuild(const CarBuild& carBuild) override;
    CarEventSourceId GetCarEventSourceId() const override { return CarEventSourceId::DriftTrick; }
    DriftTrickState GetState() const { return {}; }
    void SetState(const DriftTrickState&) {}
    FIELDS(DriftTrickSimulator, TrickDefinition, _donutTrickSimulator)

protected:
    bool ShouldTrickActivate(const CarSimulatorState& state) override;
    std::optional<bool> ShouldTrickDeactivate(const CarSimulatorState& state) override;
    float CalculatePointGainPerSecond(const CarSimulatorState& state) const override;
    float CalculateQuality(const CarSimulatorState& state) const override;

private:
    Ref<DonutTrickSimulator> _donutTrickSimulator;
    float _prMultiplier = 1;  // by the build's performance rank
};

class BigDriftTrickSimulator final : public OneShotTrickSimulatorBase<BigDriftTrickDefinition> {
public:
    void Simulate(const CarSimulatorState& state) override;
    CarEventSourceId GetCarEventSourceId() const override { return CarEventSourceId::BigDriftTrick; }
    const BigDriftTrickState& GetState() const { return _state; }
    void SetState(const BigDriftTrickState& state) { _state = state; }
    FIELDS(BigDriftTrickSimulator, TrickDefinition, _driftTrickSimulator)

protected:
    std::optional<Trigger> ShouldTrickTrigger(const CarSimulatorState& state) override;
    void OnTrickWillBeTriggered() override { ++_state.TriggerCount; }

private:
    Ref<DriftTrickSimulator> _driftTrickSimulator;
    BigDriftTrickState _state;
};

class DriftSwitchTrickSimulator final : public OneShotTrickSimulatorBase<DriftSwitchTrickDefinition> {
public:
    CarEventSourceId GetCarEventSourceId() const override { return CarEventSourceId::DriftSwitchTrick; }
    const DriftSwitchTrickState& GetState() const { return _state; }
    void SetState(const DriftSwitchTrickState& state) { _state = state; }
    FIELDS(DriftSwitchTrickSimulator, TrickDefinition, _driftTrickSimulator)

protected:
    std::optional<Trigger> ShouldTrickTrigger(const CarSimulatorState& state) override;

private:
    Ref<DriftTrickSimulator> _driftTrickSimulator;
    DriftSwitchTrickState _state;
};

class LandIntoDriftTrickSimulator final : public OneShotTrickSimulatorBase<LandIntoDriftTrickDefinition> {
public:
    CarEventSourceId GetCarEventSourceId() const override { return CarEventSourceId::LandIntoDriftTrick; }
    const LandIntoDriftTrickState& GetState() const { return _state; }
    void SetState(const LandIntoDriftTrickState& state) { _state = state; }
    FIELDS(LandIntoDriftTrickSimulator, TrickDefinition)

protected:
    std::optional<Trigger> ShouldTrickTrigger(const CarSimulatorState& state) override;

private:
    LandIntoDriftTrickState _state;
};
