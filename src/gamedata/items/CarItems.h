// Which items fit a car and how it gets each, in what order lists show them, and what a new car comes with.
//
// An entry says that an item fits, and how it is acquired; a car's own entries come before those of the groups that
// its list inherits from, and each item counts once. Lists of one type of item hold its subclasses, too.
#pragma once
#include "foundation/ListUtility.h"
#include "gamedata/cars/CarDefinition.h"

// Whether the player has an item, as whoever shows it sees it: IItemDisplayQueryResolver answers for the cards.
class IItemOwnership {
public:
    virtual ~IItemOwnership() = default;
    virtual bool IsOwned(const Ref<EarnableDefinition>& earnableDefinition) const = 0;  // none: false
};

class CarItems {
public:
    template<class T>
    struct ItemWithContractInfo {
        Ref<T> Item;
        int ContractCarLevelIndex = 0;  // from which level of the car on the contract is offered
        StaticContractBlueprint ContractBlueprint;
    };

    template<class T>
    static std::vector<Ref<T>> GetAllCompatibleItems(const CarDefinition& car) {
        return Select<T>(car, [](const CarItemCompatibility&) { return true; });
    }
    static bool IsCompatible(const CarDefinition& car, const Ref<CarEarnableDefinition>& item) {
        return GetItemCompatibility(car, item) != nullptr;
    }
    // None where the item does not fit.
    static const CarItemCompatibility* GetItemCompatibility(const CarDefinition& car,
                                                            const Ref<CarEarnableDefinition>& item);
    template<class T = CarEarnableDefinition>
    static std::vector<Ref<T>> GetAllItemsIncludedWithPurchase(const CarDefinition& car) {
        return Select<T>(car, Acquired{ItemAcquireMethod::IncludedWithCarPurchase});
    }
    template<class T>
    static std::vector<Ref<T>> GetItemsInBlackmarket(const CarDefinition& car) {
        return Select<T>(car, Acquired{ItemAcquireMethod::Blackmarket});
    }

    // Level indexes of the car, the end left out.
    template<class T = CarEarnableDefinition>
    static std::vector<Ref<T>> GetItemsInRewardPoolForLevelIndexRange(const CarDefinition& car, int rangeStart,
                                                                      int rangeEnd) {
        return Select<T>(car, [=](const CarItemCompatibility& entry) {
            return entry.AcquireMethod == ItemAcquireMethod::RewardPool &&
                   entry.RewardPoolInclusionCarLevelIndex >= rangeStart &&
                   entry.RewardPoolInclusionCarLevelIndex < rangeEnd;
        });
    }
    template<class T = CarEarnableDefinition>
    static std::vector<Ref<T>> GetItemsInRewardPoolAtSpecificLevelIndex(const CarDefinition& car, int levelIndex) {
        return GetItemsInRewardPoolForLevelIndexRange<T>(car, levelIndex, levelIndex + 1);
    }
    template<class T = CarEarnableDefinition>
    static std::vector<ItemWithContractInfo<T>> GetContractItemsForLevelIndexRange(const CarDefinition& car,
                                                                                   int rangeStart, int rangeEnd) {
        std::vector<ItemWithContractInfo<T>> items;
        for (const auto* entry : Compatibilities(car)) {
            auto* item = dynamic_cast<T*>(entry->Item().Get());
            if (item && entry->AcquireMethod == ItemAcquireMethod::Contract &&
                entry->ContractCarLevelIndex >= rangeStart && entry->ContractCarLevelIndex < rangeEnd)
                items.push_back({item, entry->ContractCarLevelIndex, entry->ContractBlueprint});
        }
        return items;
    }
    template<class T = CarEarnableDefinition>
    static std::vector<ItemWithContractInfo<T>> GetContractItemsAtSpecificLevelIndex(const CarDefinition& car,
                                                                                     int levelIndex) {
        return GetContractItemsForLevelIndexRange<T>(car, levelIndex, levelIndex + 1);
    }

    // ------------------------------------------------------------------ order in lists
    // By type: body parts, spinners, wheels, tyres, upgrades and so on. What is no car item comes last.
    static int GetItemSortingPriority(const GameDatabaseElement* item);
    template<class T>
    static std::vector<Ref<T>> OrderByTypePriority(std::vector<Ref<T>> items) {
        return ListUtility::OrderBy(std::move(items),
                                    [](const Ref<T>& item) { return GetItemSortingPriority(item.Get()); });
    }
    // What is owned first, then what can be had soonest, then by type.
    template<class T>
    static std::vector<Ref<T>> GetAllCompatibleItemsSorted(const CarDefinition& car,
                                                           const IItemOwnership& queryResolver) {
        return ListUtility::OrderBy(GetAllCompatibleItems<T>(car),
                                    [&](const Ref<T>& item) { return PlaceOf(car, item.Get(), queryResolver); });
    }
    // Likewise, and by name in the end.
    template<class T>
    static std::vector<Ref<T>> OrderForItemListDisplay(std::vector<Ref<T>> items, const CarDefinition& car,
                                                       const IItemOwnership& itemQueryResolver) {
        return ListUtility::OrderBy(std::move(items), [&](const Ref<T>& item) {
            return std::pair(PlaceOf(car, item.Get(), itemQueryResolver), item ? item->AssetName() : "");
        });
    }

    // ------------------------------------------------------------------ what a car has from the start
    using Mods = std::vector<Ref<ModDefinition>>;
    static Mods GetOemMods(const CarDefinition& car);
    static CarWheels GetOemWheels(const CarDefinition& car);

    // Takes out the parts that compete for a slot with another: of two, the later one stays, or the earlier one.
    static void CullOverlappingMods(Mods& installedMods, bool keepLatestMods);
    // The parts of a build after some were fitted. What an old one leaves free gets its factory part back.
    static Mods AddModsToModList(const Mods& modsToAdd, const CarDefinition& car, const Mods& existingMods);
    static Mods AddModToModList(const Ref<ModDefinition>& modToAdd, const CarDefinition& car,
                                const Mods& existingMods) {
        return AddModsToModList({modToAdd}, car, existingMods);
    }

private:
    static std::vector<const CarItemCompatibility*> Compatibilities(const CarDefinition& car);
    template<class T>
    static std::vector<Ref<T>> Select(const CarDefinition& car, auto isWanted) {
        std::vector<Ref<T>> items;
        for (const auto* entry : Compatibilities(car))
            if (auto* item = dynamic_cast<T*>(entry->Item().Get()); item && isWanted(*entry)) items.emplace_back(item);
        return items;
    }
    struct Acquired {
        ItemAcquireMethod method;
        bool operator()(const CarItemCompatibility& entry) const { return entry.AcquireMethod == method; }
    };

    static std::array<int, 3> PlaceOf(const CarDefinition& car, EarnableDefinition* item,
                                      const IItemOwnership& resolver);
};
