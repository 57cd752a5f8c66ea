// Poses one wheel: how far it hangs, how it is steered, leans, stands out and turns; its smoke, spray and marks.
//
// It finds the ground with a ray of its own, so that wheels stand on kerbs whatever the simulation rounds off. In a
// drift the front wheels counter-steer by themselves. When a drift or a full brake begins, the wheel stops for a
// moment.
#pragma once
#include "cars/CarPuppet.h"
#include "cars/CarReceivers.h"
#include "cars/visuals/SkidMarkRenderer.h"
#include "engine/data/Curve.h"
#include "engine/render/ParticleEffect.h"
#include "engine/scene/LayerSet.h"
#include "foundation/RangeCurve.h"
#include "gamedata/carbuild/CarStance.h"
#include "gamedata/items/ModDefinition.h"

// What follows the wheel's steering and camber but does not turn with it: callipers, spinners.
class ICounterWheelVisualiserRotation {
public:
    virtual ~ICounterWheelVisualiserRotation() = default;
    virtual void UpdateRotation(Quat counteredWorldRotation) = 0;
};
class Caliper final : public Component, public ICounterWheelVisualiserRotation {
public:
    void UpdateRotation(Quat counteredWorldRotation) override { Owner().SetRotation(counteredWorldRotation); }
    FIELDS(Caliper)
};

class WheelVisualiser final : public Component, public ICarBuildReceiver {
public:
    using Pose = WheelVisualPose;

    struct SmokeParticleEffectProperties {
        Colour Color{1, 1, 1, 0};
        float StartSizeMin = 0.5f, StartSizeMax = 0.625f;
        float StartLifetimeMin = 0.25f, StartLifetimeMax = 0.375f;
        float StartSpeedMin = 2, StartSpeedMax = 4.5f;
        float RateOverDistance = 1.5f;
        FIELDS(SmokeParticleEffectProperties, Color, StartSizeMin, StartSizeMax, StartLifetimeMin, StartLifetimeMax,
               StartSpeedMin, StartSpeedMax, RateOverDistance)
    };

    bool IsFrontWheel() const { return _frontWheel; }
    void SetWheelSmokeMultiplier(float multiplier) { _smokeMultiplier = multiplier; }

    void SchedulePhysicsJobs(CarPhysicsJobRunner& runner);
    void RetrievePhysicsJobResults(const CarPhysicsJobRunner& runner);
    void CalculatePose(const BodySimulatorState& body, const WheelSimulatorState& wheel);
    float Sunk() const { return _jobResult ? std::max(_wheelRadius - _jobResult.distance, 0.0f) : 0; }
    // The car rises by this much here: its wheel comes along as far as the ground pushes it.
    void RiseBy(float height) { _rise = _jobResult ? std::min(height, Sunk()) : height; }
    void ApplyPose();
    const Pose& GetPose() const { return _activePose; }
    void SetPose(const Pose& pose) { _activePose = pose; }
    void ResetVisuals();

    void SetCarBuild(const CarBuild& carBuild) override;
    FIELDS(WheelVisualiser, _wheelRoot, _wheelSlotAnchorRoot, _frontWheel, _wheelVisualFlip, _wheelVisualScale,
           _wheelRadius, _wheelLockOnDriftOrBrake, _suspensionCompressionLimitOffsetWhenSteering, _suspensionLength,
           _insetOutsetFromCamberAngle, _raycastTarget, _steeringRotationAxisAngle, _steeringRotationPointOffset,
           _negativeCamberContactPointOffsetFactor, _flipSteerDirection, _steeringAngleAdaptRate,
           _maxSteeringFactorWheelAngle, _maxSteeringFactorWhileDriftingWheelAngle, _driftAngleForMaxAutoSteering,
           _maxAutoSteeringWheelAngle, _driftAutoSteerMultiplierOverSpeed, _steeringFactorPow,
           _smokeIntensityMultiplierMissingMoreSmokeUpgrade, _smokeIntensityGainRate, _smokeIntensityLossRate,
           _smokeDriftingIntensityNoAccel, _smokeDriftingIntensityWithAccel, _smokeIntensityCurve,
           _lowIntensitySmokeProperties, _highIntensitySmokeProperties, _smokeRoot, _smokeParticleEffect, _spray,
           _skidMarkDriftAngleThreshold, _skidMarkDriftAngleReverseThreshold, _skidmarkRoot, _skidMarkRenderer,
           _SmokeAndSkidMarkContactPointOffset)

private:
    float SteeringTarget(const BodySimulatorState::DynamicState& body, float steeringFactor) const;
    void UpdateSmokeIntensity(const BodySimulatorState& body, bool isGrounded, float dt);
    void UpdateRoll(const BodySimulatorState& body, float dt);
    void ShowSmoke();
    float CamberAngle() const {
        return _activeStance.CamberDefinition ? _activeStance.CamberDefinition->CamberAngle : 0;
    }

    Ref<SceneObject> _wheelRoot;            // scaled, moved and turned by the pose
    Ref<SceneObject> _wheelSlotAnchorRoot;  // below it, set back so that the wheel steers about its pivot
    bool _frontWheel = false;
    bool _wheelVisualFlip = false;
    float _wheelVisualScale = 1;
    float _wheelRadius = 0.33f;
    float _wheelLockOnDriftOrBrake = 0.25f;                        // seconds
    float _suspensionCompressionLimitOffsetWhenSteering = 0.025f;  // so that steered wheels clear their arches
    float _suspensionLength = 0.2f;
    float _insetOutsetFromCamberAngle = 0;  // metres per degree
    LayerSet _raycastTarget = MaskOf(Layer::Drivable);
    float _steeringRotationAxisAngle = 0;
    float _steeringRotationPointOffset = 0;
    float _negativeCamberContactPointOffsetFactor = 0;  // metres per degree
    bool _flipSteerDirection = false;
    float _steeringAngleAdaptRate = 12;
    float _maxSteeringFactorWheelAngle = 33, _maxSteeringFactorWhileDriftingWheelAngle = 15;
    float _driftAngleForMaxAutoSteering = 40, _maxAutoSteeringWheelAngle = 35;
    RangeCurve _driftAutoSteerMultiplierOverSpeed;
    float _steeringFactorPow = 1;
    float _smokeIntensityMultiplierMissingMoreSmokeUpgrade = 0.6f;
    float _smokeIntensityGainRate = 2, _smokeIntensityLossRate = 3;
    float _smokeDriftingIntensityNoAccel = 0.35f, _smokeDriftingIntensityWithAccel = 1;
    Curve _smokeIntensityCurve = Curve::Line();
    SmokeParticleEffectProperties _lowIntensitySmokeProperties;
    SmokeParticleEffectProperties _highIntensitySmokeProperties{{1, 1, 1, 1}, 2.25f, 2.5f, 0.75f, 1, 3.8f, 4.2f, 0.8f};
    Ref<SceneObject> _smokeRoot;
    Ref<ParticleEffect> _smokeParticleEffect;
    Ref<ParticleEffect> _spray;  // from the wet road, wherever the wheel stands on it
    float _skidMarkDriftAngleThreshold = 8, _skidMarkDriftAngleReverseThreshold = 20;
    Ref<SceneObject> _skidmarkRoot;
    Ref<SkidMarkRenderer> _skidMarkRenderer;
    float _SmokeAndSkidMarkContactPointOffset = 0.01f;

    Pose _activePose;
    CarPhysicsJobTicket _jobTicket;
    RaycastHit _jobResult;
    float _rise = 0;
    CarStance _activeStance;
    float _insetOutsetFromMods = 0;
    bool _moreSmokeActive = false;
    float _timeInWheelLock = 0;
    float _smokeMultiplier = 1;
    std::vector<Ref<ICounterWheelVisualiserRotation>> _counterWheelVisualiserRotations;
};
