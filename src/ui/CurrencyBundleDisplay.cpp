/*
 * Shows a bundle of money by switching the root of each currency and writing its amount. The
 * setters store a value and call UpdateUi(), which compares it with what was last drawn;
 * ForceUpdateUi() skips that comparison. Until roots, labels and database are all there, nothing
 * is drawn.
 */
#include "ui/CurrencyBundleDisplay.h"

#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"

REGISTER_TYPE(CurrencyBundleDisplay);

void CurrencyBundleDisplay::SetCurrencyBundle(const ::CurrencyBundle& bundle) {
    // UpdateUi() runs even for the same bundle, since an earlier call may have come before the
    // database was loaded.
    if (!bundle.HasSameContents(_currencyBundle)) _currencyBundle = bundle;
    UpdateUi(false);
}

void CurrencyBundleDisplay::SetPrependText(const std::string& text) {
    if (_prependText == text) return;
    _prependText = text;
    UpdateUi(false);
}

void CurrencyBundleDisplay::UpdateUi(bool force) {
    if (!_freeRoot || !_cashRoot || !_cashText || !_racePassRoot || !_racePassText || !_creditsRoot || !_creditsText ||
        !_contractTokensRoot || !_contractTokensText || !GameDatabase::IsDatabaseLoaded())
        return;
    if (!force && _currentBundleBeingDisplayed && _currentBundleBeingDisplayed->HasSameContents(_currencyBundle) &&
        _prependTextBeingDisplayed == _prependText)
        return;
    // Remembered only past the checks above, so an update that came too early is made up by a
    // later call.
    _currentBundleBeingDisplayed = _currencyBundle;
    _prependTextBeingDisplayed = _prependText;

    const auto& currencies = GameDatabase::First<CurrencyTypes>();
    _freeRoot->SetActive(_treatZeroAsFree && _currencyBundle.IsEmptyOrZero());
    Show(currencies.Cash, _cashRoot, _cashText);
    Show(currencies.RacePasses, _racePassRoot, _racePassText);
    Show(currencies.Credits, _creditsRoot, _creditsText);
    Show(currencies.ContractTokens, _contractTokensRoot, _contractTokensText);
}

void CurrencyBundleDisplay::Show(const Ref<CurrencyDefinition>& currency, const Ref<SceneObject>& root,
                                 const Ref<Label>& text) const {
    const int amount = _currencyBundle.AmountOf(currency);
    // At 0 the root shows only if _showEmptyValues is set and the bundle names the currency.
    root->SetActive(amount >= 1 || (_showEmptyValues && _currencyBundle.HasPart(currency)));
    text->SetText(FormatText("{0}{1:N0}", _prependText, amount));
}
