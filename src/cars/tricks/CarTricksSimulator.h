// All tricks of one car. They come in the order in which they stand on the car; some look at others before them.
#pragma once
#include "cars/tricks/ICarTrickSimulator.h"
#include "cars/tricks/TricksState.h"
#include "engine/scene/Component.h"

class BigDriftTrickSimulator;
class CleanDrivingTrickSimulator;
class DonutTrickSimulator;
class DriftSwitchTrickSimulator;
class DriftTrickSimulator;
class HandbrakeTurnTrickSimulator;
class LandIntoDriftTrickSimulator;
class NearMissTrickSimulator;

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
    FIELDS(CarTricksSimulator, _driftTrickSimulator, _bigDriftTrickSimulator, _driftSwitchTrickSimulator,
           _cleanDrivingTrickSimulator, _nearMissTrickSimulator, _donutTrickSimulator, _handbrakeTurnTrickSimulator,
           _landIntoDriftSimulator)

private:
    std::vector<ICarTrickSimulator*> _carTrickSimulators;  // parts of this car: they go with it
    // Those that remember something.
    Ref<DriftTrickSimulator> _driftTrickSimulator;
    Ref<BigDriftTrickSimulator> _bigDriftTrickSimulator;
    Ref<DriftSwitchTrickSimulator> _driftSwitchTrickSimulator;
    Ref<CleanDrivingTrickSimulator> _cleanDrivingTrickSimulator;
    Ref<NearMissTrickSimulator> _nearMissTrickSimulator;
    Ref<DonutTrickSimulator> _donutTrickSimulator;
    Ref<HandbrakeTurnTrickSimulator> _handbrakeTurnTrickSimulator;
    Ref<LandIntoDriftTrickSimulator> _landIntoDriftSimulator;
};
