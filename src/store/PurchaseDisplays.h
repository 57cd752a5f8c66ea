// What the store sells for the game's own money: a card for some of one currency, and one for a bundle of several. They
// show it and tell when it is pressed; the screen buys it.
#pragma once
#include "model/metagame/CurrencyPurchase.h"
#include "store/QuantityToCostRatioDisplay.h"
#include "ui/GraphicColorSet.h"
#include "ui/QvrCurrencyButton.h"

// Shows one purchase and passes a press on with it. SetPurchase and OnEnable both lead to
// UpdateUi, while Awake links the button. T is the concrete purchase type, so that listeners get
// it without a cast.
template<std::derived_from<SingleCurrencyBasePurchase> T>
class SingleCurrencyBasePurchaseDisplay : public Component {
public:
    Event<Ref<T>> OnPurchaseClick;
    const Ref<T>& Purchase() const { return _purchase; }
    void SetPurchase(const Ref<T>& purchase) {
        _purchase = purchase;
        UpdateUi();
    }

    void Awake() override {
        if (!_button) return;
        _button->OnClick().Add(this, [this] {
            // Reads _purchase at the press, so one listener serves each purchase that is set
            // later; a press while none is set does nothing.
            if (_purchase) OnPurchaseClick(_purchase);
        });
    }
    void OnEnable() override { UpdateUi(); }
    FIELDS(SingleCurrencyBasePurchaseDisplay, _baseContentsLabel, _bonusContentsLabel, _badgeLabel, _hasBonusRoot,
           _noBonusRoot, _badgeRoot, _redBadgeColorSet, _grayBadgeColorSet, _bonusContentsFormatted, _button)

protected:
    // Can run before any purchase is set, as OnEnable calls it too, so _purchase may still be null
    // here.
    virtual void UpdateUi();

private:
    Ref<T> _purchase;
    Ref<Label> _baseContentsLabel, _bonusContentsLabel, _badgeLabel;
    Ref<SceneObject> _hasBonusRoot, _noBonusRoot, _badgeRoot;
    Ref<GraphicColorSet> _redBadgeColorSet, _grayBadgeColorSet;
    Ref<LocalizedString> _bonusContentsFormatted;  // {0} amount, {1} currency
    Ref<QvrButtonBase> _button;
};

class SingleCurrencyRegularPurchaseDisplay final
    : public SingleCurrencyBasePurchaseDisplay<SingleCurrencyRegularPurchase> {
public:
    FIELDS_OF_DERIVED(SingleCurrencyRegularPurchaseDisplay,
                      SingleCurrencyBasePurchaseDisplay<SingleCurrencyRegularPurchase>, _costDisplay, _ratioDisplay,
                      _purchaseId)
    void Awake() override;

protected:
    // Takes the place of the base's version, also for the calls from SetPurchase and OnEnable. The
    // labels and the badge are private to the base, so only the base's own code can write them.
    void UpdateUi() override;

private:
    Ref<CurrencyBundleDisplay> _costDisplay;
    Ref<RegularQuanityToCostRatioDisplay> _ratioDisplay;
    std::string _purchaseId;  // what it sells from the start: templates outlive the definitions
};

class CurrencyBundlePurchaseDisplay final : public Component {
public:
    Event<Ref<::CurrencyBundlePurchase>> OnPurchaseClick;
    // Within the class this method hides the type of the same name, hence the leading :: wherever
    // the type is meant.
    const Ref<::CurrencyBundlePurchase>& CurrencyBundlePurchase() const { return _currencyBundlePurchase; }
    void SetCurrencyBundlePurchase(const Ref<::CurrencyBundlePurchase>& purchase);

    void Awake() override;
    FIELDS(CurrencyBundlePurchaseDisplay, _contentsLabel, _purchaseButton)

private:
    void UpdateUi();
    Ref<::CurrencyBundlePurchase> _currencyBundlePurchase;
    Ref<CurrencyBundleDisplay> _contentsLabel;
    Ref<QvrCurrencyButton> _purchaseButton;
};
