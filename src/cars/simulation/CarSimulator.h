// A car's arcade physics: one body and four wheels that act on one rigid body. Every step has three phases: changes are
// noticed and raised as events, what follows from them is worked out, and forces are applied.
//
// Physics tells of contacts after its step, so they count in the next one.
#pragma once
#include "cars/simulation/BodySimulator.h"
#include "cars/simulation/WheelSimulator.h"
#include "engine/physics/Contacts.h"

class CarSimulator final : public Component, public IContactReceiver {
public:
    using State = CarSimulatorState;

    BodySimulator& Body() const { return *_body; }
    WheelSimulator& GetWheel(WheelIdentifier identifier) const;

    void AddPhysicsJobs(CarPhysicsJobRunner& runner);
    void RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner);
    void RealtimeEventLoop(const CarInput& input, ICarEventRaiser& raiser);
    void UpdateDynamicStates(const CarInput& input);
    void Simulate();

    State GetState() const;
    void SetState(const State& state);
    void ResetState();

    void Awake() override;
    void OnContactEnter(const Contact& contact) override;
    void OnContactStay(const Contact& contact) override;
    FIELDS(CarSimulator, _body, _wheels)

private:
    WheelStates GetWheelStates() const;

    Ref<BodySimulator> _body;
    std::vector<Ref<WheelSimulator>> _wheels;  // in any order
    std::array<Ref<WheelSimulator>, 4> _wheelsInOrder;
    int _collisionFlag = 0;  // the layers touched since the last simulation
};
