// What a car's body sets off: each signal goes to every effect of its kind on the car, mods included.
#pragma once
#include "cars/CarEffects.h"
#include "engine/render/ParticleEffect.h"

class NitroEffectManager final : public Component {
public:
    void SetNitroEffects(const std::vector<INitroEffect*>& effects) {
        _nitroEffects.assign(effects.begin(), effects.end());
    }
    void SetEffectActive(bool active);
    FIELDS(NitroEffectManager)

private:
    std::vector<Ref<INitroEffect>> _nitroEffects;
};
class BackfireEffectManager final : public Component {
public:
    void SetBackfireEffects(const std::vector<IBackfireEffect*>& effects) {
        _backfireEffects.assign(effects.begin(), effects.end());
    }
    void Trigger();
    FIELDS(BackfireEffectManager)

private:
    std::vector<Ref<IBackfireEffect>> _backfireEffects;
};

class NitroParticleEffect final : public Component, public INitroEffect {
public:
    void SetNitroEffectActive(bool active) override;
    void OnEnable() override;
    FIELDS(NitroParticleEffect, _particleEffect)

private:
    Ref<ParticleEffect> _particleEffect;
};
class BackfireParticleEffect final : public Component, public IBackfireEffect {
public:
    void TriggerBackfireEffect() override;  // one full burst each time
    void Awake() override;
    FIELDS(BackfireParticleEffect, _particleEffect)

private:
    Ref<ParticleEffect> _particleEffect;
};

// Starts or stops what does not do so already.
inline void SetPlaying(ParticleEffect* effect, bool isWanted) {
    if (effect && effect->IsPlaying() != isWanted) isWanted ? effect->Play() : effect->Stop();
}
