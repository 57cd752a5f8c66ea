#include "garage/SingleActionWithCostInspector.h"

REGISTER_TYPE(SingleActionWithCostInspector);

void SingleActionWithCostInspector::Setup(const CurrencyBundle& currencyBundle, bool actionButtonVisible,
                                          bool costVisible) {
    const auto prepare = [this](QvrButtonBase& button, SceneObject& root, bool isVisible) {
        root.SetActive(isVisible);
        button.OnClick().Add(this, [this] { OnActionClick(); });
    };
    prepare(*_actionButton->Button, _actionButton->Owner(), actionButtonVisible && costVisible);
    if (_actionButtonNoCost)
        prepare(*_actionButtonNoCost, _actionButtonNoCost->Owner(), actionButtonVisible && !costVisible);
    _actionButton->CurrencyDisplay->SetCurrencyBundle(currencyBundle);
    PlayIntro();
}
