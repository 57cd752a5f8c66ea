#include "cars/sound/AmbientSounds.h"

#include "engine/core/Waits.h"
#include "engine/math/Random.h"

REGISTER_TYPE(RandomEnvironmentSounds);
REGISTER_TYPE(AudioSourcePlayRandomOffset);

void RandomEnvironmentSounds::Start() { Run().Forget(); }

Task<> RandomEnvironmentSounds::Run() {
    const auto token = DestroyToken();
    while (true) {
        co_await Delay(Random::Range(FrequencyMin, FrequencyMax), Clock::Scaled, token);
        if (Sounds) Sounds->TriggerSound();
    }
}

void AudioSourcePlayRandomOffset::Awake() {
    if (!_audioSource || !_audioSource->Clip) return;
    _audioSource->Play();
    _audioSource->SetPosition(Random::Range(0, _audioSource->Clip->Length()));
}
