/*
 * Holds the parts of a car's definition that need working out: the price of unlocking its missing
 * items, the slots its mods use, and the check and the order of its stock colours.
 */
#include "gamedata/cars/CarDefinition.h"

#include <algorithm>
#include <cmath>

#include "foundation/ColorHsv.h"

CurrencyBundle UnlockAllRegularItemsCostConfig::GetCost(int missingItemCount) const {
    CurrencyBundle cost;
    // Items beyond the limit add nothing to the price.
    const int count = std::min(missingItemCount, MissingItemCountLimit);
    for (const auto& part : MaxCost) {
        // The price is counted in steps of RoundToNearest and rounded up. With a limit of 50 and
        // steps of 5, a MaxCost of 333 gives 1.332 steps for one item, so 10, and 66.6 steps for
        // fifty, so 335, a little above MaxCost.
        const float steps = float(part.Amount) / float(MissingItemCountLimit) * float(count) / float(RoundToNearest);
        cost.Add({part.CurrencyDefinition, RoundToNearest * std::int32_t(std::ceil(steps))});
    }
    cost.ClearEmptyParts();
    return cost;
}

std::vector<Ref<SlotDefinition>> CarDefinition::ModSlots() const {
    std::vector<Ref<SlotDefinition>> slots;
    if (!ItemCompatibility) return slots;
    for (const auto* entry : ItemCompatibility->GetAllCompatibilities()) {
        const auto* mod = dynamic_cast<ModDefinition*>(entry->Item().Get());
        if (mod && std::ranges::find(slots, mod->PrimarySlot()) == slots.end()) slots.push_back(mod->PrimarySlot());
    }
    return slots;
}

void CarDefinition::EnsureOneDefault() const {
    const auto count = std::ranges::count_if(StockColorOptions, &StockColorOption::IsDefault);
    if (count != 1) throw std::logic_error(fmt::format("{} of its stock colours are the default", count));
}

void CarDefinition::SortStockColors() {
    std::ranges::stable_sort(StockColorOptions, {}, [](const StockColorOption& option) {
        // Rounding to tenths lets near hues tie, so 0.52 and 0.54 both count as 5 and saturation
        // decides. Full ties keep their order, as the sort is stable.
        const ColorHsv colour = option.Color;
        return std::pair(std::nearbyint(colour.h * 10), std::nearbyint(colour.s * 10));
    });
}
