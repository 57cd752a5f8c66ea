// What can be done with the chosen item: one button, with or without a price.
#pragma once
#include "ui/AnimatedScreen.h"
#include "ui/QvrCurrencyButton.h"

class SingleActionWithCostInspector final : public AnimatedScreen {
public:
    Event<> OnActionClick;
    // Once.
    void Setup(const CurrencyBundle& currencyBundle, bool actionButtonVisible, bool costVisible);
    FIELDS_OF_DERIVED(SingleActionWithCostInspector, AnimatedScreen, _actionButton, _actionButtonNoCost)

private:
    Ref<QvrCurrencyButton> _actionButton;
    Ref<QvrButtonBase> _actionButtonNoCost;  // none where every action has a price
};
