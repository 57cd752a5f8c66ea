// One kind of trick on one car. In each step it looks for tricks and raises them as events, then adds up their scores.
#pragma once
#include <vector>

#include "cars/events/CarEvent.h"
#include "cars/simulation/CarPhysicsJobRunner.h"
#include "cars/simulation/SimulatorStates.h"
#include "cars/tricks/TrickState.h"

class ICarTrickSimulator {
public:
    virtual ~ICarTrickSimulator() = default;
    virtual void SchedulePhysicsJobs(CarPhysicsJobRunner& physicsJobRunner) {}
    virtual void RetrievePhysicsJobResults(const CarPhysicsJobRunner& physicsJobRunner) {}
    virtual void GenerateCarEvents(ICarEventRaiser& eventRaiser, const CarSimulatorState& carSimulatorState) = 0;
    virtual void Simulate(const CarSimulatorState& carSimulatorState) = 0;
    virtual float CalculatePointsForNitroGain() const = 0;  // earned in this step
    // Each keeps what belongs to its own trick.
    virtual void SetTrickStates(const std::vector<TrickState>& states) = 0;
    virtual void GetTrickStates(std::vector<TrickState>& output) const = 0;  // adds to the list
    virtual void ClearCompletedTrickStates() = 0;
};
