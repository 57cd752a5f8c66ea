/*
 * Keeps a checkout button in step with the build that is being customised. Each change compares
 * the build with the initial one anew and sets the button's visibility, its count and a target
 * price. The price on show is kept apart from that target and moves towards it frame by frame. A
 * click either reports a refused livery or is passed on through OnClick; nothing is bought here.
 */
#include "store/CheckoutButton.h"

#include "foundation/InstancingStage.h"
#include "foundation/MathUtility.h"
#include "foundation/TextFormat.h"
#include "model/BuildCheckout.h"
#include "shell/UiHelper.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(CheckoutButton);

CheckoutButton& CheckoutButton::Instantiate(CustomisationState& customisationState) {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().CheckoutButton.Get(),
                                          [&](CheckoutButton& copy) { copy.Setup(customisationState); });
}

void CheckoutButton::Setup(CustomisationState& customisationState) {
    _customisationState = &customisationState;
    _checkoutButton->Button->OnClick().Add(this, [this] { Checkout(); });
    _onBuildModified = customisationState.OnBuildModified.Subscribe([this] { OnBuildModified(); });
    // Brings the button up to date at once instead of waiting for the first change.
    OnBuildModified();
}

CarBuildDelta CheckoutButton::Changes() const {
    return CarBuildDelta::Calculate(*_customisationState->InitialBuild, *_customisationState->ModifiedBuild);
}

void CheckoutButton::OnBuildModified() {
    const auto delta = Changes();
    _checkoutButton->Owner().SetActive(delta.AnyChanges());
    // Without changes the target price and the count keep their last values, as the button is
    // hidden.
    if (!delta.AnyChanges()) return;
    _targetBundle = delta.CalculateCostToApply();
    const int changes = delta.ChangeCount();
    _changeCount->SetText(FormatText(TextOf(changes == 1 ? _singularChange : _multipleChange), changes));
    _checkoutIntroAnimation->Play();
}

void CheckoutButton::Update() {
    const float share = MathUtility::GetLerpOverTime(_currencyChangeRate, Time::UnscaledDeltaTime());
    // Compared before the step, so the sound is asked for in each frame that still has some way to
    // go.
    if (!_displayedBundle.HasSameContents(_targetBundle)) _countSound->Play();
    // Covers a share of what is left, in unscaled time, so that a slowed game does not slow the
    // counting.
    _displayedBundle = CurrencyBundle::Lerp(_displayedBundle, _targetBundle, share);
    _checkoutButton->CurrencyDisplay->SetCurrencyBundle(_displayedBundle);
}

void CheckoutButton::Checkout() {
    BuildCheckout::WhyNotCarry(Changes()) ? _customisationState->OnLiveryRefused() : OnClick();
}
