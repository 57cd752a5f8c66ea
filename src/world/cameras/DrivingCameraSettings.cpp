/*
 * Blends two sets of camera settings, by a given share or by a rate over a time step. The second
 * way only works out the share and leaves the rest to the first.
 */
#include "world/cameras/DrivingCameraSettings.h"

#include "foundation/MathUtility.h"

DrivingCameraSettings DrivingCameraSettings::Lerp(const DrivingCameraSettings& from, const DrivingCameraSettings& to,
                                                  float t) {
    // The order of these tests matters only when both are Solo: then from wins, whatever t is.
    if (from.Solo) return from;
    if (to.Solo) return to;
    t = MathUtility::Clamp01(t);
    const auto mix = [&](auto DrivingCameraSettings::* field) { return from.*field + (to.*field - from.*field) * t; };
    using S = DrivingCameraSettings;
    // The values go in by position, so their order must stay that of the fields in the struct. The
    // leading false is Solo, which neither side has by now.
    return {false,
            mix(&S::DutchMultiplier),
            mix(&S::TransformFwdToVelocityFwdRatio),
            mix(&S::CameraLocalPitch),
            mix(&S::CameraLocalPositionOffset),
            mix(&S::TrackPositionOffset),
            mix(&S::RotSpeed),
            mix(&S::PerAxisRotSpeed),
            mix(&S::DampeningRatio),
            mix(&S::AngularFrequency),
            mix(&S::NitroShakeIntensity)};
}

DrivingCameraSettings DrivingCameraSettings::LerpOverTime(const DrivingCameraSettings& from,
                                                          const DrivingCameraSettings& to, float rate, float dt) {
    return Lerp(from, to, MathUtility::GetLerpOverTime(rate, dt));
}
