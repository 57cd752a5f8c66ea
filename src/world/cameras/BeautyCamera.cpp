#include "world/cameras/BeautyCamera.h"

#include <algorithm>

#include "engine/physics/Physics.h"

REGISTER_TYPE(BeautyCamera);

void BeautyCamera::Awake() { _appliedPosAndRot = PosAndRot(Owner()); }

void BeautyCamera::Apply(const PosAndRot& posAndRot, const CameraFraming& framing) {
    _appliedPosAndRot = posAndRot;
    _appliedFraming = framing;
    if (DrivenTransform)
        DrivenTransform->SetPose({posAndRot.Position, posAndRot.Rotation * FromEuler({0, 0, framing.Tilt})});
    if (DrivenCamera) {
        DrivenCamera->Lens.Shift = framing.LensShift;
        DrivenCamera->Lens.FocalLength = framing.FocalLength;
    }
}

void BeautyCamera::ApplyInFull(const PosAndRot& posAndRot, CameraFraming framing) {
    constexpr float usualShape = 16.0f / 9;
    const Vec2 screen = DrivenCamera ? DrivenCamera->TargetSize() : Vec2{1};
    const float share = std::min(screen.y * usualShape / std::max(screen.x, 1.0f), 1.0f);
    framing.FocalLength *= share;
    framing.LensShift.y *= share;
    Apply(posAndRot, framing);
}

void BeautyCamera::ComputePlacementInfo(const CameraPlacement& originalPlacement, CameraPlacement& corrected,
                                        PosAndRot& outputCameraPosAndRot, Vec3& worldPivot) const {
    LayerMask layers = 0;
    for (const auto layer : DepenetrateLayers) layers |= MaskOf(layer);
    // How far a ball gets along a way before it touches the scenery.
    const auto reach = [&](Vec3 from, float radius, Vec3 direction, float length) {
        const auto hit = Physics::SphereCast(from, radius, direction, length, layers);
        return hit ? hit.distance : length;
    };

    corrected = originalPlacement;
    corrected.PitchAndYaw.x = std::clamp(corrected.PitchAndYaw.x, PitchRange.x, PitchRange.y);
    worldPivot = FocusTarget ? FocusTarget->ToWorld(corrected.LocalPivotPosition) : corrected.LocalPivotPosition;
    const Quat orbit = FromEuler({corrected.PitchAndYaw, 0});
    const Quat rotation = FocusTarget ? FocusTarget->Rotation() * orbit : orbit;
    const Vec3 back = rotation * -Forward;

    corrected.Distance = reach(worldPivot, SphereCastRadiusDistanceCheck, back, corrected.Distance);
    corrected.Distance = std::clamp(corrected.Distance, DistanceRange.x, DistanceRange.y);
    const Vec3 base = worldPivot + back * corrected.Distance;
    Vec3 position = base;
    for (int axis = 0; axis < 2; ++axis) {
        float& offset = corrected.PositionOffset[axis];
        const float sign = offset >= 0 ? 1.0f : -1.0f;
        const Vec3 direction = rotation * (axis == 0 ? Right : Up);
        offset = sign * reach(base, SphereCastRadiusOffsetChecks, direction * sign, std::abs(offset));
        position += direction * offset;
    }
    outputCameraPosAndRot = {position, rotation};
}
