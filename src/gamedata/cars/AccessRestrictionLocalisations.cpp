/*
 * Turns the reason why an item or a car is not to be had yet into a sentence for the player. An
 * item's text follows from the way its compatibility entry says it is acquired, and a car's from
 * the purchase requirements of its tier. The lookup by car and item only finds the entry and
 * leaves the wording to GetForItemCompatibility, where a null entry stands for an item that does
 * not fit.
 */
#include "gamedata/cars/AccessRestrictionLocalisations.h"

#include "foundation/SequenceUtilities.h"
#include "foundation/TextFormat.h"
#include "gamedata/items/NeonDefinitions.h"

std::string AccessRestrictionLocalisations::GetForItemCompatibility(const CarItemCompatibility* entry) const {
    if (!entry) return TextOf(_incompatible);
    switch (entry->AcquireMethod) {
        case ItemAcquireMethod::RewardPool:
            // The index counts from 0 and the text from 1, so an index of 4 is shown as 5.
            return FormatText(TextOf(_earnThroughRewardPool), entry->RewardPoolInclusionCarLevelIndex + 1);
        case ItemAcquireMethod::Blackmarket:
            return TextOf(_blackmarketItem);
        case ItemAcquireMethod::IncludedWithCarPurchase:
            return TextOf(_oemIncludedWithCar);
        case ItemAcquireMethod::Contract:
            return TextOf(_earnThroughContracts);
    }
    // Reached only by a value outside the four cases, so a new acquire method needs its own text
    // here.
    throw std::out_of_range("AcquireMethod");
}

std::string AccessRestrictionLocalisations::GetForCarEarnable(const CarDefinition& car,
                                                              const Ref<CarEarnableDefinition>& item) const {
    if (car.ItemCompatibility)
        for (const auto* entry : car.ItemCompatibility->GetAllCompatibilities())
            if (entry->Item() == item) return GetForItemCompatibility(entry);
    // A car without a compatibility group and a group without this item both end here, with the
    // text for an item that does not fit.
    return GetForItemCompatibility(nullptr);
}

std::string AccessRestrictionLocalisations::GetForCar(const CarDefinition& car) const {
    const auto& requirements = car.TierDefinition->CarPurchaseRequirements;
    const int count = requirements.RequiredCarCount;
    // A count below 1 asks for nothing, so it reads like no requirements even when the flag is
    // set.
    if (!requirements.HasRequirements || count < 1) return TextOf(_noPurchaseRequirements);
    const int level = requirements.OnlyCountCarsAboveLevelIndex + 1;
    if (requirements.AllowCarsFromAnyTier) return FormatText(TextOf(_needToOwnXCarsAtLevelY), count, level);
    std::vector<std::string> tiers;
    // Null tiers are left out, because their name is read here.
    for (const auto& tier : requirements.OnlyCountCarsFromTiers)
        if (tier) tiers.push_back(TextOf(tier->Name));
    return FormatText(TextOf(_needToOwnXCarsAtLevelYFromTiersZ), count, level,
                      SequenceUtilities::ToCommandSeperatedOptionsString(tiers));
}

std::optional<std::string> AccessRestrictionLocalisations::GetForPrerequisite(const Prerequisite& missing) const {
    const auto isNeon = [](const auto& item) { return dynamic_cast<const NeonLayoutDefinition*>(item.Get()); };
    // This also holds for an empty list, so a prerequisite without earnables gets the neon text
    // too.
    if (!std::ranges::all_of(missing.EarnableDefinitions, isNeon)) return std::nullopt;
    return TextOf(_neonsFirst);
}
