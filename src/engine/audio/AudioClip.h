// Recorded sound in memory. What lasts longer than a few seconds stays packed.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/assets/Asset.h"

struct AudioSamples {
    int channels = 1;  // 1 or 2, interleaved
    int rate = 48000;
    std::vector<std::int16_t> data;
    // In place of the data: an Ogg Vorbis file, which each voice unpacks while it plays (AudioReader).
    std::vector<char> packed{};
    std::int64_t packedFrames = 0;

    std::int64_t Frames() const { return packed.empty() ? std::int64_t(data.size()) / channels : packedFrames; }
};

class AudioClip final : public Asset {
public:
    explicit AudioClip(AudioSamples samples) : _samples(std::make_shared<const AudioSamples>(std::move(samples))) {}

    float Length() const { return float(double(_samples->Frames()) / _samples->rate); }
    const std::shared_ptr<const AudioSamples>& Samples() const { return _samples; }

    // A RIFF wave file with 16-bit samples, or an Ogg Vorbis file.
    static AudioClip* Read(const std::string& key, std::span<const char> file);
    static std::string WriteWave(const AudioSamples& samples);

private:
    std::shared_ptr<const AudioSamples> _samples;  // playing voices keep it
};
