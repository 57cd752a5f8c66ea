/*
 * Lets the player choose the touch controls and their sensitivity, and shows which gamepad and
 * keyboard are there. A choice is written to GameplaySettings first, and Refresh then redraws the
 * toggles from it, so they show what is stored. Devices are looked up in Refresh too, that is at
 * Awake and after each choice.
 */
#include "flows/settings/UiControlSettings.h"

REGISTER_TYPE(UiControlSettings);

void UiControlSettings::Awake() {
    const auto choose = [this](const Ref<QvrToggle>& toggle, Types type) {
        toggle->OnClick.Add(this, [this, type] {
            GameplaySettings::SetMobileControlType(type);
            Refresh(false);
        });
    };
    choose(_controlTypeButtons, Types::Buttons);
    choose(_controlTypeWheel, Types::Wheel);
    choose(_controlTypeGyro, Types::Gyro);
    _controlTypeGyro->Owner().SetActive(Devices::IsPresent(DeviceKind::Sensors));

    const auto bind = [this](const Ref<QvrValueSlider>& slider, float value, void (*set)(float)) {
        if (!slider) return;
        // Set before the handler is added, so that filling the slider does not store the value
        // again.
        slider->SetValue(value);
        slider->OnValueChanged().Add(this, set);
    };
    bind(_gyroSensitivity, GameplaySettings::GyroSensitivity(), &GameplaySettings::SetGyroSensitivity);
    bind(_sliderSensitivity, GameplaySettings::SliderSensitivity(), &GameplaySettings::SetSliderSensitivity);
    Refresh(true);
}

void UiControlSettings::Refresh(bool instant) {
    const auto type = GameplaySettings::MobileControlType();
    _controlTypeButtons->SetState(type == Types::Buttons, instant);
    _controlTypeWheel->SetState(type == Types::Wheel, instant);
    _controlTypeGyro->SetState(type == Types::Gyro, instant);
    // Each slider belongs to one control type and hides with the others; a page may lack either.
    if (_gyroSensitivity) _gyroSensitivity->Owner().SetActive(type == Types::Gyro);
    if (_sliderSensitivity) _sliderSensitivity->Owner().SetActive(type == Types::Wheel);
    if (_onlyForTouch) _onlyForTouch->SetActive(Devices::IsPresent(DeviceKind::Touchscreen));
    _gamepad.Show(DeviceKind::Gamepad);
    _keyboard.Show(DeviceKind::Keyboard);
}

void UiControlSettings::DeviceDisplay::Show(DeviceKind kind) const {
    // Without this root the page has no such display, and the other references are left alone.
    if (!ConnectedRoot) return;
    std::optional<std::string> found;
    // With several matching devices the last one gives the name. An empty name still counts as
    // found.
    for (const auto& device : Devices::All())
        if (device.isNative && device.kind == kind) found = device.displayName;
    ConnectedRoot->SetActive(found.has_value());
    NotDetectedRoot->SetActive(!found);
    // A device without a name shows the text of Kind in the name's place, and Kind itself is
    // hidden so that it does not appear twice. With no device the name is "-" and the keys are
    // dimmed to 0.4.
    const bool isNameless = found && found->empty();
    Kind->Owner().SetActive(!isNameless);
    DeviceName->SetText(isNameless ? TextOf(Kind->GetLocalizedString()) : Label::Literal(found.value_or("-")));
    Keys->SetAlpha(found ? 1 : 0.4f);
}
