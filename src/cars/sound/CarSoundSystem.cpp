#include "cars/sound/CarSoundSystem.h"

#include <algorithm>
#include <array>

#include "cars/CarDriver.h"
#include "cars/sound/ByIntensity.h"
#include "cars/sound/PingPong.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "foundation/MathUtility.h"
#include "gamedata/carbuild/CarBuild.h"
#include "gamedata/cars/CarDefinition.h"
#include "gamedata/items/CarItems.h"

REGISTER_TYPE(CarSoundSystem);

namespace {

void Trigger(const Ref<AudioSourceRandomizer>& sound) {
    if (sound) sound->TriggerSound();
}

// Sounds on the step in which its condition becomes true.
void TriggerOnce(const Ref<AudioSourceRandomizer>& sound, bool& wasTrue, bool isTrue) {
    if (isTrue && !wasTrue) Trigger(sound);
    wasTrue = isTrue;
}

float Approach(float value, bool isWanted, float rateUp, float rateDown, float dt) {
    return MathUtility::MoveTowards(value, isWanted ? 1 : 0, (isWanted ? rateUp : rateDown) * dt);
}

}  // namespace

// -------------------------------------------------------------------------------------------------------------- set-up

void CarSoundSystem::Awake() {
    for (const auto& object : _disableWhenEngineOff) object->SetActive(false);
}

void CarSoundSystem::SetCarBuild(const CarBuild& carBuild) {
    const auto& installed = carBuild.InstalledUpgradeDefinitions;
    const auto compatible =
        carBuild.CarDefinition ? CarItems::GetAllCompatibleItems<UpgradeDefinition>(*carBuild.CarDefinition).size() : 0;
    _progressThroughUpgradeRange =
        compatible ? Percent::OfTotal(float(installed.size()), float(compatible)) : Percent::Zero;
    _hasTurbo = std::ranges::any_of(installed, [](const auto& upgrade) {
        return upgrade && (upgrade->EnabledNonGameplayEffects() & UpgradeNonGameplayEffect::Turbo) !=
                              UpgradeNonGameplayEffect::None;
    });
}

void CarSoundSystem::SetCarDriver(const std::shared_ptr<CarDriver>& carDriver) {
    if (_audioSources.empty())
        for (auto* source : Owner().GetAllInChildren<AudioSource>(true)) _audioSources.push_back(source);
    _lowQuality = !carDriver || !carDriver->IsLocalPlayer;
    for (const auto& source : _audioSources)
        if (source) source->Group = _lowQuality ? _otherCarMixerGroup : _playerCarMixerGroup;
    if (_tireRoll) _tireRoll->Owner().SetActive(!_lowQuality);
    _wallImpacts.SetScrapeActive(!_lowQuality);
}

void CarSoundSystem::SetNitroEffectActive(bool active) {
    if (_nitroWasActive == active) return;
    _nitroWasActive = active;
    if (active) {
        if (_nitroActivate) _nitroActivate->Play();
    } else {
        if (_nitroActivate) _nitroActivate->Stop();
        if (_nitroDeactivate) _nitroDeactivate->Play();
    }
}

void CarSoundSystem::TriggerBackfireEffect() { Trigger(_backfireSound); }

// ---------------------------------------------------------------------------------------------------------------- step

void CarSoundSystem::UpdateSoundEngine(const CarSimulatorState& state, const CarVisualPose& pose) {
    const float dt = Time::DeltaTime();
    const Body& body = state.Body;
    for (const auto& object : _disableWhenEngineOff) object->SetActive(body.Synced.EngineRunning);

    const CarInput& input = body.Dynamic.Input;
    const float throttle = std::max(input.Acceleration.Activation(), input.Reverse.Activation()).Value0To1();
    const float load = body.Synced.Drifting ? 0.5f + throttle * 0.5f : throttle;

    const auto config = EngineSoundConfig::Lerp(_engineSoundConfigNoUpgrades, _engineSoundConfigFullUpgrades,
                                                _progressThroughUpgradeRange, _gear, body.Synced.Drifting);
    bool isTopGear = true;
    if (!body.Synced.Drifting) {
        isTopGear = _gear >= EngineSoundConfig::TopGear(_engineSoundConfigNoUpgrades, _engineSoundConfigFullUpgrades);
        ShiftGears(body, config, isTopGear);
    }
    if (_turboFlutter) _turboFlutter->BuildIntensity = _hasTurbo && input.IsAccelerating();

    const bool isShifting = _lastGearChangeTime < config.ShiftTime;
    _lastGearChangeTime += dt;
    const Percent rpm = TargetRpm(body, config, isShifting, dt);
    _currentEngineLoad =
        Percent::LerpOverTime(_currentEngineLoad, Percent::OfTotal(load, 1), config.EngineLoadChangeRate, dt);
    _currentEngineLoad.ClampBetween0To100();
    _currentRpm =
        Percent::LerpOverTime(_currentRpm, rpm, isShifting ? config.RpmChangeRateShifting : config.RpmChangeRate, dt);
    _currentRpm.ClampBetween0To100();

    UpdateTyres(body, state, pose, dt);
    UpdateEngineLoops(config, isTopGear, dt);
    TriggerOneShots(body, pose, throttle);
    _landingImpactSoundConfig.Update(body.Synced.Grounded, dt);
    _wallImpacts.Update(dt);
}

// --------------------------------------------------------------------------------------------------------------- gears

void CarSoundSystem::ShiftGears(const Body& body, const EngineSoundConfigLerpResult& config, bool& isTopGear) {
    if (body.Dynamic.TimeGrounded <= _minGroundedTimeToShiftGears ||
        _lastGearChangeTime <= config.ShiftTime + config.MinTimeOnGear)
        return;
    const float speed = std::abs(body.Dynamic.Speed);
    if (!isTopGear && _currentRpm > config.Gear.RpmRangeShiftAt) {
        if (Shift(true, config, speed) && _turboFlutter) _turboFlutter->Release();
        isTopGear = false;
    } else if (_currentRpm < config.Gear.RpmRangeShiftDownAt && _gear >= 1) {
        Shift(false, config, speed);
    }
}

// False where the best gear does not lie that way: behind a slide the revs are still higher than the speed asks for.
bool CarSoundSystem::Shift(bool isUp, const EngineSoundConfigLerpResult& config, float speed) {
    const int gear = IdealGear(isUp, config, speed);
    if (isUp ? gear <= _gear : gear >= _gear) return false;
    _gear = gear;
    _lastGearChangeTime = 0;
    _lastGearChangeWasShiftDown = !isUp;
    (isUp ? OnShiftUp : OnShiftDown).Raise();
    if (!_lowQuality) Trigger(_gearShift);
    return true;
}

int CarSoundSystem::IdealGear(bool forShiftingUp, const EngineSoundConfigLerpResult& config, float speed) const {
    int ideal = 0;
    float smallest = INFINITY;
    for (int gear = 0; gear < int(_engineSoundConfigNoUpgrades.GearConfigs.size()); ++gear) {
        const auto candidate =
            EngineSoundConfig::LerpGear(_engineSoundConfigNoUpgrades, _engineSoundConfigFullUpgrades,
                                        MathUtility::Clamp01(_progressThroughUpgradeRange.Value0To1()), gear);
        const float share = speed / (config.SpeedForMaxRpm * candidate.SpeedForMaxRpmMultiplier);
        const float low = candidate.RpmRangeShiftDownAt.Value0To1(), high = candidate.RpmRangeShiftAt.Value0To1();
        const float away = std::abs(low + (forShiftingUp ? 0.7f : 0.3f) * (high - low) - share);
        if (away < smallest) smallest = away, ideal = gear;
    }
    return ideal;
}

Percent CarSoundSystem::TargetRpm(const Body& body, const EngineSoundConfigLerpResult& config, bool isShifting,
                                  float dt) const {
    const auto& dynamic = body.Dynamic;
    const float base = std::abs(dynamic.Speed) / (config.SpeedForMaxRpm * config.Gear.SpeedForMaxRpmMultiplier);
    const float sideways = MathUtility::Clamp01(std::abs(dynamic.DriftAngle) / config.GoodDriftAngle);
    const float drifting =
        _rpmRemapWhenDrifting.Evaluate(base) *
        MathUtility::Lerp(config.RpmMultiplierWithNoDriftAngle, config.RpmMultiplierWithGoodDriftAngle, sideways);
    Percent target = Percent::OfTotal(MathUtility::Lerp(base, drifting, dynamic.DriftFactor), 1);
    if (!body.Synced.Grounded && dynamic.Input.IsAccelerating())
        target =
            Percent::MoveTowards(_currentRpm, Percent::OneHundred, config.RpmGainRateWhenJumping.Value0To100() * dt);
    if (_lastGearChangeWasShiftDown) {
        const float since = (_lastGearChangeTime - config.ShiftTime) / config.HighRpmToTargetRpmTimeOnShiftDown;
        const Percent high = Percent::Clamp(target * config.ShiftDownRpmMultiplier, Percent::Zero, Percent::OneHundred);
        target = Percent::Lerp(target, high, MathUtility::Clamp01(1 - since));
    }
    if (!isShifting) return target;
    return _lastGearChangeWasShiftDown ? target * config.ShiftDownRpmMultiplier : Percent::Zero;
}

// --------------------------------------------------------------------------------------------------------------- loops

void CarSoundSystem::UpdateTyres(const Body& body, const CarSimulatorState& state, const CarVisualPose& pose,
                                 float dt) {
    const auto& config = _dynamicsSoundConfig;
    const float speed = std::abs(body.Dynamic.Speed);
    int grounded = 0, marking = 0;
    for (const auto* wheel :
         {&state.FrontLeftWheel, &state.FrontRightWheel, &state.RearLeftWheel, &state.RearRightWheel})
        grounded += wheel->Synced.Grounded;
    for (const auto* wheel : {&pose.FrontLeftWheel, &pose.FrontRightWheel, &pose.RearLeftWheel, &pose.RearRightWheel})
        marking += wheel->EmitSkidMarks;

    const float roll = speed / config.SpeedForMaxTireRoll;
    const float skid = float(grounded) / 4 * (float(marking) / 4) *
                       MathUtility::Clamp01(std::abs(body.Dynamic.DriftAngle) / config.GoodDriftAngleForSkid);
    _currentTireRoll =
        Percent::MoveTowards(_currentTireRoll, Percent::OfTotal(roll, 1), config.TireRollChangeRate.Value0To100() * dt);
    _currentSkidInput = Percent::MoveTowards(_currentSkidInput, Percent::OfTotal(skid, 1),
                                             config.SkidInputChangeRate.Value0To100() * dt);
    _currentSkidActivation =
        Approach(_currentSkidActivation, marking > 0, config.SkidActivationRate, config.SkidDeactivationRate, dt);

    if (_tireRoll) _tireRoll->Input = _currentTireRoll;
    if (!_skid) return;
    const float loudBySpeed = MathUtility::Clamp01(
        MathUtility::InverseLerpUnclamped(config.SpeedForSkidMute, config.SpeedForSkidFull, speed));
    _skid->Input = _currentSkidInput;
    _skid->Volume =
        (loudBySpeed + (1 - loudBySpeed) * MathUtility::Clamp01(body.Dynamic.DriftFactor)) * _currentSkidActivation;
}

void CarSoundSystem::UpdateEngineLoops(const EngineSoundConfigLerpResult& config, bool isTopGear, float dt) {
    const bool isLimited = _useRevLimiter && isTopGear && _currentRpm >= config.RevLimiterActivateRpm;
    _revLimiterFactor =
        Approach(_revLimiterFactor, isLimited, config.RevLimiterApplyRate, config.RevLimiterApplyRate, dt);
    const float flutter = _revLimiterFactor * PingPong(float(Time::Now()) * config.RevLimiterFlutterRate,
                                                       config.RevLimiterFlutterRange.Value0To1());
    const Percent heard = _currentRpm - Percent::OfTotal(flutter, 1);

    if (_turboFlutter) _turboFlutter->MaxIntensity = _currentRpm * 2;
    if (_onload) {
        _onload->Volume = _currentEngineLoad.Value0To1();
        _onload->Input = heard * config.Gear.RpmOutputValueMultiplier;
        _onload->Pitch =
            config.PitchOffset + 1 + MathUtility::Clamp01(_revLimiterFactor) * (config.RevLimiterPitch - 1);
    }
    if (_offload) {
        _offload->Volume = 1 - _currentEngineLoad.Value0To1();
        _offload->Input = heard;
        _offload->Pitch = config.PitchOffset + 1;
    }
}

void CarSoundSystem::TriggerOneShots(const Body& body, const CarVisualPose& pose, float throttle) {
    TriggerOnce(_accelerateTrigger, _accelerateTriggered, throttle > 0.01f);
    TriggerOnce(_handbrakeTrigger, _handbrakeTriggered, body.Dynamic.Input.Handbrake);
    TriggerOnce(_brakeTrigger, _brakeTriggered, body.Dynamic.Input.IsBraking());
    TriggerOnce(_bottomOutSparksInitSfx, _wasBottomedOut, pose.Body.Sparks);
}

// ------------------------------------------------------------------------------------------------------------- impacts

void LandingImpactSoundConfig::Update(bool isGrounded, float dt) {
    if (isGrounded && !_wasGrounded) {
        const float intensity = MathUtility::Clamp01(_timeFalling / _timeSpentFallingForMaxGroundImpact);
        if (auto* sound = ByIntensity(_groundImpactSourcesByIntensity, intensity)) sound->TriggerSound();
    }
    _wasGrounded = isGrounded;
    _timeFalling = isGrounded ? 0 : _timeFalling + dt;
}

void WallImpactSoundConfig::SetScrapeActive(bool isActive) {
    if (_scrape) _scrape->Owner().SetActive(isActive);
}

void WallImpactSoundConfig::Scrape(float relativeSpeed) {
    if (_scrape) _scrape->Input = Percent::Between(_minWallScrapeVelocity, _maxWallScrapeVelocity, relativeSpeed, true);
}

void WallImpactSoundConfig::Update(float dt) {
    if (!_rigidbody) return;
    const Vec3 velocity = _rigidbody->Velocity(), angularVelocity = _rigidbody->AngularVelocity();
    if (std::exchange(_wallImpactQueued, false)) {
        const auto share = [](Vec3 change, float least, float most) {
            return MathUtility::Clamp01(MathUtility::InverseLerpUnclamped(least, most, glm::length(change)));
        };
        const float intensity =
            std::max(share(velocity - _lastVelocity, _minWallImpactVelocity, _maxWallImpactVelocity),
                     share(angularVelocity - _lastAngularVelocity, _minWallImpactAngularVelocity,
                           _maxWallImpactAngularVelocity));
        if (auto* sound = ByIntensity(_wallImpactSourcesByIntensity, intensity)) sound->TriggerSound();
    }
    _lastVelocity = velocity;
    _lastAngularVelocity = angularVelocity;
    if (_scrape) _scrape->Input = Percent::LerpOverTime(_scrape->Input, Percent::Zero, _wallScrapeDecay, dt);
}

void CarSoundSystem::OnContactEnter(const Contact& contact) {
    if (_wallImpacts.IsWall(contact.other.Owner().GetLayer())) _wallImpacts.QueueImpact();
    OnContactStay(contact);
}

void CarSoundSystem::OnContactStay(const Contact& contact) {
    if (_wallImpacts.IsWall(contact.other.Owner().GetLayer()))
        _wallImpacts.Scrape(glm::length(contact.relativeVelocity));
}
