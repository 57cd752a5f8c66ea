#include "cooker/city/paint/Canvas.h"

#include <algorithm>
#include <cmath>

namespace cook {

Canvas::Area Canvas::Clip(Area area) const {
    return {std::max(area.left, 0), std::max(area.bottom, 0), std::min(area.right, width), std::min(area.top, height)};
}

void Canvas::Fill(Area area, Vec3 colour, float shine) {
    Paint(area, [&](int, int, Vec4) { return Vec4(colour, shine); });
}

void Canvas::Blend(int x, int y, Vec3 colour, float share, float shine) {
    if (x < 0 || y < 0 || x >= width || y >= height || share <= 0) return;
    Vec4& pixel = At(x, y);
    pixel = glm::mix(pixel, Vec4(colour, shine), std::min(share, 1.0f));
}

void Canvas::WriteTo(Texture& texture, int layer) const {
    auto bytes = texture.Pixels(layer);
    const auto channels = std::size_t(BytesPerPixel(texture.Shape().format));
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const Vec4& pixel = At(x, height - 1 - y);
            auto* out = &bytes[(std::size_t(y) * std::size_t(width) + std::size_t(x)) * channels];
            for (std::size_t k = 0; k < channels; ++k) {
                const float value = k < 3 ? std::sqrt(std::max(pixel[int(k)], 0.0f)) : pixel.a;
                out[k] = std::uint8_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f);
            }
        }
}

Vec3 Linear(const Colour& colour) {
    return {std::pow(colour.r, 2.2f), std::pow(colour.g, 2.2f), std::pow(colour.b, 2.2f)};
}

Vec3 Shining(const Colour& colour) {
    // Solves the shaders' tone curve, 1.12 (x (6.2 x + 0.5)) / (x (6.2 x + 1.7) + 0.06), for x.
    constexpr float Brightness = 1.6f;  // what windows shine with
    Vec3 light = colour.Rgb();
    for (int k = 0; k < 3; ++k) {
        if (light[k] <= 0) continue;
        const float y = light[k] / 1.12f, a = 6.2f * (1 - y), b = 0.5f - 1.7f * y, c = -0.06f * y;
        light[k] = ((-b + std::sqrt(b * b - 4 * a * c)) / (2 * a) + 0.004f) / Brightness;
    }
    return light;
}

std::uint32_t HashOf(int x, int y) {
    std::uint32_t hash = std::uint32_t(x) * 374761393u + std::uint32_t(y) * 668265263u;
    hash = (hash ^ (hash >> 13)) * 1274126177u;
    return hash ^ (hash >> 16);
}

float Smoothly(float from, float to, float value) {
    const float t = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

float Noise(float x, float y, int period, int octaves) {
    float sum = 0, weight = 0.5f, weights = 0;
    for (int octave = 0; octave < octaves; ++octave) {
        const float column = std::floor(x), row = std::floor(y);
        float u = x - column, v = y - row;
        u = u * u * (3 - 2 * u), v = v * v * (3 - 2 * v);
        const auto at = [&](int i, int j) {
            const auto wrap = [&](int k) { return (k % period + period) % period; };
            return ChanceAt(wrap(int(column) + i), wrap(int(row) + j));
        };
        sum += weight * glm::mix(glm::mix(at(0, 0), at(1, 0), u), glm::mix(at(0, 1), at(1, 1), u), v);
        weights += weight;
        x = x * 2 + 7, y = y * 2 + 3, period *= 2, weight *= 0.5f;
    }
    return sum / weights;
}

}  // namespace cook
