// How the player steers by touch, and which other devices are there. A page need not have all of it.
#pragma once
#include "app/GameplaySettings.h"
#include "engine/input/Devices.h"
#include "foundation/ui/TextLocalizer.h"
#include "ui/QvrToggle.h"

class UiControlSettings final : public Component {
public:
    void Awake() override;
    void Update() override { Refresh(false); }
    FIELDS(UiControlSettings, _controlTypeButtons, _controlTypeWheel, _controlTypeGyro, _gamepad, _keyboard,
           _gyroSensitivity, _sliderSensitivity, _onlyForTouch)

private:
    using Types = GameplaySettings::MobileControlTypes;
    struct DeviceDisplay {
        Ref<SceneObject> ConnectedRoot, NotDetectedRoot;
        Ref<TextLocalizer> Kind;
        Ref<Label> DeviceName;  // what has no name shows its kind there
        Ref<CanvasGroup> Keys;  // what they do
        void Show(DeviceKind kind) const;
        FIELDS(DeviceDisplay, ConnectedRoot, NotDetectedRoot, Kind, DeviceName, Keys)
    };
    void Refresh(bool instant);
    Ref<QvrToggle> _controlTypeButtons, _controlTypeWheel, _controlTypeGyro;
    DeviceDisplay _gamepad, _keyboard;
    Ref<QvrValueSlider> _gyroSensitivity, _sliderSensitivity;
    Ref<SceneObject> _onlyForTouch;  // there with a touch screen alone
};
