// A button with a price. Screens set the cost on the display and listen to the button.
#pragma once
#include "ui/CurrencyBundleDisplay.h"
#include "ui/QvrButton.h"

class QvrCurrencyButton final : public Component {
public:
    Ref<QvrButtonBase> Button;
    Ref<CurrencyBundleDisplay> CurrencyDisplay;
    FIELDS(QvrCurrencyButton, Button, CurrencyDisplay)
};
