#include "map/districts/DynamicDistrictTitle.h"

#include "foundation/ui/TextLocalizer.h"

REGISTER_TYPE(DynamicDistrictTitle);

void DynamicDistrictTitle::Awake() {
    _showAnimation.InitToState(false);
    _cruiseButton->OnClick().Add(this, [this] {
        if (_showing) OnCruiseClick(_showing);
    });
    _infoButton->OnClick().Add(this, [this] {
        if (_showing) OnInfoClick(_showing);
    });
}

void DynamicDistrictTitle::Show(const Ref<DistrictDefinition>& district, const Features& features) {
    _queued = district;
    _features = features;
    if (district && district == _showing) Apply();
    Follow();
}

void DynamicDistrictTitle::Follow() {
    if (_showAnimation.Animating()) return;
    if (_showAnimation.Showing() && _queued != _showing) {
        if (_queued)
            _showAnimation.InitToState(false);
        else
            _showAnimation.SetState(false);
    } else if (!_showAnimation.Showing() && _queued) {
        _showing = _queued;
        TextLocalizerUtility::Localize(*_districtTitle, _showing->Name);
        Apply();
        _showAnimation.SetState(true);
    }
}

void DynamicDistrictTitle::Apply() const {
    _cruiseButton->Owner().SetActive(_features.CruiseButton);
    _infoButton->Owner().SetActive(_features.InfoButton);
    _locationRoot->SetActive(_features.IsHereBadge);
    _lockedBadgeRoot->SetActive(_features.LockedBadge);
}
