// The camera that shows a car off. It turns a placement around a pivot into a pose that stays out of the scenery;
// whoever controls it asks for one and applies it, every frame.
#pragma once
#include "engine/render/Camera.h"
#include "foundation/CameraPlacement.h"
#include "foundation/PosAndRot.h"

class BeautyCamera : public Component {
public:
    std::vector<Layer> DepenetrateLayers{Layer::Drivable, Layer::Wall};
    float SphereCastRadiusDistanceCheck = 0.1f;
    float SphereCastRadiusOffsetChecks = 0.1f;
    Vec2 PitchRange{5, 80};
    Vec2 DistanceRange{5, 20};
    Ref<SceneObject> FocusTarget;
    Ref<SceneObject> DrivenTransform;
    Ref<Camera> DrivenCamera;
    FIELDS(BeautyCamera, DepenetrateLayers, SphereCastRadiusDistanceCheck, SphereCastRadiusOffsetChecks, PitchRange,
           DistanceRange, FocusTarget, DrivenTransform, DrivenCamera)

    void Awake() override;

    void Apply(const PosAndRot& posAndRot, const CameraFraming& framing);
    void Apply(const CameraFraming& framing) { Apply(_appliedPosAndRot, framing); }
    void Apply(const PosAndRot& posAndRot) { Apply(posAndRot, _appliedFraming); }
    // A screen that is wider than 16:9 shows more beside the car, not less above and below.
    void ApplyInFull(const PosAndRot& posAndRot, CameraFraming framing);

    // Moves nothing. The corrected placement is what the limits and the scenery leave of the original.
    void ComputePlacementInfo(const CameraPlacement& originalPlacement, CameraPlacement& correctedPlacement,
                              PosAndRot& outputCameraPosAndRot, Vec3& worldPivot) const;

private:
    PosAndRot _appliedPosAndRot;
    CameraFraming _appliedFraming{Vec2{0}, 10, 0};
};
