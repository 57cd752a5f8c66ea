// The black market's packs for a car. The chosen one is tried on the car by whoever shows the screen.
#pragma once
#include "garage/StageScreen.h"
#include "garage/market/CarItemPackPurchaseInspector.h"
#include "store/EarnableItemList.h"

class CarItemPackPurchasesScreen;

struct BrowseCarItemPackPurchasesBuilder {
    Ref<::GameServerClient> GameServerClient;
    Ref<::GarageState> GarageState;
    Ref<::CarDefinition> CarDefinition;
    Ref<CarItemPackPurchaseDefinition> InitialSelection;
    std::vector<Ref<CarItemPackPurchaseDefinition>> PackList;

    static BrowseCarItemPackPurchasesBuilder Create(const Ref<::CarDefinition>& car,
                                                    const Ref<::GameServerClient>& client,
                                                    const Ref<::GarageState>& garageState) {
        return {client, garageState, car, {}, {}};
    }
    BrowseCarItemPackPurchasesBuilder& WithInitialSelection(const Ref<CarItemPackPurchaseDefinition>& pack) {
        return InitialSelection = pack, *this;
    }
    BrowseCarItemPackPurchasesBuilder& WithPackList(std::vector<Ref<CarItemPackPurchaseDefinition>> packs) {
        return PackList = std::move(packs), *this;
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
