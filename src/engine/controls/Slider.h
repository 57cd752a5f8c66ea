// A number that a finger moves along a track.
#pragma once
#include "engine/controls/Selectable.h"
#include "engine/ui/RectTransform.h"

class Slider final : public Selectable, public IPotentialDragHandler, public IDragHandler {
public:
    enum class Direction { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

    float Value() const { return _value; }
    void SetValue(float value);  // kept within the range
    float NormalisedValue() const;
    void SetNormalisedValue(float value);
    float MinValue() const { return _minValue; }
    float MaxValue() const { return _maxValue; }
    void SetRange(float min, float max);

    // At once, and only where the value really changed, whoever changed it. Handlers may write the value again.
    Event<float> OnValueChanged;

    Ref<RectTransform> Fill, Handle;  // both within a rectangle of their own, along which they go
    Direction Towards = Direction::LeftToRight;
    float Step = 0.01f;  // what an arrow adds, as a share of the range: ever more while it is held

    void OnPointerDown(PointerEvent& pointer) override;
    void OnInitializePotentialDrag(PointerEvent& pointer) override;
    void OnDrag(PointerEvent& pointer) override;
    bool OnMove(Vec2 direction) override;
    void OnEnable() override;
    FIELDS_OF_DERIVED(Slider, Selectable, _value, _minValue, _maxValue, _wholeNumbers, Fill, Handle, Towards, Step)

private:
    void Show();
    void Follow(PointerEvent& pointer);
    float _value = 0, _minValue = 0, _maxValue = 1;
    bool _wholeNumbers = false;
    Vec2 _grip{0};
    float _steps = 1;  // that a held arrow adds
};
ENUM_NAMES(Slider::Direction, LeftToRight, RightToLeft, BottomToTop, TopToBottom)
