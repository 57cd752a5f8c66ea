#include "engine/graphics/Mips.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>

namespace {

// Between which two pixels one of the smaller picture lies: halfway, but where a side is odd.
struct Place {
    std::size_t first, second;
    float share;  // of the second
};
std::vector<Place> PlacesAlong(int side) {
    std::vector<Place> places;
    const int half = std::max(side / 2, 1);
    for (int i = 0; i < half; ++i) {
        const float at = (float(i) + 0.5f) * float(side) / float(half) - 0.5f;
        const int first = int(at);
        places.push_back({std::size_t(first), std::size_t(std::min(first + 1, side - 1)), at - float(first)});
    }
    return places;
}

float ToLinear(float value) { return value <= 0.04045f ? value / 12.92f : std::pow((value + 0.055f) / 1.055f, 2.4f); }
float FromLinear(float value) {
    return value <= 0.0031308f ? value * 12.92f : 1.055f * std::pow(value, 1 / 2.4f) - 0.055f;
}

// How a channel's number is read and written: light adds up, the numbers that stand for it do not.
struct Plain {
    static float Read(std::uint8_t value, int) { return value; }
    static std::uint8_t Write(float value, int) { return std::uint8_t(value + 0.5f); }
};
struct Srgb {
    static float Read(std::uint8_t value, int channel) {
        static const auto light = [] {
            std::array<float, 256> all;
            for (std::size_t i = 0; i < all.size(); ++i) all[i] = ToLinear(float(i) / 255);
            return all;
        }();
        return channel == 3 ? float(value) / 255 : light[value];
    }
    static std::uint8_t Write(float value, int channel) {
        return std::uint8_t((channel == 3 ? value : FromLinear(value)) * 255 + 0.5f);
    }
};
struct Floats {
    static float Read(float value, int) { return value; }
    static float Write(float value, int) { return value; }
};

template<class Way, class Number>
void Halve(const Number* from, Number* to, int width, int height, int channels) {
    const auto along = PlacesAlong(width), down = PlacesAlong(height);
    const auto count = std::size_t(channels), row = std::size_t(width) * count;
    for (const Place& y : down)
        for (const Place& x : along)
            for (std::size_t channel = 0; channel < count; ++channel) {
                const auto mix = [&](std::size_t line) {
                    const auto read = [&](std::size_t column) {
                        return Way::Read(from[line * row + column * count + channel], int(channel));
                    };
                    return std::lerp(read(x.first), read(x.second), x.share);
                };
                *to++ = Way::Write(std::lerp(mix(y.first), mix(y.second), y.share), int(channel));
            }
}

// Nearly all pictures: even sides, and numbers that are added as they stand.
template<std::size_t Channels>
void HalveEven(const std::uint8_t* from, std::uint8_t* to, std::size_t width, std::size_t height) {
    const std::size_t row = width * Channels;
    for (std::size_t y = 0; y < height; y += 2, from += 2 * row)
        for (std::size_t x = 0; x < row; x += 2 * Channels)
            for (std::size_t channel = 0; channel < Channels; ++channel) {
                const auto* at = from + x + channel;
                *to++ = std::uint8_t((at[0] + at[Channels] + at[row] + at[row + Channels] + 2) / 4);
            }
}

}  // namespace

IVec2 HalfOf(IVec2 size) { return glm::max(size / 2, IVec2{1}); }

std::vector<std::uint8_t> Halved(std::span<const std::uint8_t> pixels, IVec2 size, int channels, PixelNumbers numbers) {
    const auto all = std::size_t(size.x) * std::size_t(size.y), width = std::size_t(size.x),
               height = std::size_t(size.y);
    const IVec2 half = HalfOf(size);
    std::vector<std::uint8_t> result(pixels.size() / all * std::size_t(half.x) * std::size_t(half.y));
    if (numbers == PixelNumbers::Floats)
        Halve<Floats>(reinterpret_cast<const float*>(pixels.data()), reinterpret_cast<float*>(result.data()), size.x,
                      size.y, channels);
    else if (numbers == PixelNumbers::Srgb)
        Halve<Srgb>(pixels.data(), result.data(), size.x, size.y, channels);
    else if (size.x % 2 != 0 || size.y % 2 != 0)
        Halve<Plain>(pixels.data(), result.data(), size.x, size.y, channels);
    else if (channels == 1)
        HalveEven<1>(pixels.data(), result.data(), width, height);
    else if (channels == 3)
        HalveEven<3>(pixels.data(), result.data(), width, height);
    else
        HalveEven<4>(pixels.data(), result.data(), width, height);
    return result;
}
