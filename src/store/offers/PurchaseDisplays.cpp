/*
 * Fills store displays from the purchase they are given: contents, bonus, badge and cost. A
 * purchase comes in through a setter or, for the regular currency display, through an id looked up
 * on Awake. UpdateUi then writes it out, passing over optional parts of the layout that are not
 * set.
 */
#include "store/PurchaseDisplays.h"

#include "foundation/TextFormat.h"
#include "foundation/ui/TextLocalizer.h"
#include "gamedata/GameDatabase.h"

REGISTER_TYPE(SingleCurrencyRegularPurchaseDisplay);
REGISTER_TYPE(CurrencyBundlePurchaseDisplay);

// As the definition is in a source file, another T can use it only if it is instantiated here too.
template<std::derived_from<SingleCurrencyBasePurchase> T>
void SingleCurrencyBasePurchaseDisplay<T>::UpdateUi() {
    if (!_purchase || !_purchase->Currency) return;
    if (_baseContentsLabel) _baseContentsLabel->SetText(FormatText("{0:N0}", _purchase->BaseAmount));
    // The amount is formatted beforehand, so the translated text receives finished words: {0} the
    // bonus, {1} the plural name.
    if (_bonusContentsLabel && _bonusContentsFormatted)
        _bonusContentsLabel->SetText(FormatText(TextOf(_bonusContentsFormatted),
                                                FormatText("{0:N0}", _purchase->BonusAmount),
                                                _purchase->Currency->NamePlural));
    // A bonus of 50 shows only the first of these two roots, a bonus of 0 only the second.
    if (_hasBonusRoot) _hasBonusRoot->SetActive(_purchase->BonusAmount > 0);
    if (_noBonusRoot) _noBonusRoot->SetActive(_purchase->BonusAmount == 0);
    if (_badgeRoot) _badgeRoot->SetActive(bool(_purchase->BadgeText));
    if (_badgeLabel) TextLocalizerUtility::Localize(*_badgeLabel, _purchase->BadgeText);
    // Every colour but Red takes the gray set, and this happens even without a badge text.
    const auto& colours = _purchase->BadgeColor == StoreBadgeColors::Red ? _redBadgeColorSet : _grayBadgeColorSet;
    if (colours) colours->Apply();
}

void SingleCurrencyRegularPurchaseDisplay::Awake() {
    SingleCurrencyBasePurchaseDisplay::Awake();
    // With an id the display fills itself; with an empty one it waits for SetPurchase.
    if (!_purchaseId.empty()) SetPurchase(GameDatabase::Lookup<SingleCurrencyRegularPurchase>(_purchaseId));
}

void SingleCurrencyRegularPurchaseDisplay::UpdateUi() {
    SingleCurrencyBasePurchaseDisplay::UpdateUi();
    const auto& purchase = Purchase();
    // The base class returns silently when it has no purchase, so the test is needed here again.
    if (!purchase) return;
    if (_costDisplay) _costDisplay->SetCurrencyBundle(purchase->Cost());
    if (!_ratioDisplay) return;
    if (purchase->Currency) _ratioDisplay->SetItemName(purchase->Currency->NamePlural);
    _ratioDisplay->SetItemQuantity(purchase->TotalAmount());
    _ratioDisplay->SetCostCurrency(purchase->CostCurrency);
    _ratioDisplay->SetCostAmount(purchase->CostAmount);
}

void CurrencyBundlePurchaseDisplay::SetCurrencyBundlePurchase(const Ref<::CurrencyBundlePurchase>& purchase) {
    if (_currencyBundlePurchase == purchase) return;
    _currencyBundlePurchase = purchase;
    UpdateUi();
}

void CurrencyBundlePurchaseDisplay::Awake() {
    UpdateUi();
    // The member is read at the click, so a purchase set after Awake is the one handed on.
    if (_purchaseButton)
        _purchaseButton->Button->OnClick().Add(this, [this] { OnPurchaseClick(_currencyBundlePurchase); });
}

void CurrencyBundlePurchaseDisplay::UpdateUi() {
    if (!_currencyBundlePurchase || !_purchaseButton || !_contentsLabel) return;
    _contentsLabel->SetCurrencyBundle(_currencyBundlePurchase->Contents);
    _purchaseButton->CurrencyDisplay->SetCurrencyBundle(_currencyBundlePurchase->Cost);
}
