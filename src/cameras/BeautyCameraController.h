// Turns fingers into the orbit around a car, or around one of its parts, and remembers where it looked from. Screens
// move it by its offset, which it follows smoothly.
#pragma once
#include "cameras/BeautyCameraControllerSettings.h"
#include "cars/CarManager.h"
#include "cars/visuals/CarCameraOverrides.h"
#include "engine/assets/Assets.h"
#include "foundation/Scopes.h"
#include "gamedata/items/SlotDefinition.h"
#include "ui/UiDragEventGenerator.h"
#include "world/cameras/BeautyCamera.h"

class BeautyCameraController final : public Component {
public:
    Ref<::BeautyCamera> BeautyCamera;
    Ref<UiDragEventGenerator> Input;
    CameraFramingPlacementPair OffsetTarget;
    float OffsetChangeSmoothingRate = 1;                // per second
    float Smoothing = 0;                                // seconds
    Ref<BeautyCameraControllerSettings> OrbitSettings;  // around a whole car, or a pose
    FIELDS(BeautyCameraController, BeautyCamera, Input, OffsetTarget, OffsetChangeSmoothingRate, Smoothing,
           OrbitSettings)

    void FocusOn(const Ref<CarManager>& car);
    void FocusOn(const PosAndRot& posAndRot);
    void FocusOn(const Ref<CarManager>& car, const Ref<SlotDefinition>& slot);

    void SetActiveSettings(const Ref<BeautyCameraControllerSettings>& settings);
    const Ref<BeautyCameraControllerSettings>& GetActiveSettings() const { return _activeSettings; }

    void SnapToTargetOffset() { _offsetCurrent = OffsetTarget; }
    void ZoomAnimation(float distance);  // starts that much farther out and eases in
    RuntimeDisposeCallback ZoomAllowedScope();
    RuntimeSetupCleanUpScope OverrideInputHandlerScope(const Ref<UiDragEventGenerator>& input);

    // Shares of a full turn, from 0 to 1.
    void SetCurrentPos(float x, float y);
    void SaveCurrentPosAsInitial();  // for those who author the settings
    void ClearPositionHistory() { _positionHistory.clear(); }
    void ClearPositionHistoryForSlot(const SlotDefinition& slot);
    void ClearNonOrbitPositionHistory();
    void ForceSyncPosition() { LateUpdate(); }  // one update of the camera, now

    void Awake() override;
    void Update() override;
    void LateUpdate() override;

private:
    SceneObject& FocusTarget();
    void Follow(const Ref<SceneObject>& object);
    void FollowInput();
    void Glide(float dt);
    PosAndRot KeepOutOfCar(CameraPlacement wanted) const;
    Ref<BeautyCameraControllerSettings> SettingsOf(const SlotDefinition& slot);

    Ref<BeautyCameraControllerSettings> _activeSettings;
    Ref<SceneObject> _dynamicFocusTarget, _dynamicFocusTargetAlignWithReference;
    // The point of the orbit in 360ths of a turn, and the zoom from 0 to 1.
    Vec3 _current{0}, _target{0}, _vel{0};
    CameraFramingPlacementPair _offsetCurrent;
    Ref<UiDragEventGenerator> _overrideInput;
    std::unordered_map<Ref<BeautyCameraControllerSettings>, Vec3> _positionHistory;
    std::unordered_map<std::string, HeldAsset<BeautyCameraControllerSettings>> _slotSettings;
    bool _zoomAllowed = false;
    Ref<CarCameraOverrides> _focusedOnCarCameraOverrides;
};
