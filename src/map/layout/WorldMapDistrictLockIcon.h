// Over a district that the car may not enter yet: a lock, and the keys that it takes.
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "map/layout/MapRoom.h"
#include "map/layout/MapStalk.h"
#include "model/player/Car.h"
#include "ui/QvrControls.h"
#include "ui/QvrUiClickHandler.h"

// Joins the lock's picture, its keys and its animations, and passes a click on as OnClick. The
// SetValues that takes a car works out the numbers and calls the other one with instant set. The
// animations are only handed out here: WorldMapDistrict builds its unlock sequence from one of
// them.
class WorldMapDistrictLockIcon final : public Component, public IQvrUiClickHandler {
public:
    Event<> OnClick;

    const Ref<::DistrictDefinition>& DistrictDefinition() const { return _districtDefinition; }
    AnimationSequence& RevealAnimation() const { return *_revealAnimation; }
    AnimationSequence& UnlockAnimation() const { return *_unlockAnimation; }
    AnimationSequence& ResetAnimation() const { return *_resetAnimation; }
    bool IsShown() const { return _root->ActiveInHierarchy(); }
    MapStalk& Stalk() const { return *_stalk; }
    // The second part is half the icon's size: 80 by 60 gives 40 by 30.
    MapRoom::Shape Shape() const {  // on its place
        return {_stalk->Place(), RectTransform::Of(*this).Size() * 0.5f};
    }

    void SetValues(Car& car);
    void SetValues(int unlockedPips, bool visible, bool instant);

    // The pattern must not show as a key itself.
    void Awake() override { _keyPipTemplate->Owner().SetActive(false); }
    void OnQvrClick() override { OnClick(); }
    FIELDS(WorldMapDistrictLockIcon, _districtDefinition, _root, _revealAnimation, _unlockAnimation, _resetAnimation,
           _keyPipTemplate, _stalk)

private:
    Ref<::DistrictDefinition> _districtDefinition;
    Ref<SceneObject> _root;
    Ref<AnimationSequence> _revealAnimation, _unlockAnimation, _resetAnimation;
    Ref<ToggleablePip> _keyPipTemplate;
    // Kept between calls, as ShowKeyPips gets the same list each time.
    std::vector<Ref<ToggleablePip>> _keyPipInstances;
    Ref<MapStalk> _stalk;
};
