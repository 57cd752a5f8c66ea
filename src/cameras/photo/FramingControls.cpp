/*
 * Turns held buttons, a drag and the mouse wheel into zoom, tilt, lens shift and a height input,
 * and shows the framing on the interface. Zoom, tilt and shift are stored as shares of their
 * range: Update changes the share, and the getters turn it back into a length, an angle or a
 * scaled shift. The setters write that same share, so input carries on from a value set by code.
 * FramingVisualiser only reads the tilt and shift controllers and moves interface elements to
 * match.
 */
#include "cameras/photo/FramingControls.h"

#include "engine/core/Time.h"
#include "engine/input/Devices.h"

REGISTER_TYPE(FocusLengthController);
REGISTER_TYPE(TiltController);
REGISTER_TYPE(LensShiftController);
REGISTER_TYPE(HeightInput);
REGISTER_TYPE(FramingVisualiser);

// Letting go drops the input to 0 at once, while a held button brings it to 1 or -1 gradually: at
// a rate of 3, a third of a second from rest.
float HeldPair::Ramp(float input, int direction, float rate) {
    return direction == 0 ? 0 : MathUtility::MoveTowards(input, float(direction), rate * Time::DeltaTime());
}

void ChangePreview::Follow(bool isChanging) const {
    Group->SetAlpha(MathUtility::LerpOverTime(Group->Alpha(), isChanging ? 1 : 0, isChanging ? FadeOnRate : FadeOffRate,
                                              Time::DeltaTime()));
}

// --------------------------------------------------------------------------------------------------------------- zoom

float FocusLengthController::FocusLength() const {
    // Equal steps of the share multiply the length by equal factors: between 14 and 120, half way
    // is about 41, not 67.
    return _minFocusLength * std::pow(_maxFocusLength / _minFocusLength, _focusLength.Value0To1());
}

void FocusLengthController::SetFocusLength(float value) {
    // Undoes FocusLength() by measuring the share between logarithms, so the value and both limits
    // must be above zero.
    _focusLength = Percent::Between(std::log(_minFocusLength), std::log(_maxFocusLength), std::log(value), true);
}

void FocusLengthController::Update() {
    const int direction = _zoomButtons.Direction();
    _zoomInput = HeldPair::Ramp(_zoomInput, direction, _zoomInputRate);
    constexpr float wheelStep = 0.1f;  // as long as a button would be held for it, in seconds
    // The wheel is not multiplied by the frame time, as it reports a movement and not a held
    // state: one unit adds 0.45 * 0.1, or 4.5% of the range.
    _focusLength += _zoomRate * (_zoomInput * Time::DeltaTime() + wheelStep * Devices::Scroll().y);
    _focusLength.ClampBetween0To100();

    _scaleEffect.Follow(direction != 0);
    // This share runs evenly in millimetres, unlike _focusLength: at 41 it is about 0.25, which
    // puts the scale at about 2.5 on its way from 3 to 1.
    const float length = Percent::Between(_minFocusLength, _maxFocusLength, FocusLength(), true).Value0To1();
    _scaleEffectRectTransform->Owner().SetLocalScale(Vec3{glm::mix(_scaleEffectScaleMultiplier, 1.0f, length)});
    _scaleEffectRectTransform->SetAnchoredPosition(_scaleTowards->AnchoredPosition());
}

// --------------------------------------------------------------------------------------------------------------- tilt

void TiltController::SetTilt(float degrees) {
    _tilt = Percent::Between(0, _tiltRangeDegrees, degrees).Clamp(-Percent::OneHundred, Percent::OneHundred);
}

void TiltController::Update() {
    const float dt = Time::DeltaTime();
    const int direction = _tiltButtons.Direction();
    _tiltInput = HeldPair::Ramp(_tiltInput, direction, _tiltInputRate);
    _tilt += _tiltRate * (_tiltInput * dt);
    _tilt.Clamp(-Percent::OneHundred, Percent::OneHundred);
    // The flag keeps its last value after the button is released. A tilt of 2 degrees out of 45
    // (0.044, below 0.07) therefore eases back to level if it was shrinking, but stays if the
    // player had just tilted away from level.
    if (direction != 0)
        _wasMovingTowardsZero = float(direction) * _tilt.Value0To100() < 0;
    else if (_wasMovingTowardsZero && std::abs(_tilt.Value0To1()) < _snapRange)
        _tilt = Percent::LerpOverTime(_tilt, Percent::Zero, _snapRate, dt);
    _horizonPreview.Follow(direction != 0);
}

// --------------------------------------------------------------------------------------------------------- lens shift

void LensShiftController::SetLensShift(Vec2 shift) {
    _lensShift = _lensShiftBase = shift / _maxShift.Value0To1();
    _lensShiftOffset = Vec2{0};
}

void LensShiftController::Update() {
    const float dt = Time::DeltaTime();
    const bool isDragged = _dragEventGenerator->IsDragging();
    if (isDragged) {
        _lensShiftOffset += _dragEventGenerator->GetDeltaInches() * _shiftSpeed;
        // Limiting the offset and not just the sum keeps a drag past the edge from piling up, so
        // turning back acts at once. From a base of 0.4 the offset stays within -1.4 and 0.6.
        _lensShiftOffset = glm::clamp(_lensShiftOffset, -1.0f - _lensShiftBase, 1.0f - _lensShiftBase);
        _lensShift = _lensShiftBase + _lensShiftOffset;
    } else {
        _lensShiftBase = _lensShift;
        _lensShiftOffset = Vec2{0};
        // Both axes must be near the centre before either snaps: (0.05, 0.5) stays where it is.
        if (glm::all(glm::lessThan(glm::abs(_lensShift), Vec2{_snapDistance})))
            for (int axis = 0; axis < 2; ++axis)
                _lensShift[axis] = MathUtility::LerpOverTime(_lensShift[axis], 0, _snapRate, dt);
    }
    _framePreview->SetAnchoredPosition((_frameContainer->Size() - _framePreview->Size()) * _lensShift * 0.5f);
    _centrePreview.Follow(isDragged);
}

// ------------------------------------------------------------------------------------------------------------- height

void HeightInput::Update() {
    // The pair lists down first, which counts as 1, so the sign is turned to make up positive.
    _heightInput = HeldPair::Ramp(_heightInput, -_heightButtons.Direction(), _heightInputRate);
}

// ---------------------------------------------------------------------------------------------------------- what shows

void FramingVisualiser::LateUpdate() {
    _visualiseTilt->SetLocalRotation(FromEuler({0, 0, -_tiltController->Tilt()}));
    const Vec2 shift = _lensShiftController->LensShift(), size = _lensShiftContainer->Size(),
               sensor = _camera->Lens.SensorSize;
    // The vertical shift is scaled by a height worked out from the width and the sensor's
    // proportions, not by the container's own height: 600 wide with a 36 by 24 sensor counts as
    // 400 high.
    _lensShiftContainer->SetAnchoredPosition(-shift * Vec2(size.x, size.x * sensor.y / sensor.x));
}
