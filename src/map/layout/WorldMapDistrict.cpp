/*
 * Turns points of a district's world into places on the map, tests whether a place belongs to the
 * district, and matches its graphics to its flags. Locked, defocused and visible states meet in
 * RefreshUi; the unlock sequence drives the roads through Reveal and ends with RefreshUi.
 */
#include "map/layout/WorldMapDistrict.h"

#include "map/layout/WorldMapDistrictLockIcon.h"
#include "map/layout/WorldMapMetagameZone.h"
#include "map/layout/WorldMapRoadsMaterialModifier.h"

REGISTER_TYPE(WorldMapDistrict);
REGISTER_TYPE(WorldMapMetagameZone);

// World x and z become x and y of the map's plane, counted from the captured origin: with an
// origin of (100, 200), the position (130, 5, 250) lands on the local point (30, 50).
Vec3 WorldMapDistrict::DistrictScenePositionToWorldSpace(Vec3 position) const {
    const Vec2 fromOrigin = Vec2(position.x, position.z) - _districtDefinition->CaptureData->CaptureDistrictOrigin;
    return Vec3(Vec2(Owner().ToWorld(Vec3(fromOrigin, 0))), 0);
}

Quat WorldMapDistrict::DistrictSceneRotationToWorldSpace(Quat rotation) const {
    return FromEuler({0, -ToEuler(Owner().Rotation()).z, 0}) * rotation;
}

bool WorldMapDistrict::IsUnder(Vec3 worldPosition) const {
    // Each area tests the point in its own space, so turned or scaled areas work too. An exclusion
    // beats a selection, and a district without selection bounds is never hit.
    const auto isIn = [&](const Ref<RectTransform>& area) {
        return area->GetRect().Contains(Vec2(area->Owner().ToLocal(worldPosition)));
    };
    return std::ranges::any_of(_selectionBounds, isIn) && std::ranges::none_of(_selectionExclusionBounds, isIn);
}

void WorldMapDistrict::RefreshUi() const {
    for (const auto& target : _lockedAlphaTargets) target.Apply(_isLocked || _defocus);
    for (const auto& object : _enableIfLocked) object->SetActive(_isLocked && _isVisible);
    for (const auto& root : _visibilityRoots) root->SetActive(_isVisible);
}

void WorldMapDistrict::TakeSize() const {
    if (!_districtDefinition || !_districtDefinition->CaptureData) return;
    const Vec2 size = _districtDefinition->CaptureData->CaptureDistrictDimensions;
    const auto& own = *Owner().GetComponent<RectTransform>();
    Owner().GetComponent<RectTransform>()->SetSize(size);
    for (const auto& container : _graphicContainers) {
        // A container below the district inherits its place and turn, so its own stay at zero; one
        // elsewhere has to copy both.
        const bool isBelow = container->Owner().IsChildOf(Owner());
        container->SetAnchoredPosition(isBelow ? Vec2{0} : own.AnchoredPosition());
        container->Owner().SetLocalRotation(isBelow ? NoRotation : Owner().LocalRotation());
        container->SetSize(size);
    }
}

void WorldMapDistrict::Reveal(float amount) const {
    _roadsMaterialModifier->RevealAmount = amount;
    for (const auto& target : _unlockAnimationAlphaTargets) target.Apply(std::clamp(amount, 0.0f, 1.0f));
}

Sequence WorldMapDistrict::GenerateUnlockSequence(bool finalLockedState) {
    SetLocked(false);
    // SetLocked may just have hidden these, but they must be seen while the lock opens.
    for (const auto& object : _enableIfLocked) object->SetActive(true);
    Reveal(0);
    Sequence sequence = _districtLock->UnlockAnimation().GenerateSequence();
    sequence.Join(Tween::Of(
                      *this,
                      [](const WorldMapDistrict& district) { return district._roadsMaterialModifier->RevealAmount; },
                      &WorldMapDistrict::Reveal, 1, _revealDuration)
                      .SetEase(_revealEase)
                      .SetDelay(_revealDelay));
    sequence.AppendCallback([self = Ref(this), finalLockedState] {
        if (!self) return;
        // Written past SetLocked, which would skip the refresh if the flag is already false and
        // leave the lock's objects switched on.
        self->_isLocked = finalLockedState;
        self->RefreshUi();
    });
    return sequence;
}
