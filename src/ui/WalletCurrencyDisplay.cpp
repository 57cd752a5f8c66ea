/*
 * Writes the balances of a currency bundle into four labels and turns button clicks into
 * OnCurrencyClick. SetCurrencyBundle stores the bundle and UpdateUi writes it, skipping the work
 * when those amounts already show.
 */
#include "ui/WalletCurrencyDisplay.h"

#include "foundation/TextFormat.h"
#include "gamedata/GameDatabase.h"
#include "model/metagame/MetagameData.h"

REGISTER_TYPE(WalletCurrencyDisplay);

void WalletCurrencyDisplay::Awake() {
    UpdateUi();
    Bind(_cashButton, &CurrencyTypes::Cash);
    Bind(_creditsButton, &CurrencyTypes::Credits);
    Bind(_racePassButton, &CurrencyTypes::RacePasses);
    Bind(_contractTokensButton, &CurrencyTypes::ContractTokens);
}

void WalletCurrencyDisplay::Bind(const Ref<Button>& button, Ref<CurrencyDefinition> CurrencyTypes::* currency) {
    // The currency is looked up at the click, not here, so binding does not need a loaded
    // database.
    if (button)
        button->OnClick.Add(this,
                            [this, currency] { OnCurrencyClick(GameDatabase::First<CurrencyTypes>().*currency); });
}

void WalletCurrencyDisplay::SetCurrencyBundle(const ::CurrencyBundle& bundle) {
    if (bundle.HasSameContents(_currencyBundle)) return;
    _currencyBundle = bundle;
    UpdateUi();
}

void WalletCurrencyDisplay::UpdateUi() {
    // Nothing is written unless every root and label is set and the database is loaded. The return
    // comes before _beingDisplayed is set, so a later call does not mistake the bundle for one
    // already shown.
    if (!_cashRoot || !_cashText || !_racePassRoot || !_racePassText || !_creditsRoot || !_creditsText ||
        !_contractTokensRoot || !_contractTokensText || !GameDatabase::IsDatabaseLoaded())
        return;
    if (_beingDisplayed && _beingDisplayed->HasSameContents(_currencyBundle)) return;
    _beingDisplayed = _currencyBundle;

    const auto& currencies = GameDatabase::First<CurrencyTypes>();
    const auto amount = [&](const Ref<CurrencyDefinition>& currency) { return _currencyBundle.AmountOf(currency); };
    _cashText->SetText(FormatText("{0:N0}", amount(currencies.Cash)));
    // Race passes show against their capacity, as in 3/5.
    _racePassText->SetText(FormatText("{0:N0}/{1:N0}", amount(currencies.RacePasses),
                                      GameDatabase::First<MetagameData>().RacePassCapacity));
    _creditsText->SetText(FormatText("{0:N0}", amount(currencies.Credits)));
    _contractTokensText->SetText(FormatText("{0:N0}", amount(currencies.ContractTokens)));
}
