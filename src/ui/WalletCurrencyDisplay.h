// What the player has of each currency, in the header bar. A tap on a balance asks for more of it.
#pragma once
#include "engine/controls/Selectable.h"
#include "engine/ui/Label.h"
#include "gamedata/currency/Currency.h"

// Holds the current bundle apart from the one last written to the labels, so that setting a bundle
// and showing it can happen at different times. Awake connects the buttons and tries a first
// write.
class WalletCurrencyDisplay final : public Component {
public:
    Event<Ref<CurrencyDefinition>> OnCurrencyClick;
    const ::CurrencyBundle& CurrencyBundle() const { return _currencyBundle; }
    void SetCurrencyBundle(const ::CurrencyBundle& bundle);

    void Awake() override;
    FIELDS(WalletCurrencyDisplay, _cashRoot, _cashButton, _cashText, _racePassRoot, _racePassButton, _racePassText,
           _creditsRoot, _creditsButton, _creditsText, _contractTokensRoot, _contractTokensText, _contractTokensButton)

private:
    void UpdateUi();
    // The pointer to member names which currency a button stands for; a button that is not set is
    // skipped.
    void Bind(const Ref<Button>& button, Ref<CurrencyDefinition> CurrencyTypes::* currency);

    Ref<SceneObject> _cashRoot;
    Ref<Button> _cashButton;
    Ref<Label> _cashText;
    Ref<SceneObject> _racePassRoot;
    Ref<Button> _racePassButton;
    Ref<Label> _racePassText;
    Ref<SceneObject> _creditsRoot;
    Ref<Button> _creditsButton;
    Ref<Label> _creditsText;
    Ref<SceneObject> _contractTokensRoot;
    Ref<Label> _contractTokensText;
    Ref<Button> _contractTokensButton;
    ::CurrencyBundle _currencyBundle;
    // Empty until the first write, so that even a bundle without contents gets its zeros shown.
    std::optional<::CurrencyBundle> _beingDisplayed;
};
