// How the player wants to drive by touch. The game's settings keep these values and write them here.
#pragma once
#include "engine/core/Event.h"

class DrivingControls {
public:
    enum class MobileControlTypes { Buttons, Wheel, Gyro };

    static inline float GyroSensitivity = 0.5f;    // 0 to 1
    static inline float SliderSensitivity = 0.5f;  // of the steering wheel, 0 to 1

    static MobileControlTypes MobileControlType() { return _mobileControlType; }
    static void SetMobileControlType(MobileControlTypes type) {
        _mobileControlType = type;
        OnMobileControlTypeChanged.Raise(type);
    }
    static inline Event<MobileControlTypes> OnMobileControlTypeChanged;  // also when it stays the same

private:
    static inline MobileControlTypes _mobileControlType = MobileControlTypes::Buttons;
};
