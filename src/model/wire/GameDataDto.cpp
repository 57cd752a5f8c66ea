/*
 * Holds the descriptions of the two large records and the rule by which rewards with a null
 * definition, or null themselves, are dropped.
 */
#include "model/wire/GameDataDto.h"

DESCRIBE(GameDataDto);
DESCRIBE(GameDataUpdate);

void LeaveOutUnknown(RewardList& rewards) {
    std::erase_if(rewards, [](const auto& reward) {
        if (const auto* item = dynamic_cast<const CarItemReward*>(reward.get())) return !item->ItemDefinition;
        if (const auto* car = dynamic_cast<const CarReward*>(reward.get())) return !car->CarDefinition;
        if (const auto* key = dynamic_cast<const DistrictKeyReward*>(reward.get())) return !key->DistrictDefinition;
        // Other kinds stay; a null pointer fails each cast above and goes here.
        return !reward;
    });
}
