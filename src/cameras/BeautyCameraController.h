// Turns fingers into the orbit around a car, or around one of its parts, and remembers where it looked from. Screens
// move it by its offset, which it follows smoothly.
#pragma once
#include "cars/CarManager.h"
#include "foundation/Scopes.h"
#include "gamedata/items/SlotDefinition.h"
#include "ui/UiDragEventGenerator.h"
#include "world/cameras/BeautyCamera.h"

class BeautyCameraControllerSettings;

class BeautyCameraController final : public Component {
public:
    Ref<::BeautyCamera> BeautyCamera;
    Ref<UiDragEventGenerator> Input;
    CameraFramingPlacementPair OffsetTarget;
    float OffsetChangeSmoothingRate = 1;  // per second
    float Smoothing = 0;                  // seconds

    void FocusOn(const Ref<CarManager>& car);
    void FocusOn(const PosAndRot& posAndRot);
    void FocusOn(const Ref<CarManager>& car, const Ref<SlotDefinition>& slot);

    void SnapToTargetOffset();
    void ZoomAnimation(float distance);  // starts that much farther out and eases in
    RuntimeDisposeCallback ZoomAllowedScope();
    RuntimeSetupCleanUpScope OverrideInputHandlerScope(const Ref<UiDragEventGenerator>& input);

    // Shares of a full turn, from 0 to 1.
    void SetCurrentPos(float x, float y);
    void ClearPositionHistory();
    void ClearPositionHistoryForSlot(const SlotDefinition& slot);
    void ClearNonOrbitPositionHistory();
    void ForceSyncPosition();  // one update of the camera, now
};
