// Tarmac with its lane paint, cobbles, pavements, land and water. Alpha is how wet it gets.
#include "cooker/city/paint/CityTextures.h"

namespace cook {
namespace {

constexpr int Across = 512, Along = 128;
const Vec3 White = Linear(0xE6DCC8), Amber = Linear(0xFFB53A);

struct Lanes {
    float width;         // of the road, in metres
    int count;           // lanes
    bool hasDoubleLine;  // in the middle; otherwise a dashed one
    float lane = 3.6f;
};

// One point of a layer, across and along its road from 0 to 1.
struct Texel {
    Texel(int px, int py, RoadLayer layer)
        : x((float(px) + 0.5f) / Across),
          y((float(py) + 0.5f) / Along),
          grain(ChanceAt(px, py + int(layer) * 999) * 0.35f + Noise(x * 64, y * 16, 16, 3) * 0.65f),
          colour(Linear(0x33353F) * (0.65f + 0.7f * grain)),
          wet(0.75f + 0.25f * Noise(x * 8, y * 8, 8, 3)) {}

    void Paint(Vec3 tint, float share) {
        share = std::clamp(share, 0.0f, 1.0f) * (0.72f + 0.28f * grain);
        colour = glm::mix(colour, tint, share), wet *= 1 - 0.45f * share;
    }

    void Drive(const Lanes& lanes) {
        const auto line = [&](float metres, float half = 0.07f) {
            return std::clamp((half - std::abs((x - 0.5f) * lanes.width - metres)) * Across / lanes.width + 0.5f, 0.0f,
                              1.0f);
        };
        const float side = lanes.lane * float(lanes.count) / 2;
        for (int lane = 0; lane < lanes.count; ++lane)  // worn by tyres
            for (const float wheel : {-0.78f, 0.78f}) {
                const float at = (float(lane) + 0.5f) * lanes.lane - side + wheel;
                colour *= 1 - 0.16f * Smoothly(0.5f, 0, std::abs((x - 0.5f) * lanes.width - at));
            }
        Paint(White, line(-side) + line(side));
        const bool isDash = std::fmod(y * 4, 1.0f) < 0.42f;
        if (lanes.hasDoubleLine)
            Paint(Amber, line(-0.17f) + line(0.17f));
        else if (isDash)
            Paint(White, line(0));
        if (isDash)
            for (int lane = 1; lane < lanes.count; ++lane)
                if (lane * 2 != lanes.count) Paint(White, line(float(lane) * lanes.lane - side));
        // Gutters.
        if (std::abs(x - 0.5f) > 0.5f - 0.5f / lanes.width) colour *= 0.78f;
    }

    // Setts of 20 cm in rows, worn round: near by one sees each of them, from afar only the street.
    void Cobble(Vec3 stone) {
        constexpr int Across = 60, Along = 20;
        const int row = int(y * Along);
        const float across = x * Across + 0.5f * float(row & 1) + 0.12f * (ChanceAt(row, 77) - 0.5f);
        const int number = int(across) % Across;
        const Vec2 from(across - std::floor(across) - 0.5f, y * Along - float(row) - 0.5f);
        const float edge = glm::length(glm::max(glm::abs(from) - 0.22f, 0.0f));
        const float joint = Smoothly(0.16f, 0.3f, edge);
        colour = stone * (0.86f + 0.28f * ChanceAt(number + 31, row)) * (0.84f + 0.32f * grain);
        if (ChanceAt(number, row + 90) < 0.12f) colour *= Vec3(1.1f, 0.97f, 0.88f);
        colour *= 1 - 0.42f * joint;
        wet = 0.62f + 0.25f * joint;
    }

    // Slabs of concrete, 4 m wide, stained.
    void LayConcrete() {
        const float u = std::fmod(x * 4, 1.0f), v = std::fmod(y * 4, 1.0f);
        colour = Linear(0x4A4A56) * (0.62f + 0.6f * grain) * (0.86f + 0.28f * ChanceAt(int(x * 4) + 7, int(y * 4)));
        colour *= 1 - 0.4f * Smoothly(0.55f, 0.75f, Noise(x * 4 + 9, y * 4, 4, 3));
        if (u < 0.012f || v < 0.05f) colour *= 0.55f;
    }

    void Pave(Vec3 slab) {
        const float u = std::fmod(x * 8, 1.0f), v = std::fmod(y * 8, 1.0f);
        colour = slab * (0.8f + 0.35f * grain) * (0.85f + 0.3f * ChanceAt(int(x * 8) + 31, int(y * 8)));
        if (u < 0.04f || v < 0.08f) colour *= 0.55f;
        wet = 0.35f;
    }

    // Grass and heather, or the yards behind the houses.
    void Grow(bool isTown) {
        const float patches = Noise(x * 8, y * 8, 8, 4), tufts = Noise(x * 32, y * 32, 32, 2);
        colour = glm::mix(Linear(isTown ? 0x6C6676 : 0x687468), Linear(isTown ? 0x7E6E70 : 0x927A8C),
                          Smoothly(0.4f, 0.62f, patches)) *
                 (0.55f + 0.5f * grain + 0.5f * tufts);
        wet = 0.12f;
    }

    float x, y, grain;
    Vec3 colour;
    float wet;
};

Texel TexelOf(RoadLayer layer, WallStyle style, int px, int py) {
    Texel texel(px, py, layer);
    const float x = texel.x, y = texel.y;
    switch (layer) {
        case RoadLayer::Quay:
            texel.Drive({18, 4, true});
            break;
        case RoadLayer::Avenue:
            texel.Drive({20, 4, true, 3.8f});
            break;
        case RoadLayer::Street:
            texel.Drive({14, 2, false, 4.4f});
            break;
        case RoadLayer::Lane:
            texel.Cobble(Linear(0x5A5462));
            texel.colour *= 1 - 0.25f * Smoothly(0.035f, 0.02f, std::abs(x - 0.5f));  // a gully runs down the middle
            break;
        case RoadLayer::Mountain:
            texel.Drive({14, 2, true, 4.8f});
            break;
        case RoadLayer::Crossing:
            if (y > 0.12f && y < 0.88f && x > 0.03f && x < 0.97f && std::fmod(x * 14, 1.0f) < 0.5f)
                texel.Paint(White, 0.92f);
            break;
        case RoadLayer::Yard:
            texel.LayConcrete();
            break;
        case RoadLayer::Pavement:
            texel.Pave(Linear(style == WallStyle::Brick ? 0x6A6470 : 0x8E8478));
            break;
        case RoadLayer::Land:
            texel.Grow(style == WallStyle::Brick);
            break;
        case RoadLayer::Water:
            texel.colour = Linear(0x0C1730), texel.wet = 1;
            break;
        case RoadLayer::Paint:
            texel.colour = glm::mix(texel.colour, White, 0.62f + 0.3f * texel.grain), texel.wet *= 0.6f;
            break;
        default:
            break;
    }
    return texel;
}

Canvas PaintLayer(RoadLayer layer, WallStyle style) {
    Canvas canvas(Across, Along);
    canvas.Paint(canvas.All(), [&](int px, int py, Vec4) {
        const auto texel = TexelOf(layer, style, px, py);
        return Vec4(texel.colour, texel.wet);
    });
    return canvas;
}

}  // namespace

std::vector<Canvas> PaintRoadLayers(WallStyle style) {
    std::vector<Canvas> layers;
    for (int layer = 0; layer < int(RoadLayer::Count); ++layer) layers.push_back(PaintLayer(RoadLayer(layer), style));
    return layers;
}

}  // namespace cook
