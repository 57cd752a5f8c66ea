// The corners around a car that the photo camera may focus on.
#pragma once
#include "cars/CarManager.h"
#include "engine/render/Camera.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "ui/IntroOutroAnimationState.h"

class AutoFocusVisualiser final : public Component {
public:
    Ref<RectTransform> AutoFocusRect;
    Ref<SceneObject> FocusLockRoot;
    Ref<::Camera> Camera;
    Vec3 ApproxCarSize{1.9f, 1.35f, 4.4f}, ApproxCarCenter{0, 0.5f, 0};  // in the car's space
    IntroOutroAnimationState PrimaryState;
    Ref<CanvasGroup> HideOffscreenCanvasGroup;
    std::vector<Ref<SceneObject>> Corners;  // each holds pieces, which hide below controls
    bool IsOffScreen = false;
    bool Hidden = false;
    FIELDS(AutoFocusVisualiser, AutoFocusRect, FocusLockRoot, Camera, ApproxCarSize, ApproxCarCenter, PrimaryState,
           HideOffscreenCanvasGroup, Corners)

    void Setup(const Ref<CarManager>& car) { _carManager = car; }
    const Ref<CarManager>& Car() const { return _carManager; }
    void UpdateState(bool isPrimary, bool isLocked);
    void UpdateManually();
    bool Covers(Vec2 screenPoint) const;
    float DistanceTo(Vec2 screenPoint) const;

private:
    void HideBelowControls() const;
    Ref<CarManager> _carManager;
};
