// Several items for one car, sold together for the game's own money.
#pragma once
#include "foundation/LocalizedString.h"
#include "gamedata/contracts/Reward.h"
#include "gamedata/items/EarnableDefinition.h"

class CarItemPackPurchaseDefinition : public EarnableDefinition {
public:
    Ref<LocalizedString> PackType, PackName;
    std::int32_t AvailableAtLevelIndex = 0;  // of the car
    CurrencyBundle Cost;
    RewardList Rewards;
    FIELDS_OF_DERIVED(CarItemPackPurchaseDefinition, EarnableDefinition, PackType, PackName, AvailableAtLevelIndex,
                      Cost, Rewards)
};
