// Why an item or a car cannot be had yet, in a sentence.
#pragma once
#include "gamedata/cars/CarDefinition.h"

class AccessRestrictionLocalisations : public Asset {
public:
    std::string GetForItemCompatibility(const CarItemCompatibility* entry) const;  // none: it does not fit
    std::string GetForCarEarnable(const CarDefinition& car, const Ref<CarEarnableDefinition>& item) const;
    std::string GetForCar(const CarDefinition& car) const;
    std::optional<std::string> GetForPrerequisite(
        const Prerequisite& missing) const;  // none: there are no words for it

    FIELDS(AccessRestrictionLocalisations, _earnThroughRewardPool, _blackmarketItem, _oemIncludedWithCar, _incompatible,
           _earnThroughContracts, _noPurchaseRequirements, _needToOwnXCarsAtLevelY, _needToOwnXCarsAtLevelYFromTiersZ,
           _neonsFirst)

private:
    Ref<LocalizedString> _earnThroughRewardPool, _blackmarketItem, _oemIncludedWithCar, _incompatible,
        _earnThroughContracts, _noPurchaseRequirements, _needToOwnXCarsAtLevelY, _needToOwnXCarsAtLevelYFromTiersZ,
        _neonsFirst;
};
