#include "engine/glyphs/VectorPicture.h"

#include <algorithm>

bool VectorPicture::IsIcon() const { return std::ranges::all_of(layers, &Layer::takesTint); }

Atlas::Bitmap VectorPicture::DrawIcon(float pixelsHigh, Vec2 fraction, Vec2& offset) const {
    const float scale = pixelsHigh / size.y;
    VectorShape whole;
    whole.isEvenOdd = !layers.empty() && layers[0].shape.isEvenOdd;
    for (const auto& layer : layers) {
        const int first = int(whole.points.size());
        whole.points.insert(whole.points.end(), layer.shape.points.begin(), layer.shape.points.end());
        for (const int end : layer.shape.ends) whole.ends.push_back(first + end);
    }
    return whole.Draw({scale, 0, 0, -scale, fraction.x, fraction.y}, offset);
}

std::vector<std::uint8_t> VectorPicture::DrawColours(int width, int height) const {
    const Vec2 scale = Vec2(width, height) / size;
    std::vector<Vec4> pixels(std::size_t(width) * std::size_t(height), Vec4{0});  // multiplied with their alpha
    for (const auto& layer : layers) {
        Vec2 offset;
        const auto bitmap = layer.shape.Draw({scale.x, 0, 0, -scale.y, 0, float(height)}, offset);
        const int left = int(offset.x), top = height - int(offset.y);
        const Vec2 along = layer.gradientTo - layer.gradientFrom;
        const float length = std::max(1e-6f, glm::dot(along, along));
        for (int y = std::max(0, -top); y < std::min(bitmap.height, height - top); ++y) {
            for (int x = std::max(0, -left); x < std::min(bitmap.width, width - left); ++x) {
                const int coverage = bitmap.coverage[std::size_t(y * bitmap.width + x)];
                if (coverage == 0 || layer.fill.empty()) continue;
                Colour colour = layer.fill[0].colour;
                if (layer.fill.size() > 1) {
                    const Vec2 place = Vec2(float(left + x) + 0.5f, float(top + y) + 0.5f) / scale;
                    const float share = glm::dot(place - layer.gradientFrom, along) / length;
                    for (std::size_t i = 1; i < layer.fill.size(); ++i) {
                        const auto &from = layer.fill[i - 1], &to = layer.fill[i];
                        if (share <= from.place) break;
                        colour =
                            Mix(from.colour, to.colour,
                                std::clamp((share - from.place) / std::max(1e-6f, to.place - from.place), 0.0f, 1.0f));
                    }
                }
                const float alpha = colour.a * float(coverage) / 255;
                Vec4& pixel = pixels[std::size_t((top + y) * width + left + x)];
                pixel = Vec4(colour.Rgb() * alpha, alpha) + pixel * (1 - alpha);
            }
        }
    }
    std::vector<std::uint8_t> bytes;
    bytes.reserve(pixels.size() * 4);
    for (const Vec4& pixel : pixels) {
        const Colour32 colour = Colour{pixel.x / std::max(pixel.w, 1e-6f), pixel.y / std::max(pixel.w, 1e-6f),
                                       pixel.z / std::max(pixel.w, 1e-6f), pixel.w};
        bytes.insert(bytes.end(), {colour.r, colour.g, colour.b, colour.a});
    }
    return bytes;
}
