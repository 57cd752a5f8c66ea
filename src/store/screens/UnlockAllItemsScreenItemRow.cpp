/*
 * Fills a row with cards for items drawn at random from a list. Setup stores the list and the
 * resolver before it starts Fill, since FillContainer works from both.
 */
#include "store/UnlockAllItemsScreenItemRow.h"

#include "foundation/SequenceUtilities.h"
#include "foundation/TransformUtilities.h"

REGISTER_TYPE(UnlockAllItemsScreenItemRow);

void UnlockAllItemsScreenItemRow::Setup(std::vector<Ref<CarEarnableDefinition>> possibleItems,
                                        ItemDisplayQueryResolverRef queryResolver) {
    _possibleItems = std::move(possibleItems);
    _queryResolver = std::move(queryResolver);
    Fill().Forget();
}

void UnlockAllItemsScreenItemRow::FillContainer(GenericItemContainer& container) {
    // Draws are independent, so an item can recur; with an empty list the container stays without
    // a card.
    const auto item = SequenceUtilities::RandomOrDefault(_possibleItems);
    if (!item) return;
    auto& card =
        _itemDisplayTemplateSet->InstantiateCarEarnableItemDisplay(item, *_queryResolver, *container.ChildRoot);
    TransformUtilities::StretchFillParent(card.Owner());
}
