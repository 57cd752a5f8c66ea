// Recorded sound in memory.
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

    std::int64_t Frames() const { return std::int64_t(data.size()) / channels; }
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
