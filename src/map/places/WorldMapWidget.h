// What stands beside a chosen icon of the world map: what there is, and the way there.
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "foundation/DestroyOnDispose.h"
#include "ui/QvrButton.h"

class WorldMapWidget : public Component, public IRuntimeDestroyOnDisposeAsync {
public:
    Event<>& OnTravelClick() const { return _travelButton->OnClick(); }
    const RectTransform& Panel() const { return *RectTransform::On(*_travelButton->Owner().Parent()); }
    Task<> PreDisposeDestroyAsync() override;
    FIELDS(WorldMapWidget, _introAnimation, _outroAnimation, _travelButton)

protected:
    void PlayIntro();
    void ShowTravelButton(bool isShown) const { _travelButton->Owner().SetActive(isShown); }

private:
    Ref<AnimationSequence> _introAnimation, _outroAnimation;
    Ref<QvrButtonBase> _travelButton;
};
