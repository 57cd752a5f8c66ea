// Looks at the decal that is being placed, from the side of the car on which it lies.
#pragma once
#include "cars/visuals/livery/DecalPlacementPlanes.h"
#include "cars/visuals/livery/DecalProjector.h"
#include "foundation/EasingFunctions.h"
#include "world/cameras/BeautyCamera.h"

class DecalPlacementCamera final : public Component {
public:
    // The decal editor sets these.
    Ref<DecalProjector> TargetProjector;
    Ref<DecalPlacementPlane> ActivePlane;

    Ref<::BeautyCamera> BeautyCamera;
    CameraFramingPlacementPair InitialOffset, IdleOffset;  // it eases from the one to the other
    float OffsetChangeSmoothingRate = 1;                   // per second
    EasingFunction SmoothToEasing = EasingFunction::Linear;
    float SmoothToTargetTime = 0.5f;  // seconds
    FIELDS(DecalPlacementCamera, TargetProjector, ActivePlane, BeautyCamera, InitialOffset, IdleOffset,
           OffsetChangeSmoothingRate, SmoothToEasing, SmoothToTargetTime)

    void SnapToTarget();
    void SmoothToTarget();

    void Awake() override;
    void LateUpdate() override;

private:
    SceneObject& FocusTarget();
    void MoveFocus();

    Ref<SceneObject> _dynamicFocusTarget;
    float _smoothToTargetTimer = 0;  // seconds of the glide that are left
    PosAndRot _smoothToTargetFrom;
    CameraFramingPlacementPair _currentOffset;
};
