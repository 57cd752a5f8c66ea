#include "garage/market/BrowsePremiumItemsScreen.h"

#include "model/BlackmarketPurchase.h"
#include "model/CarUtilities.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(BrowsePremiumItemsScreen);

BrowsePremiumItemsScreen& BrowsePremiumItemsScreenBuilder::Instantiate() const {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().BrowsePremiumItemsScreen.Get(),
                                          [&](BrowsePremiumItemsScreen& copy) { copy.Setup(*this); });
}

void BrowsePremiumItemsScreen::Setup(const BrowsePremiumItemsScreenBuilder& builder) {
    using enum ItemDisplayFeatures;
    EnterStage(builder.GameServerClient, builder.GarageState);
    _queryResolver =
        std::make_shared<BlackmarketQueryResolver>(builder.GameServerClient->GameData(), Owned | Cost | Equipped);
    _selection = builder.InitialSelection;
    _inspectorTemplate->Owner().SetActive(false);
    SyncCamera();
    _itemList->Setup(EarnableItemListConfig::Create()
                         .WithEarnableDefinitions(CarUtilities::OrderForItemListDisplay(
                             builder.Items, *builder.CarDefinition, *_queryResolver))
                         .WithInitialSelection(_selection)
                         .WithQueryResolver(_queryResolver));
    _itemList->OnItemSelected.Add(this, [this](const auto& item) {
        if (item && BlackmarketPurchase::CanBeTried(*item)) Select(dynamic_cast<CarEarnableDefinition*>(item.Get()));
    });
    RefreshInspector();
    Appear();
}

void BrowsePremiumItemsScreen::Select(const Ref<CarEarnableDefinition>& item) {
    if (item == _selection) return;
    _selection = item;
    RefreshInspector();
    OnSelectionChange(item);
    WhenBuilt([this] { SyncCamera(); }).Forget();
}

void BrowsePremiumItemsScreen::RefreshInspector() {
    CloseInspector();
    _itemOwnedIndicator->SetActive(_selection && _queryResolver->IsOwned(_selection));
    if (!_selection) return;
    const auto& gameData = _gameServerClient->GameData();
    const bool isForSale =
        !Refusal::BesidesMoney(BlackmarketPurchase::WhyNot(*_selection, *gameData.ActiveCar(), gameData.Wallet()));
    ShowInspector(*_inspectorTemplate, [&](SingleActionWithCostInspector& copy) {
        copy.Setup(_queryResolver->GetCost(_selection), isForSale, true);
        copy.OnActionClick.Add(this, [this] {
            OnBuyClick(_selection);
            RefreshInspector();
        });
    });
}

// ------------------------------------------------------------------------------------------------------------- camera

void BrowsePremiumItemsScreen::SyncCamera() {
    const auto* part = dynamic_cast<const ModDefinition*>(_selection.Get());
    LookAt(part ? part->PrimarySlot() : Ref<SlotDefinition>(), _cameraOffsetFrom, _cameraOffsetTo);
}
