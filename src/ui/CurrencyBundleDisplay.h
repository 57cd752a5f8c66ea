// An amount of the game's money: a price, a reward, what something may hold at most. Each currency has its own root
// with icon and amount, and shows while the bundle has some of it.
//
// Setting the same amount again costs nothing: do so in every frame if that is easier.
#pragma once
#include "engine/ui/Label.h"
#include "gamedata/currency/Currency.h"

class CurrencyBundleDisplay final : public Component {
public:
    const ::CurrencyBundle& CurrencyBundle() const { return _currencyBundle; }
    void SetCurrencyBundle(const ::CurrencyBundle& bundle);
    const std::string& PrependText() const { return _prependText; }  // before every amount, e.g. "+"
    void SetPrependText(const std::string& text);
    void ForceUpdateUi() { UpdateUi(true); }

    void Awake() override { UpdateUi(false); }
    FIELDS(CurrencyBundleDisplay, _prependText, _treatZeroAsFree, _showEmptyValues, _freeRoot, _cashRoot, _cashText,
           _racePassRoot, _racePassText, _creditsRoot, _creditsText, _contractTokensRoot, _contractTokensText,
           _currencyBundle)

private:
    void UpdateUi(bool force);
    void Show(const Ref<CurrencyDefinition>& currency, const Ref<SceneObject>& root, const Ref<Label>& text) const;

    std::string _prependText;
    bool _treatZeroAsFree = false;
    bool _showEmptyValues = false;  // currencies that the bundle names, also where it has none of them
    Ref<SceneObject> _freeRoot;
    Ref<SceneObject> _cashRoot;
    Ref<Label> _cashText;
    Ref<SceneObject> _racePassRoot;
    Ref<Label> _racePassText;
    Ref<SceneObject> _creditsRoot;
    Ref<Label> _creditsText;
    Ref<SceneObject> _contractTokensRoot;
    Ref<Label> _contractTokensText;
    ::CurrencyBundle _currencyBundle;
    std::optional<::CurrencyBundle> _currentBundleBeingDisplayed;
    std::string _prependTextBeingDisplayed;
};
