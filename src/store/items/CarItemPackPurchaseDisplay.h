// Several items that are sold together: a card with a small card for each.
#pragma once
#include "store/CarItemDisplay.h"
#include "ui/GenericItemContainer.h"

class CarItemPackPurchaseDisplay final : public ItemDisplayBase {
public:
    void Setup(const Ref<CarItemPackPurchaseDefinition>& pack, const IItemDisplayQueryResolver& queryResolver);  // once
    FIELDS_OF_DERIVED(CarItemPackPurchaseDisplay, ItemDisplayBase, _packType, _packName, _ownedRoot, _newRoot,
                      _lockedRoot, _costDisplay, _itemDisplayTemplateSet, _itemTemplate)

private:
    Ref<Label> _packType, _packName;
    Ref<SceneObject> _ownedRoot, _newRoot, _lockedRoot;
    Ref<CurrencyBundleDisplay> _costDisplay;
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet;
    Ref<GenericItemContainer> _itemTemplate;
};
