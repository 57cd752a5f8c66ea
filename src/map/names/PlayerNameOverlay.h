// The name over one car, smaller and paler the farther it is. It fades where the car was last, once that is gone.
#pragma once
#include "cars/CarDestroyerCollider.h"
#include "cars/visuals/SlotAnchors.h"
#include "cars/visuals/VisibilityManager.h"
#include "engine/data/Curve.h"
#include "engine/ui/Label.h"
#include "ui/IntroOutroAnimationState.h"

class Camera;

class PlayerNameOverlay final : public Component {
public:
    void Setup(const std::shared_ptr<CarDriver>& carDriver, const Ref<CarManager>& carManager);
    void UpdateCarManager(const Ref<CarManager>& carManager);
    void LateUpdate() override;
    FIELDS(PlayerNameOverlay, _attachmentYOffset, _attachmentYOffsetOffGround, _visibilityCloseDistance,
           _visibilityFarDistance, _distanceBasedVisibilityCanvasGroup, _scaleCurve, _visibilityCurve,
           _distanceBasedScreenYOffset, _connectivityStatus, _usernameIntroOutroAnimationState, _scaleRoot,
           _usernameText, _rootSlotDefinition)

private:
    void Follow();
    Vec3 PlaceOverCar() const;
    void PlaceOnScreen(const Camera& camera, float farness);
    bool IsHiddenByCar(const Camera& camera) const;
    bool IsWanted() const;

    float _attachmentYOffset = 0.45f, _attachmentYOffsetOffGround = 1.3f;  // metres
    float _visibilityCloseDistance = 15, _visibilityFarDistance = 80;      // metres from the camera
    Ref<CanvasGroup> _distanceBasedVisibilityCanvasGroup;
    Curve _scaleCurve, _visibilityCurve, _distanceBasedScreenYOffset;  // from the close distance, 0, to the far one, 1
    IntroOutroAnimationState _connectivityStatus, _usernameIntroOutroAnimationState;
    Ref<SceneObject> _scaleRoot;
    Ref<Label> _usernameText;
    Ref<SlotDefinition> _rootSlotDefinition;  // over whose place on the car it hangs; none: over the whole car

    std::optional<Vec3> _lastAssignedCarWorldPosition;
    std::shared_ptr<CarDriver> _carDriver;
    Ref<CarDestroyerCollider> _carDestroyerCollider;
    Ref<CarManager> _carManager;
    Ref<VisibilityManager> _visibilityManager;
    Ref<SlotDefinitionAnchor> _slotDefinitionAnchor;
};
