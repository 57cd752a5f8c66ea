// Steering by tilting the device like a steering wheel.
#pragma once
#include "engine/input/InputAction.h"

class GravityToRoll final : public InputComposite {
public:
    static void Init();                   // actions may name both classes from then on
    static inline float CurrentRoll = 0;  // what it gave last, -1 to 1
    static float MaxAngle();              // degrees of tilt that steer fully
    float ReadValue(const InputParts& parts) override;
};

// Evens out an action's value over time.
class LowPassFilter final : public InputProcessor {
public:
    float filterFactor = 15;
    float Process(float value) override;

private:
    float _value = 0;
};
