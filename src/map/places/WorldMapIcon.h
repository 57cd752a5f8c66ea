// What players tap on the world map.
#pragma once
#include "map/layout/OverlayUi.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/QvrUiClickHandler.h"

class WorldMapIcon : public Component, public IQvrUiClickHandler {
public:
    Event<> OnClick;

    AnimationSequence& RevealAnimation() const { return *_revealAnimation; }
    void SetSelectionState(bool selected) { _selectedAnimationState.SetState(selected); }
    bool IsSelected() const { return _selectedAnimationState.Showing(); }
    void OnQvrClick() override { OnClick(); }
    FIELDS(WorldMapIcon, _selectedAnimationState, _revealAnimation)

private:
    IntroOutroAnimationState _selectedAnimationState;
    Ref<AnimationSequence> _revealAnimation;
};

// A place that is always there, such as the garage.
class WorldMapLocationIcon : public WorldMapIcon {
public:
    void SetCurrentLocation(bool isHere) const { _currentLocationBadge->SetActive(isHere); }
    // In the world, also while the map is closed and no icon follows it.
    Vec3 PlaceOnMap() const { return _overlayTransformPosition->Target()->Position(); }
    FIELDS_OF_DERIVED(WorldMapLocationIcon, WorldMapIcon, _overlayTransformPosition, _currentLocationBadge)

protected:
    void PlaceNow() const { _overlayTransformPosition->SyncPosition(); }

private:
    Ref<OverlayUiOnTransform> _overlayTransformPosition;
    Ref<SceneObject> _currentLocationBadge;
};
