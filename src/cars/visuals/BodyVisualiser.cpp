#include "cars/visuals/BodyVisualiser.h"

#include "cars/CarManager.h"
#include "cars/visuals/UpgradeEffects.h"
#include "engine/core/Time.h"
#include "engine/math/Random.h"
#include "foundation/MathUtility.h"
#include "gamedata/GameDatabase.h"

REGISTER_TYPE(BodyVisualiser);

struct BodyVisualiser::BodyVisualiserMpb final : QvrMaterialPropertyBlock {
    QvrMaterialProperty& ExhaustHeatFloatProperty = CreateProperty("_ExhaustHeat", QvrMaterialPropertyType::Float);
};

// A critically damped approach that stops where it would pass its target.
static float SmoothDamp(float current, float target, float& velocity, float smoothTime, float dt) {
    const float omega = 2 / std::max(smoothTime, 0.0001f), x = omega * dt;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const float away = current - target, step = (velocity + omega * away) * dt;
    const float result = target + (away + step) * decay;
    velocity = (velocity - omega * step) * decay;
    if ((target - current > 0) != (result > target)) return result;
    velocity = 0;
    return target;
}

void BodyVisualiser::Awake() {
    _suspensionTypes = &GameDatabase::First<SuspensionTypes>();
    if (!_soundSystem) return;
    _soundSystem->OnShiftUp.Add(this, [this] { RockOnGearShift(true); });
    _soundSystem->OnShiftDown.Add(this, [this] { RockOnGearShift(false); });
}

void BodyVisualiser::SetCarBuild(const CarBuild& carBuild) {
    _activeSuspensionDefinition = carBuild.Stance.SuspensionDefinition;
    _backFireEnabled = HasUpgradeEffect(carBuild, UpgradeNonGameplayEffect::Backfire);
    if (_rollcageRoot) _rollcageRoot->SetActive(HasUpgradeEffect(carBuild, UpgradeNonGameplayEffect::RollCage));
}

void BodyVisualiser::SetCarComponents(const CarComponents& carComponents) {
    _bodyVisMpb.SetManager(carComponents.CarManager->MaterialPropertyManager());
}

void BodyVisualiser::ResetVisuals() {
    _activePose = {};
    _lastCarSpeedSigned = _accelerateEffectSpool = _exhaustHeatAmount = _rollVelocity = _pitchVelocity = 0;
    _rise = _risePitch = 0;
    _wasAccelerating = _accelCalcValuesInitialised = false;
}

float BodyVisualiser::GearShiftRock(float speed) {
    _timeSinceGearShift += Time::DeltaTime();
    const float progress = MathUtility::Clamp01(_timeSinceGearShift / _gearShiftRockTime);
    const float weight =
        MathUtility::Clamp01(MathUtility::InverseLerpUnclamped(_gearShiftRockMinSpeed, _gearShiftRockMaxSpeed, speed));
    return _shiftRockCurve.Evaluate(progress) * weight * (_gearShiftingUp ? _gearShiftUpAmount : _gearShiftDownAmount);
}

float BodyVisualiser::RollTarget(const BodySimulatorState::DynamicState& body, const BodyPitchAndRollInfo& info) const {
    const float steering = std::clamp(body.Steering, -1.0f, 1.0f);
    const float speed = std::clamp(body.Speed / info.MaxRollSpeed, -1.0f, 1.0f);
    const float drift = -std::clamp(body.DriftAngle / info.MaxRollDriftAngle, -1.0f, 1.0f);
    return steering * info.StaticSteerRoll +
           info.RollScale * speed * MathUtility::Lerp(steering, drift, body.DriftFactor);
}

CarLightsState BodyVisualiser::LightsFor(const BodySimulatorState& state) const {
    const auto& input = state.Dynamic.Input;
    if (!state.Synced.EngineRunning) return CarLightsState::Off;
    if (input.IsBraking() || input.Handbrake || state.Synced.Drifting) return CarLightsState::Braking;
    return input.IsReversing() ? CarLightsState::Reversing : CarLightsState::Normal;
}

bool BodyVisualiser::TakeBackfire(bool isAccelerating) {
    if (!_backFireEnabled) return false;
    const bool wasReleased = _wasAccelerating && !isAccelerating;
    _wasAccelerating = isAccelerating;
    if (_backfireChanceBank <= 1 && !(wasReleased && _accelerateEffectSpool >= 1)) return false;
    _accelerateEffectSpool = 0;
    return true;
}

void BodyVisualiser::CalculatePose(const BodySimulatorState& state) {
    const auto& body = state.Dynamic;
    const float dt = Time::DeltaTime();
    _exhaustHeatAmount = body.Nitro ? MathUtility::MoveTowards(_exhaustHeatAmount, 1, _nitroExhaustHeatIncRate * dt)
                                    : MathUtility::MoveTowards(
                                          _exhaustHeatAmount, 0,
                                          _cooldownCurve.Evaluate(_exhaustHeatAmount) * _exhaustHeatCooldownRate * dt);
    const bool hasJustShifted = _timeSinceGearShift <= 0;
    const float rock = GearShiftRock(body.Speed);
    const float acceleration = _accelCalcValuesInitialised ? (body.Speed - _lastCarSpeedSigned) / dt : 0;
    _accelCalcValuesInitialised = true, _lastCarSpeedSigned = body.Speed;

    const auto& info = _pitchAndRollInfo.GetValue(_activeSuspensionDefinition, *_suspensionTypes);
    auto& pose = _activePose;
    pose.Roll = SmoothDamp(pose.Roll, RollTarget(body, info), _rollVelocity, info.RollSmoothTime, dt);
    const float pitchScale = acceleration < 0 ? info.PitchScaleDecelerating : info.PitchScaleAccelerating;
    const float pitch = (acceleration >= 0 ? 1.0f : -1.0f) * pitchScale *
                        std::clamp(acceleration / info.MaxPitchAcceleration, -1.0f, 1.0f);
    pose.Pitch = rock + SmoothDamp(pose.Pitch, pitch, _pitchVelocity, info.PitchSmoothTime, dt);
    // A car that was just put on the road lies on its floor for a moment, but does not scrape.
    pose.Sparks = body.BottomScrapeFactor > _scrapeFactorForSparks && std::abs(body.Speed) > 10;
    pose.Nitro = body.Nitro;
    pose.LightsState = LightsFor(state);

    if (_gearShiftingUp && hasJustShifted)
        _backfireChanceBank += Random::Range(_backfireOnShiftAddAmountMin, _backfireOnShiftAddAmountMax);
    const bool isAccelerating = body.Input.IsAccelerating();
    pose.BackfireTriggered = TakeBackfire(isAccelerating);
    _accelerateEffectSpool =
        MathUtility::MoveTowards(_accelerateEffectSpool, isAccelerating ? 1.0f : 0.0f,
                                 (isAccelerating ? _accelerateEffectSpoolUpRate : _accelerateEffectSpoolDownRate) * dt);
}

void BodyVisualiser::ApplyPose() {
    _adjustmentRoot->SetLocalPose({{0, _rise, 0}, FromEuler({_activePose.Pitch + _risePitch, 0, _activePose.Roll})});
    _lights->SetCarLightsState(_activePose.LightsState);
    _nitroEffectManager->SetEffectActive(_activePose.Nitro);
    SetPlaying(_bottomOutSparksParticles.Get(), _activePose.Sparks);
    if (_activePose.BackfireTriggered) {
        _backfireChanceBank = 0;
        _exhaustHeatAmount += _backfireExhaustHeatAddAmount;
        _backfireEffectManager->Trigger();
    }
    _exhaustHeatAmount = MathUtility::Clamp01(_exhaustHeatAmount);
    if (!_bodyVisMpb.HasManager() || !_shaderMetadata) return;
    _bodyVisMpb.Prepare(_shaderMetadata->ExhaustHeatShaders).ExhaustHeatFloatProperty.Set(_exhaustHeatAmount);
}
