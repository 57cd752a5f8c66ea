/*
 * Builds what is seen through a car's windows and wheel arches, and a roll cage as a mesh of its
 * own. AddInterior fills parts.inside: wheel wells and floor at every level of detail, then, at
 * level 0 alone, seats, dashboard, steering wheel, inner walls and lining. The lining is made from
 * the painted faces of parts.body, so the body has to be built first. Sizes come from the car
 * document, while the skin is asked for heights and widths to keep things within the panels.
 */
#include "cooker/cars/Interior.h"

#include <algorithm>

namespace cook {
namespace {

const Finish Dark{CarSurface::Dark, Vec3{0.004f}};
const Finish Leather{CarSurface::Plain, Vec3{0.035f, 0.032f, 0.038f}},
    Piping{CarSurface::Plain, Vec3{0.16f, 0.03f, 0.025f}};

// Only the wells at positive x are built here; AddMirrored makes the other side from whatever was
// added since `first`.
void AddWheelWells(const Bodyshop& shop, CarMesh& mesh) {
    const auto& car = shop.Document();
    const auto& skin = shop.GetSkin();
    const float axle = shop.FrontAxle(), radius = shop.ArchRadius() + 0.004f;
    const int steps = shop.GetDetail().level == 0 ? 14 : 7;
    const std::size_t first = mesh.Count();
    // Down to the body's lower edge before and behind the wheel.
    const auto end = [&](float floor) {
        // The angle at which the arch comes down to 1 cm above the floor. With a tyre radius of
        // 0.33, a floor at 0.16 and an arch of 0.38 it is asin(-0.16 / 0.38), about -25 degrees;
        // for the same floor behind the wheel the arc ends at 205. The clamp keeps asin within its
        // domain.
        return glm::degrees(std::asin(std::clamp((floor + 0.01f - car.TyreRadius) / radius, -0.95f, 0.95f)));
    };
    for (float z : {axle, -axle}) {
        const float from = end(z > 0 ? car.Cuts.FrontFloor : car.Cuts.SkirtFloor),
                    to = 180 - end(z > 0 ? car.Cuts.SkirtFloor : car.Cuts.RearFloor);
        const auto at = [&](float u, float depth) {
            const float angle = glm::radians(glm::mix(from, to, u));
            const Vec2 place{z + std::cos(angle) * radius, car.TyreRadius + std::sin(angle) * radius};
            const float outside = skin.Seen(View::Side, place).x - 0.012f;
            // Where the bonnet lies lower than the arch, the well ends before it.
            float inside = car.Width / 2 - 0.5f;
            while (inside < outside && skin.Distance({inside, place.y, place.x}) > -0.05f) inside += 0.02f;
            return Vec3{glm::mix(outside, inside, depth), place.y, place.x};
        };
        mesh.Patch(steps, 1, at, Dark);
        mesh.Patch(
            steps, 1,
            [&](float u, float v) {
                const Vec3 edge = at(u, 1);
                return glm::mix(edge, Vec3{edge.x, car.TyreRadius, z}, v);
            },
            Dark);
    }
    mesh.AddMirrored(first);
}

void AddFloor(const Bodyshop& shop, CarMesh& mesh) {
    const auto& car = shop.Document();
    const float half = car.Width / 2 - 0.14f, low = car.Cuts.SkirtFloor + 0.02f,
                reach = shop.FrontAxle() - shop.ArchRadius();
    mesh.Patch(
        1, 1, [&](float u, float v) { return Vec3{(u - 0.5f) * 2 * half, low, (v - 0.5f) * 2 * reach}; }, Dark, true);
    // The ends lie 4 cm higher and 25 cm further in on either side. Towards the rear z falls as v
    // grows, which turns the patch over, so its last argument changes with the direction.
    for (float facing : {1.0f, -1.0f}) {
        const float from = facing * reach, to = facing * (car.Length / 2 - 0.25f);
        mesh.Patch(
            1, 1,
            [&](float u, float v) { return Vec3{(u - 0.5f) * 2 * (half - 0.25f), low + 0.04f, glm::mix(from, to, v)}; },
            Dark, facing > 0);
    }
}

void AddSeat(CarMesh& mesh, Vec3 at, float height, float width) {
    // Boxes without edges.
    const auto part = [&](Vec3 place, Vec3 half, float lean, const Finish& finish) {
        const Pose pose{at + place, FromEuler({lean, 0, 0})};
        const auto cushion = [&](float u, float v) {
            const float around = u * 6.28318f, away = v * 3.14159f;
            // A ball with its poles on x, whose coordinates then give way to their square roots.
            // The middle of each side stays at 1 times `half`, while a corner direction of 0.577
            // moves out to 0.76, which makes a rounded box.
            const Vec3 way{-std::cos(away), std::sin(away) * std::sin(around), std::sin(away) * std::cos(around)};
            return pose * (glm::sign(way) * glm::pow(glm::abs(way), Vec3{0.5f}) * half);
        };
        mesh.Patch(8, 4, cushion, finish);
    };
    part({0, 0.07f, 0.24f}, {width, 0.07f, 0.25f}, -6, Leather);
    part({0, 0.07f + height * 0.47f, -0.05f}, {width * 0.92f, height * 0.42f, 0.06f}, -14, Leather);
    // Both parts lean alike, so the piping's front at -0.03 + 0.062 = 0.032 stands about 2 cm
    // before the leather's at -0.05 + 0.06 = 0.01.
    part({0, 0.07f + height * 0.47f, -0.03f}, {width * 0.28f, height * 0.40f, 0.062f}, -14, Piping);
    part({0, height + 0.07f, -0.15f}, {width * 0.45f, 0.07f, 0.045f}, -10, Leather);
}

// The painted shell as seen from within: pillars and roof would have no inner side otherwise.
void AddLining(const CarMesh& body, CarMesh& inside, float fromHeight, float fromZ) {
    const int smoothing = inside.NewSmoothing();
    for (const auto& face : body.faces) {
        if (face.finish.surface != CarSurface::Paint || face.smoothing == 0) continue;
        const auto& c = face.corners;
        const bool isFolded = std::min({c[0].light, c[1].light, c[2].light}) < 1;  // an edge turned in
        if (isFolded || c[0].normal == Vec3{0}) continue;
        // One corner beyond each limit is enough to keep a triangle, so the lining overlaps the
        // upper edge of the cabin's wall instead of stopping short of it.
        if (std::max({c[0].position.y, c[1].position.y, c[2].position.y}) < fromHeight) continue;
        if (std::max({c[0].position.z, c[1].position.z, c[2].position.z}) < fromZ) continue;
        Corner inner[3];
        for (int i = 0; i < 3; ++i) inner[i] = {c[i].position - c[i].normal * 0.02f, {}, -c[i].normal};
        inside.Triangle(inner[0], inner[1], inner[2], Dark, -1, smoothing);
    }
}

}  // namespace

void AddInterior(const Bodyshop& shop, CarParts& parts) {
    const auto& car = shop.Document();
    auto& mesh = parts.inside;
    AddWheelWells(shop, mesh);
    AddFloor(shop, mesh);
    if (shop.GetDetail().level > 0) return;  // further away the glass is dark
    const auto& inside = car.Interior;
    const float belt = shop.GetSkin().Seen(View::Top, {0.1f, inside.Dashboard + 0.2f}).y;
    for (const float z : inside.SeatRows) {
        const float roof = shop.GetSkin().Seen(View::Top, {0.3f, z}).y;
        // The headrest ends at SeatBase + height + 0.14, which leaves 13 cm below the roof. With a
        // roof at 1.10 and a seat base at 0.25 the height is 0.58 and the top 0.97; under a higher
        // roof the seat stops growing at 0.62.
        const float height = std::clamp(roof - inside.SeatBase - 0.27f, 0.35f, 0.62f);
        for (const float x : {-0.36f, 0.36f}) AddSeat(mesh, {x, inside.SeatBase, z}, height, 0.235f);
    }
    const float half = car.Width / 2 - 0.20f;
    float shelf = half;  // as wide as there is room between the wings
    // The point tried is the shelf's front corner, -0.06 + 0.20 = 0.14 before the dashboard and,
    // but for the tilt, 1 cm above its top. The shelf narrows until that point is 1 cm within the
    // skin.
    while (shelf > 0.4f && shop.GetSkin().Distance({shelf, belt - 0.02f, inside.Dashboard + 0.14f}) > -0.01f)
        shelf -= 0.02f;
    mesh.Box({{0, belt - 0.13f, inside.Dashboard - 0.06f}, FromEuler({8, 0, 0})}, {shelf, 0.10f, 0.20f}, Leather, 1,
             0.03f);
    const Pose column{{-0.36f, belt - 0.05f, inside.Dashboard - 0.36f}, FromEuler({-22, 180, 0})};
    std::vector<Vec2> rim;
    for (int i = 0; i <= 6; ++i)
        rim.push_back({0.175f + 0.014f * std::cos(float(i) * 1.0472f), -0.014f * std::sin(float(i) * 1.0472f)});
    mesh.Lathe(column, rim, 18, Leather);
    for (const float angle : {0.0f, 120.0f, 240.0f})
        mesh.Box(column * Pose{{0, 0, 0}, FromEuler({0, 0, angle})} * Pose{{0, 0.09f, 0}}, {0.016f, 0.09f, 0.006f},
                 Leather);
    // Under the windows the cabin ends in the dark.
    const float front = inside.Dashboard, rear = inside.SeatRows.back() - 0.75f, low = inside.SeatBase + 0.02f;
    const float high = belt + 0.02f;
    mesh.Patch(
        1, 1, [&](float u, float v) { return Vec3{(u - 0.5f) * 2 * (half + 0.1f), low, glm::mix(rear, front, v)}; },
        Dark);
    // Along the inside of the shell, from the rear to the dashboard.
    const auto wall = [&](float u, float v) {
        const Vec2 place{glm::mix(rear, front, u), glm::mix(low, high, v)};
        return Vec3{shop.GetSkin().Seen(View::Side, place).x - 0.05f, place.y, place.x};
    };
    mesh.Patch(1, 2, [&](float u, float v) { return wall(0, v) * Vec3{u * 2 - 1, 1, 1}; }, Dark, true);
    // The rear wall above already spans both sides, so the count is taken after it and only the
    // side wall is mirrored.
    const std::size_t doors = mesh.Count();
    mesh.Patch(8, 2, wall, Dark, true);
    mesh.AddMirrored(doors);
    AddLining(parts.body, mesh, high, rear - 0.3f);
}

CarMesh BuildRollCage(const Bodyshop& shop) {
    CarMesh cage;
    const auto& car = shop.Document();
    const auto& skin = shop.GetSkin();
    const Finish tube{CarSurface::Metal, Vec3{0.30f, 0.05f, 0.04f}};
    const auto bar = [&](Vec3 from, Vec3 to) {
        // An open tube along z, turned to point from one end to the other; the two ends must
        // differ, or there is no direction to turn to.
        const std::vector<Vec2> side{{0.018f, glm::length(to - from)}, {0.018f, 0}};
        cage.Lathe({from, LookRotation(to - from)}, side, 7, tube);
    };
    // SeatRows must hold at least one row, as the hoop stands 26 cm behind the first.
    const float hoop = car.Interior.SeatRows.front() - 0.26f, low = car.Interior.SeatBase + 0.05f;
    const auto roof = [&](float x, float z) { return skin.Seen(View::Top, {x, z}) - Vec3{0, 0.075f, 0}; };
    const Vec3 top = roof(0.44f, hoop), foot{0.60f, low, hoop}, screen = roof(0.42f, hoop + 0.55f);
    const std::size_t first = cage.Count();
    bar(foot, top), bar(top, screen), bar(screen, {0.58f, car.Interior.SeatBase + 0.3f, car.Interior.Dashboard});
    bar(top, {0.45f, low, hoop - 0.75f});
    cage.AddMirrored(first);
    // These bars cross the middle and name both ends themselves, so they come after the mirroring,
    // which would double them.
    bar({-top.x, top.y, top.z}, top), bar({-foot.x, foot.y, foot.z}, top), bar({-screen.x, screen.y, screen.z}, screen);
    return cage;
}

}  // namespace cook
