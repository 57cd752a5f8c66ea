// Stone, roofs, rock and the small pictures that things wear.
#include "cooker/city/paint/CityTextures.h"
#include "cooker/city/paint/Lettering.h"

namespace cook {
namespace {

constexpr int Size = 1024;

// Blocks in rows, each with its own shade; dark joints with a light upper edge.
Vec3 Masonry(int x, int y, int width, int height, Vec3 colour, float variety) {
    const int row = y / height, shifted = x + (row & 1) * width / 2, block = shifted / width % (Size / width);
    const int left = shifted % width, bottom = y % height;
    if (left < 3 || bottom < 3) return colour * 0.38f;
    const float shade = 1 - variety / 2 + variety * ChanceAt(block + 7, row);
    return colour * shade * (bottom > height - 6 ? 1.25f : 1.0f);
}

}  // namespace

Canvas PaintMaterial(CityLayer layer, WallStyle style) {
    Canvas canvas(Size, Size);
    const bool isBrick = style == WallStyle::Brick;
    canvas.Paint(canvas.All(), [&](int x, int y, Vec4) {
        const float noise = Noise(float(x) / 64, float(y) / 64, 16, 5);
        Vec3 colour{1};
        switch (layer) {
            case CityLayer::Shine:
                return Vec4(1);
            case CityLayer::Plain:
                colour = Vec3(0.5f, 0.5f, 0.515f) * (0.8f + 0.4f * noise);
                break;
            case CityLayer::Roof:
                if (isBrick) {  // tarred felt with standing seams and old puddles
                    colour = Linear(0x4E4856) * (0.7f + 0.6f * noise);
                    if (x % 128 < 5) colour *= x % 128 < 2 ? 1.6f : 0.55f;
                    colour = glm::mix(colour, Linear(0x2A3048),
                                      0.6f * Smoothly(0.56f, 0.64f, Noise(float(x) / 180, float(y) / 180, 6, 3)));
                } else {  // slates
                    colour = Masonry(x, y, 32, 32, Linear(0x545C78), 0.5f) * (0.8f + 0.4f * noise);
                }
                break;
            case CityLayer::Stone:
                colour = Masonry(x, y, 128, 64, Linear(isBrick ? 0x7C7684 : 0xA69C9A), 0.35f) * (0.65f + 0.7f * noise);
                break;
            default: {  // rock: broken faces, each with its own light, and moss where they lie flat
                const float u = float(x) / 128, v = float(y) / 128;
                const Vec2 at =
                    Vec2(u, v) + Vec2(Noise(u * 2, v * 2, 16, 3), Noise(u * 2 + 5, v * 2 + 9, 16, 3)) * 0.7f;
                float nearest = 9, second = 9;
                int face = 0;
                for (int j = -1; j <= 1; ++j)
                    for (int i = -1; i <= 1; ++i) {
                        const int column = int(std::floor(at.x)) + i, row = int(std::floor(at.y)) + j;
                        const int wide = (column % 8 + 8) % 8, high = (row % 8 + 8) % 8;
                        const Vec2 core = Vec2(column, row) + Vec2(ChanceAt(wide, high), ChanceAt(wide + 9, high + 5));
                        const float distance = glm::length((core - at) * Vec2(0.8f, 1.25f));
                        if (distance < nearest)
                            second = nearest, nearest = distance, face = int(HashOf(wide, high) & 255);
                        else
                            second = std::min(second, distance);
                    }
                const float edge = second - nearest;
                colour =
                    Linear(isBrick ? 0x6E6480 : 0x80748A) * (0.5f + 0.55f * float(face) / 255) * (0.6f + 0.8f * noise);
                colour *= glm::mix(0.45f, 1.0f, Smoothly(0.0f, 0.09f, edge));
                const float moss =
                    Smoothly(0.52f, 0.7f, Noise(float(x) / 50 + 9, float(y) / 50, 20, 3)) * (face > 150 ? 0.55f : 0.1f);
                colour = glm::mix(colour, Linear(0x56685A), moss);
            }
        }
        return Vec4(colour, 0);
    });
    return canvas;
}

namespace {

// The colour of a pixel whose edges run through it.
Vec4 Smoothed(Vec4 (*paint)(Vec2), Vec2 pixel, Vec2 size) {
    Vec4 sum{0};
    for (int k = 0; k < 16; ++k) sum += paint((pixel + (Vec2(k % 4, k / 4) + 0.5f) / 4.0f) / size);
    return sum / 16.0f;
}

constexpr int DetailSide = Size / 4;

// Pointed leaves that hang over each other like shingles: each is pale at its root and along its
// rib, and one half of it lies in shade. Deep shade fills the gaps. It repeats.
Vec4 PaintLeaves(Vec2 at) {
    constexpr int Columns = 8, Rows = 10;
    const Vec2 place = at * Vec2(Columns, Rows);
    float shade = 0.22f;
    // From below upwards: the last one that covers the place hides the others.
    for (int row = int(place.y) - 1; row <= int(place.y) + 2; ++row)
        for (int column = int(place.x) - 1; column <= int(place.x) + 2; ++column) {
            const int wide = (column + Columns) % Columns, high = (row + Rows) % Rows;
            const Vec2 root = Vec2(column, row) + Vec2(0.5f * float(high & 1) + 0.5f * ChanceAt(wide, high) - 0.25f,
                                                       0.7f * ChanceAt(wide + 20, high + 3));
            const float turn = (ChanceAt(wide + 40, high) - 0.5f) * 1.5f;
            const Vec2 from = root - place;
            const float along = (from.y * std::cos(turn) + from.x * std::sin(turn)) / 1.75f;
            const float aside = from.x * std::cos(turn) - from.y * std::sin(turn);
            if (along < 0 || along > 1) continue;
            const float width = 0.6f * std::pow(std::sin(3.1415927f * std::pow(along, 0.75f)), 0.8f);
            const float edge = std::abs(aside) / width;
            if (edge > 1.18f) continue;
            if (edge > 1) {  // its shadow on those below
                shade *= 0.72f;
                continue;
            }
            shade =
                (0.68f + 0.6f * ChanceAt(wide + 7, high + 50)) * (1.25f - 0.5f * along) * (aside > 0 ? 1.1f : 0.86f);
            if (std::abs(aside) < 0.045f) shade *= 1.25f;
        }
    // Light is warm, shade is cool.
    const Vec3 tone = glm::mix(Vec3(0.86f, 0.92f, 1.16f), Vec3(1.06f, 1.0f, 0.93f), Smoothly(0.3f, 1.1f, shade));
    return Vec4(tone * (0.5f * shade), 0);
}

// px and py lie in the whole texture, x and y in the detail.
Vec4 DetailAt(Detail detail, int px, int py, int x, int y) {
    const float noise = Noise(float(px) / 32, float(py) / 32, 32, 4);
    const Vec2 middle = Vec2(x, y) - Vec2(127.5f);
    const float radius = glm::length(middle), angle = std::atan2(middle.y, middle.x);
    const Vec3 grey = Vec3(0.5f) * (0.75f + 0.5f * noise);
    switch (detail) {
        case Detail::ContainerSide: {
            const int rib = x % 16;
            const float shade = y < 10 || y > 245 || x < 8 || x > 247 ? 0.55f : rib < 5 ? 1.2f : rib < 8 ? 0.6f : 0.95f;
            const Vec3 rust = Linear(0x7A4630);
            return Vec4(glm::mix(grey * shade, rust, 0.7f * Smoothly(0.62f, 0.8f, noise)), 0);
        }
        case Detail::ContainerEnd: {
            const bool isBar = std::abs(std::abs(x - 128) - 40) < 4 || std::abs(std::abs(x - 128) - 84) < 4;
            const bool isJoint = std::abs(x - 128) < 3 || x < 8 || x > 247 || y < 10 || y > 245;
            return Vec4(grey * (isJoint ? 0.4f : isBar ? 1.5f : 0.9f), 0);
        }
        case Detail::RollerDoor:
            return Vec4(grey * (y % 12 < 3 ? 0.5f : 0.95f) * (x < 8 || x > 247 || y > 247 ? 0.4f : 1.0f), 0);
        case Detail::Door: {
            if (x < 24 || x > 231 || y > 236) return Vec4(Linear(0xB8AC9C) * (0.7f + 0.5f * noise), 0);
            if (y > 186) return Vec4(Shining(0xFFC27A) * (std::abs(x - 128) < 4 ? 0.1f : 0.8f), 0.9f);
            const bool isPanel = x % 104 > 34 && x % 104 < 90 && y % 90 > 14 && y % 90 < 78;
            return Vec4(Linear(0x2E5A56) * (isPanel ? 0.7f : 1.0f) * (0.8f + 0.4f * noise), 0);
        }
        case Detail::Clock: {
            if (radius > 124) return Vec4(Linear(0x8A7A6A), 0);
            if (radius > 112) return Vec4(Linear(0x3A2E30), 0);
            const float hour = std::fmod(angle / 6.2831853f * 12 + 12.5f, 1.0f) - 0.5f;
            if (radius > 90 && radius < 106 && std::abs(hour) < 0.07f) return Vec4(Vec3(0.02f), 0.3f);
            return Vec4(Shining(0xFFE2A8) * (1.1f - radius / 300), 0.9f);
        }
        case Detail::Nine:
        case Detail::Ring:
            return Vec4(Linear(0xC8BFC4) * (0.7f + 0.5f * noise), 0);
        case Detail::CarEnds:
            return Smoothed(PaintCarEnds, {x, y}, {DetailSide, DetailSide});
        case Detail::CarSide:
            return Smoothed(PaintCarSide, {x, y}, {2 * DetailSide, DetailSide});
        case Detail::CarSideRest:
            return Smoothed(PaintCarSide, {x + DetailSide, y}, {2 * DetailSide, DetailSide});
        case Detail::Leaves:
            return Smoothed(PaintLeaves, {x, y}, {DetailSide, DetailSide});
        case Detail::Slats: {
            const bool isFrame = x < 26 || x > 229 || y < 26 || y > 229 || std::abs(x - y) < 14;
            const float shade = isFrame ? 1.15f : y % 36 < 5 ? 0.25f : 0.8f;
            return Vec4(Linear(0xB08A5C) * shade * (0.7f + 0.6f * Noise(float(px) / 90, float(py) / 8, 128, 3)), 0);
        }
        case Detail::Hull:
            return Vec4(Linear(0xD8D2DC) * (y % 28 < 2 ? 0.5f : 1.0f) * (0.8f + 0.3f * noise), 0);
        case Detail::Grating:
            return Vec4(Vec3(x % 20 < 5 || y % 20 < 5 ? 0.3f : 0.03f), 0);
        case Detail::Shutter:
            return Vec4(Linear(0x3E6E66) * (y % 14 < 3 ? 0.45f : 1.0f), 0);
        case Detail::Mosaic:
            return Vec4(Linear(ChanceAt(x / 12, y / 12) < 0.6f ? 0x2E8C98 : 0xBFE0DC) *
                            (x % 12 < 1 || y % 12 < 1 ? 0.5f : 1.0f),
                        0);
    }
    return Vec4(grey, 0);
}

void AddRing(Canvas& canvas, const Canvas::Area& area) {
    std::vector<Stroke> ring;
    for (int i = 0; i < 24; ++i) {
        const auto at = [&](int step) {
            const float turn = float(step) * 0.2617994f;
            return Vec2(float(area.left) + 128, float(area.bottom) + 128) +
                   Vec2(std::cos(turn), std::sin(turn)) * 74.0f;
        };
        ring.push_back({at(i), at(i + 1)});
    }
    Draw(canvas, ring, {Linear(0xE2572E), 22, 0, 0, area});
}

}  // namespace

Canvas PaintDetails(WallStyle style) {
    Canvas canvas(Size, Size);
    for (int k = 0; k < 16; ++k) {
        const int left = k % 4 * DetailSide, bottom = k / 4 * DetailSide;
        const Canvas::Area area{left, bottom, left + DetailSide, bottom + DetailSide};
        canvas.Paint(area, [&](int px, int py, Vec4) { return DetailAt(Detail(k), px, py, px - left, py - bottom); });
        if (Detail(k) == Detail::Nine)
            Draw(canvas, LayText("9", {float(left) + 52, float(bottom) + 18}, 220), {Linear(0xB8322E), 17, 0, 0, area});
        if (Detail(k) == Detail::Ring) AddRing(canvas, area);
    }
    return canvas;
}

}  // namespace cook
