#include "cooker/city/near/Posts.h"

#include <algorithm>
#include <numbers>

namespace cook {
namespace {

using Ring = CityModel::Ring;

constexpr float Pi = std::numbers::pi_v<float>;

}  // namespace

void AddPost(CityModel& model, float height) {
    const CityModel::Look steel = CityModel::Painted(0x4A4858, 1.15f);
    const auto ring = [](float y, float radius, float shade = 1) {
        return Ring{{0, y, 0}, radius, radius, Vec3(shade)};
    };
    model.Limb(
        std::array{ring(-0.05f, 0.17f, 0.5f), ring(0.03f, 0.17f, 0.8f), ring(0.045f, 0.162f, 1.2f),
                   ring(0.06f, 0.125f, 1), ring(0.1f, 0.116f, 0.85f), ring(0.9f, 0.108f), ring(0.92f, 0.12f, 1.2f),
                   ring(0.97f, 0.12f, 1.1f), ring(0.99f, 0.1f, 0.8f), ring(1.1f, 0.078f), ring(1.12f, 0.084f, 1.2f),
                   ring(1.15f, 0.084f, 1.1f), ring(1.17f, 0.074f, 0.9f), ring(height * 0.6f, 0.068f),
                   ring(height + 0.02f, 0.062f), ring(height + 0.06f, 0.05f, 1.2f), ring(height + 0.08f, 0.001f, 1.2f)},
        14, {1, 0, 0}, steel, Up);
    // Bolts hold it.
    for (int bolt = 0; bolt < 4; ++bolt) {
        const float angle = Pi / 4 + float(bolt) * Pi / 2;
        const Frame3 at{{std::cos(angle) * 0.144f, 0, std::sin(angle) * 0.144f}};
        model.Drum(at, 0.03f, 0.068f, 0.012f, 0.012f, 6, steel);
    }
    // Its door looks away from the road.
    const auto door = [&](float half, float low, float high, float out, const CityModel::Look& look) {
        std::vector<CityModel::Corner> corners;
        for (const float y : {low, high})
            for (int column = 0; column < 5; ++column) {
                const float angle = -Pi / 2 + half * (float(column) / 2 - 1),
                            radius = glm::mix(0.116f, 0.108f, (y - 0.1f) / 0.8f) + out;
                corners.push_back({{std::cos(angle) * radius, y, std::sin(angle) * radius}});
            }
        model.Sheet(corners, 5, false, look);
    };
    door(0.52f, 0.28f, 0.74f, 0.002f, CityModel::Painted(0x1E1C26));
    door(0.46f, 0.29f, 0.73f, 0.005f, CityModel::Painted(0x5A5868, 1.1f));
    door(0.07f, 0.5f, 0.53f, 0.009f, CityModel::Painted(0x16141C));
}

void AddSignalHead(CityModel& model, bool isGreen) {
    const CityModel::Look shell = CityModel::Painted(0x1E1C28, 1.2f);
    constexpr float Wide = 0.17f, High = 0.53f, Deep = 0.12f;
    constexpr int Sides = 20;
    // Its corners are round.
    const auto outline = [&](float z, float shrunk, float shade) {
        std::vector<CityModel::Corner> corners;
        for (int side = 0; side < Sides; ++side) {
            const float angle = -float(side) * 2 * Pi / Sides, radius = 0.07f - shrunk * 0.5f;
            const Vec2 way(std::cos(angle), std::sin(angle));
            corners.push_back({{(way.x > 0 ? 1 : -1) * (Wide - 0.07f) + way.x * radius,
                                (way.y > 0 ? 1 : -1) * (High - 0.07f) + way.y * radius, z},
                               Vec3(shade)});
        }
        return corners;
    };
    std::vector<CityModel::Corner> box;
    const auto add = [&](std::vector<CityModel::Corner> corners) {
        box.insert(box.end(), corners.begin(), corners.end());
    };
    const auto middle = [&](float z) { return std::vector<CityModel::Corner>(Sides, {{0, 0, z}, Vec3(1)}); };
    add(middle(-Deep)), add(outline(-Deep, 0.03f, 0.8f)), add(outline(-Deep + 0.02f, 0, 1)),
        add(outline(Deep - 0.02f, 0, 1));
    add(outline(Deep, 0.03f, 1.3f)), add(middle(Deep));
    model.Sheet(box, Sides, true, shell);
    constexpr struct {
        std::uint32_t lit, dark;
    } Lamps[] = {{0xFF2A2A, 0x4A1820}, {0xFFB030, 0x4A3418}, {0x2EFFA0, 0x123E30}};
    for (int lamp = 0; lamp < 3; ++lamp) {
        const float y = 0.35f - 0.35f * float(lamp);
        const bool isLit = lamp == (isGreen ? 2 : 0);
        const auto ring = [&](float z, float radius, float shade = 1) {
            return Ring{{0, y, z}, radius, radius, Vec3(shade)};
        };
        const CityModel::Look glass =
            isLit ? CityModel::Lit(Shining(Lamps[lamp].lit) * 1.4f) : CityModel::Painted(Lamps[lamp].dark, 1.3f);
        model.Limb(std::array{ring(Deep - 0.01f, 0.115f, 0.7f), ring(Deep + 0.015f, 0.09f),
                              ring(Deep + 0.028f, 0.045f, isLit ? 1.25f : 1.6f),
                              ring(Deep + 0.032f, 0.001f, isLit ? 1.3f : 1.8f)},
                   16, {1, 0, 0}, glass, Vec3(0, 0, 1));
        // A hood over it, from outside and from below.
        std::vector<CityModel::Corner> outside, inside;
        for (const float z : {Deep - 0.005f, Deep + 0.15f})
            for (int k = 0; k <= 12; ++k) {
                const float share = float(k) / 12, angle = (-0.12f + 1.24f * share) * Pi,
                            back = (Deep + (z - Deep) * (0.4f + 0.6f * std::max(std::sin(angle), 0.0f)));
                outside.push_back({{std::cos(angle) * 0.13f, y + std::sin(angle) * 0.13f, back}});
            }
        for (const std::size_t row : {1u, 0u})
            for (std::size_t k = 0; k <= 12; ++k) {
                auto corner = outside[row * 13 + k];
                corner.place.x *= 0.95f, corner.place.y = y + (corner.place.y - y) * 0.95f, corner.shade = Vec3(0.5f);
                inside.push_back(corner);
            }
        // Both as seen from their own side.
        std::ranges::reverse(std::span(outside).first(13)), std::ranges::reverse(std::span(outside).subspan(13));
        std::ranges::reverse(std::span(inside).first(13)), std::ranges::reverse(std::span(inside).subspan(13));
        model.Sheet(outside, 13, false, shell), model.Sheet(inside, 13, false, shell);
    }
}

}  // namespace cook
