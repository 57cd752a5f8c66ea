// Stands in the header bar while a car is being customised: how many changes there are, and what they cost. The price
// runs to its new value. A livery that is too complex cannot be checked out.
#pragma once
#include "engine/tween/AnimationSequence.h"
#include "foundation/LocalizedString.h"
#include "model/CarBuildDelta.h"
#include "model/CustomisationState.h"
#include "shell/HeaderBar.h"
#include "ui/QvrCurrencyButton.h"
#include "ui/effects/UiSound.h"

class CheckoutButton final : public Component, public IHeaderBarDynamicContent {
public:
    static CheckoutButton& Instantiate(CustomisationState& customisationState);

    Event<> OnClick;
    void OnDestroyHeaderBarDynamicContent() override { _onBuildModified.End(); }
    void Update() override;
    FIELDS(CheckoutButton, _checkoutButton, _changeCount, _checkoutIntroAnimation, _singularChange, _multipleChange,
           _currencyChangeRate, _countSound)

private:
    void Setup(CustomisationState& customisationState);
    CarBuildDelta Changes() const;
    void OnBuildModified();
    void Checkout();

    Ref<QvrCurrencyButton> _checkoutButton;
    Ref<Label> _changeCount;
    Ref<AnimationSequence> _checkoutIntroAnimation;
    Ref<LocalizedString> _singularChange, _multipleChange;
    float _currencyChangeRate = 0.1f;
    Ref<CueSound> _countSound;
    CustomisationState* _customisationState = nullptr;  // until it leaves the header bar
    Subscription _onBuildModified;
    CurrencyBundle _displayedBundle, _targetBundle;
};
