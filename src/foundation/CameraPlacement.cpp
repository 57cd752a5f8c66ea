/*
 * Blends framings and placements part by part, with t held between 0 and 1 so that no blend runs
 * past either end.
 */
#include "foundation/CameraPlacement.h"

CameraFraming CameraFraming::Lerp(const CameraFraming& a, const CameraFraming& b, float t) {
    t = MathUtility::Clamp01(t);
    return {glm::mix(a.LensShift, b.LensShift, t), glm::mix(a.FocalLength, b.FocalLength, t),
            glm::mix(a.Tilt, b.Tilt, t)};
}

CameraPlacement CameraPlacement::Lerp(const CameraPlacement& a, const CameraPlacement& b, float t) {
    t = MathUtility::Clamp01(t);
    // Angles blend as plain numbers: halfway from 350 to 10 degrees is 180.
    return {glm::mix(a.LocalPivotPosition, b.LocalPivotPosition, t), glm::mix(a.PitchAndYaw, b.PitchAndYaw, t),
            glm::mix(a.PositionOffset, b.PositionOffset, t), glm::mix(a.Distance, b.Distance, t)};
}
