#include "garage/market/CarItemPackPurchasesScreen.h"

#include "model/CarUtilities.h"
#include "ui/CommonTemplates.h"

REGISTER_TYPE(CarItemPackPurchasesScreen);

CarItemPackPurchasesScreen& BrowseCarItemPackPurchasesBuilder::Instantiate() const {
    return InstancingStage::InstantiateUi(CommonTemplates::Ui().CarItemPackPurchasesScreen.Get(),
                                          [&](CarItemPackPurchasesScreen& copy) { copy.Setup(*this); });
}

void CarItemPackPurchasesScreen::Setup(const BrowseCarItemPackPurchasesBuilder& builder) {
    using enum ItemDisplayFeatures;
    EnterStage(builder.GameServerClient, builder.GarageState);
    _selection = builder.InitialSelection;
    _carItemPackPurchaseInspector->Owner().SetActive(false);
    const auto resolver = std::make_shared<BlackmarketQueryResolver>(builder.GameServerClient->GameData(),
                                                                     Owned | Locked | Cost | Equipped);
    auto packs = builder.CarDefinition->CarItemPackPurchaseDefinitions;
    std::erase_if(packs, [&](const auto& pack) { return std::ranges::count(builder.Items, pack) == 0; });
    _packList->Setup(EarnableItemListConfig::Create()
                         .WithEarnableDefinitions(
                             CarUtilities::OrderForItemListDisplay(std::move(packs), *builder.CarDefinition, *resolver))
                         .WithInitialSelection(_selection)
                         .WithQueryResolver(resolver));
    _packList->OnItemSelected.Add(this, [this](const auto& item) {
        if (auto* pack = dynamic_cast<CarItemPackPurchaseDefinition*>(item.Get())) Select(pack);
    });
    CreateInspector();
    builder.GarageState->CameraController().OffsetTarget = _selection ? _cameraOffset : _noSelection;
    Appear();
}

void CarItemPackPurchasesScreen::Select(const Ref<CarItemPackPurchaseDefinition>& pack) {
    if (pack == _selection) return;
    _selection = pack;
    _garageState->CameraController().OffsetTarget = _cameraOffset;
    CreateInspector();
    OnSelectionChange(pack);
}

void CarItemPackPurchasesScreen::CreateInspector() {
    if (!_selection) return CloseInspector();
    ShowInspector(*_carItemPackPurchaseInspector, [&](CarItemPackPurchaseInspector& copy) {
        copy.Setup(_gameServerClient->GameData(), _selection);
        copy.OnBuyClick.Add(this, [this] { OnBuyClick(_selection); });
    });
}
