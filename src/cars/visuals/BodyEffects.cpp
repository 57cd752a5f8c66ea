#include "cars/visuals/BodyEffects.h"

REGISTER_TYPE(NitroEffectManager);
REGISTER_TYPE(BackfireEffectManager);
REGISTER_TYPE(NitroParticleEffect);
REGISTER_TYPE(BackfireParticleEffect);

void NitroEffectManager::SetEffectActive(bool active) {
    for (const auto& effect : _nitroEffects)
        if (effect) effect->SetNitroEffectActive(active);
}
void BackfireEffectManager::Trigger() {
    for (const auto& effect : _backfireEffects)
        if (effect) effect->TriggerBackfireEffect();
}

void NitroParticleEffect::OnEnable() { _particleEffect->Stop(); }
void NitroParticleEffect::SetNitroEffectActive(bool active) { SetPlaying(_particleEffect.Get(), active); }

void BackfireParticleEffect::Awake() { _particleEffect->Stop(); }
void BackfireParticleEffect::TriggerBackfireEffect() {
    _particleEffect->Stop();
    _particleEffect->Play();
}
