// Rows and grids of item cards: each is a copy of a hidden container, with the card of one thing in it.
//
//   ItemContainers cards(*_itemTemplate, *_itemDisplayTemplateSet, resolver);
//   for (const auto& reward : rewards) cards.Add(*reward);
#pragma once
#include "store/ItemDisplayTemplateSet.h"
#include "ui/GenericItemContainer.h"

class ItemContainers {
public:
    // Hides the template. All three must outlive this.
    ItemContainers(const GenericItemContainer& original, const ItemDisplayTemplateSet& displays,
                   const IItemDisplayQueryResolver& resolver);
    GenericItemContainer& Add(const Ref<EarnableDefinition>& item) const;
    GenericItemContainer& Add(const RewardBase& reward) const;

private:
    const GenericItemContainer& _original;
    const ItemDisplayTemplateSet& _displays;
    const IItemDisplayQueryResolver& _resolver;
};
