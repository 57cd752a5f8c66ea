/*
 * Projects a place in the world into the local space of an interface object's parent, and repeats
 * this in each LateUpdate. One component starts from a position in a district, the other from a
 * scene object.
 */
#include "map/layout/OverlayUi.h"

#include "map/layout/WorldMapDistrict.h"

REGISTER_TYPE(OverlayUiOnDistrictPosition);
REGISTER_TYPE(OverlayUiOnTransform);

static void MoveOver(Vec3 worldPosition, SceneObject& object) {
    const auto* rectangle = RectTransform::On(object);
    const Vec2 shift = rectangle ? rectangle->Shift() : Vec2{0};  // stands beside the place, and keeps that
    object.SetLocalPosition(Vec3(Vec2(object.Parent()->ToLocal(worldPosition)) + shift, 0));
}

void OverlayUiOnDistrictPosition::SyncPosition() {
    // Without a district, its definition or capture data there is nothing to convert with, and the
    // object stays where it was.
    if (!WorldMapDistrict || !WorldMapDistrict->DistrictDefinition()) return;
    if (!WorldMapDistrict->DistrictDefinition()->CaptureData) return;
    MoveOver(WorldMapDistrict->DistrictScenePositionToWorldSpace(PositionInDistrict), Owner());
    if (!Rotation) return;
    // A turn about the upright axis becomes one in the plane of the interface with the opposite
    // sign: a heading of 90 gives -90.
    const float heading = ToEuler(WorldMapDistrict->DistrictSceneRotationToWorldSpace(RotationInDistrict)).y;
    Owner().SetLocalRotation(FromEuler({0, 0, -heading}));
}

void OverlayUiOnTransform::SyncPosition() {
    if (_target) MoveOver(_target->Position(), Owner());
}
