// Things at the roadside as they are seen from a few metres. Their outlines and colours are those of Props.cpp.
#include <numbers>

#include "cooker/city/Props.h"

namespace cook {
namespace {

using Look = CityModel::Look;

constexpr float Turn = 2 * std::numbers::pi_v<float>;

Vec3 OnRing(const Frame3& frame, float turn, float radius, float height) {
    return frame.At(std::cos(turn * Turn) * radius, height, std::sin(turn * Turn) * radius);
}

// Boards between battens.
void AddCrate(CityModel& model, const Frame3& frame, Vec3 size) {
    constexpr float Batten = 0.07f, Deep = 0.018f;
    const Vec3 half = size * 0.5f;
    model.Box(frame, {-half.x + Deep, Deep, -half.z + Deep}, {half.x - Deep, size.y - Deep, half.z - Deep},
              CityModel::Of(Detail::Slats, Vec3(1.4f)), true);
    const Look batten = CityModel::Painted(0xC09460, 1.15f), upright = CityModel::Painted(0xAA8050, 1.15f);
    for (const float x : {-half.x, half.x - Batten})
        for (const float z : {-half.z, half.z - Batten})
            model.Box(frame, {x, 0, z}, {x + Batten, size.y, z + Batten}, upright);
    for (const float y : {0.0f, size.y - Batten}) {
        for (const float z : {-half.z, half.z - Batten})
            model.Box(frame, {-half.x + Batten, y, z}, {half.x - Batten, y + Batten, z + Batten}, batten, y > 0);
        for (const float x : {-half.x, half.x - Batten})
            model.Box(frame, {x, y, -half.z + Batten}, {x + Batten, y + Batten, half.z - Batten}, batten, y > 0);
    }
}

// A round cloth that hangs in folds, a candle in a glass and two cups.
void AddTable(CityModel& model, const Frame3& frame, float radius, float height) {
    constexpr int Folds = 12;
    const Look cloth = CityModel::Painted(0xF0E4D0, 1.35f), steel = CityModel::Painted(0x3A3640),
               china = CityModel::Painted(0xFFF6E8, 1.6f), glaze = CityModel::Painted(0x2E9C98, 1.5f);
    std::vector<CityModel::Corner> corners;
    for (const auto& [out, drop, wave] : {std::tuple{1.05f, 0.24f, 0.05f}, {1.03f, 0.16f, 0.035f}, {1.0f, 0.02f, 0.0f}})
        for (int k = 0; k < Folds * 2; ++k) {
            const float fold = k % 2 ? 1.0f : -1.0f;
            corners.push_back({OnRing(frame, float(k) / (Folds * 2), radius * (out + wave * fold), height - drop),
                               drop > 0.2f ? Vec3(0.92f, 0.36f, 0.42f) : Vec3(1 + 0.12f * fold * wave / 0.035f)});
        }
    model.Sheet(corners, Folds * 2, true, cloth);
    model.Lathe(frame, {{height - 0.02f, radius}, {height, radius * 0.97f}, {height, 0}}, Folds * 2, cloth);
    model.Lathe(frame, {{0, 0.27f}, {0.03f, 0.25f}, {0.07f, 0.05f}, {height - 0.05f, 0.035f}}, 10, steel);
    model.Lathe(frame, {{height, 0.045f}, {height + 0.11f, 0.06f}, {height + 0.11f, 0}}, 8,
                CityModel::Lit(Shining(0xFFC070) * 1.4f));
    for (const float side : {-1.0f, 1.0f}) {
        const Frame3 cup{frame.At(side * radius * 0.55f, height, side * 0.1f), frame.forward};
        model.Lathe(cup, {{0, 0.06f}, {0.015f, 0.1f}, {0.012f, 0}}, 10, glaze);
        model.Lathe(cup, {{0.012f, 0.03f}, {0.05f, 0.055f}, {0.09f, 0.06f}, {0.078f, 0.05f}}, 8, china);
        model.Lathe(cup, {{0.075f, 0.054f}, {0.075f, 0}}, 8, CityModel::Painted(0x4A2A20));
    }
}

// A limit that nobody keeps.
void AddSign(CityModel& model, const Frame3& frame, float radius, float height) {
    constexpr int Sides = 24;
    const Look steel = CityModel::Painted(0x8A8690), red = CityModel::Painted(0xC8322E, 1.5f),
               white = CityModel::Painted(0xF4F0E8, 1.6f);
    const float middle = height - radius;
    model.Lathe(frame, {{0, 0.075f}, {0.05f, 0.07f}, {0.07f, 0.038f}, {height, 0.036f}, {height + 0.02f, 0}}, 10,
                steel);
    for (const float face : {-1.0f, 1.0f}) {
        const auto at = [&](float x, float y, float out) { return frame.At(x * face, middle + y, out * face); };
        for (int side = 0; side < Sides; ++side) {
            const auto rim = [&](int k, float share, float out) {
                const float angle = float(k) * Turn / Sides;
                return at(-std::cos(angle) * radius * share, std::sin(angle) * radius * share, out);
            };
            model.Quad(rim(side, 1, 0.05f), rim(side + 1, 1, 0.05f), rim(side + 1, 0.74f, 0.055f),
                       rim(side, 0.74f, 0.055f), red);
            model.Triangle(rim(side, 0.74f, 0.055f), rim(side + 1, 0.74f, 0.055f), at(0, 0, 0.055f), white);
            model.Quad(rim(side, 1, 0), rim(side + 1, 1, 0), rim(side + 1, 1, 0.05f), rim(side, 1, 0.05f), steel);
        }
    }
    AddLimit(model, frame, radius, middle, CityModel::Painted(0x1A1820));
}

void AddBin(CityModel& model, const Frame3& frame, float radius, float height) {
    const Look steel = CityModel::Painted(0x3A5258, 1.25f), lid = CityModel::Painted(0x2A3E44, 1.4f);
    const Look ribs = CityModel::Of(Detail::RollerDoor);
    model.Lathe(frame, {{0, radius * 0.9f}, {0.05f, radius * 0.92f}, {0.06f, radius * 0.87f}}, 16, steel);
    model.Drum(frame, 0.05f, height * 0.9f, radius * 0.88f, radius, 16,
               {CityLayer::Details, Vec3(0.5f, 0.9f, 0.85f), ribs.uvLow, ribs.uvHigh}, false);
    model.Lathe(frame,
                {{height * 0.88f, radius * 1.0f},
                 {height * 0.89f, radius * 1.05f},
                 {height * 0.93f, radius * 1.05f},
                 {height * 0.96f, radius * 0.9f},
                 {height, radius * 0.5f},
                 {height * 1.005f, 0}},
                16, lid);
    // A handle on its lid, and one at each side.
    model.Box(frame, {-0.11f, height, -0.015f}, {0.11f, height + 0.045f, 0.015f}, steel, true);
    for (const float side : {-1.0f, 1.0f}) {
        const float inner = side * radius * 0.94f, outer = side * (radius * 0.97f + 0.05f);
        model.Box(frame, {std::min(inner, outer), height * 0.7f, -0.09f},
                  {std::max(inner, outer), height * 0.73f, 0.09f}, steel, true);
    }
}

void AddStool(CityModel& model, const Frame3& frame, float radius, float height) {
    const Look seat = CityModel::Painted(0x2E8C88, 1.3f), steel = CityModel::Painted(0x4A4650);
    model.Lathe(frame,
                {{height - 0.09f, radius * 0.86f},
                 {height - 0.07f, radius},
                 {height - 0.025f, radius},
                 {height, radius * 0.86f},
                 {height - 0.005f, 0}},
                14, seat);
    for (int leg = 0; leg < 4; ++leg) {
        const float turn = (float(leg) + 0.5f) / 4, next = turn + 0.25f;
        model.Beam(OnRing(frame, turn, radius * 0.95f, 0), OnRing(frame, turn, radius * 0.6f, height - 0.07f), 0.016f,
                   steel);
        model.Beam(OnRing(frame, turn, radius * 0.83f, height * 0.32f),
                   OnRing(frame, next, radius * 0.83f, height * 0.32f), 0.01f, steel);
    }
}

// Cloth that sags between its ribs, with a hem.
void AddParasol(CityModel& model, const Frame3& frame, Vec3 half, float height) {
    constexpr int Sides = 8;
    const Look wood = CityModel::Painted(0xC8A078, 1.1f);
    const auto place = [&](float side, float share, float drop) {
        const float sag = std::abs(side - std::round(side)) * 0.14f * share;
        const float radius = share * (1 - sag * 0.6f);
        const float angle = side * Turn / Sides;
        return frame.At(std::cos(angle) * half.x * radius, height - 0.42f * share - sag * 0.45f - drop,
                        std::sin(angle) * half.z * radius);
    };
    for (int side = 0; side < Sides; ++side) {
        const auto cloth = CityModel::Painted(side % 2 ? 0xF4EADC : 0xD8402E, 1.3f);
        auto below = cloth, hem = cloth;
        below.tint *= 0.62f, hem.tint *= 0.85f;
        for (const float part : {0.0f, 0.5f}) {
            const float from = float(side) + part, to = from + 0.5f;
            const Vec3 top = place(from, 0, 0);
            const auto panel = [&](float inner, float outer) {
                const Vec3 a = place(from, outer, 0), b = place(to, outer, 0), c = place(to, inner, 0),
                           d = place(from, inner, 0);
                model.Quad(a, b, c, d, cloth), model.Quad(b, a, d, c, below);
            };
            model.Triangle(place(from, 0.5f, 0), place(to, 0.5f, 0), top, cloth);
            model.Triangle(place(to, 0.5f, 0), place(from, 0.5f, 0), top, below);
            panel(0.5f, 1);
            const float deep = part > 0 ? 0.16f : 0.1f, next = part > 0 ? 0.1f : 0.16f;
            model.QuadBothSides(place(from, 1, deep), place(to, 1, next), place(to, 1, 0), place(from, 1, 0), hem);
        }
        model.Beam(frame.At(0, height - 0.62f, 0), place(float(side), 0.62f, 0.02f), 0.009f, wood);
    }
    model.Lathe(frame, {{0, 0.24f}, {0.05f, 0.22f}, {0.08f, 0.05f}, {0.1f, 0.03f}}, 12, CityModel::Painted(0x4A4650));
    model.Lathe(frame, {{0.1f, 0.026f}, {height, 0.024f}, {height + 0.03f, 0.04f}, {height + 0.08f, 0}}, 8, wood);
}

}  // namespace

void AddLimit(CityModel& model, const Frame3& frame, float radius, float middle, const Look& look) {
    const float u = radius * 0.085f;  // a stroke's width
    for (const float face : {-1.0f, 1.0f}) {
        // Corners from the left to the right, as one sees them who looks at this face.
        const auto quad = [&](Vec2 low, Vec2 high) {
            const auto at = [&](float x, float y) { return frame.At(x * u * face, middle + y * u, 0.062f * face); };
            model.Quad(at(high.x, low.y), at(low.x, low.y), at(low.x, high.y), at(high.x, high.y), look);
        };
        // 5
        quad({1, 2}, {4, 3}), quad({3, 0}, {4, 2}), quad({1, -0.2f}, {3.4f, 0.8f});
        quad({0.6f, -2.2f}, {1.6f, 0.2f}), quad({1.2f, -3}, {4, -2});
        // 0
        quad({-4, -2.4f}, {-3, 2.4f}), quad({-1.6f, -2.4f}, {-0.6f, 2.4f});
        quad({-3.5f, 2}, {-1.1f, 3}), quad({-3.5f, -3}, {-1.1f, -2});
    }
}

void AddCloseProp(CityModel& model, const Frame3& frame, PropShape shape, Vec3 size) {
    const Vec3 half = size * 0.5f;
    const float height = size.y;
    const Look orange = CityModel::Painted(0xF0622E, 1.5f), white = CityModel::Painted(0xF4F0E8, 1.8f);
    switch (shape) {
        case PropShape::Crate:
            return AddCrate(model, frame, size);
        case PropShape::Bollard:
            model.Lathe(frame, {{0, half.x * 1.3f}, {0.04f, half.x * 1.25f}, {0.07f, half.x}}, 14,
                        CityModel::Painted(0x2A2630));
            model.Lathe(frame,
                        {{0.05f, half.x},
                         {height * 0.86f, half.x * 0.82f},
                         {height * 0.92f, half.x * 0.7f},
                         {height * 0.94f, 0}},
                        14, CityModel::Painted(0xE8622E, 1.3f));
            for (const float low : {0.44f, 0.62f})
                model.Lathe(frame, {{height * low, half.x * 0.94f}, {height * (low + 0.13f), half.x * 0.9f}}, 14,
                            white);
            return;
        case PropShape::Table:
            return AddTable(model, frame, half.x, height);
        case PropShape::Sign:
            return AddSign(model, frame, half.x, height);
        case PropShape::Bin:
            return AddBin(model, frame, half.x, height);
        case PropShape::Cone:
            model.Box(frame, {-half.x, 0, -half.z}, {half.x, 0.025f, half.z}, CityModel::Painted(0x2A2630));
            model.Box(frame, {-half.x * 0.94f, 0.025f, -half.z * 0.94f}, {half.x * 0.94f, 0.045f, half.z * 0.94f},
                      CityModel::Painted(0xE8522E, 1.4f));
            model.Lathe(frame,
                        {{0.045f, half.x * 0.8f},
                         {0.07f, half.x * 0.7f},
                         {height - 0.01f, 0.035f},
                         {height, 0.02f},
                         {height, 0}},
                        16, orange);
            for (const auto& [low, high] : {std::pair{0.36f, 0.56f}, {0.68f, 0.8f}}) {
                const auto radius = [&](float share) { return glm::mix(half.x * 0.72f, 0.035f, share) + 0.004f; };
                model.Lathe(frame, {{height * low, radius(low)}, {height * high, radius(high)}}, 16, white);
            }
            return;
        case PropShape::Stool:
            return AddStool(model, frame, half.x, height);
        case PropShape::Parasol:
            return AddParasol(model, frame, half, height);
    }
}

}  // namespace cook
