/*
 * Hands out single samples of a clip by frame and channel. For a packed clip it holds a window of
 * unpacked frames that slides forward with the frame asked for, and a copy of the first piece, so
 * that a loop can read its start while the window still stands at the end.
 */
#include "engine/audio/AudioReader.h"

#include "engine/audio/VorbisFile.h"

struct AudioReader::Part {
    explicit Part(const AudioSamples& samples) : file(samples.packed) {}

    VorbisFile file;
    std::int64_t first = 0;  // of the frames here
    std::vector<std::int16_t> samples;
    std::vector<std::int16_t> beginning;  // where loops return to, while the last frames are still wanted

    std::int64_t End(int channels) const { return first + std::int64_t(samples.size()) / channels; }
};

AudioReader::AudioReader(std::shared_ptr<const AudioSamples> samples) : _samples(std::move(samples)) {
    if (!_samples || _samples->packed.empty()) return;
    _part = std::make_shared<Part>(*_samples);
    _part->file.Read(_part->samples);
    _part->beginning = _part->samples;
}

std::int16_t AudioReader::AtUnpacked(std::int64_t frame, int channel) {
    auto& [file, first, samples, beginning] = *_part;
    const int channels = _samples->channels;
    const auto place = std::size_t(frame * channels + channel);
    if (place < beginning.size()) return beginning[place];
    // A step back, or a jump of over a second past the window, seeks; a shorter gap is unpacked
    // and dropped on the way.
    if (frame < first || frame > _part->End(channels) + _samples->rate) {
        file.Seek(frame);
        first = frame;
        samples.clear();
    }
    while (frame >= _part->End(channels)) {
        // Between two frames both are read again and again.
        const auto gone = std::max<std::int64_t>(_part->End(channels) - first - 2, 0);
        // With first at 0 and the end at 1000, 998 frames go and first becomes 998.
        samples.erase(samples.begin(), samples.begin() + std::ptrdiff_t(gone * channels));
        first += gone;
        if (!file.Read(samples)) return 0;
    }
    return samples[std::size_t((frame - first) * channels + channel)];
}
