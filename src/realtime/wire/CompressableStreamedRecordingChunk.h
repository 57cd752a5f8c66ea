// The form in which a chunk travels. Peers with other builds read it, so it is fixed byte by byte.
//
// It is a record of CompactBinary: first and last frame, events, teleports, then the inputs as runs of equal ones and
// the keyframes with their numbers cut to what playback needs. Both ways may run on any thread.
#pragma once
#include "cars/replay/CompactBinary.h"
#include "realtime/StreamedRecordingChunk.h"

struct CompressableStreamedRecordingChunk : StreamedRecordingChunk {
    static constexpr std::size_t LargestChunk = 64 << 10;  // bytes

    CompactBinary::Bytes Serialise() const;
    // Throws CompactBinaryError or std::invalid_argument for everything that no fair peer sends.
    static CompressableStreamedRecordingChunk Deserialise(std::span<const std::uint8_t> bytes);
    StreamedRecordingChunk ConvertToRegularChunk() && { return std::move(*this); }
};
