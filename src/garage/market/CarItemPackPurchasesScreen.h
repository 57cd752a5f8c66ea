// The black market's packs for a car. The chosen one is tried on the car by whoever shows the screen.
#pragma once
#include "garage/ItemChoiceBuilder.h"
#include "garage/StageScreen.h"
#include "garage/market/CarItemPackPurchaseInspector.h"
#include "store/EarnableItemList.h"

class CarItemPackPurchasesScreen;

struct BrowseCarItemPackPurchasesBuilder
    : ItemChoiceBuilder<BrowseCarItemPackPurchasesBuilder, CarItemPackPurchaseDefinition> {
    BrowseCarItemPackPurchasesBuilder& WithPackList(std::vector<Ref<CarItemPackPurchaseDefinition>> packs) {
        return WithItems(std::move(packs));
    }
    CarItemPackPurchasesScreen& Instantiate() const;
};

class CarItemPackPurchasesScreen final : public StageScreen {
public:
    Event<Ref<CarItemPackPurchaseDefinition>> OnSelectionChange, OnBuyClick;
    FIELDS_OF_DERIVED(CarItemPackPurchasesScreen, AnimatedScreen, _packList, _carItemPackPurchaseInspector,
                      _noSelection, _cameraOffset)

private:
    friend BrowseCarItemPackPurchasesBuilder;
    void Setup(const BrowseCarItemPackPurchasesBuilder& builder);
    void Select(const Ref<CarItemPackPurchaseDefinition>& pack);
    void CreateInspector();

    Ref<EarnableItemList> _packList;
    Ref<CarItemPackPurchaseInspector> _carItemPackPurchaseInspector;
    CameraFramingPlacementPair _noSelection, _cameraOffset;

    Ref<CarItemPackPurchaseDefinition> _selection;
};
