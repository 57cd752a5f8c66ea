// Parts of the interface that stay on a place of the map, however it is moved, turned and zoomed.
#pragma once
#include "engine/ui/RectTransform.h"

class WorldMapDistrict;

class OverlayUiOnDistrictPosition final : public Component {
public:
    Ref<::WorldMapDistrict> WorldMapDistrict;
    Vec3 PositionInDistrict{0};
    bool Rotation = false;  // whether it turns with what it stands for
    Quat RotationInDistrict = NoRotation;

    void SyncPosition();
    void LateUpdate() override { SyncPosition(); }
};

class OverlayUiOnTransform final : public Component {
public:
    const Ref<SceneObject>& Target() const { return _target; }
    void SetTarget(const Ref<SceneObject>& target) { _target = target, SyncPosition(); }
    void SyncPosition();
    void LateUpdate() override { SyncPosition(); }
    FIELDS(OverlayUiOnTransform, _target)

private:
    Ref<SceneObject> _target;
};
