// Gzip streams, piece by piece.
#pragma once
#include <functional>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

class GzipWriter {
public:
    using Sink = std::function<void(std::string_view bytes)>;
    static constexpr int Fastest = 1, Standard = 6, Smallest = 9;

    GzipWriter(int level, Sink sink);
    ~GzipWriter();
    void Write(std::string_view bytes);
    void Finish();  // writes the end; without it the stream is cut off

private:
    struct State;
    void Run(int flush);
    std::unique_ptr<State> _state;
};

struct GzipError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Hands the content on in pieces. Throws GzipError where the bytes are no complete stream, and where they hold more
// than `limit` bytes: a small file from a stranger may unpack to any size.
void Gunzip(std::string_view compressed, const std::function<void(std::string_view piece)>& sink, std::size_t limit);

std::string Gzip(std::string_view content, int level = GzipWriter::Standard);
