#include "cars/sound/EngineSoundConfig.h"

#include <algorithm>

#include "foundation/MathUtility.h"

GearConfig GearConfig::Lerp(const GearConfig& a, const GearConfig& b, float t) {
    return {glm::mix(a.SpeedForMaxRpmMultiplier, b.SpeedForMaxRpmMultiplier, t),
            glm::mix(a.RpmOutputValueMultiplier, b.RpmOutputValueMultiplier, t),
            Percent::Lerp(a.RpmRangeShiftAt, b.RpmRangeShiftAt, t),
            Percent::Lerp(a.RpmRangeShiftDownAt, b.RpmRangeShiftDownAt, t)};
}

EngineSoundCharacter EngineSoundCharacter::Lerp(const EngineSoundCharacter& a, const EngineSoundCharacter& b, float t) {
    EngineSoundCharacter mixed = a;
    for (const auto& field : TableOf<EngineSoundCharacter>().fields) {
        // All are numbers, some of them shares.
        const auto number = [&](const EngineSoundCharacter& of) -> float& {
            return *static_cast<float*>(field.in(const_cast<EngineSoundCharacter*>(&of)));
        };
        static_assert(sizeof(Percent) == sizeof(float));
        number(mixed) = glm::mix(number(a), number(b), t);
    }
    return mixed;
}

int EngineSoundConfig::TopGear(const EngineSoundConfig& a, const EngineSoundConfig& b) {
    return int(std::min(a.GearConfigs.size(), b.GearConfigs.size())) - 1;
}

GearConfig EngineSoundConfig::LerpGear(const EngineSoundConfig& a, const EngineSoundConfig& b, float t, int gear) {
    const auto index = std::size_t(std::clamp(gear, 0, std::max(TopGear(a, b), 0)));
    if (index >= a.GearConfigs.size() || index >= b.GearConfigs.size()) return {};
    return GearConfig::Lerp(a.GearConfigs[index], b.GearConfigs[index], t);
}

EngineSoundConfigLerpResult EngineSoundConfig::Lerp(const EngineSoundConfig& a, const EngineSoundConfig& b, Percent t,
                                                    int gear, bool drifting) {
    const float share = MathUtility::Clamp01(t.Value0To1());
    return {EngineSoundCharacter::Lerp(a, b, share),
            drifting ? GearConfig::Lerp(a.DriftingGear, b.DriftingGear, share) : LerpGear(a, b, share, gear)};
}
