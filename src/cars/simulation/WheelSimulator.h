// A wheel is a ray down from a corner of the body. It tells whether the wheel stands on the ground and how far its
// spring is pressed; from that the wheel pushes the car's rigid body where it touches: up by its spring, sideways by
// its grip, which a drift takes away.
#pragma once
#include "cars/CarReceivers.h"
#include "cars/events/CarEvent.h"
#include "cars/simulation/CarPhysicsJobRunner.h"
#include "cars/simulation/CarSensors.h"
#include "cars/simulation/WheelSimulatorConfig.h"
#include "cars/simulation/WheelStates.h"
#include "engine/physics/RigidBody.h"

class WheelSimulator final : public Component, public ICarEventHandler, public ICarBuildReceiver {
public:
    using State = WheelSimulatorState;
    static constexpr float RaycastYBuffer = 0.01f;

    WheelIdentifier Identifier() const { return _identifier; }
    void SetCarBuild(const CarBuild& carBuild) override;

    void SchedulePhysicsJobs(CarPhysicsJobRunner& runner);
    void RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner);
    void GenerateCarEvents(ICarEventRaiser& raiser);
    void UpdateDynamicState(const BodySimulatorState& body, float steered);
    void Simulate(const BodySimulatorState& body, const WheelStates& wheels);

    CarEventSourceId GetCarEventSourceId() const override;
    void ProcessCarEvent(const CarEvent* carEvent) override;

    const State& GetState() const { return _activeSimulatorState; }
    void SetState(const State& state) { _activeSimulatorState = state; }
    void SetSyncedState(const State::SyncedState& state) { _activeSimulatorState.Synced = state; }
    void ResetState();

    void Awake() override;
    FIELDS(WheelSimulator, _rigidbody, _sensors, _identifier, _wheelConfig)

private:
    friend class CarTuner;
    const SpringInfo& Spring() const;

    Ref<RigidBody> _rigidbody;
    Ref<CarSensors> _sensors;
    WheelIdentifier _identifier = WheelIdentifier::FrontLeft;
    WheelSimulatorConfig _wheelConfig;

    State _activeSimulatorState;
    Ref<SuspensionDefinition> _activeSuspensionDefinition;
    Ref<SuspensionTypes> _suspensionTypes;
    RaycastCommand _groundHitCommand;
    CarPhysicsJobTicket _groundHitJob;
    RaycastHit _groundHitJobResult;
};
