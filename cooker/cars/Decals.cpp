#include "cooker/cars/Decals.h"

#include <algorithm>
#include <numbers>

#include "cooker/Generator.h"
#include "engine/graphics/Texture.h"

namespace cook {
namespace {

constexpr float Pi = std::numbers::pi_v<float>;
using Shape = std::function<float(Vec2)>;

Shape Disc(Vec2 centre, float radius) {
    return [=](Vec2 p) { return glm::length(p - centre) - radius; };
}
Shape Bar(Vec2 a, Vec2 b, float half) {
    return [=](Vec2 p) {
        const Vec2 along = b - a;
        return glm::length(p - a - along * std::clamp(glm::dot(p - a, along) / glm::dot(along, along), 0.0f, 1.0f)) -
               half;
    };
}
Shape Polygon(std::vector<Vec2> corners) {
    return [corners = std::move(corners)](Vec2 p) {
        float nearest = 1e9f;
        bool isInside = false;
        for (std::size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
            const Vec2 a = corners[i], b = corners[j], along = b - a;
            const float t = std::clamp(glm::dot(p - a, along) / glm::dot(along, along), 0.0f, 1.0f);
            nearest = std::min(nearest, glm::length(p - a - along * t));
            if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (p.y - a.y) / (b.y - a.y) * (b.x - a.x)) isInside = !isInside;
        }
        return isInside ? -nearest : nearest;
    };
}
Shape Together(std::vector<Shape> shapes) {
    return [shapes = std::move(shapes)](Vec2 p) {
        float nearest = 1e9f;
        for (const auto& shape : shapes) nearest = std::min(nearest, shape(p));
        return nearest;
    };
}
Shape Outline(Shape shape, float half) {
    return [=](Vec2 p) { return std::abs(shape(p)) - half; };
}
// A stroke along a curve that is given by points.
Shape Stroke(const std::function<Vec2(float)>& curve, float half, int steps = 24) {
    std::vector<Shape> parts;
    for (int i = 0; i < steps; ++i)
        parts.push_back(Bar(curve(float(i) / float(steps)), curve(float(i + 1) / float(steps)), half));
    return Together(std::move(parts));
}
Vec2 OnCircle(Vec2 centre, float radius, float degrees) {
    return centre + radius * Vec2{std::cos(glm::radians(degrees)), std::sin(glm::radians(degrees))};
}
Shape Arc(Vec2 centre, float radius, float from, float to, float half) {
    return Stroke([=](float t) { return OnCircle(centre, radius, from + (to - from) * t); }, half);
}

Shape Star() {
    std::vector<Vec2> corners;
    for (int i = 0; i < 10; ++i) corners.push_back(OnCircle({0, -0.04f}, i % 2 ? 0.2f : 0.5f, 90 + 36.0f * float(i)));
    return Polygon(corners);
}
// Segments like those of a clock: top, upper right, lower right, bottom, lower left, upper left, middle.
Shape Digit(int digit) {
    static constexpr const char* Lit[] = {"012345", "12",     "01643", "01623",   "5612",
                                          "05623",  "056234", "012",   "0123456", "016523"};
    constexpr float X = 0.2f, Y = 0.41f, Half = 0.075f;
    const Vec2 ends[7][2] = {{{-X, Y}, {X, Y}},   {{X, Y}, {X, 0}},   {{X, 0}, {X, -Y}}, {{-X, -Y}, {X, -Y}},
                             {{-X, 0}, {-X, -Y}}, {{-X, Y}, {-X, 0}}, {{-X, 0}, {X, 0}}};
    std::vector<Shape> parts;
    for (const char* segment = Lit[digit]; *segment; ++segment)
        parts.push_back(Bar(ends[*segment - '0'][0], ends[*segment - '0'][1], Half));
    return Together(std::move(parts));
}
// A round foot that runs out into a bent tip.
Shape Teardrop(Vec2 foot, float radius, float height, float lean) {
    return [=](Vec2 p) {
        float nearest = 1e9f;
        for (int i = 0; i <= 20; ++i) {
            const float t = float(i) / 20;
            const Vec2 middle = foot + Vec2{lean * t * t, height * t};
            nearest = std::min(nearest, glm::length(p - middle) - radius * std::pow(1 - t, 0.8f));
        }
        return nearest;
    };
}

std::vector<Decal> MakeDecals() {
    std::vector<Decal> decals{
        {"disc", 1, Disc({0, 0}, 0.48f)},
        {"ring", 1, Outline(Disc({0, 0}, 0.405f), 0.075f)},
        {"square", 1, Polygon({{-0.48f, -0.48f}, {0.48f, -0.48f}, {0.48f, 0.48f}, {-0.48f, 0.48f}})},
        {"triangle", 1, Polygon({{-0.48f, -0.42f}, {0.48f, -0.42f}, {0, 0.42f}})},
        {"star", 1, Star()},
        {"stripe", 8, Polygon({{-3.9f, -0.46f}, {3.9f, -0.46f}, {3.9f, 0.46f}, {-3.9f, 0.46f}})},
        {"chevron", 1,
         Polygon({{-0.46f, 0.05f}, {0, 0.46f}, {0.46f, 0.05f}, {0.46f, -0.40f}, {0, 0.02f}, {-0.46f, -0.40f}})},
        {"slash", 2, Polygon({{-0.95f, -0.46f}, {0.35f, -0.46f}, {0.95f, 0.46f}, {-0.35f, 0.46f}})},
        {"anchor", 1,
         Together({Outline(Disc({0, 0.35f}, 0.08f), 0.032f), Bar({0, 0.27f}, {0, -0.38f}, 0.042f),
                   Bar({-0.17f, 0.16f}, {0.17f, 0.16f}, 0.036f), Arc({0, -0.04f}, 0.35f, 205, 335, 0.042f),
                   Polygon({{-0.46f, -0.10f}, {-0.22f, -0.13f}, {-0.36f, -0.28f}}),
                   Polygon({{0.46f, -0.10f}, {0.22f, -0.13f}, {0.36f, -0.28f}})})},
        {"gull", 1,
         Together({Arc({-0.225f, -0.13f}, 0.26f, 25, 160, 0.05f), Arc({0.225f, -0.13f}, 0.26f, 20, 155, 0.05f)})},
        {"wave", 4, Stroke([](float t) { return Vec2{-1.85f + 3.7f * t, 0.24f * std::sin(t * 6 * Pi)}; }, 0.14f, 72)},
        {"flame", 1,
         Together({Teardrop({0, -0.22f}, 0.24f, 0.66f, 0.05f), Teardrop({-0.25f, -0.30f}, 0.15f, 0.42f, -0.05f),
                   Teardrop({0.25f, -0.30f}, 0.15f, 0.46f, 0.08f)})},
        {"bolt", 1,
         Polygon(
             {{0.12f, 0.48f}, {-0.30f, -0.06f}, {-0.04f, -0.06f}, {-0.14f, -0.48f}, {0.30f, 0.10f}, {0.04f, 0.10f}})},
        {"bell", 1,
         Together(
             {Disc({0, 0.08f}, 0.24f), Polygon({{-0.24f, 0.08f}, {0.24f, 0.08f}, {0.36f, -0.26f}, {-0.36f, -0.26f}}),
              Bar({-0.36f, -0.27f}, {0.36f, -0.27f}, 0.035f), Disc({0, -0.37f}, 0.075f), Disc({0, 0.36f}, 0.05f)})}};
    for (int digit = 0; digit < 10; ++digit) decals.push_back({"n" + std::to_string(digit), 0.6f, Digit(digit)});
    return decals;
}

const bool KnowsDecals =
    AddGenerator({"decals", "cars/decals.json", [](Job& job) {
                      for (const auto& name : job.Document<std::vector<std::string>>()) {
                          const auto found = std::ranges::find(Decals(), name, &Decal::name);
                          if (found == Decals().end())
                              throw std::runtime_error("nobody knows how to draw the decal \"" + name + "\"");
                          job.Add("decals/" + name, "texture", DrawDecal(*found));
                      }
                  }});

}  // namespace

const std::vector<Decal>& Decals() {
    static const auto decals = MakeDecals();
    return decals;
}

std::string DrawDecal(const Decal& decal) {
    constexpr int Size = 256;
    constexpr float Reach = 0.12f;  // distances beyond it look the same
    const int width = decal.aspect >= 1 ? Size : int(Size * decal.aspect) / 4 * 4;
    const int height = decal.aspect >= 1 ? std::max(int(Size / decal.aspect), 64) : Size;
    const auto texture = MakeOwned<Texture>(
        TextureShape{.width = width, .height = height, .format = TextureFormat::R8, .hasMips = true});
    auto pixel = texture->Pixels().begin();
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const Vec2 place{((float(x) + 0.5f) / float(width) - 0.5f) * decal.aspect,
                             0.5f - (float(y) + 0.5f) / float(height)};
            *pixel++ =
                std::uint8_t(std::lround(std::clamp(0.5f - decal.distance(place) / Reach / 2, 0.0f, 1.0f) * 255));
        }
    }
    return texture->Write();
}

}  // namespace cook
