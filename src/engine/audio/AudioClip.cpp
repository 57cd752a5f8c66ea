#include "engine/audio/AudioClip.h"

#include <vorbis/vorbisfile.h>

#include <cstring>

#include "engine/assets/Assets.h"

namespace {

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
        place += size + (size & 1);
    }
    return samples;
}

AudioSamples ReadVorbis(const std::string& key, std::span<const char> file) {
    struct Reader {
        std::span<const char> file;
        std::size_t place = 0;
    } reader{file};
    const ov_callbacks callbacks{[](void* to, std::size_t size, std::size_t count, void* source) {
                                     auto& from = *static_cast<Reader*>(source);
                                     const auto bytes = std::min(size * count, from.file.size() - from.place);
                                     std::memcpy(to, from.file.data() + from.place, bytes);
                                     from.place += bytes;
                                     return bytes / size;
                                 },
                                 nullptr, nullptr, nullptr};
    OggVorbis_File vorbis;
    if (ov_open_callbacks(&reader, &vorbis, nullptr, 0, callbacks) != 0)
        throw AssetError(key, "it is no Ogg Vorbis file");
    const auto* info = ov_info(&vorbis, -1);
    AudioSamples samples{info->channels, int(info->rate), {}};
    char block[8192];
    int section = 0;
    while (true) {
        const long bytes = ov_read(&vorbis, block, sizeof block, 0, 2, 1, &section);
        if (bytes == OV_HOLE) continue;
        if (bytes <= 0) break;
        const auto before = samples.data.size();
        samples.data.resize(before + std::size_t(bytes) / 2);
        std::memcpy(samples.data.data() + before, block, std::size_t(bytes));
    }
    ov_clear(&vorbis);
    return samples;
}

const bool Registered = Assets::RegisterKind(
    "sound", [](const std::string& key, std::string bytes) -> Asset* { return AudioClip::Read(key, bytes); });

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
    if ((samples.channels != 1 && samples.channels != 2) || samples.rate <= 0 ||
        samples.data.size() < std::size_t(samples.channels))
        throw AssetError(key, "it holds no sound");
    return New<AudioClip>(std::move(samples));
}

std::string AudioClip::WriteWave(const AudioSamples& samples) {
    std::string file;
    const auto put = [&](auto value) { file.append(reinterpret_cast<const char*>(&value), sizeof value); };
    const auto bytes = std::uint32_t(samples.data.size() * 2);
    file += "RIFF";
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
