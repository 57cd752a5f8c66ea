/*
 * Turns the bytes of a sound file into AudioSamples, and writes such samples back as a wave file.
 * AudioClip::Read picks the reader by the first four bytes, then checks the result of either in
 * one place. Waves and short Ogg Vorbis files become 16-bit samples at once, while longer Vorbis
 * files are kept as a copy of their bytes.
 */
#include "engine/audio/AudioClip.h"

#include <cstring>

#include "engine/assets/Assets.h"
#include "engine/audio/VorbisFile.h"

namespace {

// A read past the end gives 0 instead of failing, so a "fmt " chunk cut off by the end of the file
// fails the check for 16-bit samples. The bytes are taken in the machine's own order, which has to
// be little-endian as in RIFF.
template<class T>
T At(std::span<const char> file, std::size_t place) {
    T value{};
    if (place + sizeof value <= file.size()) std::memcpy(&value, file.data() + place, sizeof value);
    return value;
}

AudioSamples ReadWave(const std::string& key, std::span<const char> file) {
    AudioSamples samples;
    std::size_t place = 12;
    while (place + 8 <= file.size()) {
        const std::string_view name(file.data() + place, 4);
        // A chunk that claims more than the file holds is cut to what is left. The loop's
        // condition keeps the subtraction from going below zero.
        const auto size = std::min<std::size_t>(At<std::uint32_t>(file, place + 4), file.size() - place - 8);
        place += 8;
        if (name == "fmt ") {
            if (At<std::uint16_t>(file, place) != 1 || At<std::uint16_t>(file, place + 14) != 16)
                throw AssetError(key, "only waves with 16-bit samples can be read");
            samples.channels = At<std::uint16_t>(file, place + 2);
            samples.rate = int(At<std::uint32_t>(file, place + 4));
        } else if (name == "data") {
            samples.data.resize(size / 2);
            if (!samples.data.empty()) std::memcpy(samples.data.data(), file.data() + place, samples.data.size() * 2);
        }
        // Chunks are padded to an even length: one of 5 bytes takes up 6.
        place += size + (size & 1);
    }
    return samples;
}

// What is heard again and again lies there unpacked; music would fill the memory.
constexpr std::int64_t LongestUnpacked = 20;  // seconds

AudioSamples ReadVorbis(const std::string& key, std::span<const char> bytes) {
    try {
        VorbisFile file(bytes);
        AudioSamples samples{file.Channels(), file.Rate(), {}};
        // At 48,000 frames a second the limit is 960,000 frames, which take 3.84 MB in unpacked
        // stereo.
        if (file.Frames() > LongestUnpacked * samples.rate) {
            samples.packed.assign(bytes.begin(), bytes.end());
            samples.packedFrames = file.Frames();
        } else {
            samples.data.reserve(std::size_t(file.Frames() * samples.channels));
            while (file.Read(samples.data)) continue;
        }
        return samples;
    } catch (const std::runtime_error& error) {
        throw AssetError(key, error.what());
    }
}

const bool Registered = Assets::RegisterKind(
    "sound", [](const std::string& key, std::string bytes) -> Asset* { return AudioClip::Read(key, bytes); },
    Assets::MadeBy::Reader);

}  // namespace

AudioClip* AudioClip::Read(const std::string& key, std::span<const char> file) {
    const std::string_view head(file.data(), std::min<std::size_t>(file.size(), 4));
    AudioSamples samples;
    if (head == "RIFF")
        samples = ReadWave(key, file);
    else if (head == "OggS")
        samples = ReadVorbis(key, file);
    else
        throw AssetError(key, "it is no sound that can be read");
    // The channels are checked first because Frames may divide by them.
    if ((samples.channels != 1 && samples.channels != 2) || samples.rate <= 0 || samples.Frames() < 1)
        throw AssetError(key, "it holds no sound");
    return New<AudioClip>(std::move(samples));
}

// Writes `data` alone, so the samples have to be unpacked. The casts set the width of each header
// field, since `put` writes as many bytes as its argument has.
std::string AudioClip::WriteWave(const AudioSamples& samples) {
    std::string file;
    const auto put = [&](auto value) { file.append(reinterpret_cast<const char*>(&value), sizeof value); };
    const auto bytes = std::uint32_t(samples.data.size() * 2);
    file += "RIFF";
    // Besides the samples, 36 bytes follow this field: 4 of "WAVE", 24 of the format chunk and 8
    // of the data chunk's head.
    put(bytes + 36);
    file += "WAVEfmt ";
    put(std::uint32_t(16));
    put(std::uint16_t(1));
    put(std::uint16_t(samples.channels));
    put(std::uint32_t(samples.rate));
    put(std::uint32_t(samples.rate * samples.channels * 2));
    put(std::uint16_t(samples.channels * 2));
    put(std::uint16_t(16));
    file += "data";
    put(bytes);
    file.append(reinterpret_cast<const char*>(samples.data.data()), bytes);
    return file;
}
