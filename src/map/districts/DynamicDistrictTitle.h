// The name of the district in the middle of the map, with what can be done there.
#pragma once
#include "engine/ui/Label.h"
#include "gamedata/activities/DistrictDefinition.h"
#include "ui/IntroOutroAnimationState.h"
#include "ui/QvrButton.h"

class DynamicDistrictTitle final : public Component {
public:
    struct Features {
        bool CruiseButton = false, InfoButton = false, IsHereBadge = false, LockedBadge = false;
    };
    Event<Ref<DistrictDefinition>> OnCruiseClick, OnInfoClick;

    // Costs nothing while nothing changes: call it every frame.
    void Show(const Ref<DistrictDefinition>& district, const Features& features);
    void Hide() { Show({}, {}); }
    const RectTransform* Area() const { return _showAnimation.Showing() ? _area.Get() : nullptr; }  // none while hidden

    void Awake() override;
    void Update() override { Follow(); }
    FIELDS(DynamicDistrictTitle, _lockedBadgeRoot, _locationRoot, _cruiseButton, _infoButton, _showAnimation,
           _districtTitle, _area)

private:
    void Follow();
    void Apply() const;

    Ref<SceneObject> _lockedBadgeRoot, _locationRoot;
    Ref<QvrButtonBase> _cruiseButton, _infoButton;
    IntroOutroAnimationState _showAnimation;
    Ref<Label> _districtTitle;
    Ref<RectTransform> _area;
    Ref<DistrictDefinition> _showing, _queued;
    Features _features;
};
