#include "cameras/DecalPlacementCamera.h"

#include "engine/core/Time.h"

REGISTER_TYPE(DecalPlacementCamera);

void DecalPlacementCamera::Awake() {
    FocusTarget();
    _currentOffset = InitialOffset;
}

SceneObject& DecalPlacementCamera::FocusTarget() {
    if (!_dynamicFocusTarget) {
        _dynamicFocusTarget = &SceneObject::Create("Dynamic Focus Target", &Owner());
        BeautyCamera->FocusTarget = _dynamicFocusTarget;
    }
    return *_dynamicFocusTarget;
}

void DecalPlacementCamera::SnapToTarget() {
    if (!ActivePlane || !TargetProjector) return;
    _smoothToTargetTimer = 0;
    LateUpdate();
}

void DecalPlacementCamera::SmoothToTarget() {
    if (!ActivePlane || !TargetProjector) return;
    _smoothToTargetFrom = FocusTarget();
    _smoothToTargetTimer = SmoothToTargetTime;
    LateUpdate();
}

void DecalPlacementCamera::MoveFocus() {
    const PosAndRot target(TargetProjector->Owner().Position(), ActivePlane->Owner().Rotation());
    const float left = MathUtility::Clamp01(_smoothToTargetTimer / SmoothToTargetTime);
    FocusTarget().SetPose(PosAndRot::Lerp(target, _smoothToTargetFrom, EasingFunctions::Ease(SmoothToEasing, left)));
}

void DecalPlacementCamera::LateUpdate() {
    if (!ActivePlane) return;
    _smoothToTargetTimer -= Time::DeltaTime();
    if (TargetProjector) MoveFocus();
    _currentOffset = CameraFramingPlacementPair::Lerp(
        _currentOffset, IdleOffset, MathUtility::GetLerpOverTime(OffsetChangeSmoothingRate, Time::UnscaledDeltaTime()));
    CameraPlacement corrected;
    PosAndRot pose;
    Vec3 pivot;
    BeautyCamera->ComputePlacementInfo(_currentOffset.Placement, corrected, pose, pivot);
    BeautyCamera->ApplyInFull(pose, _currentOffset.Framing);
}
