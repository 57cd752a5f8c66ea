// The car that is looked at in the dealer's list: what it is, its colours, and what it costs now.
#pragma once
#include "engine/ui/LayoutGroup.h"
#include "garage/dealer/CarDealerPurchaseSelection.h"
#include "store/CarDetailDisplay.h"
#include "store/CarStockColorList.h"
#include "ui/AnimatedScreen.h"
#include "ui/QvrCurrencyButton.h"

class CarDealerPurchaseScreenInspector final : public AnimatedScreen {
public:
    Event<> OnBuyClick;
    Event<int>& OnStockColorSelectionChange() const { return _carStockColorList->OnSelectionChanged; }
    void Setup(const CarDealerPurchaseSelection& activeSelection, bool buyButtonEnabled, float paddingTop);
    FIELDS_OF_DERIVED(CarDealerPurchaseScreenInspector, AnimatedScreen, _carDetailDisplay, _carStockColorList,
                      _buyButton, _buyButtonGroup, _buyEarlyButton, _paddingLayoutGroup, _ifEarlyAccessThenEnable)

private:
    Ref<CarDetailDisplay> _carDetailDisplay;
    Ref<CarStockColorList> _carStockColorList;
    Ref<QvrCurrencyButton> _buyButton;  // at the regular price, which counts once the early access is over
    Ref<CanvasGroup> _buyButtonGroup;
    Ref<QvrCurrencyButton> _buyEarlyButton;
    Ref<LayoutGroup> _paddingLayoutGroup;
    std::vector<Ref<SceneObject>> _ifEarlyAccessThenEnable;
};
