/*
 * Fills the panel for one selection, with details, colours and two buy buttons that raise the same
 * event; during early access the regular one is dimmed and dead beside the early one.
 */
#include "garage/dealer/CarDealerPurchaseScreenInspector.h"

REGISTER_TYPE(CarDealerPurchaseScreenInspector);

void CarDealerPurchaseScreenInspector::Setup(const CarDealerPurchaseSelection& activeSelection, bool buyButtonEnabled,
                                             float paddingTop) {
    const auto& car = activeSelection.CarDefinition;
    const bool isEarly = car->EarlyAccess.IsInEarlyAccessPeriod();
    _carDetailDisplay->SetupStockCar(*car);
    _carStockColorList->Setup(car, activeSelection.StockColorIndex);
    for (const auto& [button, cost] :
         {std::pair(_buyButton, car->CostRegular()), {_buyEarlyButton, car->CostEarlyAccess()}}) {
        button->CurrencyDisplay->SetCurrencyBundle(cost);
        button->Button->OnClick().Add(this, [this] { OnBuyClick(); });
    }
    _buyButton->Owner().SetActive(buyButtonEnabled);
    _buyButton->Button->SetInteractable(!isEarly);
    _buyButtonGroup->SetAlpha(isEarly ? 0.25f : 1);
    _buyButtonGroup->SetBlocksRaycasts(!isEarly);
    _buyEarlyButton->Owner().SetActive(buyButtonEnabled && isEarly);
    auto padding = _paddingLayoutGroup->Padding();
    // Added to the padding already there and cut to a whole number: 20 and 12.7 give 32. A second
    // Setup on the same copy would add it again.
    padding.Top += int(paddingTop);
    _paddingLayoutGroup->SetPadding(padding);
    for (const auto& root : _ifEarlyAccessThenEnable) root->SetActive(isEarly);
    PlayIntro();
}
