/*
 * Turns the on-screen pedals, buttons and wheel into writes to device controls. LateUpdate reads
 * the widgets, writes what changed, lights up the pressed looks and shows the steering widget of
 * the chosen type; OnDisable lets everything go.
 */
#include "hud/controls/CarInput.h"

#include "cars/input/DrivingControls.h"
#include "foundation/MathUtility.h"

namespace Ui::Screens::Gameplay::Components {

REGISTER_TYPE(CarInput);

void CarInput::FloatControl::SetState(float value) {
    // Compared with the last value written, not the last one seen, so slow changes add up until
    // they are written.
    if (MathUtility::IsRelativelySame(value, _state)) return;
    _state = value;
    Devices::Write(_controlPath, value);
}

bool CarInput::AnyInput() const {
    return AccelDeccelInput->AnyInput() || SteeringButtonsInput->AnyInput() || SteeringWheelInput->AnyInput();
}

bool CarInput::IsPressing(std::string_view controlPath) const {
    const auto control = std::ranges::find(_controls, controlPath, &FloatControl::ControlPath);
    // An unknown path counts as not pressed.
    return control != _controls.end() && control->GetState() >= 0.5f;
}

void CarInput::LateUpdate() {
    _controls[Forward].SetState(AccelDeccelInput->Accelerate);
    _controls[Backwards].SetState(AccelDeccelInput->BrakeDown);
    _controls[Handbrake].SetState(AccelDeccelInput->HandbrakeDown);
    _controls[Nitro].SetState(AccelDeccelInput->NitroTriggered);
    _controls[KeyboardLeft].SetState(SteeringButtonsInput->LeftDown);
    _controls[KeyboardRight].SetState(SteeringButtonsInput->RightDown);
    // A wheel that is put away keeps its angle.
    const float steering = SteeringWheelInput->IsActiveAndEnabled() ? SteeringWheelInput->Steering : 0;
    // One signed angle feeds two one-sided controls: -0.4 gives 0.4 to the left and 0 to the
    // right.
    _controls[GamepadLeft].SetState(MathUtility::Clamp01(-steering));
    _controls[GamepadRight].SetState(MathUtility::Clamp01(steering));

    for (std::size_t i = 0; i < PressedLooks.size(); ++i)
        if (PressedLooks[i]) PressedLooks[i]->SetActive(_controls[i].GetState() >= 0.5f);

    using enum DrivingControls::MobileControlTypes;
    // Comes after the writes, so putting the wheel away reaches the controls in the next
    // LateUpdate.
    const auto type = DrivingControls::MobileControlType();
    SteeringButtonsInput->Owner().SetActive(type == Buttons);
    SteeringWheelInput->Owner().SetActive(type == Wheel);
}

// The display may go while a finger is down: no key stays pressed.
void CarInput::OnDisable() {
    for (auto& control : _controls) control.SetState(false);
}

}  // namespace Ui::Screens::Gameplay::Components
