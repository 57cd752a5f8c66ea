// What a car sounds like. An engine with revs, load and gears that exist only here is blended from two rows of loops,
// on and off the throttle; tyres roll and squeal; switches, shifts, landings and walls add their own sounds.
#pragma once
#include <algorithm>

#include "cars/CarEffects.h"
#include "cars/CarPuppet.h"
#include "cars/CarReceivers.h"
#include "cars/sound/AudioSourceRandomizer.h"
#include "cars/sound/BlendedAudioSource.h"
#include "cars/sound/EngineSoundConfig.h"
#include "cars/sound/TurboFlutterSoundSystem.h"
#include "engine/core/Event.h"
#include "engine/physics/Contacts.h"

class RigidBody;

struct DynamicsSoundConfig {
    float SpeedForMaxWind = 250;
    float SpeedForMaxTireRoll = 180;  // km/h
    Percent TireRollChangeRate = Percent::OfTotal(150, 100);
    Percent SkidInputChangeRate = Percent::OfTotal(350, 100);
    float SkidActivationRate = 12, SkidDeactivationRate = 6;
    float SpeedForSkidMute = 8, SpeedForSkidFull = 35;
    float GoodDriftAngleForSkid = 35;  // degrees
    FIELDS(DynamicsSoundConfig, SpeedForMaxWind, SpeedForMaxTireRoll, TireRollChangeRate, SkidInputChangeRate,
           SkidActivationRate, SkidDeactivationRate, SpeedForSkidMute, SpeedForSkidFull, GoodDriftAngleForSkid)
};

class LandingImpactSoundConfig {
public:
    void Update(bool isGrounded, float dt);
    FIELDS(LandingImpactSoundConfig, _timeSpentFallingForMaxGroundImpact, _groundImpactSourcesByIntensity)

private:
    float _timeSpentFallingForMaxGroundImpact = 1.2f;
    std::vector<Ref<AudioSourceRandomizer>> _groundImpactSourcesByIntensity;  // softest first
    bool _wasGrounded = true;
    float _timeFalling = 0;
};

class WallImpactSoundConfig {
public:
    bool IsWall(Layer layer) const { return std::ranges::find(_wallLayers, layer) != _wallLayers.end(); }
    void QueueImpact() { _wallImpactQueued = true; }
    void Scrape(float relativeSpeed);
    void Update(float dt);
    void SetScrapeActive(bool isActive);
    FIELDS(WallImpactSoundConfig, _wallImpactSourcesByIntensity, _scrape, _wallLayers, _rigidbody,
           _minWallImpactVelocity, _maxWallImpactVelocity, _minWallImpactAngularVelocity, _maxWallImpactAngularVelocity,
           _minWallScrapeVelocity, _maxWallScrapeVelocity, _wallScrapeDecay)

private:
    std::vector<Ref<AudioSourceRandomizer>> _wallImpactSourcesByIntensity;  // softest first
    Ref<BlendedAudioSource> _scrape;
    std::vector<Layer> _wallLayers{Layer::Wall};
    Ref<RigidBody> _rigidbody;
    float _minWallImpactVelocity = 0.5f, _maxWallImpactVelocity = 14;  // changes in one step
    float _minWallImpactAngularVelocity = 0.3f, _maxWallImpactAngularVelocity = 5;
    float _minWallScrapeVelocity = 1, _maxWallScrapeVelocity = 40;
    float _wallScrapeDecay = 7.5f;
    bool _wallImpactQueued = false;
    Vec3 _lastVelocity{0}, _lastAngularVelocity{0};
};

class CarSoundSystem final : public Component,
                             public ICarSoundSystem,
                             public ICarBuildReceiver,
                             public ICarDriverReceiver,
                             public INitroEffect,
                             public IBackfireEffect,
                             public IContactReceiver {
public:
    Event<> OnShiftUp, OnShiftDown;

    void UpdateSoundEngine(const CarSimulatorState& state, const CarVisualPose& pose) override;
    void SetCarBuild(const CarBuild& carBuild) override;
    void SetCarDriver(const std::shared_ptr<CarDriver>& carDriver) override;
    void SetNitroEffectActive(bool active) override;
    void TriggerBackfireEffect() override;
    void OnContactEnter(const Contact& contact) override;
    void OnContactStay(const Contact& contact) override;
    void Awake() override;

    int Gear() const { return _gear; }
    Percent Rpm() const { return _currentRpm; }

    FIELDS(CarSoundSystem, _engineSoundConfigNoUpgrades, _engineSoundConfigFullUpgrades, _minGroundedTimeToShiftGears,
           _rpmRemapWhenDrifting, _turboFlutter, _onload, _offload, _gearShift, _dynamicsSoundConfig, _skid, _tireRoll,
           _accelerateTrigger, _handbrakeTrigger, _brakeTrigger, _bottomOutSparksInitSfx, _wallImpacts,
           _landingImpactSoundConfig, _nitroActivate, _nitroDeactivate, _backfireSound, _disableWhenEngineOff,
           _playerCarMixerGroup, _otherCarMixerGroup, _useRevLimiter)

private:
    using Body = BodySimulatorState;
    void ShiftGears(const Body& body, const EngineSoundConfigLerpResult& config, bool& isTopGear);
    bool Shift(bool isUp, const EngineSoundConfigLerpResult& config, float speed);
    int IdealGear(bool forShiftingUp, const EngineSoundConfigLerpResult& config, float speed) const;
    Percent TargetRpm(const Body& body, const EngineSoundConfigLerpResult& config, bool isShifting, float dt) const;
    void UpdateTyres(const Body& body, const CarSimulatorState& state, const CarVisualPose& pose, float dt);
    void UpdateEngineLoops(const EngineSoundConfigLerpResult& config, bool isTopGear, float dt);
    void TriggerOneShots(const Body& body, const CarVisualPose& pose, float throttle);

    EngineSoundConfig _engineSoundConfigNoUpgrades, _engineSoundConfigFullUpgrades;
    float _minGroundedTimeToShiftGears = 0.2f;
    Curve _rpmRemapWhenDrifting = Curve::Line();
    Ref<TurboFlutterSoundSystem> _turboFlutter;
    Ref<BlendedAudioSource> _onload, _offload;
    Ref<AudioSourceRandomizer> _gearShift;
    DynamicsSoundConfig _dynamicsSoundConfig;
    Ref<BlendedAudioSource> _skid, _tireRoll;
    Ref<AudioSourceRandomizer> _accelerateTrigger, _handbrakeTrigger, _brakeTrigger, _bottomOutSparksInitSfx;
    WallImpactSoundConfig _wallImpacts;
    LandingImpactSoundConfig _landingImpactSoundConfig;
    Ref<AudioSource> _nitroActivate, _nitroDeactivate;
    Ref<AudioSourceRandomizer> _backfireSound;
    std::vector<Ref<SceneObject>> _disableWhenEngineOff;
    std::string _playerCarMixerGroup = "PlayerCar", _otherCarMixerGroup = "OtherCars";
    bool _useRevLimiter = true;

    Percent _progressThroughUpgradeRange;
    bool _hasTurbo = true;
    std::vector<Ref<AudioSource>> _audioSources;
    Percent _currentEngineLoad, _currentRpm, _currentTireRoll, _currentSkidInput;
    float _currentSkidActivation = 0;
    bool _accelerateTriggered = false, _brakeTriggered = false, _handbrakeTriggered = false;
    float _revLimiterFactor = 0;
    bool _wasBottomedOut = false, _nitroWasActive = false;
    float _lastGearChangeTime = 1000;  // seconds ago
    bool _lastGearChangeWasShiftDown = false;
    int _gear = 0;  // 0 is the first
    bool _lowQuality = false;
};
