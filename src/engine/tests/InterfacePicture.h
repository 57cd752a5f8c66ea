// Draws canvases without a graphics device, so that tests can look at the interface: at single pixels, or as a file.
#pragma once
#include <png.h>

#include <algorithm>
#include <filesystem>

#include "engine/glyphs/Atlas.h"
#include "engine/graphics/Texture.h"
#include "engine/input/Devices.h"
#include "engine/ui/Canvas.h"

class InterfacePicture {
public:
    explicit InterfacePicture(Colour background = Colour::FromHex(0x05070F))
        : _width(int(Devices::ScreenSize().x)),
          _height(int(Devices::ScreenSize().y)),
          _pixels(std::size_t(_width) * std::size_t(_height), background) {
        Canvas::ForceUpdateAll();
        for (const auto* canvas : Canvas::All()) Draw(canvas->Drawing());
    }

    Colour At(Vec2 screenPoint) const {
        return _pixels[std::size_t((_height - 1 - int(screenPoint.y)) * _width + int(screenPoint.x))];
    }

    void Save(const std::string& file) const {
        std::vector<std::uint8_t> bytes;
        for (const Colour& pixel : _pixels) {
            const Colour32 colour = pixel;
            bytes.insert(bytes.end(), {colour.r, colour.g, colour.b});
        }
        png_image image{};
        image.version = PNG_IMAGE_VERSION;
        image.width = unsigned(_width), image.height = unsigned(_height);
        image.format = PNG_FORMAT_RGB;
        png_image_write_to_file(&image, file.c_str(), 0, bytes.data(), 0, nullptr);
    }

private:
    void Draw(const CanvasDrawing& drawing) {
        for (const auto& draw : drawing.draws) {
            if (draw.inner) Draw(*draw.inner);
            if (draw.isPicture && !draw.texture) continue;
            for (std::uint32_t i = 0; i + 2 < draw.indexCount; i += 3) {
                const auto* corners = &drawing.indices[draw.firstIndex + i];
                Triangle(drawing.vertices[corners[0]], drawing.vertices[corners[1]], drawing.vertices[corners[2]],
                         draw.texture.Get());
            }
        }
    }

    static Vec4 Sample(const Texture* texture, const Vec4& uv) {
        const auto& atlas = Atlas::Pixels();
        const bool isPlain = !texture;
        const Vec2 size = isPlain ? Vec2(atlas.width, atlas.height) : Vec2(texture->Width(), texture->Height());
        const Vec2 place = Vec2(uv) * size - Vec2{0.5f}, corner = glm::floor(place), share = place - corner;
        Vec4 sum{0};
        for (int i = 0; i < 4; ++i) {
            const int dx = i & 1, dy = i >> 1;
            const int x = std::clamp(int(corner.x) + dx, 0, int(size.x) - 1);
            const int y = std::clamp(int(corner.y) + dy, 0, int(size.y) - 1);
            const float weight = (dx ? share.x : 1 - share.x) * (dy ? share.y : 1 - share.y);
            if (weight <= 0) continue;
            if (isPlain)
                sum += Vec4{1, 1, 1, float(atlas.coverage[std::size_t(y * atlas.width + x)]) / 255} * weight;
            else
                sum += texture->PixelAt(x, y).ToVec4() * weight;
        }
        return sum;
    }

    // As graphics cards do it: corners on 256ths of a pixel, so that neighbours never share a pixel nor leave one out.
    void Triangle(const UiVertex& a, const UiVertex& b, const UiVertex& c, const Texture* texture) {
        struct Point {
            std::int64_t x, y;
        };
        const auto fixed = [](const UiVertex& vertex) {
            return Point{std::llround(double(vertex.position.x) * 256), std::llround(double(vertex.position.y) * 256)};
        };
        const auto side = [](Point p, Point q, Point r) {
            return (q.x - p.x) * (r.y - p.y) - (q.y - p.y) * (r.x - p.x);
        };
        const UiVertex* corners[] = {&a, &b, &c};
        if (side(fixed(a), fixed(b), fixed(c)) < 0) std::swap(corners[1], corners[2]);
        const Point p[] = {fixed(*corners[0]), fixed(*corners[1]), fixed(*corners[2])};
        const auto area = side(p[0], p[1], p[2]);
        if (area == 0) return;
        const auto owns = [](Point from, Point to) { return to.y < from.y || (to.y == from.y && to.x < from.x); };
        const auto [left, right] = std::minmax({p[0].x, p[1].x, p[2].x});
        const auto [bottom, top] = std::minmax({p[0].y, p[1].y, p[2].y});
        for (int y = std::max(0, int(bottom / 256)); y < std::min(_height, int(top / 256) + 1); ++y) {
            for (int x = std::max(0, int(left / 256)); x < std::min(_width, int(right / 256) + 1); ++x) {
                const Point centre{x * 256 + 128, y * 256 + 128};
                float share[3];
                bool isInside = true;
                for (int i = 0; i < 3; ++i) {
                    const Point from = p[(i + 1) % 3], to = p[(i + 2) % 3];
                    const auto distance = side(from, to, centre);
                    isInside = isInside && (distance > 0 || (distance == 0 && owns(from, to)));
                    share[i] = float(double(distance) / double(area));
                }
                if (!isInside) continue;
                Vec4 colour{0}, uv{0};
                for (int i = 0; i < 3; ++i) {
                    colour += Colour(corners[i]->colour).ToVec4() * share[i];
                    uv += corners[i]->uv0 * share[i];
                }
                const Vec4 drawn = colour * Sample(texture, uv);
                Colour& pixel = _pixels[std::size_t((_height - 1 - y) * _width + x)];
                pixel = Mix(pixel, Colour{drawn.x, drawn.y, drawn.z, 1}, drawn.w);
            }
        }
    }

    int _width, _height;
    std::vector<Colour> _pixels;
};
