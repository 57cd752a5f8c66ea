#include "cooker/sound/Signal.h"

#include <algorithm>

#include "engine/audio/Echo.h"
#include "engine/audio/Loudness.h"

namespace cook {

void AddRoom(Stereo& sound, float share, float seconds) {
    if (share <= 0) return;
    const auto add = [&](std::vector<float>& samples, int side) {
        Echo echo(side);
        echo.SetLength(seconds * SoundRate);
        for (auto& sample : samples) sample = echo.Mix(sample, share);
    };
    add(sound.left, Echo::Left);
    add(sound.right, Echo::Right);
}

void MakeLoop(Stereo& sound, std::size_t frames) {
    for (auto* side : {&sound.left, &sound.right}) {
        const std::size_t tail = side->size() > frames ? std::min(side->size() - frames, frames) : 0;
        // A hum adds up where noise does not: without this it would swell at each round.
        float both = 0, each = 1e-6f;
        for (std::size_t i = 0; i < tail; ++i) {
            const float begin = (*side)[i], end = (*side)[frames + i];
            both += begin * end, each += (begin * begin + end * end) / 2;
        }
        for (std::size_t i = 0; i < tail; ++i) {
            const float share = float(i) / float(tail);
            const float sum = std::sqrt(1 + 2 * std::sqrt(share * (1 - share)) * both / each);
            (*side)[i] = ((*side)[i] * std::sqrt(share) + (*side)[frames + i] * std::sqrt(1 - share)) / sum;
        }
        side->resize(frames);
    }
}

AudioSamples Finish(const Stereo& sound, float level, bool isStereo) {
    float peak = 1e-6f;
    for (std::size_t i = 0; i < sound.Size(); ++i)
        peak = std::max({peak, std::abs(sound.left[i]), std::abs(sound.right[i])});
    const float gain = 32767 * level / peak;
    AudioSamples samples;
    samples.rate = SoundRate;
    samples.channels = isStereo ? 2 : 1;
    for (std::size_t i = 0; i < sound.Size(); ++i) {
        if (isStereo) {
            samples.data.push_back(std::int16_t(std::lrint(sound.left[i] * gain)));
            samples.data.push_back(std::int16_t(std::lrint(sound.right[i] * gain)));
        } else {
            samples.data.push_back(std::int16_t(std::lrint((sound.left[i] + sound.right[i]) * 0.5f * gain)));
        }
    }
    return samples;
}

AudioSamples FinishAsLoudAs(float lufs, const Stereo& sound) {
    std::vector<float> heard;
    float peak = 0;
    for (std::size_t i = 0; i < sound.Size(); ++i) {
        heard.insert(heard.end(), {sound.left[i], sound.right[i]});
        peak = std::max({peak, std::abs(sound.left[i]), std::abs(sound.right[i])});
    }
    return Finish(sound, peak * std::pow(10.0f, (lufs - Loudness::Of(heard).integrated) / 20), false);
}

}  // namespace cook
