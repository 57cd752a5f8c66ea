/*
 * Simulates the body of a car: its state, the events that change it and the forces on the
 * rigidbody. GenerateCarEvents compares physics and input with the synced state and raises events
 * for the differences; ProcessCarEvent writes them into that state. UpdateDynamicState then
 * derives the values that change from step to step, and Simulate turns a state into drag, torques
 * and forces. The air cushion rays are scheduled first and fetched later, and both the scrape
 * factor and the cushion's push use their results.
 */
#include "cars/simulation/BodySimulator.h"

#include <glm/gtx/quaternion.hpp>
#include "cars/events/BodyEvents.h"
#include "engine/core/Time.h"
#include "foundation/VectorUtility.h"
#include "model/PerformanceRankUtility.h"

void BodySimulator::SetCarBuild(const CarBuild& carBuild) {
    _progressThroughPrRange = PerformanceRankUtility::GetProgressThroughPrRange(carBuild);
}

REGISTER_TYPE(BodySimulator);

namespace {

constexpr float MetresPerSecondToKmh = 3.6f;

// Zero counts as positive, so the result is never 0.
float SignOf(float value) { return value >= 0 ? 1.0f : -1.0f; }
// Three rays get 0, 0.5 and 1. A single one gets 0, which avoids dividing by zero.
float EvenGridShare(int index, int count) { return count > 1 ? float(index) / float(count - 1) : 0; }

}  // namespace

void BodySimulator::Awake() {
    if (!_rigidbody || !_sensors) return;
    // Comes before the body is set up because it also assigns the centre of mass.
    ResetState();

    const auto cushion = _sensors->GetAirCushionOffsetAndSize();
    _airCushionLocalRaycastOrigins.clear();
    // Lays the ray origins as a grid over the top of the cushion. Taking 0.5 from the shares
    // centres it: with a width of 2, three rays across start at -1, 0 and 1.
    for (int i = 0; i < _airCushionRaycastInfo.ChecksWidth; ++i) {
        for (int j = 0; j < _airCushionRaycastInfo.ChecksDepth; ++j)
            _airCushionLocalRaycastOrigins.emplace_back(
                cushion.Size.x * (EvenGridShare(i, _airCushionRaycastInfo.ChecksWidth) - 0.5f),
                cushion.Offset.y + cushion.Size.y / 2,
                cushion.Size.z * (EvenGridShare(j, _airCushionRaycastInfo.ChecksDepth) - 0.5f));
    }
    // Tickets and results have one slot for each origin, at the same index.
    _airCushionJobTickets.resize(_airCushionLocalRaycastOrigins.size());
    _airCushionJobResults.resize(_airCushionLocalRaycastOrigins.size());

    _rigidbody->Mass = _mass;
    _rigidbody->Drag = _groundedDrag;
    _rigidbody->AngularDrag = _groundedAngularDrag;
    _rigidbody->SetInertiaTensor(_tensor);
    _rigidbody->IsInterpolated = true;
    _rigidbody->SleepThreshold = _sleepThreshold;
    Owner().SetLocalPose({});
    Owner().SetLocalScale(Vec3{1});
}

void BodySimulator::ResetState() {
    _currentCollisionLayers = 0;
    _brakeForceMultiplier = 1;
    _forceWakeUpTimer = 0;
    _activeSimulatorState = {};
    _activeSimulatorState.Synced.EngineRunning = true;
    _activeSimulatorState.Synced.Grounded = true;
    // Together with the time below this makes the landing factor 0, so a car that has just been
    // reset doesn't behave as if it had come down from a jump.
    _activeSimulatorState.Synced.LastLandingForwardness = 1;
    _activeSimulatorState.Dynamic.TimeGrounded = _landingRecoveryTime;
    // Otherwise a long fall could put the car back to a place from before the reset.
    _recoveryPosRot.reset();
    _nitroCheaterWatcher.Reset();
    _release.Reset();
    UpdateCentreOfMass();
}

void BodySimulator::SetState(const State& state) {
    _activeSimulatorState = state;
    // The watcher is told wherever nitro is set outright, here and at a NitroSyncEvent, and
    // Simulate shows it the values that are driven with.
    _nitroCheaterWatcher.StateWasSet(state.Dynamic.NitroChargeAmount, state.Dynamic.NitroActiveAmount > Percent::Zero);
}

void BodySimulator::TouchWall(const Contact& contact) {
    for (const auto& point : contact.points)
        _release.Touch(point, *_rigidbody, _sensors->GetBoxColliderOffsetAndSize().Size * 0.5f, _obstacleRelease);
}

// The wheels may steer differently from the input, since _release has its say at obstacles. Drift
// torques use the plain steering instead.
float BodySimulator::SteeringOfWheels() const {
    const auto& dynamic = _activeSimulatorState.Dynamic;
    return _release.Steering(_obstacleRelease, dynamic.Steering, dynamic.Speed);
}

void BodySimulator::WakeUp() {
    // For half a second RaiseSleepEvents can't send the car back to sleep, even if it stands
    // still.
    _forceWakeUpTimer = 0.5f;
    if (_rigidbody) _rigidbody->WakeUp();
}

void BodySimulator::UpdateCentreOfMass() {
    if (!_rigidbody || !_sensors) return;
    // Measured once, as the distance between front and rear wheels along the car, and then kept.
    if (_lengthBetweenWheels <= 0)
        _lengthBetweenWheels = std::abs(_sensors->GetWheelDetectorOriginAndLength(WheelIdentifier::FrontLeft).Origin.z -
                                        _sensors->GetWheelDetectorOriginAndLength(WheelIdentifier::RearLeft).Origin.z);
    const float shift = _centerOfMassForwardShiftOverSpeed.Evaluate(_activeSimulatorState.Dynamic.Speed);
    // The curve's shift is a share of half that length: 0.5 with 2.6 between the wheels and a full
    // offset moves the centre forward by 0.65.
    const Vec3 wanted{0, _centerOfMassYOffset,
                      shift * _lengthBetweenWheels / 2 * _centerOfMassForwardOffset.Value0To1()};
    // Simulate comes here in each waking step, so the body is left alone unless an axis moved by
    // 0.00001 or more.
    if (glm::all(glm::lessThan(glm::abs(wanted - _assignedCenterOfMass), Vec3{0.00001f}))) return;
    _assignedCenterOfMass = wanted;
    _rigidbody->SetCentreOfMass(wanted);
}

// --------------------------------------------------------------------------------------------------------------- rays

void BodySimulator::SchedulePhysicsJobs(CarPhysicsJobRunner& runner) {
    const Pose pose{_rigidbody->Position(), _rigidbody->Rotation()};
    const Vec3 up = pose.rotation * Up;
    // Rays start higher by the buffer and are longer by as much, so ground right at the top of the
    // cushion is still hit. ApplyAirCushion takes the buffer off again.
    const float length = _sensors->GetAirCushionOffsetAndSize().Size.y + RaycastYBuffer;
    for (std::size_t i = 0; i < _airCushionLocalRaycastOrigins.size(); ++i)
        _airCushionJobTickets[i] = runner.AddRaycastJob({pose * _airCushionLocalRaycastOrigins[i] + up * RaycastYBuffer,
                                                         -up, length, _sensors->DrivableSurfaceLayerMask()});
}

// Needs the tickets of SchedulePhysicsJobs, and the runner must have done its jobs in between.
void BodySimulator::RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner) {
    runner.GetJobResults(_airCushionJobTickets, _airCushionJobResults);
}

// ------------------------------------------------------------------------------------------------------------- events

void BodySimulator::GenerateCarEvents(ICarEventRaiser& raiser, const CarInput& input, const WheelStates& wheels) {
    // The steps below raise events where something differs from the state, so an unchanged car
    // raises none. The state itself is left to ProcessCarEvent.
    RaiseEngineEvents(raiser);
    RaiseGroundEvents(raiser, wheels);
    RaiseDriftEvents(raiser, input, wheels);
    if (_currentCollisionLayers != _activeSimulatorState.Synced.CollisionLayers)
        raiser.Raise<BodyCollideChangeEvent>(*this, _currentCollisionLayers);
    RaiseNitroEvents(raiser, input);
    RaiseSleepEvents(raiser, input);
}

void BodySimulator::RaiseEngineEvents(ICarEventRaiser& raiser) {
    // Taking the request out of the queue lets it be raised once at most. One that asks for the
    // present state is dropped.
    const auto queued = std::exchange(_queuedEngineState, std::nullopt);
    if (queued && *queued != _activeSimulatorState.Synced.EngineRunning)
        raiser.Raise<EngineStateChangeEvent>(*this, *queued);
}

void BodySimulator::RaiseGroundEvents(ICarEventRaiser& raiser, const WheelStates& wheels) {
    const bool isOnGround = WheelStateUtility::GetGroundedWheelCount(wheels) > 0;
    if (isOnGround == _activeSimulatorState.Synced.Grounded) return;
    if (!isOnGround) return raiser.Raise<BodyGroundedEndEvent>(*this);
    // The conjugate of the rotation brings the velocity into the car's own axes, where z points
    // forward.
    const Vec3 velocity = glm::conjugate(_rigidbody->Rotation()) * _rigidbody->Velocity();
    // 1 is a landing along the nose, 0 one sideways or backwards. A local velocity of (3, -5, 4)
    // loses its y, has length 5 and gives 0.8.
    const float forwardness = MathUtility::Clamp01(VectorUtility::Normalised(VectorUtility::ZeroY(velocity)).z);
    raiser.Raise<BodyGroundedStartEvent>(*this, forwardness);
    // Coming down more than about 18 degrees off the nose starts a drift, without handbrake or a
    // least speed.
    if (forwardness < 0.95f) raiser.Raise<BodyDriftChangeEvent>(*this, true, _activeSimulatorState.Dynamic.DriftFactor);
}

void BodySimulator::RaiseDriftEvents(ICarEventRaiser& raiser, const CarInput& input, const WheelStates& wheels) {
    const auto& [synced, dynamic] = _activeSimulatorState;
    // A drift has to last its minimum time before it may end. A new one needs the handbrake
    // pressed afresh, a wheel on the ground and enough speed; holding the handbrake through the
    // end of one drift doesn't begin the next.
    const bool changes =
        synced.Drifting
            ? dynamic.TimeSinceDriftStateChange > _mininumTimeInDriftMode && ShouldDriftEnd(input, wheels)
            : input.Handbrake && dynamic.HasReleasedDriftInputSinceDrift &&
                  WheelStateUtility::GetGroundedWheelCount(wheels) > 0 && dynamic.Speed >= _speedToEnterDriftMode;
    // The present factor travels with the event, so the blend goes on from there instead of
    // jumping.
    if (changes) raiser.Raise<BodyDriftChangeEvent>(*this, !synced.Drifting, dynamic.DriftFactor);
}

bool BodySimulator::ShouldDriftEnd(const CarInput& input, const WheelStates& wheels) const {
    if (WheelStateUtility::GetGroundedWheelCount(wheels) == 0) return true;
    // Touching one of these layers ends the drift whatever the angle or the speed.
    if (LayerMask(_currentCollisionLayers) & _collisionLayersToTerminateDriftMode) return true;
    const auto& dynamic = _activeSimulatorState.Dynamic;
    // Without throttle a drift ends from a wider and wilder slide.
    const float angle = _driftAngleToMaintainDriftMode * (input.IsAccelerating() ? 1 : 1.5f);
    const float yawRate = _angularVelocityToMaintainDriftMode * (input.IsAccelerating() ? 1 : 1.25f);
    // All three are needed: little slide, little turning and no steering. A limit of 10 degrees
    // under throttle is 15 without it.
    if (std::abs(dynamic.DriftAngle) <= angle && std::abs(_rigidbody->AngularVelocity().y) <= yawRate &&
        !input.IsSteering())
        return true;
    // A slow car stops drifting unless it is on the throttle with brake and handbrake both
    // released.
    return dynamic.Speed <= _speedToMaintainDriftMode &&
           (!input.IsAccelerating() || input.IsBraking() || input.Handbrake);
}

void BodySimulator::RaiseNitroEvents(ICarEventRaiser& raiser, const CarInput& input) {
    const auto& dynamic = _activeSimulatorState.Dynamic;
    // A hit on these layers takes both the charge and the running nitro. Asking for an amount
    // above zero keeps the event from repeating while the contact lasts. This comes before the
    // trigger, so nitro can't be fired in the same step.
    if ((LayerMask(_currentCollisionLayers) & _collisionLayersToInteruptNitro) &&
        (dynamic.NitroChargeAmount > Percent::Zero || dynamic.NitroActiveAmount > Percent::Zero))
        raiser.Raise<NitroSyncEvent>(*this, Percent::Zero, Percent::Zero);
    else if (input.TriggerNitro && dynamic.NitroChargeAmount >= Percent::OneHundred)
        raiser.Raise<NitroSyncEvent>(*this, Percent::Zero, Percent::OneHundred);
}

void BodySimulator::RaiseSleepEvents(ICarEventRaiser& raiser, const CarInput& input) {
    _forceWakeUpTimer = std::max(_forceWakeUpTimer - Time::DeltaTime(), 0.0f);
    bool shouldSleep = false;
    // Throttle, reverse, air, a recent drift change or a forced wake each keep the car awake, and
    // wake it if it sleeps.
    if (_forceWakeUpTimer <= 0 && _activeSimulatorState.Synced.Grounded && !input.IsAccelerating() &&
        !input.IsReversing() && _activeSimulatorState.Dynamic.TimeSinceDriftStateChange > 1) {
        const Vec3 velocity = _rigidbody->Velocity(), spin = _rigidbody->AngularVelocity();
        // Kinetic energy per unit of mass, so the threshold doesn't depend on the weight. Without
        // spin it is half the speed squared: 0.1 metres per second gives 0.005.
        const float energy = (0.5f * _rigidbody->Mass * glm::dot(velocity, velocity) +
                              0.5f * glm::dot(_rigidbody->InertiaTensor(), spin * spin)) /
                             _rigidbody->Mass;
        shouldSleep = energy <= _rigidbody->SleepThreshold;
    }
    if (shouldSleep != _activeSimulatorState.Synced.Sleeping) raiser.Raise<BodySleepChangeEvent>(*this, shouldSleep);
}

// Events are told apart by class. Null or an unknown class matches no branch and changes nothing.
void BodySimulator::ProcessCarEvent(const CarEvent* carEvent) {
    auto& [synced, dynamic] = _activeSimulatorState;
    if (const auto* drift = dynamic_cast<const BodyDriftChangeEvent*>(carEvent)) {
        synced.Drifting = drift->DriftActive;
        synced.DriftFactorOnDriftChange = drift->DriftFactor;
        // The drift blend counts from this moment, starting at the factor stored above.
        dynamic.TimeSinceDriftStateChange = dynamic.TipInFactor = 0;
    } else if (const auto* landing = dynamic_cast<const BodyGroundedStartEvent*>(carEvent)) {
        synced.Grounded = true;
        synced.LastLandingForwardness = landing->LandingForwardness;
        // Both clocks restart at each change between ground and air, and UpdateDynamicState runs
        // the one that applies.
        dynamic.TimeGrounded = dynamic.TimeAirborne = 0;
    } else if (dynamic_cast<const BodyGroundedEndEvent*>(carEvent)) {
        synced.Grounded = false;
        dynamic.TimeGrounded = dynamic.TimeAirborne = 0;
    } else if (const auto* nitro = dynamic_cast<const NitroSyncEvent*>(carEvent)) {
        dynamic.NitroChargeAmount = nitro->ChargedAmount;
        dynamic.NitroActiveAmount = nitro->ActiveAmount;
        _nitroCheaterWatcher.StateWasSet(nitro->ChargedAmount, nitro->ActiveAmount > Percent::Zero);
    } else if (const auto* touch = dynamic_cast<const BodyCollideChangeEvent*>(carEvent)) {
        synced.CollisionLayers = touch->CollisionLayers;
        // The end of a contact comes as 0 layers and doesn't restart the clock, which from then on
        // counts up.
        if (touch->CollisionLayers != 0) dynamic.TimeSinceCollision = 0;
    } else if (const auto* sleep = dynamic_cast<const BodySleepChangeEvent*>(carEvent)) {
        synced.Sleeping = sleep->Sleep;
    } else if (const auto* engine = dynamic_cast<const EngineStateChangeEvent*>(carEvent)) {
        synced.EngineRunning = engine->IsRunning;
    }
}

// ------------------------------------------------------------------------------------------------------ dynamic state

void BodySimulator::UpdateMotion() {
    auto& dynamic = _activeSimulatorState.Dynamic;
    const Quat rotation = _rigidbody->Rotation();
    const Vec3 velocity = _rigidbody->Velocity(), up = rotation * Up;
    // Removes the movement along the car's own up, so slopes count as level and bouncing adds no
    // speed.
    const Vec3 onPlane = velocity - up * glm::dot(velocity, up);
    const float angle = SignedAngle(rotation * Forward, VectorUtility::Normalised(onPlane), up);
    // Below 1.5 km/h the direction of travel means little, so the angle is 0.
    dynamic.DriftAngle = glm::length(velocity) * MetresPerSecondToKmh < 1.5f ? 0 : angle;
    // Travel at 90 degrees or more from the nose counts as backwards: 10 metres per second in
    // reverse is -36. It uses the raw angle, so the sign is right even where DriftAngle was set to
    // 0.
    dynamic.Speed = glm::length(onPlane) * MetresPerSecondToKmh * (std::abs(angle) >= 90 ? -1 : 1);
}

void BodySimulator::UpdateDynamicState(const CarInput& input) {
    auto& [synced, dynamic] = _activeSimulatorState;
    const float step = Time::DeltaTime();
    const float rank = _progressThroughPrRange.Value0To1();
    // Comes first, because the curves below read the new speed and drift angle.
    UpdateMotion();

    (synced.Grounded ? dynamic.TimeGrounded : dynamic.TimeAirborne) += step;
    dynamic.TimeSinceCollision = synced.CollisionLayers != 0 ? 0 : dynamic.TimeSinceCollision + step;
    dynamic.TimeSinceDriftStateChange += step;
    dynamic.HandbrakeDownTime = input.Handbrake ? dynamic.HandbrakeDownTime + step : 0;

    // False throughout a drift. After it, the first step without handbrake sets it, and it stays
    // set until the next drift.
    dynamic.HasReleasedDriftInputSinceDrift =
        !synced.Drifting && (dynamic.HasReleasedDriftInputSinceDrift || !input.Handbrake);
    // Builds up gradually under throttle in a drift, but falls to 0 at once when either ends.
    dynamic.TipInFactor =
        synced.Drifting && input.IsAccelerating()
            ? MathUtility::MoveTowards(dynamic.TipInFactor, _tipInFactorMultiplierOverSpeed.Evaluate(dynamic.Speed),
                                       _tipInGainRate * step)
            : 0;
    dynamic.Steering = input.Steering();
    _release.Update(_obstacleRelease, dynamic.Speed, dynamic.Steering, _rigidbody->AngularVelocity().y);

    // In a drift the factor climbs from its value at the change, outside it falls from there. From
    // 0 with an enter time of 0.5 seconds it is 0.5 after 0.25; from 1 with an exit time of 2 it
    // is 0.5 after one second. In the air without a drift it is 0.
    float drift = 0;
    if (synced.Drifting)
        drift = synced.DriftFactorOnDriftChange +
                dynamic.TimeSinceDriftStateChange / _driftModeEnterTimeOverProgressThroughPrRange.Evaluate(rank);
    else if (synced.Grounded)
        drift = synced.DriftFactorOnDriftChange -
                dynamic.TimeSinceDriftStateChange / _driftModeExitTimeOverProgressThroughPrRange.Evaluate(rank);
    // Clamped before the speed multiplier, so that the multiplier scales a share from 0 to 1.
    dynamic.DriftFactor =
        MathUtility::Clamp01(drift) * _driftFactorMultiplierOverSpeed.Evaluate(std::abs(dynamic.Speed));

    // Must stay below 1, as 1 - full is a divisor. With 0.2, a forwardness of 0.2 or less counts
    // fully, 0.6 half and 1 not at all.
    const float full = _forwardnessForMaxLandingFactor;
    // Three shares multiplied: how recent the landing is, how fast the car goes and how far off
    // its nose it landed. One that is 0 cancels the effect.
    dynamic.LandingFactor = !synced.Grounded
                                ? 0
                                : (1 - MathUtility::Clamp01(dynamic.TimeGrounded / _landingRecoveryTime)) *
                                      MathUtility::Clamp01(std::abs(dynamic.Speed) / _speedForMaxLandingFactor) *
                                      (1 - MathUtility::Clamp01(synced.LastLandingForwardness - full) / (1 - full));

    // Runs from full to empty in _nitroChargeActiveTime: with 4 seconds, half a second takes
    // 0.125.
    dynamic.NitroActiveAmount =
        Percent::FromZeroToOne(std::max(dynamic.NitroActiveAmount.Value0To1() - step / _nitroChargeActiveTime, 0.0f));
    dynamic.Nitro = dynamic.NitroActiveAmount > Percent::Zero;

    // The share of rays that hit ground, from 0 to 1. Without rays it is 0 and not a division by
    // zero.
    const auto hits = std::ranges::count_if(_airCushionJobResults, [](const auto& hit) { return bool(hit); });
    dynamic.BottomScrapeFactor = _airCushionJobResults.empty() ? 0 : float(hits) / float(_airCushionJobResults.size());
    // Stored with the state because Simulate gets no input of its own and reads pedals from here.
    dynamic.Input = input;
}

void BodySimulator::RegisterPointsForNitroGain(float points) {
    auto& dynamic = _activeSimulatorState.Dynamic;
    const float gain = points / _pointsPerNitroCharge;
    // Nothing is gained while nitro burns. The negated comparison turns away zero, negative gains
    // and NaN alike.
    if (dynamic.Nitro || !(gain > 0)) return;
    const float charge = dynamic.NitroChargeAmount.Value0To1();
    // The gain is cut to the room that is left: 0.3 on a charge of 0.9 adds 0.1.
    dynamic.NitroChargeAmount = Percent::FromZeroToOne(charge + std::min(gain, 1 - charge));
}

// ------------------------------------------------------------------------------------------------------------- forces

void BodySimulator::Simulate(const State& state, const WheelStates& wheels) {
    const auto& [synced, dynamic] = state;
    _nitroCheaterWatcher.Simulated(dynamic.NitroChargeAmount, dynamic.Nitro);
    // A sleeping car gets no forces at all, since one would wake it.
    if (synced.Sleeping) return _rigidbody->Sleep();
    _rigidbody->WakeUp();

    _rigidbody->AngularDrag = synced.Grounded ? _groundedAngularDrag : _airborneAngularDrag;
    if (synced.Grounded)
        _rigidbody->Drag = _groundedDrag * _groundedDragMultiplierOverSpeed.Evaluate(std::abs(dynamic.Speed));
    else
        _rigidbody->Drag = dynamic.Input.IsAccelerating() ? _airborneDrag : _airborneDragNoAccel;
    // Goes by the speed in _activeSimulatorState, not by the state passed in.
    UpdateCentreOfMass();

    // With four wheels down the car stands somewhere it can be put back to.
    if (WheelStateUtility::GetGroundedWheelCount(wheels) == 4)
        _recoveryPosRot = PosAndRot(_rigidbody->Position(), _rigidbody->Rotation());
    // After more than 10 seconds in the air the car returns to its last such place, standing
    // still, or to a default pose if it had none. The clock isn't reset here, a ground event does
    // that.
    if (dynamic.TimeAirborne > 10) {
        _rigidbody->SetPose(_recoveryPosRot.value_or(PosAndRot{}));
        _rigidbody->SetVelocity(Vec3{0});
        _rigidbody->SetAngularVelocity(Vec3{0});
    }

    const Vec3 up = _rigidbody->Rotation() * Up;
    if (!dynamic.Input.IsReversing()) ApplyDriftTorques(state);
    if (!synced.Grounded) {
        // The shortest turn from the car's up to the world's. Its vector part is the axis times
        // the sine of half the angle, so the torque fades as the car rights itself: about 0.71 at
        // 90 degrees, 0 when level.
        const Quat upright = glm::rotation(up, Up);
        _rigidbody->AddTorque(Vec3{upright.x, upright.y, upright.z} * _airSelfRightForce, ForceMode::Acceleration);
    }
    // Pushes along the car's own down, which on a banked road is into the surface and not straight
    // down.
    _rigidbody->AddForce(-up * (synced.Grounded ? _downforce : _downforceAirborn), ForceMode::Acceleration);
    if (synced.Grounded) ApplyDriveForce(state, wheels);
    // In the air the throttle counts as 0 for the release push, as the wheels have nothing to
    // drive on.
    const float throttle = synced.Grounded ? dynamic.Input.Acceleration.Activation().Value0To1() : 0;
    _release.Push(_obstacleRelease, *_rigidbody, dynamic.Speed, throttle);
    ApplyAirCushion();
}

void BodySimulator::ApplyDriftTorques(const State& state) {
    const auto& dynamic = state.Dynamic;
    const float rank = _progressThroughPrRange.Value0To1();
    const float assist = _driftSteeringAssistForceOverProgressThroughPrRange.Evaluate(rank) * dynamic.Steering;
    // Works against the sign of the drift angle and grows with the throttle, while the assist
    // follows the steering.
    const float tipIn = -dynamic.TipInFactor * _tipInForceOverProgressThroughPrRange.Evaluate(rank) *
                        SignOf(dynamic.DriftAngle) * dynamic.Input.Acceleration.Activation().Value0To1();
    // Scaling both by the drift factor fades them in and out with the drift, and they vanish
    // without one.
    _rigidbody->AddLocalTorque(Up * ((assist + tipIn) * dynamic.DriftFactor), ForceMode::Acceleration);
}

void BodySimulator::ApplyDriveForce(const State& state, const WheelStates& wheels) {
    const auto& dynamic = state.Dynamic;
    const float throttle = dynamic.Input.Acceleration.Activation().Value0To1();
    const float brake = dynamic.Input.Brake.Activation().Value0To1();
    const float reverse = dynamic.Input.Reverse.Activation().Value0To1();
    const float rank = _progressThroughPrRange.Value0To1();
    const float speed = dynamic.Speed;
    // 50 km/h gives 1, -50 gives -1 and 0.4 gives 0.4. Brakes thus work against travel in both
    // directions and don't shake a car that is nearly standing.
    const float againstTravel = SignOf(speed) * std::min(std::abs(speed), 1.0f);  // fades where the car stands

    const float maxSpeed =
        _maxSpeedOverProgressThroughPrRange.Evaluate(rank) * (1 + (dynamic.Nitro ? _nitroMaxSpeedGain.Value0To1() : 0));
    // The curves run over the share of top speed, in either direction, and the rank blends between
    // the low and the high one. Nitro raises the top speed, so it also lowers the share at the
    // same speed.
    const float engine =
        RangeCurve::LerpedEvaluate(std::abs(speed / maxSpeed), _driveForceMultiplierOverSpeedRangeLowPr,
                                   _driveForceMultiplierOverMaxSpeedRangeHighPr, rank);
    // Blends from 1 to the curve's value as the drift builds up: a value of 1.4 at a drift factor
    // of 0.5 gives 1.2.
    const float drift =
        state.Synced.Drifting
            ? 1 + (_driveForceMultiplierOverDriftAngleInDriftMode.Evaluate(std::abs(dynamic.DriftAngle)) - 1) *
                      MathUtility::Clamp01(dynamic.DriftFactor)
            : 1;
    // Positive is forwards. The handbrake has no pedal share: while it is up its time is 0, so the
    // curve's value at 0 decides what force remains.
    const float force =
        engine * drift * (dynamic.Nitro ? _nitroDriveForceMultiplier : 1) * throttle * _driveForce -
        engine * reverse * _reverseForce -
        _brakeForceMultiplier * _brakeForceMultiplierOverSpeed.Evaluate(std::abs(speed)) * againstTravel * brake *
            _brakeForce -
        _handbrakeForceMultiplierOverTimeHeld.Evaluate(dynamic.HandbrakeDownTime) * _handbrakeForce * againstTravel;

    Vec3 normal{0};
    for (const auto& wheel : wheels) normal += wheel.Dynamic.GroundContactNormal / 4.0f;
    Vec3 direction = _rigidbody->Rotation() * Forward;
    // Lays the car's forward into the ground plane. Dividing by the squared length, which is what
    // this variable holds, allows for an averaged normal shorter than 1. With no normal at all the
    // direction stays as it is.
    if (const float length = glm::dot(normal, normal); length > 0)
        direction -= normal * (glm::dot(direction, normal) / length);
    // Normalised again, as the projection shortens the direction and a slope would otherwise
    // weaken the drive.
    _rigidbody->AddForce(VectorUtility::Normalised(direction) * force, ForceMode::Acceleration);
}

void BodySimulator::ApplyAirCushion() {
    const float height = _sensors->GetAirCushionOffsetAndSize().Size.y;
    const Vec3 up = _rigidbody->Rotation() * Up;
    const auto& [stiffness, dampening, curvePow] = _airCushionSpringInfo;
    for (const auto& hit : _airCushionJobResults) {
        if (!hit) continue;
        // 0 where the ray just reaches the ground, 1 at the top of the cushion. With a height of
        // 0.5 and a buffer of 0.1, a hit at 0.35 gives 0.5.
        const float compression = 1 - MathUtility::Clamp01((hit.distance - RaycastYBuffer) / height);
        const float speed = glm::dot(_rigidbody->VelocityAt(hit.point), up);
        // Moving away from the ground lowers the push, moving into it raises it. The clamp keeps a
        // hard fall from adding more than twice the stiffness.
        const float damping = std::clamp(dampening * speed, -2 * stiffness, 2 * stiffness);
        // Divided by the number of rays, hits or not, so a finer grid doesn't make a stiffer
        // cushion.
        const float push =
            (stiffness * std::pow(compression, curvePow) - damping) / float(_airCushionJobResults.size());
        // A velocity change ignores mass and step length, so these values are tuned to the physics
        // rate. Pushing at the hit point also turns a car that is touched on one side.
        _rigidbody->AddForceAt(up * push, hit.point, ForceMode::VelocityChange);
    }
}
