/*
 * Runs one car's physics step and is the entry for its state, recording, playback and teleports.
 * FixedUpdate takes its input and events either from the player or from a replay, passes them
 * through the car and trick simulators, and collects the outcome in _stepState. Corrections and
 * teleports change the car after that snapshot, so they also have to renew _stepState before it
 * goes to the recorders, the visualiser and the sound.
 */
#include "cars/CarManager.h"

#include "cars/CarManagerPhysicsJobScheduler.h"
#include "cars/input/InputGenerators.h"
#include "engine/core/Log.h"
#include "engine/core/Waits.h"
#include "gamedata/carbuild/CarBuild.h"

REGISTER_TYPE(CarManager);

// Keeps a copy of its own. A pointer from CarBuild() is good until the next build is set.
void CarManager::SetCarBuild(const ::CarBuild& carBuild) { _carBuild = std::make_shared<const ::CarBuild>(carBuild); }

Scope CarManager::HoldBrake() const {
    return _inputGeneratorManager->AddInputGeneratorScope(std::make_shared<ForceBrakeInputGenerator>());
}

void CarManager::OnEnable() {
    CarManagerPhysicsJobScheduler::Register(*this);
    ListedComponent::OnEnable();
}
void CarManager::OnDisable() {
    CarManagerPhysicsJobScheduler::Unregister(*this);
    ListedComponent::OnDisable();
}

void CarManager::AddPhysicsJobs(CarPhysicsJobRunner& runner) {
    _simulator->AddPhysicsJobs(runner);
    if (_visualiser) _visualiser->AddPhysicsJobs(runner);
    _tricksSimulator->AddPhysicsJobs(runner);
}
void CarManager::RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner) {
    _simulator->RetrievePhysicsJobResults(runner);
    if (_visualiser) _visualiser->RetrievePhysicsJobResults(runner);
    _tricksSimulator->RetrievePhysicsJobResults(runner);
}

// -------------------------------------------------------------------------------------------------------------- state

void CarManager::SetCarPose(const CarVisualPose& pose) {
    if (_visualiser) _visualiser->SetPose(pose);
}

CarState CarManager::GetCarState() const {
    CarState state;
    GetTrickStates(state.TrickStates);
    state.RigidbodyState = GetRigidbodyState();
    state.CarSimulatorState = GetCarSimulatorState();
    state.TricksSimulatorState = GetTrickSimulatorState();
    return state;
}

void CarManager::SetCarState(const CarState& state) {
    SetRigidbodyState(state.RigidbodyState);
    SetCarSimulatorState(state.CarSimulatorState);
    SetTrickStates(state.TrickStates);
    SetTrickSimulatorState(state.TricksSimulatorState);
}

Scope CarManager::RecorderScope(CarRecorderManager::Recorder recorder) {
    // The recorder is started before it is moved into the scope. The scope may outlive the car,
    // which is why it checks its reference first.
    StartRecorder(recorder);
    return Scope([car = Ref(this), recorder = std::move(recorder)] {
        if (car) car->StopRecorder(recorder);
    });
}

void CarManager::StartPlayback(std::shared_ptr<const ICarReplay> carReplay) {
    // The controller returns the state in which the replay begins, and the car takes it on at
    // once, not in the next step.
    SetCarState(_replayPlaybackController->StartPlayback(std::move(carReplay)));
}

Scope CarManager::PlaybackScope(std::shared_ptr<const ICarReplay> carReplay) {
    StartPlayback(std::move(carReplay));
    return Scope([car = Ref(this)] {
        if (car) car->StopPlayback();
    });
}

// Only notes the wish; CarryOutTeleport fulfils it in the physics step. Of several calls before
// that, the last one counts.
void CarManager::Teleport(const PosAndRot& target) {
    _teleportQueued = true;
    _teleportTarget = target;
}

void CarManager::ResetToLocation(Vec3 position, Quat rotation) {
    // Only places chosen through here are remembered. A rescue calls Teleport directly.
    _rescue.Remember({position, rotation});
    Teleport({position, rotation});
}

Task<> CarManager::ResetToLocationAsync(Vec3 position, Quat rotation, CancelToken cancellation) {
    ResetToLocation(position, rotation);
    // The flag falls when the step has moved the car. A second reset before that step replaces the
    // target, and both waits end together.
    co_await WaitUntil([this] { return !_teleportQueued; }, cancellation);
}

Task<> CarManager::ResetInPlaceAsync(CancelToken cancellation) {
    // The pose is read now, at the call, and not when the step comes.
    return ResetToLocationAsync(_rigidbody->Position(), _rigidbody->Rotation(), std::move(cancellation));
}

// --------------------------------------------------------------------------------------------------------------- step

void CarManager::FixedUpdate() {
    // Starting or stopping playback during the step counts from the next one.
    bool isPlayingBack = IsPlayingBack();
    _recorderManager->FrameStart();
    const CarInput input = TakeInput(isPlayingBack);
    // TakeInput stops a playback that fails. The rest of the step then runs live, with the
    // player's input.
    isPlayingBack = isPlayingBack && IsPlayingBack();

    _recorderManager->PreCarSimulatorEventLoop();
    if (isPlayingBack)
        _eventManager->ReplayEvents(_replayedCarSimulatorEvents);
    else
        _simulator->RealtimeEventLoop(input, *_eventManager);
    _recorderManager->PostCarSimulatorEventLoop();
    _simulator->UpdateDynamicStates(input);
    _simulator->Simulate();
    // The tricks are judged by the state after the forces, so this has to follow Simulate.
    _stepState.CarSimulatorState = _simulator->GetState();

    // Completed tricks are cleared here and not at the end of a step, so the step that completes
    // one still records it.
    _tricksSimulator->ClearCompletedTrickStates();
    _recorderManager->PreTrickSimulatorEventLoop();
    if (isPlayingBack)
        _eventManager->ReplayEvents(_replayedTrickEvents);
    else
        _tricksSimulator->RealtimeEventLoop(*_eventManager, _stepState.CarSimulatorState);
    _recorderManager->PostTrickSimulatorEventLoop();
    _tricksSimulator->Simulate(_stepState.CarSimulatorState);
    _tricksSimulator->GetTrickStates(_stepState.TrickStates);
    // The forces of this step are already done, so nitro earned now can drive the car from the
    // next step at the earliest.
    _simulator->Body().RegisterPointsForNitroGain(_tricksSimulator->CalculatePointsForNitroGain());
    _stepState.TricksSimulatorState = _tricksSimulator->GetState();

    if (isPlayingBack)
        FollowReplay();
    else if (const auto place = _rescue.Watch(_stepState.CarSimulatorState, *_rigidbody); place && !_teleportQueued)
        Teleport(*place);
    const bool wasTeleported = CarryOutTeleport();

    // Read after corrections and teleport, so the frame holds the place where the car really ends
    // the step.
    _stepState.RigidbodyState = GetRigidbodyState();
    _recorderManager->FrameEnd(input, _stepState, wasTeleported ? &_teleportTarget : nullptr);
    // The pose comes first, because the sound below reads it back through GetCarPose.
    if (_visualiser) _visualiser->PosePuppet(_stepState.CarSimulatorState);
    if (_carSoundSystem) _carSoundSystem->UpdateSoundEngine(_stepState.CarSimulatorState, GetCarPose());
}

CarInput CarManager::TakeInput(bool isPlayingBack) {
    CarInput input = _inputGeneratorManager->GetAccumulatedInput();
    if (isPlayingBack) {
        try {
            // Also fills both event lists for the replay loops. If this throws, input keeps the
            // player's value.
            input = _replayPlaybackController->GetCurrentFramePlaybackData(_replayedCarSimulatorEvents,
                                                                           _replayedTrickEvents);
        } catch (...) {
            Log::Exception(std::current_exception(), this);
            StopPlayback();  // it would fail in every step from now on
        }
    }
    // Done in playback too, so that a button pressed during a replay does not take effect after
    // it.
    _inputGeneratorManager->SetAccumulatedInputNeedsReset();
    _inputGeneratorManager->ConsumeAccumulatedTriggerInputs();
    return input;
}

void CarManager::FollowReplay() {
    const auto correction = _replayPlaybackController->StepPlaybackForwardOneFrame();
    if (correction.Keyframe) {
        const bool isSmoothed = _visualiser && !correction.Teleport;
        // The visualiser has to note the old place before the state jumps, and starts to slide
        // only after it. With a teleport there is nothing to smooth.
        if (isSmoothed) _visualiser->PrepareForErrorCorrection();
        SetCarState(*correction.Keyframe);
        if (isSmoothed) _visualiser->StartErrorCorrection();
        // The snapshot was taken before the correction; without these lines the recorders would
        // get the uncorrected state.
        _stepState.CarSimulatorState = correction.Keyframe->CarSimulatorState;
        _stepState.TricksSimulatorState = correction.Keyframe->TricksSimulatorState;
        _tricksSimulator->GetTrickStates(_stepState.TrickStates);
    }
    // Queued after the keyframe, so the teleport has the last word. CarryOutTeleport performs it
    // later in this same step.
    if (correction.Teleport) ResetToLocation(correction.Teleport->Position, correction.Teleport->Rotation);
}

bool CarManager::CarryOutTeleport() {
    // The flag is cleared first, so a teleport asked for by a listener of Teleported stays queued
    // for the next step.
    if (!std::exchange(_teleportQueued, false)) return false;
    SetRigidbodyState(RigidbodyState(_teleportTarget));
    _simulator->ResetState();
    if (_visualiser) _visualiser->ResetVisuals();
    SetTrickSimulatorState({});
    SetTrickStates({});
    // Raised once body, simulators and visuals are reset, so that listeners find the car in its
    // new place.
    Teleported.Raise();
    _stepState.CarSimulatorState = _simulator->GetState();
    _stepState.TrickStates.clear();
    _stepState.TricksSimulatorState = _tricksSimulator->GetState();
    return true;
}
