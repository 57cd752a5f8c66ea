// A part on a hinge that swings as whatever carries it speeds up, brakes and turns: it feels how its tip is accelerated
// sideways. It bounces off its limits, or latches at them until a push is hard enough.
#pragma once
#include "cars/sound/AudioSourceRandomizer.h"
#include "engine/scene/SceneObject.h"
#include "foundation/RangeCurve.h"

class SingleAxisSwingSpring final : public Component {
public:
    enum class Axis { X, Y, Z };

    Vec3 GetLocalAxisVector() const;
    Vec3 GetLocalForwardVector() const;  // at angle 0
    Vec3 GetWorldAxisVector() const { return Owner().Rotation() * GetLocalAxisVector(); }
    Vec3 GetWorldForwardVector() const { return Owner().Rotation() * GetLocalForwardVector(); }
    Vec3 GetTipWorldPosition() const;

    struct AngleResult {
        float Angle = 0;
        bool ClampedLower = false, ClampedUpper = false;
    };
    AngleResult SetToAngle(float angle);  // turns the part, within its limits
    float ApplyRotationConstraint();      // the angle it stands at, brought into the limits

    float DebugTipVelocity() const { return glm::length(_lastTipVelocity); }
    float DebugSidewaysForce() const { return _sidewaysForce; }
    float DebugAngularVelocity() const { return _angularVelocity; }

    void OnEnable() override;
    void Update() override;
    FIELDS(SingleAxisSwingSpring, _length, _forceRequiredToUnlach, _latchOnUpperBound, _latchOnLowerBound,
           _boundsBounceDampening, _minLatchTime, _latchPullForce, _latchPullStartDistanceDegrees,
           _dragPositiveVelocity, _dragNegativeVelocity, _forceInheritance, _noiseFrequency, _noiseAmplitude,
           _noiseAmplitudeMultiplierOverVelocity, _noiseAmplitudeMultiplierOverAngularVelocity,
           _noiseAmplitudeMultiplierOverRestDelta, _lowPassFilter, _axis, _minAngle, _maxAngle, _drivenNode,
           _noiseTargetNode, _onLatchSfx, _onUnlatchSfx)

private:
    void Swing(Vec3 tipAcceleration, float dt);
    void HoldOrPullToLatch(float dt);
    void MeetBounds(const AngleResult& result);
    void Latch();
    void ShowNoise(Vec3 tipVelocity);

    float _length = 1;                 // metres from the hinge to the tip
    float _forceRequiredToUnlach = 0;  // degrees per second
    bool _latchOnUpperBound = false, _latchOnLowerBound = false;
    float _boundsBounceDampening = 0.5f;  // share of the speed that is kept
    float _minLatchTime = 0;
    float _latchPullForce = 0;
    float _latchPullStartDistanceDegrees = 0;
    float _dragPositiveVelocity = 2.5f, _dragNegativeVelocity = 0.01f;
    float _forceInheritance = 0.1f;
    float _noiseFrequency = 1, _noiseAmplitude = 1;
    RangeCurve _noiseAmplitudeMultiplierOverVelocity, _noiseAmplitudeMultiplierOverAngularVelocity,
        _noiseAmplitudeMultiplierOverRestDelta;
    float _lowPassFilter = 0.1f;
    Axis _axis = Axis::X;
    float _minAngle = -45, _maxAngle = 45;
    Ref<SceneObject> _drivenNode, _noiseTargetNode;
    Ref<AudioSourceRandomizer> _onLatchSfx, _onUnlatchSfx;

    float _startAngle = 0, _angleCurrent = 0, _angularVelocity = 0;
    bool _hasBeenInit = false;
    Vec3 _lastTipPosition{0}, _lastTipVelocity{0};
    float _sidewaysForce = 0;
    bool _latched = false;
    float _latchedAngle = 0;
    double _lastLatchedTime = 0;
    float _seed = 0;
};
ENUM_NAMES(SingleAxisSwingSpring::Axis, X, Y, Z)
