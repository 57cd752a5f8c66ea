// What turns, zooms, raises and shifts the photo camera while its buttons are held, and what shows it over the picture.
#pragma once
#include "engine/render/Camera.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "foundation/MathUtility.h"
#include "foundation/Percent.h"
#include "ui/UiDragEventGenerator.h"

// Two buttons that work against each other. While both are held, the first one counts.
struct HeldPair {
    Ref<UiDragEventGenerator> First, Second;
    FIELDS(HeldPair, First, Second)

    int Direction() const { return First->IsDown() ? 1 : Second->IsDown() ? -1 : 0; }
    // Speeds up while a button is held; nothing keeps moving without one.
    static float Ramp(float input, int direction, float rate);
};

// A part of the view that is there while something is being changed.
struct ChangePreview {
    Ref<CanvasGroup> Group;
    float FadeOnRate = 12, FadeOffRate = 8;  // per second
    FIELDS(ChangePreview, Group, FadeOnRate, FadeOffRate)

    void Hide() const { Group->SetAlpha(0); }
    void Follow(bool isChanging) const;
};

class FocusLengthController final : public Component {
public:
    float FocusLength() const;  // millimetres
    void SetFocusLength(float value);
    Percent FocusLengthPercent() const { return _focusLength; }

    void Start() override { _scaleEffect.Hide(); }
    void Update() override;
    FIELDS(FocusLengthController, _zoomButtons, _zoomRate, _zoomInputRate, _scaleEffectRectTransform, _scaleTowards,
           _scaleEffect, _scaleEffectScaleMultiplier, _minFocusLength, _maxFocusLength)

private:
    HeldPair _zoomButtons;  // in, out
    Percent _zoomRate = Percent::FromZeroToOne(0.45f);
    float _zoomInputRate = 3;
    Ref<RectTransform> _scaleEffectRectTransform, _scaleTowards;
    ChangePreview _scaleEffect;
    float _scaleEffectScaleMultiplier = 3;
    float _minFocusLength = 14, _maxFocusLength = 120;
    Percent _focusLength;  // of the way from the shortest to the longest, in equal ratios
    float _zoomInput = 0;
};

class TiltController final : public Component {
public:
    float Tilt() const { return _tilt.Value0To1() * _tiltRangeDegrees; }
    void SetTilt(float degrees);

    void Start() override { _horizonPreview.Hide(); }
    void Update() override;
    FIELDS(TiltController, _tiltButtons, _horizonPreview, _tiltRangeDegrees, _snapRange, _snapRate, _tiltRate,
           _tiltInputRate)

private:
    HeldPair _tiltButtons;  // right, left
    ChangePreview _horizonPreview;
    float _tiltRangeDegrees = 45;
    float _snapRange = 0.07f, _snapRate = 9;  // back to level, when it was on its way there
    Percent _tiltRate = Percent::FromZeroToOne(0.6f);
    float _tiltInputRate = 4;
    Percent _tilt;  // -100 to 100
    float _tiltInput = 0;
    bool _wasMovingTowardsZero = false;
};

class LensShiftController final : public Component {
public:
    Vec2 LensShift() const { return _lensShift * _maxShift.Value0To1(); }
    void SetLensShift(Vec2 shift);

    void Start() override { _centrePreview.Hide(); }
    void Update() override;
    FIELDS(LensShiftController, _dragEventGenerator, _frameContainer, _framePreview, _centrePreview, _snapDistance,
           _snapRate, _shiftSpeed, _maxShift)

private:
    Ref<UiDragEventGenerator> _dragEventGenerator;
    Ref<RectTransform> _frameContainer, _framePreview;
    ChangePreview _centrePreview;
    float _snapDistance = 0.1f, _snapRate = 9;
    float _shiftSpeed = 0.5f;  // for each inch
    Percent _maxShift = Percent::FromZeroToOne(0.35f);
    // Shares of the largest shift, -1 to 1: now, when the drag began, and what the drag adds.
    Vec2 _lensShift{0}, _lensShiftBase{0}, _lensShiftOffset{0};
};

class HeightInput final : public Component {
public:
    float InputValue() const { return _heightInput; }  // -1 to 1
    bool IsEngaged() const { return !MathUtility::IsRelativelySame(_heightInput, 0); }

    void Update() override;
    FIELDS(HeightInput, _heightButtons, _heightInputRate)

private:
    HeldPair _heightButtons;  // down, up
    float _heightInputRate = 4;
    float _heightInput = 0;
};

// The level line, and the frame that the shifted lens takes out of the middle.
class FramingVisualiser final : public Component {
public:
    void LateUpdate() override;
    FIELDS(FramingVisualiser, _tiltController, _lensShiftController, _visualiseTilt, _lensShiftContainer, _camera)

private:
    Ref<TiltController> _tiltController;
    Ref<LensShiftController> _lensShiftController;
    Ref<SceneObject> _visualiseTilt;
    Ref<RectTransform> _lensShiftContainer;
    Ref<Camera> _camera;
};
