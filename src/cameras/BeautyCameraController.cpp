#include "cameras/BeautyCameraController.h"

#include "cars/visuals/SlotAnchors.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "foundation/SpringUtility.h"

REGISTER_TYPE(BeautyCameraController);

void BeautyCameraController::Awake() {
    FocusTarget();
    _offsetCurrent = OffsetTarget;
    if (!_activeSettings) SetActiveSettings(OrbitSettings);
}

SceneObject& BeautyCameraController::FocusTarget() {
    if (!_dynamicFocusTarget) {
        _dynamicFocusTarget = &SceneObject::Create("Dynamic Focus Target", &Owner());
        if (BeautyCamera) BeautyCamera->FocusTarget = _dynamicFocusTarget;
    }
    return *_dynamicFocusTarget;
}

void BeautyCameraController::Follow(const Ref<SceneObject>& object) {
    _dynamicFocusTargetAlignWithReference = object;
    if (object) FocusTarget().SetPose(object->WorldPose());
}

// ------------------------------------------------------------------------------------------------------------- focus

void BeautyCameraController::FocusOn(const Ref<CarManager>& car) {
    _focusedOnCarCameraOverrides = car ? car->Owner().GetComponent<CarCameraOverrides>() : nullptr;
    Follow(car ? &car->Owner() : nullptr);
    SetActiveSettings(OrbitSettings);
}

void BeautyCameraController::FocusOn(const PosAndRot& posAndRot) {
    _focusedOnCarCameraOverrides = nullptr;
    Follow(nullptr);
    FocusTarget().SetPose(posAndRot);
    SetActiveSettings(OrbitSettings);
}

// The one that names the slot, or else the last one that hangs below the slot's own place.
static SceneObject* CameraAnchorOf(const CarManager& car, const SlotDefinition& slot) {
    SceneObject* plain = nullptr;
    for (const auto* anchor : car.Owner().GetAllInChildren<SlotCameraAnchor>(true)) {
        if (const auto* named = anchor->As<SlotCameraAnchorOverride>()) {
            if (named->SlotDefinition == &slot) return &anchor->Owner();
        } else if (const auto* place = anchor->Owner().GetInParents<SlotDefinitionAnchor>();
                   place && place->SlotDefinition == &slot) {
            plain = &anchor->Owner();
        }
    }
    return plain;
}

void BeautyCameraController::FocusOn(const Ref<CarManager>& car, const Ref<SlotDefinition>& slot) {
    if (!slot->CameraSettings.IsSet()) {
        Log::Warning("SlotDefinition " + slot->DisplayName() + " has no CameraSettings. Focusing on car instead.");
        return FocusOn(car);
    }
    auto* anchor = car ? CameraAnchorOf(*car, *slot) : nullptr;
    if (!anchor) {
        Log::Info("Could not find SlotCameraAnchor for " + slot->DisplayName() +
                  " to focus on. Focusing on car instead.");
        return FocusOn(car);
    }
    _focusedOnCarCameraOverrides = nullptr;
    Follow(anchor);
    SetActiveSettings(SettingsOf(*slot));
}

// Kept, so that where it looked from stays known.
Ref<BeautyCameraControllerSettings> BeautyCameraController::SettingsOf(const SlotDefinition& slot) {
    auto& held = _slotSettings[slot.CameraSettings.Key];
    held.Set(slot.CameraSettings);
    return held.Get();
}

void BeautyCameraController::SetActiveSettings(const Ref<BeautyCameraControllerSettings>& settings) {
    if (settings == _activeSettings) return;
    if (_activeSettings) _positionHistory[_activeSettings] = _current;
    _activeSettings = settings;
    if (!settings) return;
    const Vec3 initial{settings->InitialX * 360, settings->InitialY * 360, 0};
    _current = _target = _positionHistory.try_emplace(settings, initial).first->second;
}

// ---------------------------------------------------------------------------------------------------- what screens do

void BeautyCameraController::ZoomAnimation(float distance) {
    _offsetCurrent = OffsetTarget;
    _offsetCurrent.Placement.Distance += distance;
}

RuntimeDisposeCallback BeautyCameraController::ZoomAllowedScope() {
    _zoomAllowed = true;
    return RuntimeDisposeCallback([self = Ref(this)] {
        if (self) self->_zoomAllowed = false;
    });
}

RuntimeSetupCleanUpScope BeautyCameraController::OverrideInputHandlerScope(const Ref<UiDragEventGenerator>& input) {
    return {[&] { _overrideInput = input; },
            [self = Ref(this)] {
                if (self) self->_overrideInput = nullptr;
            }};
}

void BeautyCameraController::SetCurrentPos(float x, float y) {
    _current = _target = {x * 360, y * 360, _current.z};
    if (_activeSettings) _positionHistory[_activeSettings] = _current;
}

void BeautyCameraController::SaveCurrentPosAsInitial() {
    const Vec2 point = _activeSettings->Wrap(Vec2(_current) / 360.0f);
    _activeSettings->InitialX = point.x;
    _activeSettings->InitialY = point.y;
}

void BeautyCameraController::ClearPositionHistoryForSlot(const SlotDefinition& slot) {
    if (const auto found = _slotSettings.find(slot.CameraSettings.Key); found != _slotSettings.end())
        _positionHistory.erase(found->second.Get());
}

void BeautyCameraController::ClearNonOrbitPositionHistory() {
    std::erase_if(_positionHistory, [&](const auto& entry) { return entry.first != OrbitSettings; });
}

// ---------------------------------------------------------------------------------------------------------- each frame

void BeautyCameraController::Update() {
    const float dt = Time::UnscaledDeltaTime();
    _offsetCurrent = CameraFramingPlacementPair::Lerp(_offsetCurrent, OffsetTarget,
                                                      MathUtility::GetLerpOverTime(OffsetChangeSmoothingRate, dt));
    if (_dynamicFocusTargetAlignWithReference)
        FocusTarget().SetPose(_dynamicFocusTargetAlignWithReference->WorldPose());
    if (!_activeSettings) return;
    FollowInput();
    Glide(dt);
}

void BeautyCameraController::FollowInput() {
    const auto& input = _overrideInput ? _overrideInput : Input;
    if (!input) return;
    if (input->IsNewPointerStarted()) {
        _target = _current;
        _vel = Vec3{0};
    }
    const Vec2 drag = input->GetDeltaInches();
    const Vec3& sensitivity = _activeSettings->Sensitivity;
    _target.x += drag.x * sensitivity.x;
    _target.y += drag.y * sensitivity.y;
    if (_zoomAllowed) _target.z -= input->GetZoomDeltaInches() * sensitivity.z;
}

void BeautyCameraController::Glide(float dt) {
    const auto glide = [&](int axis, float aim) {
        _current[axis] =
            SpringUtility::SmoothDamp(_current[axis], aim, _vel[axis], std::max(Smoothing, 0.0001f), INFINITY, dt);
    };
    for (const auto& [axis, wraps] : {std::pair{0, _activeSettings->WrapX}, {1, _activeSettings->WrapY}}) {
        float& target = _target[axis];
        if (wraps) {
            target -= 360 * std::floor(target / 360);
            const float way = target - _current[axis];
            glide(axis, target - 360 * std::ceil(way / 360 - 0.5f));  // the shorter way around
        } else {
            target = std::clamp(target, 0.0f, 360.0f);
            glide(axis, target);
        }
    }
    _target.z = MathUtility::Clamp01(_target.z);
    if (!_zoomAllowed) _target.z = MathUtility::LerpOverTime(_target.z, 0, OffsetChangeSmoothingRate, dt);
    glide(2, _target.z);
}

// Beside a wall there may be no room but within the car: then it looks from as high as it must.
PosAndRot BeautyCameraController::KeepOutOfCar(CameraPlacement wanted) const {
    constexpr float outside = 2.6f;  // of any car, from its middle
    constexpr int steps = 6;
    PosAndRot pose;
    const auto hasRoom = [&](float pitch) {
        CameraPlacement corrected;
        Vec3 pivot;
        wanted.PitchAndYaw.x = pitch;
        BeautyCamera->ComputePlacementInfo(wanted, corrected, pose, pivot);
        return corrected.Distance >= std::min(wanted.Distance, outside);
    };
    float low = wanted.PitchAndYaw.x, high = BeautyCamera->PitchRange.y;
    if (hasRoom(low) || !_focusedOnCarCameraOverrides) return pose;
    for (int i = 0; i < steps; ++i) {
        const float middle = (low + high) / 2;
        (hasRoom(middle) ? high : low) = middle;
    }
    hasRoom(high);
    return pose;
}

void BeautyCameraController::LateUpdate() {
    if (!_activeSettings || !BeautyCamera) return;
    auto total = _activeSettings->At(_activeSettings->Wrap(Vec2(_current) / 360.0f), _current.z) + _offsetCurrent;
    if (_focusedOnCarCameraOverrides) total = total + _focusedOnCarCameraOverrides->OrbitCameraOffset;
    BeautyCamera->ApplyInFull(KeepOutOfCar(total.Placement), total.Framing);
}
