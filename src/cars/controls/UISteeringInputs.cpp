#include "cars/controls/UISteeringInputs.h"

#include "cars/input/DrivingControls.h"
#include "foundation/MathUtility.h"

REGISTER_TYPE(UISteeringButtonsInput);
REGISTER_TYPE(UISteeringWheelInput);

// ------------------------------------------------------------------------------------------------------------ buttons

void UISteeringButtonsInput::OnGameplayPointerStart(const std::shared_ptr<GameplayPointer>& pointer) {
    _trackedPointers.push_back(pointer);
    Recompute();
}
void UISteeringButtonsInput::OnGameplayPointerEnd(const std::shared_ptr<GameplayPointer>& pointer) {
    std::erase(_trackedPointers, pointer);
    Recompute();
}

void UISteeringButtonsInput::Recompute() {
    LeftDown = RightDown = false;
    for (const auto& pointer : _trackedPointers) {
        const Vec2 position = pointer->ScreenPosition;
        (Distance(*LeftGraphic, position) < Distance(*RightGraphic, position) ? LeftDown : RightDown) = true;
    }
    LeftGraphic->SetColour(LeftDown ? ActiveColor : InactiveColor);
    RightGraphic->SetColour(RightDown ? ActiveColor : InactiveColor);
}

// -------------------------------------------------------------------------------------------------------------- wheel

void UISteeringWheelInput::OnEnable() { _steeringWheelAreaStartPos = Vec2(SteeringWheelArea->Owner().Position()); }

void UISteeringWheelInput::OnGameplayPointerStart(const std::shared_ptr<GameplayPointer>& pointer) {
    _trackedPointers.push_back(pointer);
    if (_trackedPointers.size() == 1) MoveWheelTo(pointer->ScreenPosition);
}

void UISteeringWheelInput::OnGameplayPointerEnd(const std::shared_ptr<GameplayPointer>& pointer) {
    std::erase(_trackedPointers, pointer);
    if (!_trackedPointers.empty()) return;
    if (DeselectAnim) DeselectAnim->Play();
    MoveWheelTo(_steeringWheelAreaStartPos);
}

void UISteeringWheelInput::Update() {
    Steering = 0;
    if (!_trackedPointers.empty()) {
        const Vec2 finger = _trackedPointers.front()->ScreenPosition;
        const float gain = MathUtility::Lerp(MinSensitivity, MaxSensitivity, DrivingControls::SliderSensitivity);
        const float sideways = SteeringWheelArea->ScreenToLocal(finger).value_or(Vec2{0}).x;
        Steering = std::clamp(sideways * gain / SteeringWheelArea->Size().x, -1.0f, 1.0f);

        const Vec2 wheel(SteeringWheelArea->Owner().Position());
        const float above = wheel.y - finger.y;
        if (std::abs(above) > YBuffer) MoveWheelTo({wheel.x, wheel.y - (above - std::copysign(YBuffer, above))});
    }
    Graphic->SetColour(AnyInput() ? ActiveColor : InactiveColor);
    RotateRoot->SetLocalRotation(FromEuler({0, 0, -Steering * MaxVisualAngle}));
}

void UISteeringWheelInput::MoveWheelTo(Vec2 screenPosition) {
    SteeringWheelArea->Owner().SetPosition({screenPosition, 0});
}
