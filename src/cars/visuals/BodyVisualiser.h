// Poses a car's body from its simulated state.
//
// It pitches when the car gains or loses speed and rocks once on a gear shift; it rolls with the steering, the more the
// faster it goes, and with the drift angle instead while it slides. Lamps, nitro flames, sparks under the floor and the
// glow of the exhaust follow. Backfires come when enough up shifts have filled their bank, or when a throttle that was
// held for long is let go.
#pragma once
#include "cars/CarPuppet.h"
#include "cars/CarReceivers.h"
#include "cars/sound/CarSoundSystem.h"
#include "cars/visuals/BodyEffects.h"
#include "cars/visuals/CarLights.h"
#include "engine/data/Curve.h"
#include "gamedata/items/StanceDefinitions.h"
#include "model/SuspensionTypeValue.h"

class BodyVisualiser final : public Component, public ICarBuildReceiver, public ICarComponentsReceiver {
public:
    using Pose = BodyVisualPose;

    struct BodyPitchAndRollInfo {
        float RollScale = 0;  // degrees
        float RollSmoothTime = 0.2f;
        float MaxRollSpeed = 100;  // km/h
        float MaxRollDriftAngle = 30;
        float StaticSteerRoll = 0;  // degrees, also when it stands
        float PitchScaleAccelerating = 0, PitchScaleDecelerating = 0;
        float PitchSmoothTime = 0.2f;
        float MaxPitchAcceleration = 30;  // km/h per second
        FIELDS(BodyPitchAndRollInfo, RollScale, RollSmoothTime, MaxRollSpeed, MaxRollDriftAngle, StaticSteerRoll,
               PitchScaleAccelerating, PitchScaleDecelerating, PitchSmoothTime, MaxPitchAcceleration)
    };

    void CalculatePose(const BodySimulatorState& state);
    void ApplyPose();
    void RiseBy(float height, float pitch) { _rise = height, _risePitch = pitch; }  // on top of the pose
    const Pose& GetPose() const { return _activePose; }
    void SetPose(const Pose& pose) { _activePose = pose; }
    void ResetVisuals();

    void SetCarBuild(const CarBuild& carBuild) override;
    void SetCarComponents(const CarComponents& carComponents) override;
    void Awake() override;
    FIELDS(BodyVisualiser, _soundSystem, _lights, _adjustmentRoot, _bottomOutSparksParticles, _nitroEffectManager,
           _backfireEffectManager, _shaderMetadata, _rollcageRoot, _pitchAndRollInfo, _scrapeFactorForSparks,
           _accelerateEffectSpoolUpRate, _accelerateEffectSpoolDownRate, _shiftRockCurve, _gearShiftRockMinSpeed,
           _gearShiftRockMaxSpeed, _gearShiftRockTime, _gearShiftUpAmount, _gearShiftDownAmount,
           _backfireOnShiftAddAmountMin, _backfireOnShiftAddAmountMax, _nitroExhaustHeatIncRate,
           _exhaustHeatCooldownRate, _backfireExhaustHeatAddAmount, _cooldownCurve)

private:
    struct BodyVisualiserMpb;
    float GearShiftRock(float speed);
    float RollTarget(const BodySimulatorState::DynamicState& body, const BodyPitchAndRollInfo& info) const;
    CarLightsState LightsFor(const BodySimulatorState& state) const;
    bool TakeBackfire(bool isAccelerating);
    void RockOnGearShift(bool isUp) { _gearShiftingUp = isUp, _timeSinceGearShift = 0; }

    Ref<CarSoundSystem> _soundSystem;  // none on a silent car
    Ref<CarLights> _lights;
    Ref<SceneObject> _adjustmentRoot;
    Ref<ParticleEffect> _bottomOutSparksParticles;
    Ref<NitroEffectManager> _nitroEffectManager;
    Ref<BackfireEffectManager> _backfireEffectManager;
    Ref<QvrShaderMetadata> _shaderMetadata;
    Ref<SceneObject> _rollcageRoot;
    SuspensionTypeValue<BodyPitchAndRollInfo> _pitchAndRollInfo;
    float _scrapeFactorForSparks = 0.2f;
    float _accelerateEffectSpoolUpRate = 0.5f, _accelerateEffectSpoolDownRate = 1;  // per second
    Curve _shiftRockCurve;                                           // over the time of a rock, both from 0 to 1
    float _gearShiftRockMinSpeed = 10, _gearShiftRockMaxSpeed = 60;  // km/h
    float _gearShiftRockTime = 0.35f;
    float _gearShiftUpAmount = 0, _gearShiftDownAmount = 0;  // degrees
    float _backfireOnShiftAddAmountMin = 0.1f, _backfireOnShiftAddAmountMax = 0.6f;
    float _nitroExhaustHeatIncRate = 0.5f, _exhaustHeatCooldownRate = 0.3f;  // per second
    float _backfireExhaustHeatAddAmount = 0.2f;
    Curve _cooldownCurve = Curve::Line();  // over the heat

    Ref<SuspensionDefinition> _activeSuspensionDefinition;
    Ref<SuspensionTypes> _suspensionTypes;
    CarPropertyBlock<BodyVisualiserMpb> _bodyVisMpb;
    float _rollVelocity = 0, _pitchVelocity = 0;
    float _rise = 0, _risePitch = 0;
    bool _accelCalcValuesInitialised = false;
    float _lastCarSpeedSigned = 0;
    bool _wasAccelerating = false;
    float _accelerateEffectSpool = 0;
    bool _backFireEnabled = false;
    bool _gearShiftingUp = false;
    float _timeSinceGearShift = 1000;
    float _exhaustHeatAmount = 0;
    float _backfireChanceBank = 0;
    Pose _activePose;
};
