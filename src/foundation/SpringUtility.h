// Values on damped springs. The steps stay calm however long they are.
#pragma once
#include "engine/math/Math.h"

class SpringUtility {
public:
    static void Spring(float& value, float& velocity, float targetValue, float dampeningRatio, float angularFrequency,
                       float timeStep);
    static void Spring(Vec3& value, Vec3& velocity, Vec3 targetValue, float dampeningRatio, float angularFrequency,
                       float timeStep) {
        Spring(value, velocity, targetValue, Vec3{dampeningRatio}, Vec3{angularFrequency}, timeStep);
    }
    static void Spring(Vec3& value, Vec3& velocity, Vec3 targetValue, Vec3 dampeningRatioPerAxis,
                       Vec3 angularFrequencyPerAxis, float timeStep);

    // Arrives in about the smooth time, without overshooting.
    static float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed,
                            float timeStep);
};
