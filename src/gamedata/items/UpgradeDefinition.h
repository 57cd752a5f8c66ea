// A part under the bonnet: it raises the car's performance rank, and some can be seen or heard.
#pragma once
#include "engine/assets/Assets.h"
#include "foundation/LocalizedString.h"
#include "gamedata/currency/Currency.h"
#include "gamedata/items/EarnableDefinition.h"

class Texture;

// Each effect has a bit of its own, so one value can hold several: MoreSmoke and Turbo together
// are 1 | 8 = 9. A further effect takes the next free power of two, 16. A value such as 3 would
// mean MoreSmoke with Backfire.
enum class UpgradeNonGameplayEffect : std::int32_t { None = 0, MoreSmoke = 1, Backfire = 2, RollCage = 4, Turbo = 8 };
ENUM_NAMES(UpgradeNonGameplayEffect, None, MoreSmoke, Backfire, RollCage, Turbo)
constexpr UpgradeNonGameplayEffect operator|(UpgradeNonGameplayEffect a, UpgradeNonGameplayEffect b) {
    return UpgradeNonGameplayEffect(std::int32_t(a) | std::int32_t(b));
}
// Tests for an effect: 9 & 8 leaves Turbo, while 9 & 4 leaves None, so there is no roll cage. An
// enum class does not turn into a bool by itself, so compare the result with None.
constexpr UpgradeNonGameplayEffect operator&(UpgradeNonGameplayEffect a, UpgradeNonGameplayEffect b) {
    return UpgradeNonGameplayEffect(std::int32_t(a) & std::int32_t(b));
}

class UpgradeDefinition : public CarEarnableDefinition {
public:
    AssetReference<Texture> Icon;
    const Ref<LocalizedString>& Name() const { return _name; }
    const Ref<LocalizedString>& FlavourText() const { return _flavourText; }
    std::int32_t GrantedPerformanceRank() const { return _grantedPerformanceRank; }
    const CurrencyBundle& InstallationCost() const { return _installationCost; }
    // May hold several effects at once. Test it with the & operator, since == fails as soon as a
    // second effect is set.
    UpgradeNonGameplayEffect EnabledNonGameplayEffects() const { return _enabledNonGameplayEffects; }
    FIELDS_OF_DERIVED(UpgradeDefinition, CarEarnableDefinition, Icon, _name, _flavourText, _grantedPerformanceRank,
                      _installationCost, _enabledNonGameplayEffects)

private:
    Ref<LocalizedString> _name, _flavourText;
    // An upgrade whose data give no rank adds nothing to the car's performance.
    std::int32_t _grantedPerformanceRank = 0;
    CurrencyBundle _installationCost;
    UpgradeNonGameplayEffect _enabledNonGameplayEffects = UpgradeNonGameplayEffect::None;
};
