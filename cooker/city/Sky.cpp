#include "cooker/city/Sky.h"

#include <numbers>

#include "cooker/Parallel.h"
#include "engine/render/WorldLook.h"

namespace cook {
namespace {

constexpr float Turn = 2 * std::numbers::pi_v<float>;
constexpr float Lowest = -0.08f;

float HeightAt(float v) { return Lowest + (1 - Lowest) * v * v; }  // of a direction, by the picture's share

Vec3 SunOf(const LightPlan& light) {
    const float heading = glm::radians(light.SunHeading), lift = glm::radians(light.SunHeight);
    return {std::sin(heading) * std::cos(lift), std::sin(lift), std::cos(heading) * std::cos(lift)};
}

}  // namespace

Vec3 SkyColour(const LightPlan& light, Vec3 direction, bool hasClouds) {
    const Vec3 sun = SunOf(light);
    const Vec2 flat = Vec2(direction.x, direction.z) + 1e-5f;
    const float facing = glm::dot(glm::normalize(flat), glm::normalize(Vec2(sun.x, sun.z))) * 0.5f + 0.5f;
    const float towards = std::clamp(facing * facing * facing, 0.0f, 1.0f);
    // From the horizon up. The plan's own colours tint the bands.
    const Vec3 sky = light.Sky.Rgb(), glow = light.Horizon.Rgb();
    const Vec3 away[] = {glm::mix(AsSeen(0x6E4B9A), light.Fog.Rgb(), 0.4f), glm::mix(AsSeen(0x44387F), sky, 0.5f),
                         glm::mix(AsSeen(0x262A63), sky, 0.3f), AsSeen(0x171B47), AsSeen(0x0D1033)};
    const Vec3 near[] = {glm::mix(AsSeen(0xFF9C66), light.Sun.Rgb(), 0.4f), glm::mix(AsSeen(0xF2617A), glow, 0.45f),
                         glm::mix(AsSeen(0x8E3F97), sky, 0.25f), glm::mix(AsSeen(0x3B2A78), sky, 0.3f),
                         AsSeen(0x0D1033)};
    Vec3 bands[5];
    for (int k = 0; k < 5; ++k) bands[k] = glm::mix(away[k], near[k], towards);
    const float height = std::max(direction.y, 0.0f);
    Vec3 colour = glm::mix(bands[0], bands[1], Smoothly(0, 0.13f, height));
    colour = glm::mix(colour, bands[2], Smoothly(0.09f, 0.3f, height));
    colour = glm::mix(colour, bands[3], Smoothly(0.22f, 0.5f, height));
    colour = glm::mix(colour, bands[4], Smoothly(0.42f, 0.95f, height));
    if (hasClouds && height > 0) {
        const float around = std::atan2(direction.x, direction.z) / Turn + 0.5f;
        const float cloud = Noise(around * 20, std::pow(height, 0.55f) * 26 + 3, 20, 5);
        const float share =
            Smoothly(0.5f, 0.68f, cloud) * Smoothly(0.015f, 0.07f, height) * Smoothly(0.7f, 0.25f, height);
        const Vec3 lit = glm::mix(AsSeen(0x6A4A93), AsSeen(0xFFAA78), towards);
        const Vec3 dark = glm::mix(AsSeen(0x2C2860), AsSeen(0x9A3F7E), towards);
        colour = glm::mix(colour, glm::mix(lit, dark, Smoothly(0.54f, 0.68f, cloud)), share * 0.75f);
        const float disc = std::max(glm::dot(direction, sun), 0.0f);
        colour = glm::mix(colour, AsSeen(0xFFE2B0),
                          std::min(1.0f, std::pow(disc, 600.0f) * 0.9f + std::pow(disc, 60.0f) * 0.42f));
        colour += Vec3(0.16f, 0.06f, 0.02f) * std::pow(disc, 14.0f);
    }
    return glm::min(colour, Vec3{1});
}

Canvas PaintSky(const LightPlan& light) {
    constexpr int Width = 2048, Height = 512;
    Canvas canvas(Width, Height);
    // Far hills, and the roofs of other quarters before them.
    std::vector<float> hills, roofs;
    Dice dice(4242);
    for (int x = 0; x < Width; ++x) hills.push_back(0.012f + 0.045f * Noise(float(x) / 64, 3.5f, 32, 5));
    while (int(roofs.size()) < Width) {
        const float height = dice.Between(0.003f, 0.013f) + (dice.Falls(0.12f) ? dice.Between(0.004f, 0.016f) : 0);
        roofs.insert(roofs.end(), std::size_t(2 + dice.Below(6)), height);
    }
    const auto paint = [&](int from, int to) {
        canvas.Paint({0, from, Width, to}, [&](int x, int y, Vec4) {
            const float height = HeightAt(float(y) / (Height - 1)), around = (float(x) + 0.5f) / Width * Turn;
            const float across = std::sqrt(std::max(0.0f, 1 - height * height));
            const Vec3 direction(std::sin(around) * across, height, std::cos(around) * across);
            Vec3 colour = SkyColour(light, direction);
            const Vec3 haze = SkyColour(light, {direction.x, 0, direction.z}, false);
            if (height > 0.18f && HashOf(x, y) % 2600 == 0)
                colour += 0.6f * ChanceAt(x, y + 1) * Smoothly(0.18f, 0.5f, height);
            const auto stand = [&](float top, Vec3 tint, float share) {
                colour = glm::mix(colour, glm::mix(haze, tint, share), Smoothly(top + 0.0012f, top - 0.0012f, height));
            };
            stand(hills[std::size_t(x)], AsSeen(0x4A2F78), 0.34f);
            stand(roofs[std::size_t(x)], AsSeen(0x35245F), 0.5f);
            colour = glm::mix(colour, haze, 0.85f * Smoothly(0.03f, -0.004f, height));
            return Vec4(colour * colour, 0);
        });
    };
    EachAtOnce(8, [&](std::size_t k) { paint(int(k) * Height / 8, int(k + 1) * Height / 8); });
    return canvas;
}

MeshData MakeSkyDome() {
    constexpr int Around = 32, Up = 9;
    MeshData mesh;
    for (int row = 0; row <= Up; ++row)
        for (int column = 0; column <= Around; ++column) {
            const float v = float(row) / Up, height = HeightAt(v), angle = float(column) * Turn / Around;
            const float across = std::sqrt(std::max(0.0f, 1 - height * height));
            MeshVertex vertex{};
            vertex.position = {std::sin(angle) * across, row == 0 ? -0.6f : height, std::cos(angle) * across};
            vertex.uv[0] = std::int16_t(float(column) / Around * WorldLook::SkyUvScale);
            vertex.uv[1] = std::int16_t((1 - v) * WorldLook::SkyUvScale);
            mesh.vertices.push_back(vertex);
        }
    for (std::uint32_t row = 0; row < Up; ++row)
        for (std::uint32_t column = 0; column < Around; ++column) {
            const std::uint32_t a = row * (Around + 1) + column, b = a + Around + 1;
            mesh.indices.insert(mesh.indices.end(), {a, b, b + 1, a, b + 1, a + 1});  // seen from within
        }
    mesh.UpdateBounds();
    return mesh;
}

}  // namespace cook
