/*
 * Fades a car's shown visibility towards its target and passes it to the shaders and lights. Each
 * Update checks the car against the other enabled managers, which share a static list, and an
 * overlap lowers the target. UpdateProperty then moves the shown value one step closer, and does
 * no work once it has arrived unless a write is forced.
 */
#include "cars/visuals/VisibilityManager.h"

#include <stdexcept>

#include "cars/CarManager.h"
#include "engine/core/Time.h"
#include "foundation/MathUtility.h"

REGISTER_TYPE(VisibilityManager);

struct VisibilityManager::VisibilityMpb final : QvrMaterialPropertyBlock {
    QvrMaterialProperty& VisibilityProperty = CreateProperty("_Visibility", QvrMaterialPropertyType::Float);
};

Scope VisibilityManager::DisableGhostingScope() {
    // Counted rather than flagged, so that scopes may overlap and ghosting returns only when the
    // last one ends.
    ++_disableGhostingRequests;
    return Scope([] { --_disableGhostingRequests; });
}

VisibilityManager::VisibilityModes VisibilityManager::VisibilityMode() const {
    if (_requestedVisibility == 0) return VisibilityModes::Invisible;
    // Worked out from the number, not stored: with a _semiTransparentAlpha of 1, asking for
    // SemiTransparent reads back as Visible.
    return _requestedVisibility == 1 ? VisibilityModes::Visible : VisibilityModes::SemiTransparent;
}

void VisibilityManager::SetVisibilityMode(VisibilityModes value) {
    switch (value) {
        case VisibilityModes::Visible:
            return SetVisibility(1);
        case VisibilityModes::SemiTransparent:
            return SetVisibility(_semiTransparentAlpha);
        case VisibilityModes::Invisible:
            return SetVisibility(0);
    }
    throw std::out_of_range("value");
}

bool VisibilityManager::AnimatingVisibility() const {
    return !MathUtility::IsRelativelySame(_assignedVisibility, TargetVisibility());
}

void VisibilityManager::SnapToVisibility() {
    // Once the shown value equals the target nothing is animating, so without the flag
    // UpdateProperty would return before writing it.
    _assignedVisibility = TargetVisibility(), _forceDirty = true;
    UpdateProperty();
}

void VisibilityManager::DoFadeIn() {
    SetVisibility(0);
    // Snapping at 0 first makes the fade start from nothing, whatever was shown before.
    SnapToVisibility();
    SetVisibility(1);
}

void VisibilityManager::SetCarComponents(const CarComponents& carComponents) {
    _visibilityMpb.SetManager(carComponents.CarManager->MaterialPropertyManager());
}

void VisibilityManager::OnEnable() {
    UpdateProperty();
    _visibilityManagers.push_back(this);
}
void VisibilityManager::OnDisable() { std::erase(_visibilityManagers, this); }

bool VisibilityManager::Overlaps(const VisibilityManager& other, float distance) const {
    if (!_distanceCheckCollider || !other._distanceCheckCollider) return false;
    const Bounds own = _distanceCheckCollider->WorldBounds(), theirs = other._distanceCheckCollider->WorldBounds();
    // A cheap test before the closest points are sought: at a distance of 1, boxes up to 2 apart
    // on each axis still pass.
    const Vec3 reach{2 * distance};  // both boxes grow
    if (!glm::all(glm::lessThanEqual(own.min - reach, theirs.max)) ||
        !glm::all(glm::lessThanEqual(theirs.min - reach, own.max)))
        return false;
    const Vec3 p = other._distanceCheckCollider->ClosestPoint(Owner().Position());
    return glm::distance(_distanceCheckCollider->ClosestPoint(p), p) <= distance;
}

void VisibilityManager::Update() {
    const bool canGhost = !(_driver && _driver->IsLocalPlayer) && _disableGhostingRequests <= 0;
    // An exit distance above the enter distance keeps a car near the limit from flickering between
    // the two states.
    const float distance = _overlapping ? _overlapDistanceExit : _overlapDistanceEnter;
    _overlapping = canGhost && std::ranges::any_of(_visibilityManagers, [&](const auto* other) {
                       return other != this && Overlaps(*other, distance);
                   });
    if (AnimatingVisibility()) UpdateProperty();
}

void VisibilityManager::UpdateProperty() {
    // The force flag is cleared only past this check, so a write forced before the manager is set
    // stays pending.
    if (!_visibilityMpb.HasManager() || !_shaderMetadata || (!AnimatingVisibility() && !_forceDirty)) return;
    _forceDirty = false;
    const float target = TargetVisibility();
    const float rate = _assignedVisibility < target ? _animateRateFadeOn : _animateRateFadeOff;
    _assignedVisibility = MathUtility::MoveTowards(_assignedVisibility, target, rate * Time::SmoothDeltaTime());
    _visibilityMpb.Prepare(_shaderMetadata->VisibilityShaders).VisibilityProperty.Set(_assignedVisibility);
    _carLights->Visibility = _assignedVisibility;
}
