/*
 * Turns one rotation towards another, either by a share of the remaining arc or by a spring on
 * each of the four components, whose result is brought back to unit length.
 */
#include "foundation/QuaternionUtility.h"

#include "engine/core/Time.h"
#include "foundation/MathUtility.h"
#include "foundation/SpringUtility.h"

Quat QuaternionUtility::SlerpOverTime(Quat from, Quat to, float rate, float dt) {
    return glm::slerp(from, to, MathUtility::Clamp01(MathUtility::GetLerpOverTime(rate, dt)));
}

Quat QuaternionUtility::SmoothDamp(Quat rot, Quat target, Quat& deriv, float smoothTime, float maxSpeed) {
    const float dt = Time::DeltaTime();
    // Without time passing nothing moves, and deriv keeps its speed.
    if (!(dt > 0)) return rot;
    // A quaternion and its negative are the same rotation; the nearer one of the two gives the
    // shorter way.
    if (glm::dot(rot, target) <= 0) target = -target;
    Quat result;
    for (int i = 0; i < 4; ++i)
        result[i] = SpringUtility::SmoothDamp(rot[i], target[i], deriv[i], smoothTime, maxSpeed, dt);
    const float length = glm::length(result);
    if (length <= 0.00001f) return {0, 0, 0, 0};
    result = result / length;
    deriv = deriv - result * glm::dot(deriv, result);  // speed along the result would only stretch it
    return result;
}
