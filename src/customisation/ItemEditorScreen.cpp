/*
 * Fills the strip of items and the panel that leads to an item the player does not own. ShowItems
 * has to come before ShowRequirements, because it stores the query resolver that IsOwned asks.
 */
#include "customisation/ItemEditorScreen.h"

#include "model/CarUtilities.h"

ItemDisplayQueryResolverRef ItemEditorScreen::ResolverWithCosts() const {
    using enum ItemDisplayFeatures;
    return std::make_shared<CustomisationQueryResolver>(Session(), _gameServerClient->GameData(),
                                                        New | Locked | Cost | Equipped);
}

void ItemEditorScreen::ShowItems(const std::vector<Ref<CarEarnableDefinition>>& items,
                                 const Ref<CarEarnableDefinition>& selection,
                                 ItemDisplayQueryResolverRef queryResolver) {
    // Stored before anything else, as the ordering and the list setup below both read the member;
    // the parameter is moved from and must not be used after this.
    _queryResolver = std::move(queryResolver);
    _itemList->Setup(EarnableItemListConfig::Create()
                         .WithEarnableDefinitions(
                             CarUtilities::OrderForItemListDisplay(items, *Build().CarDefinition, *_queryResolver))
                         .WithInitialSelection(selection)
                         .WithQueryResolver(_queryResolver));
    _itemList->OnItemSelected.Add(this, [this](const auto& item) { OnItemTapped(item); });
    _applyRequirements->OnItemUnlocked.Add(this, [this] { ApplySelection(); });
}

void ItemEditorScreen::ShowRequirements(const Ref<CarEarnableDefinition>& item) {
    // No item at all counts as not missing, so the panel is hidden and Setup never gets an empty
    // item.
    const bool isMissing = item && !IsOwned(item);
    _applyRequirements->Owner().SetActive(isMissing);
    if (!isMissing) return;
    _applyRequirements->Setup(&EditedCar(), item, *_gameServerClient);
}
