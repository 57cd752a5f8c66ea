/*
 * Turns the car's simulated state into the look of one wheel. A frame needs its calls in order:
 * the ray is scheduled, its result fetched, CalculatePose works out the pose, and ApplyPose writes
 * it to the scene objects and effects. The pose outlives the frame, since extension, steering,
 * smoke and roll move on from their last values. SetCarBuild stores what depends on the build.
 */
#include "cars/visuals/WheelVisualiser.h"

#include <numbers>

#include "cars/visuals/BodyEffects.h"
#include "cars/visuals/UpgradeEffects.h"
#include "engine/core/Time.h"
#include "foundation/MathUtility.h"

REGISTER_TYPE(Caliper);
REGISTER_TYPE(WheelVisualiser);

// The least and the largest offset among the mods, none counting as 0, added up.
static float CombinedOffset(const CarBuild& carBuild, bool isFront) {
    // Offsets of 0, 0.02 and 0.03 give 0.03, the middle one adding nothing; -0.02, 0 and 0.03 give
    // 0.01.
    float least = 0, most = 0;
    bool isFirst = true;
    for (const auto& mod : carBuild.InstalledModDefinitions) {
        const auto& stance = mod->StanceOffset();
        const float offset = isFront ? stance.FrontInsetOutset : stance.RearInsetOutset;
        least = isFirst ? offset : std::min(least, offset);
        most = isFirst ? offset : std::max(most, offset);
        isFirst = false;
    }
    return least + most;
}

void WheelVisualiser::SetCarBuild(const CarBuild& carBuild) {
    _activeStance = carBuild.Stance;
    _insetOutsetFromMods = CombinedOffset(carBuild, _frontWheel);
    _moreSmokeActive = HasUpgradeEffect(carBuild, UpgradeNonGameplayEffect::MoreSmoke);
    const auto counterRotations = Owner().GetAllInChildren<ICounterWheelVisualiserRotation>(true);
    _counterWheelVisualiserRotations.assign(counterRotations.begin(), counterRotations.end());
}

// From above the mount, which a steep ramp can bury for a moment.
void WheelVisualiser::SchedulePhysicsJobs(CarPhysicsJobRunner& runner) {
    // The ray ends where the tyre would touch at full extension: a radius of 0.33 and a suspension
    // of 0.2 make it 0.86 long, reaching 0.53 below the mount.
    const Vec3 up = Owner().UpAxis();
    _jobTicket = runner.AddRaycastJob(
        {Owner().Position() + up * _wheelRadius, -up, _suspensionLength + 2 * _wheelRadius, _raycastTarget.Mask});
}

void WheelVisualiser::RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner) {
    _jobResult = runner.GetJobResult(_jobTicket);
    // Measured from the mount again, as Sunk and CalculatePose expect: a hit 0.76 along the ray
    // becomes 0.43, so a wheel of radius 0.33 hangs 0.1 down.
    _jobResult.distance -= _wheelRadius;
}

void WheelVisualiser::ResetVisuals() {
    _activePose = {};
    _timeInWheelLock = _rise = 0;
    if (_skidMarkRenderer) _skidMarkRenderer->ResetVisuals();
}

float WheelVisualiser::SteeringTarget(const BodySimulatorState::DynamicState& body, float steeringFactor) const {
    if (!_frontWheel) return 0;
    const float drift = _driftAutoSteerMultiplierOverSpeed.Evaluate(body.Speed) * body.DriftFactor;
    // Drifting trades part of the driver's angle for one that follows the drift. By default, full
    // steering with drift at 1 and a drift angle of 20 gives 15 + 35 * 20 / 40 = 32.5.
    const float angle =
        MathUtility::Lerp(_maxSteeringFactorWheelAngle, _maxSteeringFactorWhileDriftingWheelAngle, drift);
    // The sign is kept apart because a negative base with a fractional exponent gives NaN.
    const float side = steeringFactor >= 0 ? 1.0f : -1.0f;
    const float target =
        side * std::pow(std::abs(steeringFactor), _steeringFactorPow) * angle +
        drift * _maxAutoSteeringWheelAngle * std::clamp(body.DriftAngle / _driftAngleForMaxAutoSteering, -1.0f, 1.0f);
    return _flipSteerDirection ? -target : target;
}

void WheelVisualiser::UpdateSmokeIntensity(const BodySimulatorState& body, bool isGrounded, float dt) {
    float& intensity = _activePose.SmokeIntensity;
    if (!body.Synced.Drifting || !isGrounded) {
        intensity = MathUtility::MoveTowards(intensity, 0, _smokeIntensityLossRate * dt);
        return;
    }
    const float full =
        body.Dynamic.Input.IsAccelerating() ? _smokeDriftingIntensityWithAccel : _smokeDriftingIntensityNoAccel;
    const float upgrade = _moreSmokeActive ? 1 : _smokeIntensityMultiplierMissingMoreSmokeUpgrade;
    // By default, a full drift without accelerator or upgrade aims at 0.35 * 0.6 = 0.21, reached
    // from 0 in about 0.1 seconds at a gain rate of 2.
    intensity = MathUtility::MoveTowards(intensity, full * _smokeMultiplier * upgrade * body.Dynamic.DriftFactor,
                                         _smokeIntensityGainRate * dt);
}

void WheelVisualiser::UpdateRoll(const BodySimulatorState& body, float dt) {
    const bool isLocked = body.Synced.Drifting || int(body.Dynamic.Input.Brake.Value()) == 15;
    _timeInWheelLock = isLocked ? _timeInWheelLock + dt : 0;
    // The time runs on while the cause lasts, so the wheel stands still once and then rolls again
    // even with the brake held.
    if (isLocked && _timeInWheelLock < _wheelLockOnDriftOrBrake) return;
    // From km/h to m/s, to turns of the circumference, to degrees: 36 km/h for 0.02 seconds is 0.2
    // m, or about 35 degrees at a radius of 0.33.
    const float turn = dt * (body.Dynamic.Speed / 3.6f) / (_wheelRadius * 2 * std::numbers::pi_v<float>)*360;
    const float roll = _activePose.Roll + turn;
    // The floor also wraps backward rolling, -10 becoming 350; the clamp catches rounding at the
    // ends.
    _activePose.Roll = std::clamp(roll - std::floor(roll / 360) * 360, 0.0f, 360.0f);
}

void WheelVisualiser::CalculatePose(const BodySimulatorState& state, const WheelSimulatorState& wheel) {
    const auto& body = state.Dynamic;
    const float dt = Time::DeltaTime();
    const bool isGrounded = wheel.Synced.Grounded;

    // Never above its mount, or it would come out of the wing.
    float extension = _jobResult ? std::max(_jobResult.distance - _wheelRadius, 0.0f) : _suspensionLength;
    if (_frontWheel)
        extension = std::max(
            extension, _suspensionCompressionLimitOffsetWhenSteering * std::min(std::abs(body.Input.Steering()), 1.0f));
    // Ground is followed at once, or the wheel would sink into a kerb. Without it the wheel drops
    // gradually, by a tenth of the remaining way in 0.02 seconds.
    const float share = _jobResult ? 1 : MathUtility::Clamp01(5 * dt);
    _activePose.Extension += (extension - _activePose.Extension) * share;

    UpdateSmokeIntensity(state, isGrounded, dt);
    // Degrees away from straight backwards, across the wrap: 170 and -170 both give 10.
    const float fromBackwards = std::abs(std::remainder(body.DriftAngle - 180, 360.0f));
    _activePose.EmitSkidMarks =
        isGrounded && ((std::abs(body.DriftAngle) > _skidMarkDriftAngleThreshold && body.Speed > 0) ||
                       (fromBackwards > _skidMarkDriftAngleReverseThreshold && body.Speed < 0) ||
                       body.Input.IsBraking() || state.Synced.Drifting);

    const float steering = SteeringTarget(body, wheel.Dynamic.SteeringFactor);
    _activePose.SteeringAngle +=
        (steering - _activePose.SteeringAngle) * MathUtility::Clamp01(_steeringAngleAdaptRate * dt);
    _activePose.CamberAngle = CamberAngle();
    _activePose.InsetOutset = _activePose.CamberAngle * _insetOutsetFromCamberAngle + _insetOutsetFromMods;
    UpdateRoll(state, dt);
}

void WheelVisualiser::ApplyPose() {
    const auto& pose = _activePose;
    Owner().SetLocalScale({_wheelVisualFlip ? -1.0f : 1.0f, 1, 1});
    _wheelRoot->SetLocalScale(Vec3{_wheelVisualScale});
    const float lift = std::abs(CamberAngle()) * _negativeCamberContactPointOffsetFactor;
    _wheelRoot->SetLocalPosition({pose.InsetOutset + _steeringRotationPointOffset, lift + _rise - pose.Extension, 0});
    const Vec3 steeringAxis = glm::angleAxis(glm::radians(_steeringRotationAxisAngle), Right) * Up;
    // Applied from right to left: roll, then steering, then camber. With the roll applied later,
    // the axle would swing round as the wheel turns.
    _wheelRoot->SetLocalRotation(glm::angleAxis(glm::radians(pose.CamberAngle), -Forward) *
                                 glm::angleAxis(glm::radians(pose.SteeringAngle), steeringAxis) *
                                 glm::angleAxis(glm::radians(pose.Roll), Right));
    _wheelSlotAnchorRoot->SetLocalPosition({-_steeringRotationPointOffset, 0, 0});

    const float contact = _SmokeAndSkidMarkContactPointOffset + _rise - (pose.Extension + _wheelRadius);
    if (_smokeRoot) {
        // The smoke moves up or down by at most one unit per second, while the skid marks below
        // take the contact height at once.
        const float height = MathUtility::MoveTowards(_smokeRoot->LocalPosition().y, contact, Time::DeltaTime());
        _smokeRoot->SetLocalPosition({pose.InsetOutset, height, 0});
    }
    if (_smokeParticleEffect) ShowSmoke();
    SetPlaying(_spray.Get(), bool(_jobResult));

    // Read after the root was turned above, so it has this frame's steering and camber. Roll goes
    // about the axle itself and leaves it alone, which keeps roll out of the rotation passed on.
    const Vec3 axle = _wheelSlotAnchorRoot->RightAxis(), forward = glm::cross(axle, Owner().UpAxis());
    for (const auto& rotation : _counterWheelVisualiserRotations)
        if (rotation) rotation->UpdateRotation(LookRotation(forward, glm::cross(axle, forward)));

    if (_skidmarkRoot) _skidmarkRoot->SetLocalPosition({pose.InsetOutset, contact, 0});
    if (_skidMarkRenderer)
        _skidMarkRenderer->Simulate(pose.EmitSkidMarks, bool(_jobResult), _jobResult.point, _jobResult.normal);
}

void WheelVisualiser::ShowSmoke() {
    auto& smoke = *_smokeParticleEffect;
    SetPlaying(&smoke, _activePose.SmokeIntensity > 0);
    const float u = MathUtility::Clamp01(_smokeIntensityCurve.Evaluate(_activePose.SmokeIntensity));
    const auto &low = _lowIntensitySmokeProperties, &high = _highIntensitySmokeProperties;
    using Properties = SmokeParticleEffectProperties;
    const auto blend = [&](float Properties::* value) { return MathUtility::Lerp(low.*value, high.*value, u); };
    smoke.StartColour = Mix(low.Color, high.Color, u);
    smoke.RateOverDistance = blend(&Properties::RateOverDistance);
    smoke.StartSize = {blend(&Properties::StartSizeMin), blend(&Properties::StartSizeMax)};
    smoke.StartLifetime = {blend(&Properties::StartLifetimeMin), blend(&Properties::StartLifetimeMax)};
    smoke.StartSpeed = {blend(&Properties::StartSpeedMin), blend(&Properties::StartSpeedMax)};
}
