// An Ogg Vorbis file in memory, which is unpacked piece by piece.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

class VorbisFile {
public:
    explicit VorbisFile(std::span<const char> file);  // throws std::runtime_error; the bytes outlive it
    ~VorbisFile();

    int Channels() const;
    int Rate() const;
    std::int64_t Frames() const;

    bool Read(std::vector<std::int16_t>& samples);  // adds the next ones; false at the end
    void Seek(std::int64_t frame);

private:
    struct State;
    std::unique_ptr<State> _state;
};
