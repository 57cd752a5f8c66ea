// What players get, and all that follows from it: levels, the items that come with them, new-item marks, mail.
#pragma once
#include "localserver/calls/Callers.h"

class Rewards {
public:
    // For something that the player did with the car. Experience, items and keys are the car's own.
    static void Give(Caller& caller, const Ref<CarDefinition>& car, const RewardList& rewards);

    static void GiveCar(Caller& caller, const Ref<CarDefinition>& car, int stockColorIndex);
    static void GiveItem(Caller& caller, const Ref<CarDefinition>& car, const Ref<CarEarnableDefinition>& item);
    static void GiveXp(Caller& caller, const Ref<CarDefinition>& car, int amount);
    static void GiveCurrency(Caller& caller, const CurrencyBundle& amount);

private:
    static void GiveKey(Caller& caller, const Ref<CarDefinition>& car, const DistrictKeyReward& key);
};
