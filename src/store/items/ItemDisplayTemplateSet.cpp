/*
 * Makes the cards for items, cars, packs and rewards. A set holds originals of cards and may name
 * another set to fall back on. The Instantiate methods find out the type of what they are given,
 * and WalkChain asks set after set until one has the original; failing that, the last set's plain
 * card shows an id or a type's name. The tables in ItemDisplayKinds tie definitions to displays,
 * and RefreshUi uses them to fill an existing card again. ItemContainers puts the cards into
 * copies of a container, which the pack's card uses for its contents.
 */
#include "store/ItemDisplayTemplateSet.h"

#include <typeindex>

#include "foundation/D.h"
#include "foundation/InstancingStage.h"
#include "store/DecalPackDisplay.h"
#include "store/PartDisplays.h"
#include "store/StyleDisplays.h"
#include "store/items/CarDisplay.h"
#include "store/items/RewardDisplays.h"

REGISTER_TYPE(ItemDisplayTemplateSet);
REGISTER_TYPE(CarItemPackPurchaseDisplay);

// Several items that are sold together: a card with a small card for each, which comes from a set, too.
class CarItemPackPurchaseDisplay final : public ItemDisplayBase {
public:
    void Setup(const Ref<CarItemPackPurchaseDefinition>& pack, const IItemDisplayQueryResolver& queryResolver);  // once
    FIELDS_OF_DERIVED(CarItemPackPurchaseDisplay, ItemDisplayBase, _packType, _packName, _ownedRoot, _newRoot,
                      _lockedRoot, _costDisplay, _itemDisplayTemplateSet, _itemTemplate)

private:
    Ref<Label> _packType, _packName;
    Ref<SceneObject> _ownedRoot, _newRoot, _lockedRoot;
    Ref<CurrencyBundleDisplay> _costDisplay;
    // Need not be the set that this card came from; the search for the small cards starts here.
    Ref<ItemDisplayTemplateSet> _itemDisplayTemplateSet;
    // Copied once for each reward of the pack, while the original itself is switched off.
    Ref<GenericItemContainer> _itemTemplate;
};

// Which display serves which kind of definition. Their order is that in which a definition is tried.
struct ItemDisplayKinds {
    using Set = ItemDisplayTemplateSet;
    // Ties the type of a definition to the type of its display and to the field that holds the
    // original. The field is a pointer to a member, so the same table serves whichever set of the
    // chain is being asked.
    template<class TDefinition, class TDisplay>
    struct Kind {
        Ref<TDisplay> Set::* original;
        using Definition = TDefinition;
        using Display = TDisplay;
    };
    // A new kind of car item needs an entry here: without one it gets the plain card, and
    // RefreshUi cannot fill it. Where one definition derives from another, the derived one has to
    // stand first, or the entry of its base would take it.
    static constexpr std::tuple CarItems{
        Kind<DecalPackDefinition, DecalPackDisplay>{&Set::_decalPackDisplayTemplate},
        Kind<ModDefinition, ModDisplay>{&Set::_modDisplayTemplate},
        Kind<WheelDefinition, WheelsDisplay>{&Set::_wheelDisplayTemplate},
        Kind<TireDefinition, TireDisplay>{&Set::_tireDisplayTemplate},
        Kind<NeonLayoutDefinition, NeonLayoutDisplay>{&Set::_neonLayoutDisplay},
        Kind<NeonPulseStyleDefinition, NeonPulseStyleDisplay>{&Set::_neonPulseStyleDisplay},
        Kind<NeonDualColorStyleDefinition, NeonDualColorStyleDisplay>{&Set::_neonDualColorStyleDisplay},
        Kind<SuspensionDefinition, SuspensionDisplay>{&Set::_suspensionDisplayTemplate},
        Kind<UpgradeDefinition, UpgradeDisplay>{&Set::_upgradeDisplayTemplate},
        Kind<PaintFinishDefinition, PaintFinishDisplay>{&Set::_paintFinishDisplayTemplate},
        Kind<CamberDefinition, CamberDisplay>{&Set::_camberDisplayTemplate}};
    // Serves RefreshUi; the methods that make a car's card name _carDisplay directly.
    static constexpr std::tuple Cars{Kind<CarDefinition, CarDisplay>{&Set::_carDisplay}};

    // The first kind that the definition is; false where it is none of them.
    template<class Kinds, class Visitor>
    static bool Visit(const Kinds& kinds, const Ref<EarnableDefinition>& earnable, Visitor visitor) {
        return std::apply(
            [&](const auto&... kind) {
                const auto isOf = [&]<class K>(const K& one) {
                    auto* definition = dynamic_cast<typename K::Definition*>(earnable.Get());
                    if (definition) visitor(one, Ref(definition));
                    return definition != nullptr;
                };
                // The fold stops at the first match, so the visitor runs at most once. A null
                // definition fails each cast and gives false.
                return (isOf(kind) || ...);
            },
            kinds);
    }
};

namespace {

// Copies the original under the parent and passes the arguments on to the Setup of the copy. A
// missing original gives null, which tells WalkChain to ask the next set.
template<class T, class... Arguments>
ItemDisplayBase* Make(const Ref<T>& original, RectTransform& parent, const Arguments&... arguments) {
    if (!original) return nullptr;
    T& display = Instantiate(*original, &parent.Owner(), false);
    display.Setup(arguments...);
    return &display;
}

std::string NameOfType(const auto& object) {
    // For a polymorphic object typeid finds the actual type behind the reference, so a RewardBase
    // gives the name of the derived reward. A type that is not registered gives a question mark.
    const auto* type = TypeRegistry::Find(typeid(object));
    return type ? std::string(type->name) : "?";
}

}  // namespace

// Asks each set for the display, from this one on; none from the last means the plain card.
template<class MakeDisplay>
ItemDisplayBase& ItemDisplayTemplateSet::WalkChain(const std::string& name, RectTransform& parent,
                                                   MakeDisplay make) const {
    // If this set has no original for a tire but its fallback has one, make gives null for the
    // first and a card for the second, which ends the walk. The chain has to end in a set without
    // a fallback: in a circle, a kind that no set serves would be looked for without end.
    const auto* set = this;
    while (true) {
        if (ItemDisplayBase* display = make(*set)) return *display;
        // The plain card comes from the last set alone; an earlier set's own plain card is passed
        // over.
        if (!set->_fallbackTemplateSet) return set->InstantiateFallback(name, parent);
        set = set->_fallbackTemplateSet.Get();
    }
}

// Throws where even the plain card has no original, so that callers can count on a reference to a
// real display.
ItemDisplayBase& ItemDisplayTemplateSet::InstantiateFallback(const std::string& name, RectTransform& parent) const {
    if (auto* display = Make(_fallbackDisplayTemplate, parent, name)) return *display;
    throw std::logic_error("The last set of item displays has no fallback, needed for " + name);
}

// Sorts the definition into car item, player's earnable or pack. The first two have their own
// methods. For whatever is none of the three, pack is null, each set answers null, and the plain
// card shows the id. The definition must not be null, since its id is read.
ItemDisplayBase& ItemDisplayTemplateSet::InstantiateEarnableItemDisplay(
    const Ref<EarnableDefinition>& earnableDefinition, const IItemDisplayQueryResolver& queryResolver,
    RectTransform& parent) const {
    if (auto* item = dynamic_cast<CarEarnableDefinition*>(earnableDefinition.Get()))
        return InstantiateCarEarnableItemDisplay(item, queryResolver, parent);
    if (auto* car = dynamic_cast<PlayerEarnableDefinition*>(earnableDefinition.Get()))
        return InstantiatePlayerEarnableItemDisplay(car, queryResolver, parent);
    const Ref pack = dynamic_cast<CarItemPackPurchaseDefinition*>(earnableDefinition.Get());
    return WalkChain(earnableDefinition->GetId(), parent, [&](const ItemDisplayTemplateSet& set) -> ItemDisplayBase* {
        return pack ? Make(set._carItemPackPurchaseDisplayTemplate, parent, pack, queryResolver) : nullptr;
    });
}

ItemDisplayBase& ItemDisplayTemplateSet::InstantiateCarEarnableItemDisplay(
    const Ref<CarEarnableDefinition>& carEarnableDefinition, const IItemDisplayQueryResolver& queryResolver,
    RectTransform& parent) const {
    return WalkChain(carEarnableDefinition->GetId(), parent, [&](const ItemDisplayTemplateSet& set) {
        // Stays null where the item's kind is not in the table and also where this set has no
        // original for it. Both lead to the next set, so the result of Visit is not needed.
        ItemDisplayBase* display = nullptr;
        ItemDisplayKinds::Visit(ItemDisplayKinds::CarItems, carEarnableDefinition, [&](auto kind, const auto& item) {
            display = Make(set.*kind.original, parent, item, queryResolver);
        });
        return display;
    });
}

ItemDisplayBase& ItemDisplayTemplateSet::InstantiatePlayerEarnableItemDisplay(
    const Ref<PlayerEarnableDefinition>& earnableDefinition, const IItemDisplayQueryResolver& queryResolver,
    RectTransform& parent) const {
    // Cars are the one kind of player's earnable with a card of their own here; another kind
    // leaves this null in each set and ends at the plain card.
    const Ref car = dynamic_cast<CarDefinition*>(earnableDefinition.Get());
    return WalkChain(earnableDefinition->GetId(), parent, [&](const ItemDisplayTemplateSet& set) -> ItemDisplayBase* {
        return car ? Make(set._carDisplay, parent, car, queryResolver) : nullptr;
    });
}

ItemDisplayBase& ItemDisplayTemplateSet::InstantiateItemDisplayForRewardContents(
    const RewardBase& reward, const IItemDisplayQueryResolver& queryResolver, RectTransform& parent) const {
    // A car item given as a reward gets the same card as the item itself, with the item's id for
    // the plain card. The other rewards go by the name of their type.
    if (const auto* item = dynamic_cast<const CarItemReward*>(&reward))
        return InstantiateCarEarnableItemDisplay(item->ItemDefinition, queryResolver, parent);
    return WalkChain(NameOfType(reward), parent, [&](const ItemDisplayTemplateSet& set) -> ItemDisplayBase* {
        // Once the type matches, this set's answer is final: without the original it is null, and
        // the next set is asked for the same kind.
        if (const auto* xp = dynamic_cast<const CarXpReward*>(&reward))
            return Make(set._carXpDisplayTemplate, parent, xp->Amount);
        if (const auto* money = dynamic_cast<const CurrencyReward*>(&reward))
            return Make(set._currencyBundleItemDisplay, parent, money->CurrencyBundle);
        if (const auto* car = dynamic_cast<const CarReward*>(&reward))
            return Make(set._carDisplay, parent, car->CarDefinition, queryResolver);
        if (const auto* key = dynamic_cast<const DistrictKeyReward*>(&reward))
            return Make(set._districtKeyDisplay, parent, *key->DistrictDefinition);
        return nullptr;
    });
}

// Fills a display that already exists instead of making a new one. The display has to be of the
// type that the tables give for the definition. A mismatch leaves it untouched and hands an
// out_of_range to D::Exception, and so does a definition that is in neither table, such as a pack.
void ItemDisplayTemplateSet::RefreshUi(ItemDisplayBase& itemDisplayBase,
                                       const Ref<EarnableDefinition>& earnableDefinition,
                                       const IItemDisplayQueryResolver& queryResolver) {
    bool isDone = false;
    // Visit takes its visitor by value, but the capture by reference still lets the copy set
    // isDone out here.
    const auto setUp = [&]<class Kind>(Kind, const auto& definition) {
        auto* display = dynamic_cast<typename Kind::Display*>(&itemDisplayBase);
        if (display) display->Setup(definition, queryResolver);
        isDone = display != nullptr;
    };
    // The car items are tried only for what is no car, so at most one Setup runs.
    if (!ItemDisplayKinds::Visit(ItemDisplayKinds::Cars, earnableDefinition, setUp))
        ItemDisplayKinds::Visit(ItemDisplayKinds::CarItems, earnableDefinition, setUp);
    if (!isDone)
        D::Exception(
            std::make_exception_ptr(std::out_of_range("No setup method for " + NameOfType(*earnableDefinition))));
}

// ---------------------------------------------------------------------------------------------------------------------
// Cards in rows

ItemContainers::ItemContainers(const GenericItemContainer& original, const ItemDisplayTemplateSet& displays,
                               const IItemDisplayQueryResolver& resolver)
    : _original(original), _displays(displays), _resolver(resolver) {
    // Left on, the original could show beside its copies, as a card without contents.
    const_cast<GenericItemContainer&>(original).Owner().SetActive(false);
}

// The card is made in the callback that sets up the copy, under its ChildRoot, so the container
// comes back already filled.
GenericItemContainer& ItemContainers::Add(const Ref<EarnableDefinition>& item) const {
    return InstancingStage::InstantiateUiTemplate(_original, [&](GenericItemContainer& copy) {
        _displays.InstantiateEarnableItemDisplay(item, _resolver, *copy.ChildRoot);
    });
}

GenericItemContainer& ItemContainers::Add(const RewardBase& reward) const {
    return InstancingStage::InstantiateUiTemplate(_original, [&](GenericItemContainer& copy) {
        _displays.InstantiateItemDisplayForRewardContents(reward, _resolver, *copy.ChildRoot);
    });
}

void CarItemPackPurchaseDisplay::Setup(const Ref<CarItemPackPurchaseDefinition>& pack,
                                       const IItemDisplayQueryResolver& queryResolver) {
    ItemContainers cards(*_itemTemplate, *_itemDisplayTemplateSet, queryResolver);
    // Cards are added and none are removed, so a second call would show the contents twice.
    for (const auto& reward : pack->Rewards) cards.Add(*reward);
    ItemMarks::ShowText(_packType, TextOf(pack->PackType));
    ItemMarks::ShowText(_packName, TextOf(pack->PackName));
    // The resolver is asked about the pack as a whole, not about the items in it.
    ItemMarks::Show(_ownedRoot, queryResolver.ShowAsOwned(pack));
    ItemMarks::Show(_newRoot, queryResolver.ShowAsNew(pack));
    ItemMarks::Show(_lockedRoot, queryResolver.ShowAsLocked(pack));
    ItemMarks::ShowCost(_costDisplay, pack, queryResolver);
}
