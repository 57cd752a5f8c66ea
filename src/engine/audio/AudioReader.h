// Reads a clip for one voice. A long one is unpacked only as far as it plays.
#pragma once
#include "engine/audio/AudioClip.h"

class AudioReader {
public:
    AudioReader() = default;
    explicit AudioReader(std::shared_ptr<const AudioSamples> samples);
    AudioReader(const AudioReader& other) : AudioReader(other._samples) {}  // at the same place once it is asked
    AudioReader& operator=(AudioReader&&) = default;

    const AudioSamples& Samples() const { return *_samples; }
    std::int16_t At(std::int64_t frame, int channel) {
        return _part ? AtUnpacked(frame, channel) : _samples->data[std::size_t(frame * _samples->channels + channel)];
    }

private:
    struct Part;
    std::int16_t AtUnpacked(std::int64_t frame, int channel);

    std::shared_ptr<const AudioSamples> _samples;
    std::shared_ptr<Part> _part;  // its own; none where all is unpacked
};
