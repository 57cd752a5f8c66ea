// What players tap on the world map.
#pragma once
#include "map/layout/MapRoom.h"
#include "map/layout/MapStalk.h"
#include "map/layout/OverlayUi.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/QvrUiClickHandler.h"

class WorldMapIcon : public Component, public IQvrUiClickHandler {
public:
    Event<> OnClick;

    AnimationSequence& RevealAnimation() const { return *_revealAnimation; }
    void SetSelectionState(bool selected) { _selectedAnimationState.SetState(selected); }
    bool IsSelected() const { return _selectedAnimationState.Showing(); }
    void SetDarken(bool darken) { _darkenIntroOutroAnimation.SetState(darken); }
    virtual const SceneObject* Badge() const { return nullptr; }  // that sticks out
    MapStalk& Stalk() const { return *_stalk; }
    MapRoom::Shape Shape() const {      // on its place
        constexpr float Grown = 1.48f;  // while it is chosen, with the ring around it
        const float radius = RectTransform::Of(*this).Size().x / 2 * Owner().LocalScale().x;
        return {_stalk->Place(), Vec2{0}, IsSelected() ? radius * Grown : radius};
    }
    void OnQvrClick() override { OnClick(); }
    FIELDS(WorldMapIcon, _selectedAnimationState, _revealAnimation, _darkenIntroOutroAnimation, _stalk)

private:
    IntroOutroAnimationState _selectedAnimationState, _darkenIntroOutroAnimation;
    Ref<AnimationSequence> _revealAnimation;
    Ref<MapStalk> _stalk;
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
