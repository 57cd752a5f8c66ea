/*
 * Lets libvorbisfile read from a span of memory through callbacks that act like fread, fseek and
 * ftell. The reading place lives beside the decoder in one heap state, whose address the library
 * keeps between calls. Read and Seek then move that decoder along.
 */
#include "engine/audio/VorbisFile.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace {

struct Source {
    std::span<const char> file;
    std::size_t place = 0;
};

std::size_t Read(void* to, std::size_t size, std::size_t count, void* source) {
    auto& [file, place] = *static_cast<Source*>(source);
    // Cut to what is left, so at the end the count returned falls to 0, which the library takes as
    // the end of the file.
    const auto bytes = std::min(size * count, file.size() - place);
    std::memcpy(to, file.data() + place, bytes);
    place += bytes;
    return bytes / size;
}

int Seek(void* source, ogg_int64_t offset, int from) {
    auto& [file, place] = *static_cast<Source*>(source);
    const auto size = ogg_int64_t(file.size());
    const auto wanted = offset + (from == SEEK_CUR ? ogg_int64_t(place) : from == SEEK_END ? size : 0);
    // The place stays within the file, the end included; Read's subtraction relies on that.
    if (wanted < 0 || wanted > size) return -1;
    place = std::size_t(wanted);
    return 0;
}

long Tell(void* source) { return long(static_cast<Source*>(source)->place); }

}  // namespace

struct VorbisFile::State {
    Source source;
    OggVorbis_File vorbis{};
    int section = 0;
};

VorbisFile::VorbisFile(std::span<const char> file) : _state(std::make_unique<State>(Source{file})) {
    // The colons pick the callbacks above over the members of the same name. There is no close
    // callback, as the bytes belong to the caller.
    if (ov_open_callbacks(&_state->source, &_state->vorbis, nullptr, 0, {::Read, ::Seek, nullptr, Tell}) != 0)
        throw std::runtime_error("it is no Ogg Vorbis file");
}
VorbisFile::~VorbisFile() { ov_clear(&_state->vorbis); }

int VorbisFile::Channels() const { return ov_info(&_state->vorbis, -1)->channels; }
int VorbisFile::Rate() const { return int(ov_info(&_state->vorbis, -1)->rate); }
// The library answers with a negative number on failure, which becomes 0.
std::int64_t VorbisFile::Frames() const { return std::max<std::int64_t>(ov_pcm_total(&_state->vorbis, -1), 0); }

bool VorbisFile::Read(std::vector<std::int16_t>& samples) {
    char block[8192];
    long bytes = 0;
    // Asks for little-endian, two-byte, signed samples. A hole is a gap in the data, after which
    // reading can go on.
    do bytes = ov_read(&_state->vorbis, block, sizeof block, 0, 2, 1, &_state->section);
    while (bytes == OV_HOLE);
    if (bytes <= 0) return false;
    const auto before = samples.size();
    samples.resize(before + std::size_t(bytes) / 2);
    std::memcpy(samples.data() + before, block, std::size_t(bytes));
    return true;
}

void VorbisFile::Seek(std::int64_t frame) { ov_pcm_seek(&_state->vorbis, frame); }
