/*
 * Leads one body and four wheels through each physics step and gathers their states into one. Rays
 * are queued and read back first; then RealtimeEventLoop raises events, UpdateDynamicStates works
 * out what follows, and Simulate applies forces. Contacts gather in _collisionFlag, which
 * RealtimeEventLoop hands to the body and Simulate clears, so that order must hold.
 */
#include "cars/simulation/CarSimulator.h"

#include "engine/physics/Collider.h"

REGISTER_TYPE(CarSimulator);

void CarSimulator::Awake() {
    // The number of the identifier is the index, which gives every loop and state the same order.
    // Of two wheels with the same identifier the first keeps the place. All four places need a
    // wheel, because the other methods use each of them.
    for (const auto& wheel : _wheels) {
        auto& place = _wheelsInOrder[std::size_t(wheel->Identifier())];
        if (!place) place = wheel;
    }
}

WheelSimulator& CarSimulator::GetWheel(WheelIdentifier identifier) const {
    if (identifier < WheelIdentifier::FrontLeft || identifier > WheelIdentifier::RearRight)
        throw std::out_of_range("identifier");
    return *_wheelsInOrder[std::size_t(identifier)];
}

void CarSimulator::AddPhysicsJobs(CarPhysicsJobRunner& runner) {
    _body->SchedulePhysicsJobs(runner);
    for (const auto& wheel : _wheelsInOrder) wheel->SchedulePhysicsJobs(runner);
}

void CarSimulator::RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner) {
    _body->RetrievePhysicsJobResults(runner);
    for (const auto& wheel : _wheelsInOrder) wheel->RetrievePhysicsJobResults(runner);
}

void CarSimulator::RealtimeEventLoop(const CarInput& input, ICarEventRaiser& raiser) {
    _body->SetCollisionLayers(_collisionFlag);
    for (const auto& wheel : _wheelsInOrder) wheel->GenerateCarEvents(raiser);
    // The wheel states are fetched after the wheels have raised their events, so the body gets
    // whatever those changed.
    _body->GenerateCarEvents(raiser, input, GetWheelStates());
}

void CarSimulator::UpdateDynamicStates(const CarInput& input) {
    // The body goes first, because the wheels take its updated state and steering.
    _body->UpdateDynamicState(input);
    for (const auto& wheel : _wheelsInOrder) wheel->UpdateDynamicState(_body->GetState(), _body->SteeringOfWheels());
}

void CarSimulator::Simulate() {
    // Copies: no part sees what another one does in this step.
    const auto body = _body->GetState();
    const auto wheels = GetWheelStates();
    _body->Simulate(body, wheels);
    for (const auto& wheel : _wheelsInOrder) wheel->Simulate(body, wheels);
    // Cleared only after the event loop has read it; the contacts that physics reports next fill
    // it for the following step.
    _collisionFlag = 0;
}

WheelStates CarSimulator::GetWheelStates() const {
    return {_wheelsInOrder[0]->GetState(), _wheelsInOrder[1]->GetState(), _wheelsInOrder[2]->GetState(),
            _wheelsInOrder[3]->GetState()};
}

CarSimulator::State CarSimulator::GetState() const {
    const auto wheels = GetWheelStates();
    return {_body->GetState(), wheels[0], wheels[1], wheels[2], wheels[3]};
}

void CarSimulator::SetState(const State& state) {
    _body->SetState(state.Body);
    _wheelsInOrder[0]->SetState(state.FrontLeftWheel);
    _wheelsInOrder[1]->SetState(state.FrontRightWheel);
    _wheelsInOrder[2]->SetState(state.RearLeftWheel);
    _wheelsInOrder[3]->SetState(state.RearRightWheel);
}

void CarSimulator::ResetState() {
    _body->ResetState();
    for (const auto& wheel : _wheelsInOrder) wheel->ResetState();
}

void CarSimulator::OnContactEnter(const Contact& contact) {
    const Layer layer = contact.other.Owner().GetLayer();
    // One bit for each layer: several contacts with the same layer leave one bit, and different
    // layers add up.
    _collisionFlag |= int(MaskOf(layer));
    if (layer == Layer::Wall) _body->TouchWall(contact);
}
// A lasting contact has to count again in each step, since Simulate has cleared the flag in
// between.
void CarSimulator::OnContactStay(const Contact& contact) { OnContactEnter(contact); }
