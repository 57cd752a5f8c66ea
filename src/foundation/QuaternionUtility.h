// Rotations that follow others.
#pragma once
#include "engine/math/Math.h"

class QuaternionUtility {
public:
    static Quat SlerpOverTime(Quat from, Quat to, float rate, float dt);
    // Follows like a damped spring. `deriv` holds the speed between calls.
    static Quat SmoothDamp(Quat rot, Quat target, Quat& deriv, float smoothTime, float maxSpeed);
};
