// Tricks of going fast: high speed, a long drive without a crash, a jump.
#pragma once
#include "cars/tricks/TrickSimulator.h"
#include "cars/tricks/TricksState.h"

class HighSpeedTrickSimulator final : public OngoingTrickSimulatorBase<HighSpeedTrickDefinition> {
public:
    CarEventSourceId GetCarEventSourceId() const override { return CarEventSourceId::HighSpeedDrivingTrick; }
    FIELDS(HighSpeedTrickSimulator, TrickDefinition)

protected:
    bool ShouldTrickActivate(const CarSimulatorState& state) override;
    std::optional<bool> ShouldTrickDeactivate(const CarSimulatorState& state) override;
    float CalculatePointGainPerSecond(const CarSimulatorState& state) const override;
    float CalculateQuality(const CarSimulatorState& state) const override;
};

class CleanDrivingTrickSimulator final : public OneShotTrickSimulatorBase<CleanDrivingTrickDefinition> {
public:
    void Simulate(const CarSimulatorState& state) override;
    CarEventSourceId GetCarEventSourceId() const override { return CarEventSourceId::CleanDrivingTrick; }
    const CleanDrivingTrickState& GetState() const { return _state; }
    void SetState(const CleanDrivingTrickState& state) { _state = state; }
    FIELDS(CleanDrivingTrickSimulator, TrickDefinition)

protected:
    std::optional<Trigger> ShouldTrickTrigger(const CarSimulatorState& state) override;
    void OnTrickWillBeTriggered() override { _state.TimeCleanDriving = 0; }

private:
    CleanDrivingTrickState _state;
};

class JumpTrickSimulator final : public OngoingTrickSimulatorBase<JumpTrickDefinition> {
public:
    CarEventSourceId GetCarEventSourceId() const override { return CarEventSourceId::JumpTrick; }
    FIELDS(JumpTrickSimulator, TrickDefinition)

protected:
    bool ShouldTrickActivate(const CarSimulatorState& state) override;
    std::optional<bool> ShouldTrickDeactivate(const CarSimulatorState& state) override;
    float CalculatePointGainPerSecond(const CarSimulatorState&) const override { return Trick().PointsPerSecond; }
    float CalculateQuality(const CarSimulatorState&) const override { return 1; }
};
