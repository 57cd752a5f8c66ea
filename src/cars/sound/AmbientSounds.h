// Sounds of places: now and then one of several, and loops that do not run in step with their neighbours.
#pragma once
#include "cars/sound/AudioSourceRandomizer.h"
#include "engine/core/Task.h"

class RandomEnvironmentSounds : public Component {
public:
    float FrequencyMin = 5, FrequencyMax = 20;  // seconds between two sounds
    Ref<AudioSourceRandomizer> Sounds;
    FIELDS(RandomEnvironmentSounds, FrequencyMin, FrequencyMax, Sounds)

    void Start() override;

private:
    Task<> Run();
};

class AudioSourcePlayRandomOffset : public Component {
public:
    Ref<AudioSource> _audioSource;
    FIELDS(AudioSourcePlayRandomOffset, _audioSource)

    void Awake() override;
};
