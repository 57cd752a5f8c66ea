/*
 * Moves values towards a target one time step at a time, with the caller keeping the velocity
 * between calls.
 */
#include "foundation/SpringUtility.h"

#include <algorithm>

void SpringUtility::Spring(float& value, float& velocity, float targetValue, float dampeningRatio,
                           float angularFrequency, float timeStep) {
    const float f = 1 + 2 * timeStep * dampeningRatio * angularFrequency;
    const float hoo = timeStep * angularFrequency * angularFrequency;
    const float hhoo = timeStep * hoo;
    // Solves for the state at the end of the step. With no negative inputs the divisor is at least
    // 1, so long steps do not blow up. From 0 at rest towards 1, with ratio, frequency and step
    // all 1, it is 4: value and velocity both become 0.25.
    const float d = 1 / (f + hhoo);
    const float old = value;
    value = (f * value + timeStep * velocity + hhoo * targetValue) * d;
    velocity = (velocity + hoo * (targetValue - old)) * d;
}

void SpringUtility::Spring(Vec3& value, Vec3& velocity, Vec3 targetValue, Vec3 dampeningRatioPerAxis,
                           Vec3 angularFrequencyPerAxis, float timeStep) {
    for (int axis = 0; axis < 3; ++axis)
        Spring(value[axis], velocity[axis], targetValue[axis], dampeningRatioPerAxis[axis],
               angularFrequencyPerAxis[axis], timeStep);
}

float SpringUtility::SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed,
                                float timeStep) {
    const float frequency = 2 / std::max(smoothTime, 0.0001f);
    const float furthest = maxSpeed * smoothTime;
    // Limits the speed by chasing a nearer point: from 100 to 0 with speed 10 and time 1, the end
    // is 90.
    const float distance = std::clamp(current - target, -furthest, furthest);
    const float decay = std::exp(-frequency * timeStep);
    const float pull = (velocity + frequency * distance) * timeStep;
    const float end = current - distance;
    const float next = end + (distance + pull) * decay;
    // Also true when starting at rest on the target.
    if ((target > current) == (next > target)) {  // past the target: stand on it
        velocity = 0;
        return target;
    }
    velocity = (velocity - frequency * pull) * decay;
    return next;
}
