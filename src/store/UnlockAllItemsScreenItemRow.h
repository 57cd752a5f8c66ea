// An endless row of item cards that drifts past: a taste of what there is, each card by chance.
#pragma once
#include "store/ItemDisplayTemplateSet.h"
#include "ui/lists/ScrollingRow.h"

class UnlockAllItemsScreenItemRow final : public ScrollingRow {
public:
    void Setup(std::vector<Ref<CarEarnableDefinition>> possibleItems, ItemDisplayQueryResolverRef queryResolver);
    FIELDS_OF_DERIVED(UnlockAllItemsScreenItemRow, ScrollingRow, _itemDisplayTemplateSet)

protected:
    void FillContainer(GenericItemContainer& container) override;

private:
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet;
    std::vector<Ref<CarEarnableDefinition>> _possibleItems;
    ItemDisplayQueryResolverRef _queryResolver;
};
