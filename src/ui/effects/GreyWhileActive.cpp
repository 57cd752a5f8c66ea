/*
 * Adds a grey effect to each graphic found below the target on enabling, and on disabling destroys
 * just those, skipping any already gone.
 */
#include "ui/effects/GreyWhileActive.h"

REGISTER_TYPE(GreyEffect);
REGISTER_TYPE(GreyWhileActive);

void GreyWhileActive::OnEnable() {
    for (auto* graphic : Target->GetAllInChildren<Graphic>(true)) {
        auto& effect = graphic->Owner().AddComponent<GreyEffect>();
        effect.GreyShader = GreyShader;
        _effects.emplace_back(&effect);
    }
}

void GreyWhileActive::OnDisable() {
    for (const auto& effect : std::exchange(_effects, {}))
        if (effect) Destroy(effect.Get());
}
