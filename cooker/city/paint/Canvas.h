// Pictures that code paints. Colours are linear; alpha is what shines by itself, or how wet a road gets.
// The first row is the lowest: what stands upright in the world is painted upright.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/graphics/Texture.h"

namespace cook {

struct Canvas {
    int width = 0, height = 0;
    std::vector<Vec4> pixels;

    Canvas(int width, int height, Vec4 colour = Vec4{0})
        : width(width), height(height), pixels(std::size_t(width) * std::size_t(height), colour) {}

    Vec4& At(int x, int y) { return pixels[std::size_t(y) * std::size_t(width) + std::size_t(x)]; }
    const Vec4& At(int x, int y) const { return pixels[std::size_t(y) * std::size_t(width) + std::size_t(x)]; }

    struct Area {
        int left, bottom, right, top;  // the last two lie outside
    };
    Area All() const { return {0, 0, width, height}; }
    Area Clip(Area area) const;
    void Fill(Area area, Vec3 colour, float shine = 0);
    void Blend(int x, int y, Vec3 colour, float share, float shine);
    // Asks for the colour of every pixel.
    template<class Painter>
    void Paint(Area area, const Painter& paint) {
        area = Clip(area);
        for (int y = area.bottom; y < area.top; ++y)
            for (int x = area.left; x < area.right; ++x) At(x, y) = paint(x, y, At(x, y));
    }

    // As shaders read it: square roots of the colours, the first row at the top.
    void WriteTo(Texture& texture, int layer = 0) const;
};

// The light that a screen shows as this colour, once the tone curve has passed over it.
Vec3 Shining(const Colour& colour);
Vec3 Linear(const Colour& colour);
inline Vec3 Shining(std::uint32_t hex) { return Shining(Colour::FromHex(hex)); }
inline Vec3 Linear(std::uint32_t hex) { return Linear(Colour::FromHex(hex)); }
inline Vec3 AsSeen(std::uint32_t hex) { return Colour::FromHex(hex).Rgb(); }

// Chance that repeats: by seed, or by place.
class Dice {
public:
    explicit Dice(std::uint32_t seed) : _state(seed * 2654435761u + 1) {}
    std::uint32_t Next() {
        _state ^= _state << 13, _state ^= _state >> 17, _state ^= _state << 5;
        return _state;
    }
    float Share() { return float(Next() >> 8) * (1.0f / 16777216); }
    float Between(float low, float high) { return low + (high - low) * Share(); }
    int Below(int limit) { return int(Next() % std::uint32_t(limit)); }
    bool Falls(float chance) { return Share() < chance; }

private:
    std::uint32_t _state;
};
std::uint32_t HashOf(int x, int y);
inline float ChanceAt(int x, int y) { return float(HashOf(x, y) & 0xffffff) * (1.0f / 16777216); }
// Clouds from 0 to 1 that repeat after `period` units.
float Noise(float x, float y, int period, int octaves);
float Smoothly(float from, float to, float value);

}  // namespace cook
