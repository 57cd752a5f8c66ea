#include "map/PlayerNameOverlaySystem.h"

#include "cars/CarDestroyerCollider.h"
#include "cars/visuals/SlotAnchors.h"
#include "cars/visuals/VisibilityManager.h"
#include "engine/data/Curve.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "foundation/InstancingStage.h"
#include "foundation/VectorUtility.h"
#include "gamedata/GameDatabase.h"
#include "model/ChatSettings.h"
#include "ui/CommonTemplates.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/PointOnScreen.h"

REGISTER_TYPE(PlayerNameOverlay);
REGISTER_TYPE(PlayerNameOverlaySystem);

// The name over one car, smaller and paler the farther it is. It fades where the car was last, once that is gone.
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

PlayerNameOverlaySystem& PlayerNameOverlaySystem::Instance() {
    if (!_instance) {
        _instance = &InstancingStage::InstantiateUi(CommonTemplates::Ui().PlayerNameOverlaySystem.Get());
        _instance->Owner().KeepAcrossScenes();
    }
    return *_instance;
}

RuntimeDisposeCallback PlayerNameOverlaySystem::SetVisibleFlagsScope(PlayerNameOverlayType flags) {
    const auto request = std::make_shared<PlayerNameOverlayType>(flags);
    _requestTypes.push_back(request);
    return RuntimeDisposeCallback([self = Ref(this), request] {
        if (self) std::erase(self->_requestTypes, request);
    });
}

RuntimeDisposeCallback PlayerNameOverlaySystem::SetOverlayCameraScope(Camera& camera) {
    const auto request = std::make_shared<Ref<Camera>>(&camera);
    _overlayCameras.push_back(request);
    return RuntimeDisposeCallback([self = Ref(this), request] {
        if (self) std::erase(self->_overlayCameras, request);
    });
}

PlayerNameOverlayType PlayerNameOverlaySystem::VisibleOverlayTypes() const {
    return _requestTypes.empty() ? PlayerNameOverlayType::OtherPlayers : *_requestTypes.back();
}

Camera* PlayerNameOverlaySystem::OverlayCamera() const {
    return _overlayCameras.empty() ? Camera::Main() : _overlayCameras.back()->Get();
}

PlayerNameOverlay& PlayerNameOverlaySystem::CreateOverlay(const std::shared_ptr<CarDriver>& carDriver,
                                                          const Ref<CarManager>& carManager) {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().PlayerNameOverlay.Get(), &Owner(),
                                          [&](PlayerNameOverlay& overlay) { overlay.Setup(carDriver, carManager); });
}

// ----------------------------------------------------------------------------------------------------------- one name

void PlayerNameOverlay::Setup(const std::shared_ptr<CarDriver>& carDriver, const Ref<CarManager>& carManager) {
    _carDriver = carDriver;
    _usernameText->SetText(
        GameDatabase::First<ChatSettings>().PrepareUsernameForDisplay(carDriver->Username, carDriver->Flairs));
    _connectivityStatus.InitToState(carDriver->Connected);
    _usernameIntroOutroAnimationState.InitToState(false);
    UpdateCarManager(carManager);
}

void PlayerNameOverlay::UpdateCarManager(const Ref<CarManager>& carManager) {
    _carManager = carManager;
    _slotDefinitionAnchor = {};
    if (!carManager) return;
    for (auto* anchor : carManager->Owner().GetAllInChildren<SlotDefinitionAnchor>())
        if (_rootSlotDefinition && !_slotDefinitionAnchor && anchor->SlotDefinition == _rootSlotDefinition)
            _slotDefinitionAnchor = anchor;
    _carDestroyerCollider = carManager->Owner().GetInChildren<CarDestroyerCollider>(true);
    _visibilityManager = carManager->Owner().GetInChildren<VisibilityManager>(true);
}

void PlayerNameOverlay::LateUpdate() {
    Follow();
    if (!_carManager && !_usernameIntroOutroAnimationState.Animating()) Destroy(&Owner());
}

void PlayerNameOverlay::Follow() {
    if (_carManager) _lastAssignedCarWorldPosition = PlaceOverCar();
    const auto* camera = PlayerNameOverlaySystem::Instance().OverlayCamera();
    if (!camera || !_lastAssignedCarWorldPosition) return _usernameIntroOutroAnimationState.SetState(false);
    const float depth = camera->WorldToScreen(*_lastAssignedCarWorldPosition).z;
    const float farness = MathUtility::Clamp01(
        MathUtility::InverseLerpUnclamped(_visibilityCloseDistance, _visibilityFarDistance, depth));
    const bool isInView = depth > 0 && depth < _visibilityFarDistance;
    // Behind the camera places come out mirrored.
    if (isInView) PlaceOnScreen(*camera, farness);
    _distanceBasedVisibilityCanvasGroup->SetAlpha(_visibilityCurve.Evaluate(farness) *
                                                  (_visibilityManager ? _visibilityManager->Visibility() : 0));
    _usernameIntroOutroAnimationState.SetState(_carManager && isInView && IsWanted() && !IsHiddenByCar(*camera));
    _connectivityStatus.SetState(_carDriver->Connected);
}

Vec3 PlayerNameOverlay::PlaceOverCar() const {
    if (_slotDefinitionAnchor) return _slotDefinitionAnchor->Owner().Position() + Up * _attachmentYOffset;
    return _carManager->Owner().ToWorld(Up * (_attachmentYOffset + _attachmentYOffsetOffGround));
}

void PlayerNameOverlay::PlaceOnScreen(const Camera& camera, float farness) {
    const Vec2 raised(0, _distanceBasedScreenYOffset.Evaluate(farness));
    Owner().SetPosition(Vec3(Vec2(PointOnScreen(camera, *_lastAssignedCarWorldPosition)) + raised, 0));
    _scaleRoot->SetLocalScale(Vec3{_scaleCurve.Evaluate(farness)});
}

// Whether another car stands between.
bool PlayerNameOverlay::IsHiddenByCar(const Camera& camera) const {
    if (!_carDestroyerCollider) return false;
    const Vec3 eye = camera.Owner().Position(), way = *_lastAssignedCarWorldPosition - eye;
    const auto hit =
        Physics::Raycast(eye, VectorUtility::Normalised(way), glm::length(way) - 5, MaskOf(Layer::Destroyer));
    const auto* collider = hit ? Collider::Find(hit.colliderId) : nullptr;
    const auto* body = collider ? collider->Body() : nullptr;
    return body && !_carDestroyerCollider->Manages(*body);
}

bool PlayerNameOverlay::IsWanted() const {
    const auto kind =
        _carDriver->IsLocalPlayer ? PlayerNameOverlayType::LocalPlayer : PlayerNameOverlayType::OtherPlayers;
    return int(PlayerNameOverlaySystem::Instance().VisibleOverlayTypes()) & int(kind);
}
