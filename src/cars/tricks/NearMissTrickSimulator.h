// Passing an obstacle closely and fast. Rays fan out on both sides of the car; when they stop meeting anything, it is
// past.
#pragma once
#include "cars/simulation/CarSensors.h"
#include "cars/tricks/TrickSimulator.h"
#include "cars/tricks/TricksState.h"

class NearMissTrickSimulator final : public OneShotTrickSimulatorBase<NearMissTrickDefinition> {
public:
    void SchedulePhysicsJobs(CarPhysicsJobRunner& physicsJobRunner) override;
    void RetrievePhysicsJobResults(const CarPhysicsJobRunner& physicsJobRunner) override;
    void Simulate(const CarSimulatorState& state) override;
    CarEventSourceId GetCarEventSourceId() const override { return CarEventSourceId::NearMissTrick; }
    // Where something is that the car passes closely enough now, and fast enough: 1 on the right, -1 on the left, else
    // 0.
    int PassingSide() const { return _passingSide; }
    const NearMissTrickState& GetState() const { return _state; }
    void SetState(const NearMissTrickState& state) { _state = state; }
    FIELDS(NearMissTrickSimulator, TrickDefinition, _sensors)

protected:
    std::optional<Trigger> ShouldTrickTrigger(const CarSimulatorState& state) override;
    void OnTrickWillBeTriggered() override { _state = {Trick().MinTimeBetween, false, false}; }

private:
    Ref<CarSensors> _sensors;
    std::vector<CarPhysicsJobTicket> _jobTickets;
    bool _isHitting = false;
    int _hitSide = 0, _passingSide = 0;
    NearMissTrickState _state;
};
