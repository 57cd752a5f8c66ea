/*
 * Compresses and unpacks gzip with zlib, handing output to a callback in pieces of at most 64 KiB.
 * A writer takes any number of Write calls and then one Finish; both drive Run, which empties zlib
 * through the shared buffer. Gunzip runs the same loop the other way, and Gzip gathers a writer's
 * pieces into one string.
 */
#include "engine/data/Gzip.h"

#include <zlib.h>

#include <array>

struct GzipWriter::State {
    z_stream stream{};
    Sink sink;
    std::array<char, 65536> buffer;
};

constexpr int GzipHeader = 16;  // added to the window's size

GzipWriter::GzipWriter(int level, Sink sink) : _state(std::make_unique<State>()) {
    _state->sink = std::move(sink);
    if (deflateInit2(&_state->stream, level, Z_DEFLATED, MAX_WBITS + GzipHeader, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::bad_alloc();
}

GzipWriter::~GzipWriter() { deflateEnd(&_state->stream); }

void GzipWriter::Run(int flush) {
    auto& [stream, sink, buffer] = *_state;
    // A full buffer means zlib may hold more, so the loop ends only when room is left over. By
    // then the input is used up too, which lets Write move on to its next part.
    do {
        stream.next_out = reinterpret_cast<Bytef*>(buffer.data());
        stream.avail_out = buffer.size();
        deflate(&stream, flush);
        if (stream.avail_out < buffer.size()) sink({buffer.data(), buffer.size() - stream.avail_out});
    } while (stream.avail_out == 0);
}

void GzipWriter::Write(std::string_view bytes) {
    while (!bytes.empty()) {
        // zlib counts input in a 32-bit uInt, so 3 GiB go in as three parts.
        const auto part = bytes.substr(0, 1u << 30);
        _state->stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(part.data()));
        _state->stream.avail_in = uInt(part.size());
        Run(Z_NO_FLUSH);
        bytes.remove_prefix(part.size());
    }
}

void GzipWriter::Finish() { Run(Z_FINISH); }

void Gunzip(std::string_view compressed, const std::function<void(std::string_view)>& sink, std::size_t limit) {
    z_stream stream{};
    if (inflateInit2(&stream, MAX_WBITS + GzipHeader) != Z_OK) throw std::bad_alloc();
    const std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);
    const auto buffer = std::make_unique<std::array<char, 65536>>();
    std::size_t total = 0;
    int state = Z_OK;
    while (state != Z_STREAM_END) {
        // Once `compressed` is used up this yields zero bytes, and inflate answers Z_BUF_ERROR:
        // that is how a cut-off or empty input shows.
        if (stream.avail_in == 0) {
            const auto part = compressed.substr(0, 1u << 30);
            stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(part.data()));
            stream.avail_in = uInt(part.size());
            compressed.remove_prefix(part.size());
        }
        stream.next_out = reinterpret_cast<Bytef*>(buffer->data());
        stream.avail_out = buffer->size();
        state = inflate(&stream, Z_NO_FLUSH);
        if (state == Z_BUF_ERROR) throw GzipError("The gzip stream is cut off");
        if (state != Z_OK && state != Z_STREAM_END)
            throw GzipError(std::string("Not gzip: ") + (stream.msg ? stream.msg : "damaged"));
        const std::size_t size = buffer->size() - stream.avail_out;
        // Counted over all streams and checked before the sink is called, so the sink never gets
        // more than `limit` bytes.
        total += size;
        if (total > limit) throw GzipError("The gzip stream holds more than " + std::to_string(limit) + " bytes");
        if (size > 0) sink({buffer->data(), size});
        // A file may consist of several streams.
        if (state == Z_STREAM_END && stream.avail_in > 2 && stream.next_in[0] == 0x1F && stream.next_in[1] == 0x8B) {
            inflateReset(&stream);
            state = Z_OK;
        }
    }
}

std::string Gzip(std::string_view content, int level) {
    std::string bytes;
    GzipWriter writer(level, [&](std::string_view part) { bytes += part; });
    writer.Write(content);
    writer.Finish();
    return bytes;
}
