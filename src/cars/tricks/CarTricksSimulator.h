// All tricks of one car. They come in the order in which they stand on the car; some look at others before them.
#pragma once
#include "cars/tricks/ICarTrickSimulator.h"
#include "cars/tricks/TricksState.h"
#include "engine/scene/Component.h"

class CarTricksSimulator final : public Component {
public:
    using State = CarTricksSimulatorState;

    void AddPhysicsJobs(CarPhysicsJobRunner& runner);
    void RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner);
    void ClearCompletedTrickStates();
    void RealtimeEventLoop(ICarEventRaiser& eventRaiser, const CarSimulatorState& carSimulatorState);
    void Simulate(const CarSimulatorState& carSimulatorState);
    float CalculatePointsForNitroGain() const;

    void GetTrickStates(std::vector<TrickState>& output) const;
    void SetTrickStates(const std::vector<TrickState>& states);
    State GetState() const;
    void SetState(const State& state);

    void Awake() override;
    FIELDS(CarTricksSimulator)

private:
    std::vector<ICarTrickSimulator*> _carTrickSimulators;  // parts of this car: they go with it
};
