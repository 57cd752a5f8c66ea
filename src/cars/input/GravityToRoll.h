// Steering by tilting the device like a steering wheel.
#pragma once
#include "engine/input/InputParts.h"

class GravityToRoll final : public InputComposite {
public:
    static void Init();                   // actions may name it from then on
    static inline float CurrentRoll = 0;  // what it gave last, -1 to 1
    static float MaxAngle();              // degrees of tilt that steer fully
    float ReadValue(const InputParts& parts) override;
};
