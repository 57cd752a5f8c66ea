/*
 * Puts the resolver's answers about an item onto its card, and holds the price logic that cards of
 * other kinds share through ItemMarks.
 */
#include "store/CarItemDisplay.h"

void CarItemDisplay::SetupCarItemDisplay(const Ref<CarEarnableDefinition>& earnableDefinition,
                                         const IItemDisplayQueryResolver& queryResolver) {
    ItemMarks::Show(_ownedRoot, queryResolver.ShowAsOwned(earnableDefinition));
    ItemMarks::Show(_newRoot, queryResolver.ShowAsNew(earnableDefinition));
    ItemMarks::Show(_lockedRoot, queryResolver.ShowAsLocked(earnableDefinition));
    ItemMarks::Show(_installedRoot, queryResolver.ShowAsEquipped(earnableDefinition));
    ItemMarks::ShowCost(_costDisplay, earnableDefinition, queryResolver);
}

void ItemMarks::ShowCost(const Ref<CurrencyBundleDisplay>& display, const Ref<EarnableDefinition>& earnable,
                         const IItemDisplayQueryResolver& resolver) {
    if (!display) return;
    // The resolver decides first, and text and amount are asked for only when a price is shown. A
    // hidden display keeps its old content, which is replaced before it is seen again.
    const bool isShown = resolver.ShowCost(earnable);
    display->Owner().SetActive(isShown);
    if (!isShown) return;
    display->SetPrependText(resolver.GetPrependedCostText(earnable));
    display->SetCurrencyBundle(resolver.GetCost(earnable));
}
