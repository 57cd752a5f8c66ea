#include "cooker/cars/Fittings.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "cooker/cars/Lettering.h"

namespace cook {
namespace {

void AddMirrors(const Bodyshop& shop, CarMesh& mesh) {
    const auto& mirror = shop.Document().Mirror;
    const int level = shop.GetDetail().level;
    const std::size_t first = mesh.Count();
    const auto shell = [&](float u, float v) {
        const float around = u * 6.28318f, away = v * 3.14159f;
        Vec3 d{-std::cos(away), std::sin(away) * std::sin(around), std::sin(away) * std::cos(around)};
        d = glm::sign(d) * glm::pow(glm::abs(d), Vec3{mirror.Squareness});
        d.z = std::max(d.z, -0.35f);  // flat where the glass sits
        return mirror.At + d * mirror.Size;
    };
    mesh.Patch(level == 0 ? 14 : 7, level == 0 ? 8 : 4, shell, {});
    const Vec3 behind = mirror.At - Vec3{0, 0, mirror.Size.z * 0.37f};
    mesh.Patch(1, 1,
               [&](float u, float v) {
                   return behind + Vec3{(u - 0.5f) * 1.6f * mirror.Size.x, (v - 0.5f) * 1.5f * mirror.Size.y, 0};
               },
               {CarSurface::Chrome, Vec3{0.35f}});
    // The foot stands on the skin below.
    const Vec3 foot = shop.GetSkin().Along({0, mirror.At.y - mirror.Size.y, mirror.At.z}, Right) - Vec3{0.01f, 0, 0};
    const Vec3 head = mirror.At - Vec3{mirror.Size.x * 0.3f, mirror.Size.y * 0.55f, 0}, across = head - foot;
    mesh.Box({(foot + head) * 0.5f, LookRotation(across, Forward)}, {0.022f, 0.011f, glm::length(across) / 2},
             {CarSurface::Trim, Vec3{0.01f}});
    mesh.AddMirrored(first);
}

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
        const float height = std::max(exhaust.At.y, shop.Document().Cuts.RearFloor + 0.03f);
        const Vec3 end{exhaust.At, shop.GetSkin().Seen(View::Rear, {exhaust.At.x, height}).z + 0.03f};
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

void Sweep(CarMesh& mesh, const Skin& skin, const Path& path, const std::vector<Vec2>& profile, const Finish& finish) {
    std::vector<std::vector<Vec3>> rings;
    for (Vec3 point : path) {
        Vec3 outward = skin.Normal(point);
        outward.y = 0;
        outward = glm::normalize(outward + Vec3{0, 0, 1e-6f});
        rings.emplace_back();
        for (Vec2 place : profile) rings.back().push_back(point + outward * place.x + Up * place.y);
    }
    const int last = int(path.size()) - 1, corners = int(profile.size());
    float area = 0;
    for (std::size_t i = 0, j = profile.size() - 1; i < profile.size(); j = i++)
        area += profile[j].x * profile[i].y - profile[i].x * profile[j].y;
    const Vec3 along = path[1] - path[0], outward = skin.Normal(path[0]);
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
