// How the chase camera behaves in one situation. Situations blend; one that stands alone wins every blend it is in.
#pragma once
#include "engine/data/Fields.h"

struct DrivingCameraSettings {
    bool Solo = false;
    float DutchMultiplier = 0;                 // degrees of roll per radian a second of the car's turning
    float TransformFwdToVelocityFwdRatio = 0;  // 0 looks where the nose points, 1 where the car goes
    float CameraLocalPitch = 0;                // of the eye below the rig, degrees
    Vec3 CameraLocalPositionOffset{0};
    Vec3 TrackPositionOffset{0, 1.9f, -5.4f};  // where the rig is drawn to, in the car's space
    float RotSpeed = 0;
    Vec3 PerAxisRotSpeed{6, 5, 6};  // pitch, yaw, roll: per second
    Vec3 DampeningRatio{1};         // of the spring to the track position, for each axis
    Vec3 AngularFrequency{12};      // radians a second
    float NitroShakeIntensity = 0;
    FIELDS(DrivingCameraSettings, Solo, DutchMultiplier, TransformFwdToVelocityFwdRatio, CameraLocalPitch,
           CameraLocalPositionOffset, TrackPositionOffset, RotSpeed, PerAxisRotSpeed, DampeningRatio, AngularFrequency,
           NitroShakeIntensity)

    static DrivingCameraSettings Lerp(const DrivingCameraSettings& from, const DrivingCameraSettings& to, float t);
    static DrivingCameraSettings LerpOverTime(const DrivingCameraSettings& from, const DrivingCameraSettings& to,
                                              float rate, float dt);
};
