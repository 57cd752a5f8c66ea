#include "cooker/sound/Signal.h"

#include <algorithm>

namespace cook {

void AddRoom(Stereo& sound, float share, float seconds) {
    if (share <= 0) return;
    // Four delay lines that feed each other, then two short ones that blur the echoes.
    const auto room = [&](std::vector<float>& side, int offset) {
        const int lengths[4] = {1557 + offset, 1617 + offset, 1491 + offset, 1422 + offset};
        std::vector<float> lines[4];
        float damped[4] = {};
        std::size_t places[4] = {};
        for (int i = 0; i < 4; ++i) lines[i].resize(std::size_t(lengths[i]));
        std::vector<float> blur[2] = {std::vector<float>(std::size_t(225 + offset)),
                                      std::vector<float>(std::size_t(556 + offset))};
        std::size_t blurPlaces[2] = {};
        for (auto& sample : side) {
            float sum = 0;
            for (int i = 0; i < 4; ++i) {
                float& cell = lines[i][places[i]];
                sum += cell;
                damped[i] += (cell - damped[i]) * 0.6f;
                cell = sample + damped[i] * std::pow(0.001f, float(lengths[i]) / (seconds * SoundRate));
                places[i] = (places[i] + 1) % lines[i].size();
            }
            sum *= 0.25f;
            for (int i = 0; i < 2; ++i) {
                float& cell = blur[i][blurPlaces[i]];
                const float out = cell - 0.5f * sum;
                cell = sum + 0.5f * out;
                sum = out;
                blurPlaces[i] = (blurPlaces[i] + 1) % blur[i].size();
            }
            sample += (sum * 1.5f - sample * 0.3f) * share;
        }
    };
    room(sound.left, 0);
    room(sound.right, 23);
}

void MakeLoop(Stereo& sound, std::size_t frames) {
    for (auto* side : {&sound.left, &sound.right}) {
        const std::size_t tail = side->size() > frames ? std::min(side->size() - frames, frames) : 0;
        for (std::size_t i = 0; i < tail; ++i) {
            const float share = float(i) / float(tail);
            (*side)[i] = (*side)[i] * std::sqrt(share) + (*side)[frames + i] * std::sqrt(1 - share);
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

}  // namespace cook
