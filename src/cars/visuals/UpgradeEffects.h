// What of a car's upgrades can be seen or heard.
#pragma once
#include <algorithm>

#include "gamedata/carbuild/CarBuild.h"

inline bool HasUpgradeEffect(const CarBuild& carBuild, UpgradeNonGameplayEffect effect) {
    return std::ranges::any_of(carBuild.InstalledUpgradeDefinitions, [&](const auto& upgrade) {
        return upgrade && (upgrade->EnabledNonGameplayEffects() & effect) != UpgradeNonGameplayEffect::None;
    });
}
