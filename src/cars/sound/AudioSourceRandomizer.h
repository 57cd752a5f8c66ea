// Plays one of several clips at random, a little higher or lower each time, so that repeated sounds do not tire.
// The same clip never comes twice within a fifth of a second, whoever asks for it.
#pragma once
#include <vector>

#include "engine/audio/AudioSource.h"

class AudioSourceRandomizer : public Component {
public:
    struct Entry {
        Ref<::AudioClip> AudioClip;
        float Weight = 1;
        FIELDS(Entry, AudioClip, Weight)
    };

    void TriggerSound(float volumeScale = 1);

    class PlayRateLimiter {
    public:
        static constexpr float MinTimeBetweenPlays = 0.2f;
        bool CanPlay(const AudioClip* clip) const;
        void SetAsPlayed(const AudioClip* clip);

    private:
        struct PlayHistory {
            Ref<AudioClip> clip;
            double lastPlayedTime;
        };
        std::vector<PlayHistory> _playHistory;
    };

    std::vector<Entry> _sounds;
    float _pitchRandomization = 0;
    Ref<AudioSource> _target;
    FIELDS(AudioSourceRandomizer, _sounds, _pitchRandomization, _target)

private:
    static PlayRateLimiter _playRateLimiter;
};
