// The arcade physics of a car's body, on the car's one rigid body.
//
// A tap of the handbrake switches grip off. The steering key then turns the car against its rear wheels, which pull the
// tail back in line: a key held is a wider slide, a key released a narrower one. Below the body an air cushion, a grid
// of short rays, keeps it off the ground.
//
// In each step the car simulator asks for events, then for the dynamic state, then for the forces.
#pragma once
#include "cars/CarReceivers.h"
#include "cars/events/CarEvent.h"
#include "cars/simulation/BodyTuning.h"
#include "cars/simulation/CarPhysicsJobRunner.h"
#include "cars/simulation/CarSensors.h"
#include "cars/simulation/NitroCheaterWatcher.h"
#include "cars/simulation/ObstacleRelease.h"
#include "cars/simulation/WheelStates.h"
#include "engine/physics/RigidBody.h"
#include "foundation/PosAndRot.h"

class BodySimulator final : public Component, public ICarEventHandler, public ICarBuildReceiver, public BodyTuning {
public:
    using State = BodySimulatorState;
    // Rays begin this far above their place, so that ground right there is met. Metres.
    static constexpr float RaycastYBuffer = 0.01f;

    void SetCarBuild(const CarBuild& carBuild) override;
    void SetProgressThroughPrRange(Percent progress) { _progressThroughPrRange = progress; }

    void SchedulePhysicsJobs(CarPhysicsJobRunner& runner);
    void RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner);
    void GenerateCarEvents(ICarEventRaiser& raiser, const CarInput& input, const WheelStates& wheels);
    void UpdateDynamicState(const CarInput& input);
    void Simulate(const State& state, const WheelStates& wheels);

    CarEventSourceId GetCarEventSourceId() const override { return CarEventSourceId::Body; }
    void ProcessCarEvent(const CarEvent* carEvent) override;

    void RegisterPointsForNitroGain(float points);
    void QueueEngineStateChange(bool engineOn) { _queuedEngineState = engineOn; }
    void WakeUp();  // and keeps it from falling asleep for half a second
    void SetBrakeForceMultiplier(float multiplier) { _brakeForceMultiplier = multiplier; }
    void SetCollisionLayers(int layers) { _currentCollisionLayers = layers; }
    void TouchWall(const Contact& contact);
    float SteeringOfWheels() const;  // what walls leave of it

    const State& GetState() const { return _activeSimulatorState; }
    void SetState(const State& state);
    void SetSyncedState(const State::SyncedState& state) { _activeSimulatorState.Synced = state; }
    void ResetState();
    bool IsCheater() const { return _nitroCheaterWatcher.IsCheater(); }

    void Awake() override;
    FIELDS_OF_DERIVED(BodySimulator, BodyTuning, _rigidbody, _sensors)

private:
    friend class CarTuner;

    void RaiseEngineEvents(ICarEventRaiser& raiser);
    void RaiseGroundEvents(ICarEventRaiser& raiser, const WheelStates& wheels);
    void RaiseDriftEvents(ICarEventRaiser& raiser, const CarInput& input, const WheelStates& wheels);
    bool ShouldDriftEnd(const CarInput& input, const WheelStates& wheels) const;
    void RaiseNitroEvents(ICarEventRaiser& raiser, const CarInput& input);
    void RaiseSleepEvents(ICarEventRaiser& raiser, const CarInput& input);
    void UpdateMotion();
    void UpdateCentreOfMass();
    void ApplyDriftTorques(const State& state);
    void ApplyDriveForce(const State& state, const WheelStates& wheels);
    void ApplyAirCushion();

    Ref<RigidBody> _rigidbody;
    Ref<CarSensors> _sensors;

    State _activeSimulatorState;
    Percent _progressThroughPrRange;
    float _lengthBetweenWheels = 0;
    Vec3 _assignedCenterOfMass{0};
    int _currentCollisionLayers = 0;
    float _brakeForceMultiplier = 1;
    float _forceWakeUpTimer = 0;
    std::optional<bool> _queuedEngineState;
    std::optional<PosAndRot> _recoveryPosRot;  // where all four wheels last stood on the ground
    NitroCheaterWatcher _nitroCheaterWatcher;
    ObstacleRelease _release;
    std::vector<Vec3> _airCushionLocalRaycastOrigins;
    std::vector<CarPhysicsJobTicket> _airCushionJobTickets;
    std::vector<RaycastHit> _airCushionJobResults;
};
