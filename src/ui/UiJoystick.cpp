/*
 * Turns the way of a finger, or the arrows while a key holds the drag surface, into a handle
 * position and an input no longer than 1 before the curve. Update notes where the base rests,
 * once, and LateUpdate does nothing until then, since a base without a finger goes back there.
 */
#include "ui/UiJoystick.h"

#include <algorithm>

#include "engine/controls/FocusWays.h"

REGISTER_TYPE(UiJoystick);

float UiJoystick::GetSingleAxisInput() const {
    return _lockX ? _joystickInput.y : _lockY ? _joystickInput.x : glm::length(_joystickInput);
}

void UiJoystick::Update() {
    if (!std::exchange(_positionsInitialised, true)) _baseStartPosition = _joystickBase->Owner().Position();
}

bool UiJoystick::IsHeldByKey() const {
    const auto* key = Focus::HeldKey();
    return key && key->hit == &_dragEventGenerator->Owner();
}

// The arrows push it then, and lead nowhere.
bool UiJoystick::Take(const Selectable&, Vec2) { return IsHeldByKey(); }

float UiJoystick::Radius() const { return (_lockY ? _joystickBase->Size().x : _joystickBase->Size().y) / 2; }

Vec2 UiJoystick::WayOfFinger() const {
    // Fingers are measured in pixels, the base in units of the canvas.
    const float pixels = Radius() * _joystickBase->Owner().WorldScale().x;
    const Vec2 way = _dragEventGenerator->GetScreenPosition() - _dragEventGenerator->GetScreenStartPosition();
    // A base without size or scale gives no push, rather than a division by zero.
    return pixels > 0 ? way / pixels : Vec2{0};
}

void UiJoystick::LateUpdate() {
    if (!_positionsInitialised) return;
    const bool isByKey = IsHeldByKey(), isDragging = _dragEventGenerator->IsDragging();
    if (_snapToFinger)
        _joystickBase->Owner().SetPosition(
            isDragging && !isByKey ? Vec3(_dragEventGenerator->GetScreenStartPosition(), 0) : _baseStartPosition);
    Vec2 pushed = isByKey ? FocusWays::Held() : isDragging ? WayOfFinger() : Vec2{0};
    if (_lockX) pushed.x = 0;
    if (_lockY) pushed.y = 0;
    // Only longer pushes are cut: (3, 4) has length 5 and becomes (0.6, 0.8), while (0.3, 0.4) is
    // divided by 1.
    pushed /= std::max(glm::length(pushed), 1.0f);
    _joystickHandle->Owner().SetLocalPosition({pushed * Radius(), 0});
    // The curve sees the size alone and the sign comes back afterwards, so both directions answer
    // alike.
    const auto shape = [this](float input) { return std::copysign(_inputCurve.Evaluate(std::abs(input)), input); };
    _joystickInput = {shape(pushed.x), shape(pushed.y), 0};
}
