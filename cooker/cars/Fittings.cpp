#include "cooker/cars/Fittings.h"

#include <algorithm>
#include <map>
#include <span>
#include <stdexcept>

#include "cooker/cars/Lettering.h"

namespace cook {
namespace {

// A shell that is drawn back at its outer end, a glass in its flat rear, an arm from the foot of the window.
void AddMirrors(const Bodyshop& shop, CarMesh& mesh) {
    const auto& mirror = shop.Document().Mirror;
    const bool isFine = shop.GetDetail().level == 0;
    const std::size_t first = mesh.Count();
    // From the rim round the glass, which lies at the rear, to the nose; u runs round it.
    const auto rim = [&](float u, float size) {
        const float angle = u * 6.28318f;
        Vec2 place{std::sin(angle), std::cos(angle)};
        place = glm::sign(place) * glm::pow(glm::abs(place), Vec2{mirror.Squareness}) * size;
        return place * Vec2{1, 1 - 0.16f * place.x};
    };
    const auto shell = [&](float u, float v) {
        const float ahead = std::sin(v * 1.5708f), size = std::pow(std::max(1 - std::pow(ahead, 2.6f), 0.0f), 0.42f);
        const Vec2 place = rim(u, size);
        const float back = 0.45f + 0.5f * std::max(place.x, 0.0f) * ahead;
        return mirror.At + Vec3{place, ahead * 1.5f - back} * mirror.Size;
    };
    mesh.Patch(isFine ? 20 : 8, isFine ? 6 : 3, shell, {});
    // Which way it faces is worked out, not taken from its few triangles: they would show as facets.
    const float power = 2 / mirror.Squareness;
    for (auto& face : std::span(mesh.faces).subspan(first))
        for (auto& corner : face.corners) {
            const Vec3 away = (corner.position - mirror.At) / mirror.Size;
            const Vec2 side = glm::abs(Vec2(away)), steep = glm::sign(Vec2(away)) * glm::pow(side, Vec2{power - 1});
            const float size = std::pow(std::pow(side.x, power) + std::pow(side.y, power) + 1e-6f, 1 / power);
            const float ahead = std::clamp((away.z + 0.45f) / 1.5f, 0.0f, 1.0f);
            corner.normal =
                glm::normalize(Vec3{steep * std::pow(size, 2.4f - power), 0.7f * std::pow(ahead, 1.6f)} / mirror.Size);
        }
    std::vector<Vec2> edge, glass;
    for (int i = 0; i < (isFine ? 20 : 8); ++i) {
        const Vec2 place = rim(float(i) / (isFine ? 20.0f : 8.0f), 1) * Vec2{-mirror.Size.x, mirror.Size.y};
        edge.push_back(place), glass.push_back(place * 0.86f);
    }
    const Pose behind{mirror.At - Vec3{0, 0, mirror.Size.z * 0.45f}, FromEuler({0, 180, 0})};
    mesh.Plate(behind * Pose{{0, 0, -0.004f}}, {edge}, 0.004f, {CarSurface::Trim, Vec3{0.01f}});
    mesh.Plate(behind, {glass}, 0.002f, {CarSurface::Chrome, Vec3{0.5f}});
    const float low = mirror.At.y - mirror.Size.y * 0.75f;
    const Vec3 foot = shop.GetSkin().Seen(View::Side, {mirror.At.z + 0.01f, low - 0.012f}) - Vec3{0.012f, 0, 0};
    const Vec3 head{mirror.At.x - mirror.Size.x * 0.35f, low, mirror.At.z};
    mesh.Patch(isFine ? 8 : 4, 2,
               [&](float u, float v) {
                   const float angle = -u * 6.28318f;
                   const Vec3 middle = glm::mix(foot, head, v) + Up * (0.008f * v * (1 - v));
                   return middle + Vec3{0, std::cos(angle) * glm::mix(0.016f, 0.01f, v),
                                        std::sin(angle) * glm::mix(0.05f, 0.026f, v)};
               },
               {CarSurface::Trim, Vec3{0.012f}});
    mesh.AddMirrored(first);
}

constexpr float PipeReach = 0.062f;  // metres from where a pipe is placed to its open end

void AddExhausts(const Bodyshop& shop, CarMesh& mesh) {
    const int sides = shop.GetDetail().level == 0 ? 16 : 8;
    for (const auto& exhaust : shop.Document().Exhausts) {
        const std::size_t first = mesh.Count();
        const std::vector<Vec2> pipe{{0.78f, 0.02f},  {0.80f, 0.055f}, {0.88f, 0.062f},
                                     {0.97f, 0.060f}, {1, 0.052f},     {1, -0.12f}};
        const std::vector<Vec2> bore{{0, 0.02f}, {0.78f, 0.02f}};
        const Pose back{{0, 0, 0}, FromEuler({0, 180, 0})};
        mesh.Lathe(back, pipe, sides, {CarSurface::Exhaust, Vec3{0.28f}});
        mesh.Lathe(back, bore, sides, {CarSurface::Dark, Vec3{0.003f}});
        const Vec3 end = PipeEnd(shop.GetSkin(), shop.Document(), exhaust) + Forward * PipeReach;
        mesh.Transform(first, [&](Vec3 p) { return end + p * Vec3{exhaust.Size, 1}; });
        if (exhaust.At.x > exhaust.Size.x) mesh.AddMirrored(first);
    }
}

void AddPlate(const Bodyshop& shop, CarMesh& mesh) {
    const auto& car = shop.Document();
    if (car.PlateText.empty() || shop.GetDetail().level > 1) return;
    const Vec3 place = shop.GetSkin().Seen(View::Rear, {0, car.PlateAt}), normal = shop.GetSkin().Normal(place);
    const Pose pose{place + normal * 0.004f, LookRotation(normal)};
    mesh.Box(pose, {0.23f, 0.058f, 0.008f}, {CarSurface::Plain, Vec3{0.62f, 0.58f, 0.48f}});
    const float width = float(car.PlateText.size()) * 0.05f;
    const Pose facing{pose * Vec3{0, 0, 0.0095f}, LookRotation(-normal)};
    AddLettering(mesh, car.PlateText, facing * Pose{{-width / 2, -0.036f, 0}}, 0.072f,
                 {CarSurface::Plain, Vec3{0.012f, 0.02f, 0.09f}});
}

}  // namespace

Vec3 PipeEnd(const Skin& skin, const CarDocument& car, const ExhaustDocument& exhaust) {
    // The bumper stands out most at the upper edge of the pipe, whose bore ends just outside it.
    const float top = std::max(exhaust.At.y + exhaust.Size.y, car.Cuts.RearFloor + 0.03f);
    return {exhaust.At, skin.Seen(View::Rear, {exhaust.At.x, top}).z + 0.01f - PipeReach};
}

void Sweep(CarMesh& mesh, const Path& path, const std::vector<Vec2>& profile, const Finish& finish, float ends) {
    const int last = int(path.size()) - 1, corners = int(profile.size());
    const auto outwardAt = [&](int i) {
        const Vec3 way = path[std::size_t(std::min(i + 1, last))] - path[std::size_t(std::max(i - 1, 0))];
        const Vec3 side = glm::normalize(glm::cross(way, Up));
        return glm::dot(side, path[std::size_t(i)]) < 0 ? -side : side;
    };
    std::vector<std::vector<Vec3>> rings;
    for (int i = 0; i <= last; ++i) {
        const Vec3 point = path[std::size_t(i)], outward = outwardAt(i);
        const float size = glm::mix(1.0f, ends, std::pow(std::abs(float(2 * i - last) / float(last)), 5.0f));
        rings.emplace_back();
        for (Vec2 place : profile) rings.back().push_back(point + (outward * place.x + Up * place.y) * size);
    }
    float area = 0;
    for (std::size_t i = 0, j = profile.size() - 1; i < profile.size(); j = i++)
        area += profile[j].x * profile[i].y - profile[i].x * profile[j].y;
    const Vec3 along = path[1] - path[0], outward = outwardAt(0);
    const bool isFlipped = (area < 0) != (glm::cross(outward, along).y > 0);
    for (int k = 0; k < corners; ++k) {
        mesh.Patch(
            last, 1,
            [&](float u, float v) {
                return rings[std::size_t(std::lround(u * float(last)))]
                            [std::size_t((k + (v > 0.5f ? 1 : 0)) % corners)];
            },
            finish, isFlipped);
    }
    for (int end : {0, last}) {
        const auto& ring = rings[std::size_t(end)];
        const int smoothing = mesh.NewSmoothing(), island = mesh.NewIsland(finish);
        const Vec3 out = end == 0 ? -along : path[std::size_t(last)] - path[std::size_t(last - 1)];
        for (std::size_t k = 1; k + 1 < ring.size(); ++k) {
            const auto corner = [&](std::size_t i) { return Corner{ring[i], profile[i], glm::normalize(out)}; };
            mesh.Triangle(corner(0), corner(k), corner(k + 1), finish, island, smoothing);
        }
    }
}

CarMesh BuildBadge(const std::string& shape) {
    CarMesh badge;
    const Finish metal{CarSurface::Chrome, Vec3{0.7f}};
    const std::map<std::string, std::vector<Vec2>> outlines{{"gull",
                                                             {{-0.045f, 0.012f},
                                                              {-0.028f, 0.022f},
                                                              {-0.01f, 0.016f},
                                                              {0, 0.002f},
                                                              {0.01f, 0.016f},
                                                              {0.028f, 0.022f},
                                                              {0.045f, 0.012f},
                                                              {0.026f, 0.012f},
                                                              {0.008f, -0.004f},
                                                              {0, -0.016f},
                                                              {-0.008f, -0.004f},
                                                              {-0.026f, 0.012f}}},
                                                            {"wave",
                                                             {{-0.045f, -0.004f},
                                                              {-0.03f, 0.012f},
                                                              {-0.015f, 0.012f},
                                                              {0.005f, -0.004f},
                                                              {0.02f, -0.004f},
                                                              {0.045f, 0.016f},
                                                              {0.03f, -0.010f},
                                                              {0.018f, -0.016f},
                                                              {0.003f, -0.016f},
                                                              {-0.016f, 0.0f},
                                                              {-0.029f, 0.0f}}},
                                                            {"bolt",
                                                             {{0.010f, 0.03f},
                                                              {-0.022f, -0.004f},
                                                              {-0.004f, -0.004f},
                                                              {-0.012f, -0.03f},
                                                              {0.022f, 0.006f},
                                                              {0.004f, 0.006f}}}};
    const auto found = outlines.find(shape);
    if (found == outlines.end()) throw std::runtime_error("There is no badge \"" + shape + "\"");
    auto outline = found->second;
    for (auto& point : outline) point.x = -point.x;  // looking against z, x runs to the left
    badge.Plate({}, {outline}, 0.007f, metal, 0.002f);
    return badge;
}

void AddFittings(const Bodyshop& shop, CarParts& parts) {
    if (shop.GetDetail().level > 1) return;
    AddMirrors(shop, parts.body);
    AddExhausts(shop, parts.rear);
    AddPlate(shop, parts.rear);
}

}  // namespace cook
