#include "customisation/ItemEditorScreen.h"

#include "model/CarUtilities.h"

static ItemDisplayQueryResolverRef CreateResolver(const GarageState& garageState, GameServerClient& client,
                                                  ItemDisplayFeatures features, const std::string& beforeCosts) {
    return std::make_shared<CustomisationQueryResolver>(garageState.CustomisationSessionFileHandle().Data,
                                                        client.GameData(), features, beforeCosts);
}

ItemDisplayQueryResolverRef ItemEditorScreen::ResolverWithCosts() const {
    using enum ItemDisplayFeatures;
    return CreateResolver(*_garageState, *_gameServerClient, New | Locked | Cost | Equipped, "+");
}

ItemDisplayQueryResolverRef ItemEditorScreen::ResolverWithoutCosts() const {
    using enum ItemDisplayFeatures;
    return CreateResolver(*_garageState, *_gameServerClient, New | Locked | Equipped, {});
}

void ItemEditorScreen::ShowItems(const std::vector<Ref<CarEarnableDefinition>>& items,
                                 const Ref<CarEarnableDefinition>& selection,
                                 ItemDisplayQueryResolverRef queryResolver) {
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
    const bool isMissing = item && !IsOwned(item);
    _applyRequirements->Owner().SetActive(isMissing);
    if (!isMissing) return;
    _applyRequirements->Setup(&EditedCar(), item, *_gameServerClient);
}
