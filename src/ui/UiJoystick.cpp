#include "ui/UiJoystick.h"

#include <algorithm>

REGISTER_TYPE(UiJoystick);

float UiJoystick::GetSingleAxisInput() const {
    return _lockX ? _joystickInput.y : _lockY ? _joystickInput.x : glm::length(_joystickInput);
}

void UiJoystick::Update() {
    if (!std::exchange(_positionsInitialised, true)) _baseStartPosition = _joystickBase->Owner().Position();
}

void UiJoystick::LateUpdate() {
    if (!_positionsInitialised) return;
    auto& base = _joystickBase->Owner();
    Vec2 pushed{0};
    if (_dragEventGenerator->IsDragging()) {
        if (_snapToFinger) base.SetPosition({_dragEventGenerator->GetScreenStartPosition(), 0});
        Vec2 offset = _dragEventGenerator->GetScreenPosition() - _dragEventGenerator->GetScreenStartPosition();
        if (_lockX) offset.x = 0;
        if (_lockY) offset.y = 0;
        // Fingers are measured in pixels, the base in units of the canvas.
        const float pixelsPerUnit = base.WorldScale().x;
        const float radius = (_lockY ? _joystickBase->Size().x : _joystickBase->Size().y) / 2 * pixelsPerUnit;
        const float length = glm::length(offset);
        if (length > 1e-5f && radius > 0) pushed = offset / length * std::min(length, radius) / radius;
        _joystickHandle->Owner().SetLocalPosition({pushed * radius / pixelsPerUnit, 0});
    } else {
        if (_snapToFinger) base.SetPosition(_baseStartPosition);
        _joystickHandle->Owner().SetLocalPosition(Vec3{0});
    }
    const auto shape = [this](float input) { return std::copysign(_inputCurve.Evaluate(std::abs(input)), input); };
    _joystickInput = {shape(pushed.x), shape(pushed.y), 0};
}
