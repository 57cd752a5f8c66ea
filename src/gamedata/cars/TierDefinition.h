// The class of a car. Tiers form one chain, from the first one up; the next one's cars want others to be owned first.
#pragma once
#include "foundation/LocalizedString.h"
#include "gamedata/GameDatabaseElement.h"

class CarDealerDefinition;
class CarDefinition;
// Declared ahead because the requirements refer to tiers, while a tier holds its requirements by
// value and so needs them complete first.
class TierDefinition;

struct CarPurchaseRequirements {
    bool HasRequirements = false;
    std::int32_t RequiredCarCount = 0;
    // Counts from 0; AccessRestrictionLocalisations adds 1 for the text.
    std::int32_t OnlyCountCarsAboveLevelIndex = 0;
    bool AllowCarsFromAnyTier = true;
    // Named to the player only while AllowCarsFromAnyTier is false.
    std::vector<Ref<TierDefinition>> OnlyCountCarsFromTiers;
    std::vector<Ref<CarDealerDefinition>> BypassRequirementsForDealers;
    std::vector<Ref<CarDefinition>> BypassRequirementsForCars;

    bool ShouldShowTierList() const { return HasRequirements && !AllowCarsFromAnyTier; }
    FIELDS(CarPurchaseRequirements, HasRequirements, RequiredCarCount, OnlyCountCarsAboveLevelIndex,
           AllowCarsFromAnyTier, OnlyCountCarsFromTiers, BypassRequirementsForDealers, BypassRequirementsForCars)
};

class TierDefinition : public GameDatabaseElement {
public:
    Ref<LocalizedString> Name;
    std::string TextIcon;
    std::int32_t BasePerformanceRank = 0;
    Ref<TierDefinition> PreviousTier;  // none: the first
    ::CarPurchaseRequirements CarPurchaseRequirements;

    // Counts the steps back to the tier without a predecessor: that one gives 0, the one after it
    // 1, the third 2. The index is not stored, so it follows any change of the chain. The chain
    // must not loop, or the walk never ends.
    int TierIndex() const {
        int index = 0;
        for (auto tier = PreviousTier; tier; tier = tier->PreviousTier) ++index;
        return index;
    }
    FIELDS_OF_DERIVED(TierDefinition, GameDatabaseElement, Name, TextIcon, BasePerformanceRank, PreviousTier,
                      CarPurchaseRequirements)
};
