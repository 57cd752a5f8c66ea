// For places from which the editors are opened: what stands for a kind of items is new when any of that kind is.
#pragma once
#include "model/player/GameData.h"
#include "store/ItemDisplayQueryResolver.h"

class HubQueryResolver final : public CustomisationQueryResolver {
public:
    HubQueryResolver(const CustomisationState& customisationState, const ::GameData& gameData)
        : CustomisationQueryResolver(customisationState, gameData, ItemDisplayFeatures::None) {}
    bool ShowAsNew(const Earnable& item) const override {
        const EarnableDefinition& shown = *item;
        return CarContext->CarNewAlerts->AnyNewEarnables(
            [&](const EarnableDefinition& alert) { return typeid(alert) == typeid(shown); });
    }
};
