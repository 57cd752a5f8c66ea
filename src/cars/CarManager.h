// The hub of one car, on the root of its object: the rest of the game drives, records, replays and moves a car only
// through it.
//
// Each physics step runs in one order: input, car events, dynamic state, forces, tricks, nitro gain, replay correction,
// teleport, recording, and at last what is seen and heard. One step is one frame of every recording. So events count
// before any force of their step, and the visible car is exactly what was recorded.
#pragma once
#include "cars/CarDriver.h"
#include "cars/CarPuppet.h"
#include "cars/input/CarInputGeneratorManager.h"
#include "cars/replay/CarRecorderManager.h"
#include "cars/replay/CarReplayPlaybackController.h"
#include "cars/simulation/Rescue.h"
#include "cars/tricks/CarTricksSimulator.h"
#include "engine/core/Event.h"
#include "engine/scene/ListedComponent.h"

class QvrMaterialPropertyManager;

class CarManager final : public ListedComponent<CarManager>,
                         public ICarBuildReceiver,
                         public ICarDriverReceiver,
                         public ICarPhysicsJobSource {
public:
    RigidBody& Rigidbody() const { return *_rigidbody; }
    CarInputGeneratorManager& InputGeneratorManager() const { return *_inputGeneratorManager; }
    const std::shared_ptr<::CarDriver>& CarDriver() const { return _carDriver; }
    const ::CarBuild* CarBuild() const { return _carBuild.get(); }
    QvrMaterialPropertyManager* MaterialPropertyManager() const;  // none on a car that is not shown
    bool IsCheater() const { return _simulator->Body().IsCheater(); }
    Event<> Teleported;

    void SetCarDriver(const std::shared_ptr<::CarDriver>& carDriver) override { _carDriver = carDriver; }
    void SetCarBuild(const ::CarBuild& carBuild) override;

    void AddPhysicsJobs(CarPhysicsJobRunner& runner) override;
    void RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner) override;

    void SetEngineState(bool engineOn) { _simulator->Body().QueueEngineStateChange(engineOn); }
    Scope HoldBrake() const;  // fully, whatever the player does
    void WakeUp() { _simulator->Body().WakeUp(); }

    // Read and written at once; no events are raised.
    CarVisualPose GetCarPose() const { return _visualiser ? _visualiser->GetPose() : CarVisualPose{}; }
    void SetCarPose(const CarVisualPose& pose);
    RigidbodyState GetRigidbodyState() const { return RigidbodyState(*_rigidbody); }
    void SetRigidbodyState(const RigidbodyState& state) { state.Restore(*_rigidbody); }
    CarSimulator::State GetCarSimulatorState() const { return _simulator->GetState(); }
    void SetCarSimulatorState(const CarSimulator::State& state) { _simulator->SetState(state); }
    void GetTrickStates(std::vector<TrickState>& output) const { _tricksSimulator->GetTrickStates(output); }
    void SetTrickStates(const std::vector<TrickState>& states) { _tricksSimulator->SetTrickStates(states); }
    CarTricksSimulator::State GetTrickSimulatorState() const { return _tricksSimulator->GetState(); }
    void SetTrickSimulatorState(const CarTricksSimulator::State& state) { _tricksSimulator->SetState(state); }
    CarState GetCarState() const;
    void SetCarState(const CarState& state);

    void StartRecorder(const CarRecorderManager::Recorder& recorder) { _recorderManager->StartRecorder(recorder); }
    void StopRecorder(const CarRecorderManager::Recorder& recorder) { _recorderManager->StopRecorder(recorder); }
    Scope RecorderScope(CarRecorderManager::Recorder recorder);

    void StartPlayback(std::shared_ptr<const ICarReplay> carReplay);
    void StopPlayback() { _replayPlaybackController->StopPlayback(); }
    bool IsPlayingBack() const { return _replayPlaybackController->IsPlayingBack(); }
    Scope PlaybackScope(std::shared_ptr<const ICarReplay> carReplay);

    // The next physics step moves the car there, at rest. Cancelling ends the wait alone.
    void ResetToLocation(Vec3 position, Quat rotation);
    void ResetInPlaceImmediate() { ResetToLocation(_rigidbody->Position(), _rigidbody->Rotation()); }
    Task<> ResetToLocationAsync(Vec3 position, Quat rotation, CancelToken cancellation = {});
    Task<> ResetInPlaceAsync(CancelToken cancellation = {});

    void OnEnable() override;
    void OnDisable() override;
    void FixedUpdate() override;
    FIELDS(CarManager, _rigidbody, _eventManager, _inputGeneratorManager, _simulator, _tricksSimulator, _visualiser,
           _carSoundSystem, _recorderManager, _replayPlaybackController)

private:
    CarInput TakeInput(bool isPlayingBack);
    void FollowReplay();
    void Teleport(const PosAndRot& target);
    bool CarryOutTeleport();

    Ref<RigidBody> _rigidbody;
    Ref<CarEventManager> _eventManager;
    Ref<CarInputGeneratorManager> _inputGeneratorManager;
    Ref<CarSimulator> _simulator;
    Ref<CarTricksSimulator> _tricksSimulator;
    Ref<ICarVisualiser> _visualiser;       // none on a car that is not shown
    Ref<ICarSoundSystem> _carSoundSystem;  // none on a silent one
    Ref<CarRecorderManager> _recorderManager;
    Ref<CarReplayPlaybackController> _replayPlaybackController;

    bool _teleportQueued = false;
    PosAndRot _teleportTarget;
    Rescue _rescue;
    std::shared_ptr<::CarDriver> _carDriver;
    std::shared_ptr<const ::CarBuild> _carBuild;

    // Of the running step; members, so that their memory is reused.
    CarState _stepState;
    std::vector<CarEventEnvelope> _replayedCarSimulatorEvents, _replayedTrickEvents;
};
