/*
 * Works out sort keys for item lists and the parts a car is built with, from the entries of the
 * car's compatibility group. Each query flattens that group anew and keeps no state. PlaceOf joins
 * ownership, level and type into one key that compares from left to right. For mods, lists are put
 * in order of precedence first, and CullOverlappingMods then settles the conflicts over slots.
 */
#include "gamedata/items/CarItems.h"

#include <limits>
#include <ranges>
#include <stdexcept>
#include <unordered_set>

// Sorts behind every real level and type priority.
static constexpr int Last = std::numeric_limits<int>::max();

// A car without a group gets an empty list, so nothing fits it. The pointers lead into the groups
// and outlive the returned vector.
std::vector<const CarItemCompatibility*> CarItems::Compatibilities(const CarDefinition& car) {
    return car.ItemCompatibility ? car.ItemCompatibility->GetAllCompatibilities()
                                 : std::vector<const CarItemCompatibility*>{};
}

const CarItemCompatibility* CarItems::GetItemCompatibility(const CarDefinition& car,
                                                           const Ref<CarEarnableDefinition>& item) {
    // The list is built again for each call, so sorting by PlaceOf pays for a full walk of the
    // groups per key.
    for (const auto* entry : Compatibilities(car))
        if (entry->Item() == item) return entry;
    return nullptr;
}

template<class... T>
static bool Is(const GameDatabaseElement* item) {
    // True if the cast to at least one of the types succeeds. Subclasses count, and null is none
    // of them.
    return (dynamic_cast<const T*>(item) || ...);
}

int CarItems::GetItemSortingPriority(const GameDatabaseElement* item) {
    // The first match decides. Negative values go before upgrades, which stand at 0, and null
    // falls through to Last.
    if (Is<ModDefinition>(item)) return -4;
    if (const auto* wheel = dynamic_cast<const WheelDefinition*>(item)) return wheel->IsSpinner() ? -3 : -2;
    if (Is<TireDefinition>(item)) return -1;
    if (Is<UpgradeDefinition>(item)) return 0;
    if (Is<PaintFinishDefinition>(item)) return 1;
    if (Is<SuspensionDefinition>(item)) return 2;
    if (Is<CamberDefinition>(item)) return 3;
    if (Is<NeonLayoutDefinition, NeonPulseStyleDefinition, NeonDualColorStyleDefinition>(item)) return 4;
    return Is<DecalPackDefinition>(item) ? 5 : Last;
}

static int AcquisitionLevel(const CarItemCompatibility* entry) {
    if (!entry) return Last;
    switch (entry->AcquireMethod) {
        case ItemAcquireMethod::IncludedWithCarPurchase:
            // Below level index 0, so that what comes with the car precedes what is earned at its
            // first level.
            return -1;
        case ItemAcquireMethod::RewardPool:
            return entry->RewardPoolInclusionCarLevelIndex;
        case ItemAcquireMethod::Contract:
            return entry->ContractCarLevelIndex;
        case ItemAcquireMethod::Blackmarket:
            // The black market asks for no level, so its items sort level with those that have no
            // entry.
            return Last;
    }
    throw std::out_of_range("AcquireMethod");
}

std::array<int, 3> CarItems::PlaceOf(const CarDefinition& car, EarnableDefinition* item,
                                     const IItemOwnership& resolver) {
    auto* carItem = dynamic_cast<CarEarnableDefinition*>(item);
    const int level = carItem ? AcquisitionLevel(GetItemCompatibility(car, carItem)) : Last;
    // The negation makes owned items 0 and others 1, so owned ones lead. An owned plain wheel from
    // a level 3 contract gives {0, 3, -2} and precedes an unowned mod included with the car, {1,
    // -1, -4}.
    return {!resolver.IsOwned(item), level, GetItemSortingPriority(item)};
}

// --------------------------------------------------------------------------------------------------- factory parts

CarItems::Mods CarItems::GetOemMods(const CarDefinition& car) {
    auto mods = GetAllItemsIncludedWithPurchase<ModDefinition>(car);
    // Included mods may share slots. The earlier one stays, so the car's own entries beat
    // inherited ones.
    CullOverlappingMods(mods, false);
    return mods;
}

CarWheels CarItems::GetOemWheels(const CarDefinition& car) {
    const auto wheels = GetAllItemsIncludedWithPurchase<WheelDefinition>(car);
    const auto tires = GetAllItemsIncludedWithPurchase<TireDefinition>(car);
    // Without an included wheel the result is a default CarWheels, even if tyres are included. A
    // wheel without a tyre gets an empty tyre reference.
    if (wheels.empty()) return {};
    const auto& wheel = wheels.front();
    return CarWheels::CreateAllLinked(CarWheelRims::Stock(wheel), CarWheelPaint::Stock(wheel),
                                      {tires.empty() ? Ref<TireDefinition>() : tires.front()});
}

void CarItems::CullOverlappingMods(Mods& installedMods, bool keepLatestMods) {
    std::unordered_set<const SlotDefinition*> occupied;
    const auto isCulled = [&](const Ref<ModDefinition>& mod) {
        if (!mod) return true;
        const auto& slots = mod->AllOccupiedSlots();
        // All slots are checked before one is claimed, so a mod that is culled blocks nobody.
        // Keeping the latest of A on slot 1, B on 1 and 2, C on 2: C claims 2, B falls out, and A
        // still gets 1.
        if (std::ranges::any_of(slots, [&](const auto& slot) { return occupied.contains(slot.Get()); })) return true;
        for (const auto& slot : slots) occupied.insert(slot.Get());
        return false;
    };
    // The cull favours whatever comes first, so the list is turned round to favour the latest and
    // turned back afterwards to restore its order.
    if (keepLatestMods) std::ranges::reverse(installedMods);
    std::erase_if(installedMods, isCulled);
    if (keepLatestMods) std::ranges::reverse(installedMods);
}

CarItems::Mods CarItems::AddModsToModList(const Mods& modsToAdd, const CarDefinition& car, const Mods& existingMods) {
    // Later sources win. All included mods come first, as one that lost its slot at the factory
    // may fit again once its rival is displaced. The factory choice follows, to outrank them: with
    // P and Q on one slot and P chosen, the list P, Q, P becomes Q, P, and P stays.
    const Mods sources[] = {GetAllItemsIncludedWithPurchase<ModDefinition>(car), GetOemMods(car), existingMods,
                            modsToAdd};
    Mods mods;
    for (const auto& mod : sources | std::views::join) {
        std::erase(mods, mod);  // each part once, in the place that it came to last
        mods.push_back(mod);
    }
    CullOverlappingMods(mods, true);
    return mods;
}
