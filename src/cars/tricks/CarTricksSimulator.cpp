#include "cars/tricks/CarTricksSimulator.h"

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

CarTricksSimulator::State CarTricksSimulator::GetState() const { return {}; }
void CarTricksSimulator::SetState(const State&) {}
