#include "cars/tricks/CarTricksSimulator.h"

#include "cars/tricks/DriftTrickSimulators.h"
#include "cars/tricks/NearMissTrickSimulator.h"
#include "cars/tricks/SpeedTrickSimulators.h"
#include "cars/tricks/TurnTrickSimulators.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(CarTricksSimulator);

void CarTricksSimulator::Awake() { _carTrickSimulators = Owner().GetAllInChildren<ICarTrickSimulator>(true); }

void CarTricksSimulator::AddPhysicsJobs(CarPhysicsJobRunner& runner) {
    for (auto* trick : _carTrickSimulators) trick->SchedulePhysicsJobs(runner);
}
void CarTricksSimulator::RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner) {
    for (auto* trick : _carTrickSimulators) trick->RetrievePhysicsJobResults(runner);
}
void CarTricksSimulator::ClearCompletedTrickStates() {
    for (auto* trick : _carTrickSimulators) trick->ClearCompletedTrickStates();
}
void CarTricksSimulator::RealtimeEventLoop(ICarEventRaiser& eventRaiser, const CarSimulatorState& carSimulatorState) {
    for (auto* trick : _carTrickSimulators) trick->GenerateCarEvents(eventRaiser, carSimulatorState);
}
void CarTricksSimulator::Simulate(const CarSimulatorState& carSimulatorState) {
    for (auto* trick : _carTrickSimulators) trick->Simulate(carSimulatorState);
}

float CarTricksSimulator::CalculatePointsForNitroGain() const {
    float points = 0;
    for (const auto* trick : _carTrickSimulators) points += trick->CalculatePointsForNitroGain();
    return points;
}

void CarTricksSimulator::GetTrickStates(std::vector<TrickState>& output) const {
    output.clear();
    for (const auto* trick : _carTrickSimulators) trick->GetTrickStates(output);
}
void CarTricksSimulator::SetTrickStates(const std::vector<TrickState>& states) {
    for (auto* trick : _carTrickSimulators) trick->SetTrickStates(states);
}

CarTricksSimulator::State CarTricksSimulator::GetState() const {
    return {_driftTrickSimulator->GetState(),         _bigDriftTrickSimulator->GetState(),
            _driftSwitchTrickSimulator->GetState(),   _cleanDrivingTrickSimulator->GetState(),
            _nearMissTrickSimulator->GetState(),      _donutTrickSimulator->GetState(),
            _handbrakeTurnTrickSimulator->GetState(), _landIntoDriftSimulator->GetState()};
}

void CarTricksSimulator::SetState(const State& state) {
    _driftTrickSimulator->SetState(state.DriftTrickSimulatorState);
    _bigDriftTrickSimulator->SetState(state.BigDriftTrickSimulatorState);
    _driftSwitchTrickSimulator->SetState(state.DriftSwitchTrickSimulatorState);
    _cleanDrivingTrickSimulator->SetState(state.CleanDrivingTrickSimulatorState);
    _nearMissTrickSimulator->SetState(state.NearMissTrickSimulatorState);
    _donutTrickSimulator->SetState(state.DonutTrickSimulatorState);
    _handbrakeTurnTrickSimulator->SetState(state.HandbrakeTurnTrickSimulatorState);
    _landIntoDriftSimulator->SetState(state.LandIntoDriftTrickSimulatorState);
}
