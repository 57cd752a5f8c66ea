#include "cars/sound/AudioSourceRandomizer.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/math/Random.h"

REGISTER_TYPE(AudioSourceRandomizer);

AudioSourceRandomizer::PlayRateLimiter AudioSourceRandomizer::_playRateLimiter;

bool AudioSourceRandomizer::PlayRateLimiter::CanPlay(const AudioClip* clip) const {
    const auto found =
        std::ranges::find(_playHistory, clip, [](const PlayHistory& played) { return played.clip.Get(); });
    return found == _playHistory.end() || Time::Now() < found->lastPlayedTime ||
           Time::Now() - found->lastPlayedTime >= MinTimeBetweenPlays;
}

void AudioSourceRandomizer::PlayRateLimiter::SetAsPlayed(const AudioClip* clip) {
    std::erase_if(_playHistory, [&](const PlayHistory& played) { return !played.clip || played.clip == clip; });
    _playHistory.push_back({const_cast<AudioClip*>(clip), Time::Now()});
}

void AudioSourceRandomizer::TriggerSound(float volumeScale) {
    if (!IsActiveAndEnabled() || !_target) return;
    const auto canPlay = [](const Entry& entry) {
        return entry.AudioClip && _playRateLimiter.CanPlay(entry.AudioClip.Get());
    };
    float total = 0;
    for (const auto& entry : _sounds)
        if (canPlay(entry)) total += entry.Weight;
    const float drawn = Random::Range(0, total);
    float sum = 0;
    for (const auto& entry : _sounds) {
        if (!canPlay(entry)) continue;
        sum += entry.Weight;
        if (sum < drawn) continue;
        _target->Pitch = 1 + 0.5f * Random::Range(-_pitchRandomization, _pitchRandomization);
        _target->PlayOneShot(entry.AudioClip.Get(), volumeScale);
        _playRateLimiter.SetAsPlayed(entry.AudioClip.Get());
        return;
    }
}
