// What the card of an item says about the player: owned, new, locked, fitted, and what it costs. Cards never work that
// out: the screen that shows them hands in a resolver, and chooses with its features which marks there are at all.
//
//   GameDataItemDisplayQueryResolver          the player's progress, for one car
//   CustomisationQueryResolver                the build that is being edited
//   BlackmarketQueryResolver                  the black market's prices
//   FallbackQueryResolver                     no marks
#pragma once
#include "gamedata/cars/CarDefinition.h"
#include "gamedata/items/CarItems.h"

class CustomisationState;
class GameData;
class MetagameData;

enum class ItemDisplayFeatures : std::int32_t {
    None = 0,
    New = 1,
    Owned = 2,
    Locked = 4,
    Cost = 8,
    Equipped = 16,
    EarlyAccess = 32,
    All = -1
};
ENUM_NAMES(ItemDisplayFeatures, None, New, Owned, Locked, Cost, Equipped, EarlyAccess, All)
constexpr ItemDisplayFeatures operator|(ItemDisplayFeatures a, ItemDisplayFeatures b) {
    return ItemDisplayFeatures(std::int32_t(a) | std::int32_t(b));
}
constexpr bool HasFeature(ItemDisplayFeatures features, ItemDisplayFeatures feature) {
    return (std::int32_t(features) & std::int32_t(feature)) != 0;
}

class IItemDisplayQueryResolver : public IItemOwnership {
public:
    using Earnable = Ref<EarnableDefinition>;
    virtual bool ShowAsEquipped(const Earnable& earnableDefinition) const = 0;
    virtual bool ShowAsLocked(const Earnable& earnableDefinition) const = 0;
    virtual bool ShowAsOwned(const Earnable& earnableDefinition) const = 0;
    virtual bool ShowAsNew(const Earnable& earnableDefinition) const = 0;
    virtual bool ShowCost(const Earnable& earnableDefinition) const = 0;
    virtual bool IsEquipped(const Earnable& earnableDefinition) const = 0;
    virtual int GetPr(const CarDefinition& carDefinition) const = 0;
    virtual CurrencyBundle GetCost(const Earnable& earnableDefinition) const = 0;  // throws for what has no price
    virtual std::string GetPrependedCostText(const Earnable& earnableDefinition) const = 0;
    virtual bool ShowAsEarlyAccess(const Earnable& earnableDefinition) const = 0;
};
using ItemDisplayQueryResolverRef = std::shared_ptr<const IItemDisplayQueryResolver>;  // for lists, which keep it

class FallbackQueryResolver final : public IItemDisplayQueryResolver {
public:
    bool IsOwned(const Earnable&) const override { return false; }
    bool ShowAsEquipped(const Earnable&) const override { return false; }
    bool ShowAsLocked(const Earnable&) const override { return false; }
    bool ShowAsOwned(const Earnable&) const override { return false; }
    bool ShowAsNew(const Earnable&) const override { return false; }
    bool ShowCost(const Earnable&) const override { return false; }
    bool IsEquipped(const Earnable&) const override { return false; }
    int GetPr(const CarDefinition& carDefinition) const override;  // as it leaves the factory
    CurrencyBundle GetCost(const Earnable&) const override { return {}; }
    std::string GetPrependedCostText(const Earnable&) const override { return {}; }
    bool ShowAsEarlyAccess(const Earnable&) const override { return false; }
};

// Screens of other parts derive from it and answer single questions otherwise.
class GameDataItemDisplayQueryResolver : public IItemDisplayQueryResolver {
public:
    // Without a car no car item is owned, new or fitted.
    GameDataItemDisplayQueryResolver(const ::GameData& gameData, Ref<Car> carContext, ItemDisplayFeatures features,
                                     std::string prependedCostText = {});

    const ItemDisplayFeatures Features;
    const Ref<const ::GameData> GameData;
    const Ref<Car> CarContext;

    bool IsOwned(const Earnable& earnableDefinition) const override;
    bool ShowAsEquipped(const Earnable& earnableDefinition) const override;
    bool ShowAsLocked(const Earnable& earnableDefinition) const override;
    bool ShowAsOwned(const Earnable& earnableDefinition) const override;  // not where it shows as fitted
    bool ShowAsNew(const Earnable& earnableDefinition) const override;
    bool ShowCost(const Earnable& earnableDefinition) const override;
    bool IsEquipped(const Earnable& earnableDefinition) const override;
    int GetPr(const CarDefinition& carDefinition) const override;
    CurrencyBundle GetCost(const Earnable& earnableDefinition) const override;
    std::string GetPrependedCostText(const Earnable& earnableDefinition) const override;
    bool ShowAsEarlyAccess(const Earnable& earnableDefinition) const override;

protected:
    bool Shows(ItemDisplayFeatures feature) const { return HasFeature(Features, feature); }

private:
    std::string _prependedCostText;
};

// What an owned item costs to fit; nothing where the car had it when the work began. Locked ones show no cost.
class CustomisationQueryResolver : public GameDataItemDisplayQueryResolver {
public:
    // The player must own the car.
    CustomisationQueryResolver(const CustomisationState& customisationState, const ::GameData& gameData,
                               ItemDisplayFeatures features, std::string prependedCostText = {});
    bool ShowCost(const Earnable& earnableDefinition) const override;
    bool IsEquipped(const Earnable& earnableDefinition) const override;

private:
    const CustomisationState* _customisationState;
};

class BlackmarketQueryResolver final : public GameDataItemDisplayQueryResolver {
public:
    BlackmarketQueryResolver(const ::GameData& gameData, ItemDisplayFeatures features,
                             std::string prependedCostText = {});
    bool ShowCost(const Earnable& earnableDefinition) const override;
    CurrencyBundle GetCost(const Earnable& earnableDefinition) const override;
};
