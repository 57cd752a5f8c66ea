#include "cars/controls/UIAccelDeccelInput.h"

#include <algorithm>

REGISTER_TYPE(UIAccelDeccelInput);

void UIAccelDeccelInput::OnGameplayPointerStart(const std::shared_ptr<GameplayPointer>& pointer) {
    _activePointers.push_back({pointer, NearestPedal(pointer->ScreenPosition)});
    Recompute();
}

void UIAccelDeccelInput::OnGameplayPointerEnd(const std::shared_ptr<GameplayPointer>& pointer) {
    std::erase_if(_activePointers, [&](const auto& active) { return active.Pointer == pointer; });
    Recompute();
}

UIAccelDeccelInput::InputType UIAccelDeccelInput::NearestPedal(Vec2 screenPosition) const {
    const float accelerate = Distance(*AccelGraphic, screenPosition);
    const float brake = Distance(*DeccelGraphic, screenPosition);
    const float handbrake = Distance(*HandbrakeGraphic, screenPosition);
    if (accelerate < brake && accelerate < handbrake) return InputType::Accelerate;
    return brake < accelerate && brake < handbrake ? InputType::Deccelerate : InputType::Handbrake;
}

void UIAccelDeccelInput::Recompute() {
    Accelerate = BrakeDown = HandbrakeDown = NitroTriggered = false;
    for (auto& active : _activePointers) {
        HandbrakeDown |= active.InitialInputType == InputType::Handbrake;
        BrakeDown |= active.InitialInputType == InputType::Deccelerate;
        if (active.InitialInputType != InputType::Accelerate) continue;
        Accelerate = true;
        const auto now = NearestPedal(active.Pointer->ScreenPosition);
        HandbrakeDown |= now == InputType::Handbrake;
        const bool isOnBrake = now == InputType::Deccelerate;
        NitroTriggered |= isOnBrake && !active.NitroExitRequired;
        active.NitroExitRequired = isOnBrake;
    }
    AccelGraphic->SetColour(Accelerate ? ActiveColor : InactiveColor);
    DeccelGraphic->SetColour(BrakeDown ? ActiveColor : InactiveColor);
    HandbrakeGraphic->SetColour(HandbrakeDown ? ActiveColor : InactiveColor);
}
