/*
 * Shows a pack as one card with a smaller card inside for each of its rewards, then its type,
 * name, marks and price, which concern the pack as a whole.
 */
#include "store/items/CarItemPackPurchaseDisplay.h"

#include "store/ItemContainers.h"

REGISTER_TYPE(CarItemPackPurchaseDisplay);

void CarItemPackPurchaseDisplay::Setup(const Ref<CarItemPackPurchaseDefinition>& pack,
                                       const IItemDisplayQueryResolver& queryResolver) {
    // The inner cards get the same resolver as the pack, so they are marked by the same rules.
    ItemContainers cards(*_itemTemplate, *_itemDisplayTemplateSet, queryResolver);
    for (const auto& reward : pack->Rewards) cards.Add(*reward);
    ItemMarks::ShowText(_packType, TextOf(pack->PackType));
    ItemMarks::ShowText(_packName, TextOf(pack->PackName));
    ItemMarks::Show(_ownedRoot, queryResolver.ShowAsOwned(pack));
    ItemMarks::Show(_newRoot, queryResolver.ShowAsNew(pack));
    ItemMarks::Show(_lockedRoot, queryResolver.ShowAsLocked(pack));
    ItemMarks::ShowCost(_costDisplay, pack, queryResolver);
}
