#include "engine/controls/Slider.h"

#include <algorithm>

#include "engine/controls/Focus.h"

REGISTER_TYPE(Slider);

void Slider::SetValue(float value) {
    value = std::clamp(value, std::min(_minValue, _maxValue), std::max(_minValue, _maxValue));
    if (_wholeNumbers) value = std::nearbyint(value);
    if (value == _value) return;
    _value = value;
    Show();
    OnValueChanged.Raise(_value);
}

float Slider::NormalisedValue() const {
    return _maxValue == _minValue ? 0 : std::clamp((_value - _minValue) / (_maxValue - _minValue), 0.0f, 1.0f);
}
void Slider::SetNormalisedValue(float value) {
    SetValue(_minValue + (_maxValue - _minValue) * std::clamp(value, 0.0f, 1.0f));
}

void Slider::SetRange(float min, float max) {
    _minValue = min, _maxValue = max;
    SetValue(_value);
    Show();
}

void Slider::Show() {
    const int axis = Towards == Direction::LeftToRight || Towards == Direction::RightToLeft ? 0 : 1;
    const bool isReversed = Towards == Direction::RightToLeft || Towards == Direction::TopToBottom;
    const float share = isReversed ? 1 - NormalisedValue() : NormalisedValue();
    if (Fill) {
        Vec2 min{0}, max{1};
        (isReversed ? min : max)[axis] = share;
        Fill->SetAnchors(min, max);
    }
    if (Handle) {
        Vec2 min = Handle->AnchorMin(), max = Handle->AnchorMax();
        min[axis] = max[axis] = share;
        Handle->SetAnchors(min, max);
    }
}

void Slider::Follow(PointerEvent& pointer) {
    const auto* track = Handle ? Handle->ParentRect() : Fill ? Fill->ParentRect() : nullptr;
    const auto point = track ? track->ScreenToLocal(pointer.position) : std::nullopt;
    if (!point || !IsInteractable()) return;
    const int axis = Towards == Direction::LeftToRight || Towards == Direction::RightToLeft ? 0 : 1;
    const Rect area = track->GetRect();
    if (area.Size()[axis] <= 0) return;
    const float share = ((*point - _grip)[axis] - area.Min()[axis]) / area.Size()[axis];
    SetNormalisedValue(Towards == Direction::RightToLeft || Towards == Direction::TopToBottom ? 1 - share : share);
}

void Slider::OnPointerDown(PointerEvent& pointer) {
    Selectable::OnPointerDown(pointer);
    if (pointer.IsKey()) return;
    _grip = Vec2{0};
    // A press on the handle takes hold of it where it was touched; one on the track brings it there.
    const auto onHandle = Handle ? Handle->ScreenToLocal(pointer.position) : std::nullopt;
    if (onHandle && Handle->GetRect().Contains(*onHandle))
        _grip = *onHandle - Handle->GetRect().Centre();
    else
        Follow(pointer);
}
void Slider::OnInitializePotentialDrag(PointerEvent& pointer) { pointer.useDragThreshold = false; }
void Slider::OnDrag(PointerEvent& pointer) {
    if (!pointer.OnlyDrags()) Follow(pointer);
}

bool Slider::OnMove(Vec2 direction) {
    const bool isAcross = Towards == Direction::LeftToRight || Towards == Direction::RightToLeft;
    const float along = isAcross ? direction.x : direction.y;
    if (along == 0 || !IsInteractable()) return false;
    constexpr float fastest = 0.1f;  // a share of the range, each time a held arrow repeats itself
    _steps = Focus::IsRepeating() ? std::min(2 * _steps, std::max(std::floor(fastest / Step), 1.0f)) : 1;
    const bool isReversed = Towards == Direction::RightToLeft || Towards == Direction::TopToBottom;
    const float step = _wholeNumbers ? 1 : (_maxValue - _minValue) * Step * _steps;
    const float value = _value + (isReversed ? -along : along) * step;
    SetValue(std::abs(value) < 0.01f * step ? 0 : value);  // steps there and back never quite add up to nothing
    return true;
}

void Slider::OnEnable() {
    Selectable::OnEnable();
    Show();
}
