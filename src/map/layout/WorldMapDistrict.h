// A district on a map: a rectangle with a unit for each metre of its world, whose pivot lies on the origin of its
// picture.
#pragma once
#include "engine/tween/Tween.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "map/layout/GraphicAlpha.h"

class WorldMapDistrictLockIcon;
class WorldMapRoadsMaterialModifier;

struct GraphicAlphaFromTo {
    Ref<::Graphic> Graphic;
    float From = 0, To = 1;

    void Apply(float share) const {
        if (Graphic) Graphic->SetColour(Graphic->GetColour().WithAlpha(From + (To - From) * share));
    }
    FIELDS(GraphicAlphaFromTo, Graphic, From, To)
};

class WorldMapDistrict final : public Component {
public:
    using Areas = std::vector<Ref<RectTransform>>;

    const Ref<::DistrictDefinition>& DistrictDefinition() const { return _districtDefinition; }
    const RectTransform& DistrictBounds() const { return *_districtBounds; }  // what the map frames of it
    const Ref<WorldMapDistrictLockIcon>& DistrictLock() const { return _districtLock; }
    bool IsUnder(Vec3 worldPosition) const;  // whether a point on the map means this district

    // x and z of its world. Heights don't count.
    Vec3 DistrictScenePositionToWorldSpace(Vec3 position) const;
    Quat DistrictSceneRotationToWorldSpace(Quat rotation) const;

    bool IsLocked() const { return _isLocked; }
    void SetLocked(bool locked) { Change(_isLocked, locked); }
    void SetDefocus(bool defocus) { Change(_defocus, defocus); }
    void SetVisible(bool visible) { Change(_isVisible, visible); }
    bool IsCurrentLocation() const { return _isCurrentLocation; }
    void SetCurrentLocation(bool isHere) { _isCurrentLocation = isHere; }

    // The roads light up behind the opening lock. What it starts from shows at once.
    Sequence GenerateUnlockSequence(bool finalLockedState);

    void Awake() override { TakeSize(); }
    void Update() override { TakeSize(); }
    FIELDS(WorldMapDistrict, _districtDefinition, _districtBounds, _selectionBounds, _selectionExclusionBounds,
           _visibilityRoots, _graphicContainers, _lockedAlphaTargets, _enableIfLocked, _roadsMaterialModifier,
           _districtLock, _unlockAnimationAlphaTargets, _revealDelay, _revealDuration, _revealEase)

private:
    void Change(bool& state, bool wanted) {
        if (std::exchange(state, wanted) != wanted) RefreshUi();
    }
    void RefreshUi() const;
    void TakeSize() const;
    void Reveal(float amount) const;

    Ref<::DistrictDefinition> _districtDefinition;
    Ref<RectTransform> _districtBounds;
    Areas _selectionBounds, _selectionExclusionBounds, _graphicContainers;
    std::vector<Ref<SceneObject>> _visibilityRoots, _enableIfLocked;
    std::vector<GraphicAlpha> _lockedAlphaTargets;
    Ref<WorldMapRoadsMaterialModifier> _roadsMaterialModifier;
    Ref<WorldMapDistrictLockIcon> _districtLock;
    std::vector<GraphicAlphaFromTo> _unlockAnimationAlphaTargets;
    float _revealDelay = 0.5f, _revealDuration = 0.5f;  // seconds
    Easing _revealEase = Ease::OutCubic;

    bool _isCurrentLocation = false, _isLocked = false, _defocus = false, _isVisible = true;
};
