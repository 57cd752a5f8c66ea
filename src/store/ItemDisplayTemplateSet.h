// Makes the card of whatever the game shows: items, cars, rewards. Every place that shows such things asks a set, which
// has a template for each kind. What it lacks it asks of the next set in its chain; in the end there is a plain card
// with the thing's name.
//
//   auto& card = set->InstantiateEarnableItemDisplay(item, resolver, container.ChildRoot);
//   TransformUtilities::StretchFillParent(card.Owner());
#pragma once
#include "engine/assets/DataAsset.h"
#include "gamedata/contracts/Reward.h"
#include "store/CarItemDisplay.h"
#include "ui/GenericItemContainer.h"

class CamberDisplay;
class CarDisplay;
class CarItemPackPurchaseDisplay;
class CarXpDisplay;
class CurrencyBundleItemDisplay;
class DecalPackDisplay;
class DistrictKeyDisplay;
class FallbackItemDisplay;
class ModDisplay;
class NeonDualColorStyleDisplay;
class NeonLayoutDisplay;
class NeonPulseStyleDisplay;
class PaintFinishDisplay;
class SuspensionDisplay;
class TireDisplay;
class UpgradeDisplay;
class WheelsDisplay;

class ItemDisplayTemplateSet final : public DataAsset {
public:
    // Car items, cars and item packs.
    ItemDisplayBase& InstantiateEarnableItemDisplay(const Ref<EarnableDefinition>& earnableDefinition,
                                                    const IItemDisplayQueryResolver& queryResolver,
                                                    RectTransform& parent) const;
    ItemDisplayBase& InstantiateCarEarnableItemDisplay(const Ref<CarEarnableDefinition>& carEarnableDefinition,
                                                       const IItemDisplayQueryResolver& queryResolver,
                                                       RectTransform& parent) const;
    ItemDisplayBase& InstantiatePlayerEarnableItemDisplay(const Ref<PlayerEarnableDefinition>& earnableDefinition,
                                                          const IItemDisplayQueryResolver& queryResolver,
                                                          RectTransform& parent) const;
    // What a reward grants.
    ItemDisplayBase& InstantiateItemDisplayForRewardContents(const RewardBase& reward,
                                                             const IItemDisplayQueryResolver& queryResolver,
                                                             RectTransform& parent) const;

    // Shows the marks anew after something about the item has changed. Item packs cannot: that is logged.
    static void RefreshUi(ItemDisplayBase& itemDisplayBase, const Ref<EarnableDefinition>& earnableDefinition,
                          const IItemDisplayQueryResolver& queryResolver);

    FIELDS(ItemDisplayTemplateSet, _fallbackDisplayTemplate, _fallbackTemplateSet, _decalPackDisplayTemplate,
           _modDisplayTemplate, _wheelDisplayTemplate, _tireDisplayTemplate, _neonLayoutDisplay, _neonPulseStyleDisplay,
           _neonDualColorStyleDisplay, _upgradeDisplayTemplate, _suspensionDisplayTemplate, _paintFinishDisplayTemplate,
           _camberDisplayTemplate, _carXpDisplayTemplate, _carItemPackPurchaseDisplayTemplate,
           _currencyBundleItemDisplay, _carDisplay, _districtKeyDisplay)

private:
    friend struct ItemDisplayKinds;
    template<class Make>
    ItemDisplayBase& WalkChain(const std::string& name, RectTransform& parent, Make make) const;
    ItemDisplayBase& InstantiateFallback(const std::string& name, RectTransform& parent) const;

    Ref<FallbackItemDisplay> _fallbackDisplayTemplate;
    Ref<ItemDisplayTemplateSet> _fallbackTemplateSet;
    Ref<DecalPackDisplay> _decalPackDisplayTemplate;
    Ref<ModDisplay> _modDisplayTemplate;
    Ref<WheelsDisplay> _wheelDisplayTemplate;
    Ref<TireDisplay> _tireDisplayTemplate;
    Ref<NeonLayoutDisplay> _neonLayoutDisplay;
    Ref<NeonPulseStyleDisplay> _neonPulseStyleDisplay;
    Ref<NeonDualColorStyleDisplay> _neonDualColorStyleDisplay;
    Ref<UpgradeDisplay> _upgradeDisplayTemplate;
    Ref<SuspensionDisplay> _suspensionDisplayTemplate;
    Ref<PaintFinishDisplay> _paintFinishDisplayTemplate;
    Ref<CamberDisplay> _camberDisplayTemplate;
    Ref<CarXpDisplay> _carXpDisplayTemplate;
    Ref<CarItemPackPurchaseDisplay> _carItemPackPurchaseDisplayTemplate;
    Ref<CurrencyBundleItemDisplay> _currencyBundleItemDisplay;
    Ref<CarDisplay> _carDisplay;
    Ref<DistrictKeyDisplay> _districtKeyDisplay;
};

// Rows and grids of cards: each is a copy of a hidden container, with the card of one thing in it.
//
//   ItemContainers cards(*_itemTemplate, *_itemDisplayTemplateSet, resolver);
//   for (const auto& reward : rewards) cards.Add(*reward);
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
