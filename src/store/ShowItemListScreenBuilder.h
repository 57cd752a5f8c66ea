// Item cards under a title, to look at: what a contract can bring, the decal packs that became available.
//
//   ShowItemListScreenBuilder::Create(gameData).WithTitleText(title).WithRewards(rewards).AboveCanvasOf(*this).Show(ct)
#pragma once
#include "model/player/GameData.h"
#include "store/ItemDisplayQueryResolver.h"

class ShowItemListScreenBuilder {
public:
    std::string TitleText;       // otherwise a common one
    std::string AdditionalText;  // a second line
    ::ItemDisplayFeatures ItemDisplayFeatures = ::ItemDisplayFeatures::None;
    Ref<const ::GameData> GameData;
    Ref<Car> CarContext;  // the active one, unless told otherwise
    RewardList Rewards;   // shown after the items
    std::vector<Ref<EarnableDefinition>> Items;
    std::optional<int> MinimumCanvasSortingOrder;

    static ShowItemListScreenBuilder Create(const ::GameData& gameData);
    ShowItemListScreenBuilder& WithTitleText(std::string titleText) { return TitleText = std::move(titleText), *this; }
    ShowItemListScreenBuilder& WithAdditionalText(std::string additionalText) {
        return AdditionalText = std::move(additionalText), *this;
    }
    ShowItemListScreenBuilder& WithCarContext(Ref<Car> carContext) { return CarContext = carContext, *this; }
    ShowItemListScreenBuilder& WithItemDisplayFeatures(::ItemDisplayFeatures itemDisplayFeatures) {
        return ItemDisplayFeatures = itemDisplayFeatures, *this;
    }
    ShowItemListScreenBuilder& WithRewards(RewardList rewards) { return Rewards = std::move(rewards), *this; }
    template<std::derived_from<EarnableDefinition> T>
    ShowItemListScreenBuilder& WithItemList(const std::vector<Ref<T>>& items) {
        Items.insert(Items.end(), items.begin(), items.end());
        return *this;
    }
    ShowItemListScreenBuilder& AboveCanvasOf(const SceneObject& target);
    ShowItemListScreenBuilder& AboveCanvasOf(const Component& component) { return AboveCanvasOf(component.Owner()); }
    Task<> Show(CancelToken ct = {}) const;  // until the player goes back
};
