/*
 * Swings a node about one axis like a sprung, hanging or hinged part, driven by the movement of
 * its own tip. Each Update derives the tip's acceleration from its last positions, lets Swing turn
 * that into an angle, lets the latch hold or pull it, and clamps it through SetToAngle before
 * MeetBounds bounces or latches. Angles are in degrees, with zero at the reference direction. An
 * optional second node shows the same swing with noise on top, which never feeds back into the
 * motion.
 */
#include "cars/visuals/SingleAxisSwingSpring.h"

#include <glm/gtc/noise.hpp>
#include <stdexcept>

#include "engine/core/Time.h"
#include "engine/frame/App.h"
#include "engine/math/Random.h"
#include "foundation/MathUtility.h"
#include "foundation/VectorUtility.h"

REGISTER_TYPE(SingleAxisSwingSpring);

// The shortest way from one angle to another, from above -180 to 180.
static float Delta(float from, float to) {
    // Brings the difference into 0 to 360 first; the clamp catches rounding. From 350 to 10 the
    // difference of -340 becomes 20; from 10 to 350 it is 340, which the next line turns into -20.
    const float turn = std::clamp(to - from - std::floor((to - from) / 360) * 360, 0.0f, 360.0f);
    return turn > 180 ? turn - 360 : turn;
}

Vec3 SingleAxisSwingSpring::GetLocalAxisVector() const {
    switch (_axis) {
        case Axis::X:
            return Right;
        case Axis::Y:
            return Up;
        case Axis::Z:
            return Forward;
    }
    throw std::out_of_range("_axis");
}
// The direction of angle zero. It has to be perpendicular to the swing axis, hence Up where the
// axis itself is Forward.
Vec3 SingleAxisSwingSpring::GetLocalForwardVector() const {
    switch (_axis) {
        case Axis::X:
        case Axis::Y:
            return Forward;
        case Axis::Z:
            return Up;
    }
    throw std::out_of_range("_axis");
}
Vec3 SingleAxisSwingSpring::GetTipWorldPosition() const {
    return _drivenNode->Position() + _drivenNode->ForwardAxis() * _length;
}

SingleAxisSwingSpring::AngleResult SingleAxisSwingSpring::SetToAngle(float angle) {
    AngleResult result{angle};
    if (!_drivenNode) return result;
    if (angle < _minAngle || angle > _maxAngle) {
        // Outside the range, the nearer bound around the circle wins. With bounds of -10 and 80,
        // an angle of 100 is 110 away from the lower and 20 from the upper, so it becomes 80.
        result.ClampedLower = std::abs(Delta(angle, _minAngle)) < std::abs(Delta(angle, _maxAngle));
        result.ClampedUpper = !result.ClampedLower;
        result.Angle = result.ClampedLower ? _minAngle : _maxAngle;
    }
    const Vec3 axis = GetWorldAxisVector();
    _drivenNode->SetRotation(
        LookRotation(glm::angleAxis(glm::radians(result.Angle), axis) * GetWorldForwardVector(), axis));
    return result;
}

float SingleAxisSwingSpring::ApplyRotationConstraint() {
    if (!_drivenNode) return 0;
    const Vec3 axis = GetWorldAxisVector(), reference = GetWorldForwardVector(), forward = _drivenNode->ForwardAxis();
    // Drops the part along the axis, which leaves the direction within the plane of the swing. If
    // nothing is left, the node points along the axis and has no angle, so it is set to zero.
    const Vec3 flat = VectorUtility::Normalised(forward - axis * glm::dot(forward, axis));
    if (flat == Vec3{0}) return SetToAngle(0).Angle;
    const float angle = glm::degrees(std::acos(std::clamp(glm::dot(reference, flat), -1.0f, 1.0f)));
    // The arc cosine gives only 0 to 180; the cross product tells on which side of the reference
    // the node lies.
    return SetToAngle(glm::dot(glm::cross(reference, flat), axis) >= 0 ? angle : -angle).Angle;
}

void SingleAxisSwingSpring::OnEnable() {
    if (!_hasBeenInit) {
        // The pose found at the first enabling becomes the rest angle, already clamped to the
        // bounds. Later enablings return to it, so a swing cut short does not become the new rest.
        _startAngle = ApplyRotationConstraint();
        _seed = Random::Range(0, 1000);
    } else {
        SetToAngle(_startAngle);
    }
    _hasBeenInit = true;
    _sidewaysForce = _angularVelocity = 0;
    _angleCurrent = _latchedAngle = _startAngle;
    // A part that rests at a latching bound starts out latched, without the sound.
    _latched = (_latchOnLowerBound && MathUtility::IsRelativelySame(_startAngle, _minAngle)) ||
               (_latchOnUpperBound && MathUtility::IsRelativelySame(_startAngle, _maxAngle));
    // Taken after the node has been turned, so that the first frame does not see that turn as
    // movement.
    if (_drivenNode) _lastTipPosition = GetTipWorldPosition();
    _lastTipVelocity = Vec3{0};
}

void SingleAxisSwingSpring::Update() {
    const float dt = Time::DeltaTime();
    if (!_drivenNode || dt <= 0) return;  // no time has passed: a pause must not end in a division by it
    // Outside play only the constraint is kept: the node is pressed into its plane and range but
    // does not swing.
    if (!App::IsPlaying() || !Owner().OwningScene()) {
        ApplyRotationConstraint();
        return;
    }
    const Vec3 tip = GetTipWorldPosition(), velocity = (tip - _lastTipPosition) / dt;
    // The change of velocity over the frame is the acceleration. Both use the tip as it was before
    // this frame's own turn.
    Swing((velocity - _lastTipVelocity) / dt, dt);
    HoldOrPullToLatch(dt);
    const auto result = SetToAngle(_angleCurrent);
    // The clamped angle is taken over, so that the swing does not run on beyond a bound unseen.
    _angleCurrent = result.Angle;
    MeetBounds(result);
    if (_latched) _latchedAngle = _angleCurrent;
    _lastTipPosition = tip, _lastTipVelocity = velocity;
    if (_noiseTargetNode) ShowNoise(velocity);
}

void SingleAxisSwingSpring::Swing(Vec3 tipAcceleration, float dt) {
    const float sideways = glm::dot(tipAcceleration, _drivenNode->RightAxis());
    // A low-pass filter: the force goes part of the way to its target each frame. With a filter of
    // 0.25 and a steady target of 8 it reaches 2, then 3.5.
    _sidewaysForce += MathUtility::Clamp01(_lowPassFilter) * (sideways * _forceInheritance - _sidewaysForce);
    _angularVelocity += dt * _sidewaysForce;
    _angleCurrent += dt * _angularVelocity;
    const float drag = _angularVelocity > 0 ? _dragPositiveVelocity : _dragNegativeVelocity;
    // Drag grows with speed and differs by direction: at speed 10, drag 2 and 0.02 s it takes 0.4.
    // MoveTowards stops at zero, so a long frame cannot reverse the swing.
    _angularVelocity = MathUtility::MoveTowards(_angularVelocity, 0, std::abs(_angularVelocity) * drag * dt);
}

void SingleAxisSwingSpring::HoldOrPullToLatch(float dt) {
    if (_latched) {
        // The limit is compared with the angular speed, not with a force. The minimum time keeps a
        // part from coming loose right after it has latched.
        const bool isPushedOff =
            std::abs(_angularVelocity) > _forceRequiredToUnlach && Time::Now() - _lastLatchedTime > _minLatchTime;
        if (!isPushedOff) {
            // Only the angle is put back. The velocity stays, so a lasting push can build up over
            // frames until it frees the part.
            _angleCurrent = _latchedAngle;
            return;
        }
        _latched = false;
        if (_onUnlatchSfx) _onUnlatchSfx->TriggerSound();
        return;
    }
    const auto pull = [&](float bound) {
        const float away = std::abs(Delta(_angleCurrent, bound));
        // Halfway into the pull distance the pull has half its force; beyond that distance there
        // is none.
        return away < _latchPullStartDistanceDegrees ? away / _latchPullStartDistanceDegrees * _latchPullForce * dt : 0;
    };
    if (_latchOnUpperBound && _angularVelocity > 1) _angularVelocity += pull(_maxAngle);
    if (_latchOnLowerBound && _angularVelocity < 1) _angularVelocity -= pull(_minAngle);
}

void SingleAxisSwingSpring::MeetBounds(const AngleResult& result) {
    if (result.ClampedLower) {
        if (_angularVelocity < 0)
            _angularVelocity = _latchOnLowerBound ? 0 : -_angularVelocity * _boundsBounceDampening;
        if (_latchOnLowerBound) Latch();
    }
    if (result.ClampedUpper) {
        if (_angularVelocity > 0)
            _angularVelocity = _latchOnUpperBound ? 0 : -_angularVelocity * _boundsBounceDampening;
        if (_latchOnUpperBound) Latch();
    }
}

void SingleAxisSwingSpring::Latch() {
    // The time starts the minimum hold. A latched angle lies exactly on its bound and is not
    // clamped again, so the sound is not repeated while it holds.
    _latched = true, _lastLatchedTime = Time::Now();
    if (_onLatchSfx) _onLatchSfx->TriggerSound();
}

void SingleAxisSwingSpring::ShowNoise(Vec3 tipVelocity) {
    const Quat swing = LookRotation(_drivenNode->ForwardAxis(), _drivenNode->UpAxis());
    if (_latched) return _noiseTargetNode->SetRotation(swing);
    // The seed picks this spring's own line through the noise field, so that springs need not
    // tremble in step.
    const float noise = std::clamp(glm::perlin(Vec2{float(Time::Now()) * _noiseFrequency, _seed}), -1.0f, 1.0f);
    // The amplitude is scaled by three curves: over the speed of the tip, over the angular speed
    // and over the distance from the rest angle. If one of them gives zero, the noise is gone.
    const float angle = noise * _noiseAmplitude *
                        _noiseAmplitudeMultiplierOverVelocity.Evaluate(glm::length(tipVelocity)) *
                        _noiseAmplitudeMultiplierOverAngularVelocity.Evaluate(std::abs(_angularVelocity)) *
                        _noiseAmplitudeMultiplierOverRestDelta.Evaluate(std::abs(_startAngle - _angleCurrent));
    _noiseTargetNode->SetRotation(swing * glm::angleAxis(glm::radians(angle), GetWorldAxisVector()));
}
