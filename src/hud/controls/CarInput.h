// Pedals and steering for fingers. They press the keys and move the stick that the car listens to, so that it drives
// the same way by whatever it is driven.
#pragma once
#include "cars/controls/UIAccelDeccelInput.h"
#include "cars/controls/UISteeringInputs.h"

namespace Ui::Screens::Gameplay::Components {

class CarInput final : public Component {
public:
    bool AnyInput() const;                                // a finger is on it
    bool IsPressing(std::string_view controlPath) const;  // the key is down because of a finger

    void LateUpdate() override;
    void OnDisable() override;
    FIELDS(CarInput, AccelDeccelInput, SteeringButtonsInput, SteeringWheelInput, PressedLooks)

private:
    // Writes a control of an input device, whenever its value has changed.
    class FloatControl {
    public:
        FloatControl(const char* controlPath) : _controlPath(controlPath) {}
        const std::string& ControlPath() const { return _controlPath; }
        void SetState(float value);
        void SetState(bool isOn) { SetState(isOn ? 1.0f : 0.0f); }
        float GetState() const { return _state; }

    private:
        float _state = 0;
        std::string _controlPath;
    };
    enum Controls { Forward, Backwards, Handbrake, Nitro, KeyboardLeft, KeyboardRight, GamepadLeft, GamepadRight };

    Ref<UIAccelDeccelInput> AccelDeccelInput;
    Ref<UISteeringButtonsInput> SteeringButtonsInput;
    Ref<UISteeringWheelInput> SteeringWheelInput;
    std::vector<Ref<SceneObject>> PressedLooks;  // of the first controls, in their order
    std::array<FloatControl, 8> _controls{
        "<Keyboard>/w", "<Keyboard>/s", "<Keyboard>/space",         "<Keyboard>/leftShift",
        "<Keyboard>/a", "<Keyboard>/d", "<Gamepad>/leftStick/left", "<Gamepad>/leftStick/right"};
};

}  // namespace Ui::Screens::Gameplay::Components
