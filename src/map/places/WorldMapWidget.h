// What stands beside a chosen icon of the world map: what there is, and the way there.
#pragma once
#include "ui/AnimatedScreen.h"
#include "ui/QvrButton.h"

class WorldMapWidget : public AnimatedScreen {
public:
    Event<>& OnTravelClick() const { return _travelButton->OnClick(); }
    const RectTransform& Panel() const { return *RectTransform::On(*_travelButton->Owner().Parent()); }
    FIELDS_OF_DERIVED(WorldMapWidget, AnimatedScreen, _travelButton)

protected:
    void ShowTravelButton(bool isShown) const { _travelButton->Owner().SetActive(isShown); }

private:
    Ref<QvrButtonBase> _travelButton;
};
