/*
 * Finds the price of a body finish by matching it against the six members, each paired with its
 * own cost.
 */
#include "gamedata/items/PaintFinishDefinition.h"

CurrencyBundle BodyPaintFinishTypes::GetApplyCost(const Ref<PaintFinishDefinition>& finish) const {
    // The pairs hold references, so building the table copies neither finishes nor prices.
    const std::pair<const Ref<PaintFinishDefinition>&, const CurrencyBundle&> costs[] = {
        {Solid, SolidApplyCost},   {Metallic, MetallicApplyCost},
        {Chrome, ChromeApplyCost}, {Pearlescent, PearlescentApplyCost},
        {Matte, MatteApplyCost},   {Custom, CustomApplyCost}};
    // The check for an empty finish keeps it from matching a member that is itself unset and
    // getting that member's price.
    for (const auto& [member, cost] : costs)
        if (finish && member == finish) return cost;
    return {};
}
