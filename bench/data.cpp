/*
 * Measures how long a recorded race takes from gzip and JSON into typed objects and back, against
 * zlib and Boost.JSON doing the same with untyped values. The replay is made up from a fixed seed,
 * so every run works on the same data. Text and compressed forms are prepared before the clock
 * runs. Each side then unpacks, parses, writes and packs in every round, and the exit code tells
 * whether the typed way stayed within its limit.
 */
#include <benchmark/benchmark.h>
#include <zlib.h>

#include <boost/json/parse.hpp>
#include <boost/json/serialize.hpp>

#include "bench/Measure.h"
#include "engine/data/Gzip.h"
#include "gamedata/json/JsonSerialisation.h"

namespace {

// The JSON goes by what FIELDS names, so a new member has to be added there to take part.
struct BenchWheel {
    bool Grounded = true;
    float SteeringFactor = 0, Compression = 0, Slip = 0;
    Vec3 GroundContactPosition{0}, GroundContactNormal{0, 1, 0};
    FIELDS(BenchWheel, Grounded, SteeringFactor, Compression, Slip, GroundContactPosition, GroundContactNormal)
};
struct BenchKeyframe {
    int Frame = 0;
    Vec3 Position{0}, Rotation{0}, Velocity{0}, AngularVelocity{0};
    std::array<BenchWheel, 4> Wheels;
    std::vector<float> Factors;
    FIELDS(BenchKeyframe, Frame, Position, Rotation, Velocity, AngularVelocity, Wheels, Factors)
};
// As a recorded race: three minutes of input at 60 frames a second, a keyframe every three seconds.
struct BenchReplay {
    std::vector<int> FrameInputs;
    std::vector<BenchKeyframe> Keyframes;
    FIELDS(BenchReplay, FrameInputs, Keyframes)
};

BenchReplay MakeReplay() {
    BenchReplay replay;
    std::uint32_t state = 1;
    // The state wraps round at 32 bits. Its upper 24 bits, divided by 2 to the 24th, give a number
    // from 0 up to but not including 1, and a float holds 24 bits exactly. The first is about
    // 0.236.
    const auto next = [&] { return float((state = state * 1664525 + 1013904223) >> 8) / 16777216; };
    int input = 15;
    for (int frame = 0; frame < 3 * 60 * 60; ++frame) {
        // An input is held for 12 frames, so the list has runs of equal numbers that compress as
        // held controls would.
        if (frame % 12 == 0) input = int(next() * 65535);
        replay.FrameInputs.push_back(input);
        // Of the 10,800 frames those at 0, 180, 360 and so on get a keyframe, 60 in all.
        if (frame % 180 != 0) continue;
        // Values in braces are evaluated from left to right, so the random numbers fall to the
        // same members with every compiler.
        BenchKeyframe keyframe{frame,
                               {next() * 900, next(), next() * 900},
                               {0, next() * 360, 0},
                               {next(), 0, next() * 40},
                               {0, next(), 0},
                               {},
                               {}};
        for (auto& wheel : keyframe.Wheels)
            wheel.Compression = next(), wheel.GroundContactPosition = {next(), next(), next()};
        for (int i = 0; i < 16; ++i) keyframe.Factors.push_back(next());
        replay.Keyframes.push_back(std::move(keyframe));
    }
    return replay;
}

// The size has to be the exact length of the text, since all is unpacked in one call: a larger one
// leaves zeros at the end, a smaller one cuts the text off. Adding 16 to the window bits makes
// zlib expect a gzip header.
std::string Inflate(std::string_view compressed, std::size_t size) {
    std::string text(size, '\0');
    z_stream stream{};
    inflateInit2(&stream, MAX_WBITS + 16);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(compressed.data()));
    stream.avail_in = uInt(compressed.size());
    stream.next_out = reinterpret_cast<Bytef*>(text.data());
    stream.avail_out = uInt(size);
    inflate(&stream, Z_FINISH);
    inflateEnd(&stream);
    return text;
}

std::string Deflate(std::string_view text) {
    z_stream stream{};
    deflateInit2(&stream, Z_BEST_SPEED, Z_DEFLATED, MAX_WBITS + 16, 8, Z_DEFAULT_STRATEGY);
    // The bound covers the worst case, header included, so one call finishes the work. The string
    // is then cut to what was written.
    std::string compressed(deflateBound(&stream, text.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
    stream.avail_in = uInt(text.size());
    stream.next_out = reinterpret_cast<Bytef*>(compressed.data());
    stream.avail_out = uInt(compressed.size());
    deflate(&stream, Z_FINISH);
    compressed.resize(stream.total_out);
    deflateEnd(&stream);
    return compressed;
}

}  // namespace

int main() {
    Measures measures;
    const auto replay = MakeReplay();
    const auto text = JsonSerialisation::Serialise(replay);
    const auto packed = JsonSerialisation::SerialiseGzip(replay);
    const auto compressed = Deflate(text);
    measures.Compare(
        "replay through gzip and json", 2.5,
        [&] {
            const auto read = JsonSerialisation::DeserialiseGzip<BenchReplay>(packed);
            // Nobody reads the result, so the compiler is kept from leaving out the work.
            benchmark::DoNotOptimize(JsonSerialisation::SerialiseGzip(read));
        },
        [&] {
            const auto read = boost::json::parse(Inflate(compressed, text.size()));
            benchmark::DoNotOptimize(Deflate(boost::json::serialize(read)));
        });
    return measures.Result();
}
