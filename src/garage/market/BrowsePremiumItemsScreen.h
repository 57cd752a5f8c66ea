// The black market's rare parts, one by one. The chosen one is tried on the car by whoever shows the screen; the camera
// looks at its place.
#pragma once
#include "garage/ItemChoiceBuilder.h"
#include "garage/SingleActionWithCostInspector.h"
#include "garage/StageScreen.h"
#include "store/EarnableItemList.h"

class BrowsePremiumItemsScreen;

struct BrowsePremiumItemsScreenBuilder : ItemChoiceBuilder<BrowsePremiumItemsScreenBuilder, CarEarnableDefinition> {
    BrowsePremiumItemsScreenBuilder& WithItemList(std::vector<Ref<CarEarnableDefinition>> items) {
        return WithItems(std::move(items));
    }
    BrowsePremiumItemsScreen& Instantiate() const;
};

class BrowsePremiumItemsScreen final : public StageScreen {
public:
    Event<Ref<CarEarnableDefinition>> OnSelectionChange, OnBuyClick;

    void RefreshInspector();
    FIELDS_OF_DERIVED(BrowsePremiumItemsScreen, AnimatedScreen, _itemOwnedIndicator, _itemList, _inspectorTemplate,
                      _cameraOffsetFrom, _cameraOffsetTo)

private:
    friend BrowsePremiumItemsScreenBuilder;
    void Setup(const BrowsePremiumItemsScreenBuilder& builder);
    void Select(const Ref<CarEarnableDefinition>& item);
    void SyncCamera();

    Ref<SceneObject> _itemOwnedIndicator;
    Ref<EarnableItemList> _itemList;
    Ref<SingleActionWithCostInspector> _inspectorTemplate;
    CameraFramingPlacementPair _cameraOffsetFrom, _cameraOffsetTo;

    ItemDisplayQueryResolverRef _queryResolver;
    Ref<CarEarnableDefinition> _selection;
};
