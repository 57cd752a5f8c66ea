// Lies over the screens with contracts to start while the next one is cheaper.
#pragma once
#include "engine/ui/Label.h"
#include "foundation/LocalizedString.h"
#include "foundation/Percent.h"
#include "ui/AnimatedScreen.h"

class DiscountOverlayScreen final : public Component, public IRuntimeDestroyOnDisposeAsync {
public:
    void SetDiscountPercent(Percent percent);
    void Show();
    void Hide();

    Task<> PreDisposeDestroyAsync() override;
    void Awake() override;
    FIELDS(DiscountOverlayScreen, _introAnimation, _outroAnimation, _discountTextTarget, _percentOffFormatted)

private:
    Ref<AnimationSequence> _introAnimation, _outroAnimation;
    Ref<Label> _discountTextTarget;
    Ref<LocalizedString> _percentOffFormatted;
    bool _visible = false;
};
