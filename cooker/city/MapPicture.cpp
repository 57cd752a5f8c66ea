#include "cooker/city/MapPicture.h"

#include "cooker/Parallel.h"

namespace cook {
namespace {

constexpr float Margin = 42;  // of land around the outer roads

// Roads by their rank: where they meet, the first in the plan goes on.
Vec3 TarmacAt(const GroundShape& shape, Vec2 place) {
    static const std::map<RoadKind, std::uint32_t> colours = {{RoadKind::Quay, 0x95A2F4},
                                                              {RoadKind::Avenue, 0x95A2F4},
                                                              {RoadKind::Mountain, 0x7F8CE4},
                                                              {RoadKind::Street, 0x6E7BDA},
                                                              {RoadKind::Lane, 0x525EB4}};
    const auto& roads = shape.Roads().Roads();
    std::vector<RoadHit> hits;
    shape.Roads().FindNear(place, hits);
    int best = -1;
    float least = 1e9f;
    for (const auto& hit : hits) {
        const float out = std::max(hit.distance - roads[std::size_t(hit.road)].HalfWidth(), 0.0f);
        if (out < least) least = out, best = hit.road;
    }
    for (const auto& yard : shape.Yards())
        if (least > 0 && shape.DistanceTo(yard, place) < 0) return AsSeen(0x333E80);
    return AsSeen(best < 0 ? 0x333E80 : colours.at(roads[std::size_t(best)].plan->Kind));
}

Vec4 Over(Vec4 below, Vec3 colour, float share) { return Vec4(glm::mix(Vec3(below), colour, share), below.a); }

void EachRow(int height, const std::function<void(int y)>& paint) {
    EachAtOnce(std::size_t(height), [&](std::size_t y) { paint(int(y)); });
}

MapMask Measure(IVec2 size, Vec2 low, float metres, const std::function<float(Vec2 place)>& share) {
    MapMask mask{size.x, std::vector<float>(std::size_t(size.x * size.y))};
    EachRow(size.y, [&](int y) {
        for (int x = 0; x < size.x; ++x)
            mask.shares[std::size_t(y * size.x + x)] =
                std::clamp(share(low + (Vec2(x, y) + 0.5f) * metres), 0.0f, 1.0f);
    });
    return mask;
}

// What can be reached from the edge without coming near a road.
std::vector<std::uint8_t> FindOutside(const std::vector<float>& kerbs, int width, int height) {
    std::vector<std::uint8_t> isOutside(kerbs.size(), 0);
    std::vector<int> open;
    const auto visit = [&](int x, int y) {
        if (x < 0 || y < 0 || x >= width || y >= height) return;
        const int pixel = y * width + x;
        if (isOutside[std::size_t(pixel)] || kerbs[std::size_t(pixel)] < Margin) return;
        isOutside[std::size_t(pixel)] = 1;
        open.push_back(pixel);
    };
    for (int x = 0; x < width; ++x) visit(x, 0), visit(x, height - 1);
    for (int y = 0; y < height; ++y) visit(0, y), visit(width - 1, y);
    while (!open.empty()) {
        const int pixel = open.back(), x = pixel % width, y = pixel / width;
        open.pop_back();
        visit(x + 1, y), visit(x - 1, y), visit(x, y + 1), visit(x, y - 1);
    }
    return isOutside;
}

}  // namespace

MapMask PaintMapRoads(const District& district) {
    const auto& plan = district.Plan();
    return Measure(IVec2(plan.MapSize), plan.MapOrigin - plan.MapSize * 0.5f, 1,
                   [&](Vec2 place) { return 0.5f - district.Shape().Kerb(place); });
}

MapMask PaintMapShore(const Canvas& map) {
    constexpr int Metres = 10;  // to a pixel
    std::vector<Vec2> coast;
    const auto isLand = [&](int x, int y) {
        return x >= 0 && y >= 0 && x < map.width && y < map.height && map.At(x, y).a > 0;
    };
    for (int y = 0; y < map.height; y += 5)
        for (int x = 0; x < map.width; x += 5)
            if (isLand(x, y) && !(isLand(x - 5, y) && isLand(x + 5, y) && isLand(x, y - 5) && isLand(x, y + 5)))
                coast.emplace_back(x, y);
    const IVec2 size = (IVec2(map.width, map.height) + 2 * ShoreReach) / Metres;
    return Measure(size, Vec2{-ShoreReach}, Metres, [&](Vec2 place) {
        if (isLand(int(place.x), int(place.y))) return 0.0f;
        float nearest = ShoreReach * ShoreReach;
        for (const Vec2& point : coast) {
            const Vec2 way = point - place;
            nearest = std::min(nearest, glm::dot(way, way));
        }
        return std::sqrt(nearest) / ShoreReach;
    });
}

Canvas PaintMap(const District& district) {
    const auto& plan = district.Plan();
    const auto& shape = district.Shape();
    const int width = int(plan.MapSize.x), height = int(plan.MapSize.y);
    const Vec2 low = plan.MapOrigin - plan.MapSize * 0.5f;
    Canvas canvas(width, height);
    std::vector<float> kerbs(std::size_t(width * height));
    EachRow(height, [&](int y) {
        for (int x = 0; x < width; ++x) kerbs[std::size_t(y * width + x)] = shape.Kerb(low + Vec2(x, y) + 0.5f);
    });

    const auto isOutside = FindOutside(kerbs, width, height);

    const Vec3 land = AsSeen(0x1B2350), house = AsSeen(0x28326C), edge = AsSeen(0x6C7AE0);
    EachRow(height, [&](int y) {
        for (int x = 0; x < width; ++x) {
            const auto pixel = std::size_t(y * width + x);
            const Vec2 place = low + Vec2(x, y) + 0.5f;
            const float kerb = kerbs[pixel];
            const bool isSea = shape.Sea(place) > 0 && kerb > 3;
            if (isOutside[pixel] || isSea) continue;
            Vec4 colour(land, 1);
            const auto ends = [&](int dx, int dy) {
                const int nx = std::clamp(x + dx, 0, width - 1), ny = std::clamp(y + dy, 0, height - 1);
                return isOutside[std::size_t(ny * width + nx)] != 0;
            };
            if (kerb > Margin - 5 && (ends(3, 0) || ends(-3, 0) || ends(0, 3) || ends(0, -3))) colour = Vec4(edge, 1);
            if (const float share = std::clamp(0.5f - kerb, 0.0f, 1.0f); share > 0)
                colour = Over(colour, TarmacAt(shape, place), share);
            canvas.At(x, y) = colour;
        }
    });
    const auto fill = [&](const std::array<Vec2, 4>& corners, Vec3 colour) {
        Vec2 from{1e9f}, to{-1e9f};
        for (Vec2 corner : corners) from = glm::min(from, corner - low), to = glm::max(to, corner - low);
        for (int y = std::max(int(from.y), 0); y < std::min(int(to.y) + 1, height); ++y)
            for (int x = std::max(int(from.x), 0); x < std::min(int(to.x) + 1, width); ++x) {
                const Vec2 place = low + Vec2(x, y) + 0.5f;
                bool isIn = true;
                for (std::size_t k = 0; k < 4; ++k) {
                    const Vec2 way = corners[(k + 1) % 4] - corners[k], out = place - corners[k];
                    isIn &= way.x * out.y - way.y * out.x > 0.8f * glm::length(way);
                }
                Vec4& pixel = canvas.At(x, y);
                if (isIn && pixel.a > 0) pixel = Over(pixel, colour, 1);
            }
    };
    for (const auto& corners : district.Model().footprints) fill(corners, house);
    for (const auto& landmark : plan.Landmarks) {
        const Vec2 half = landmark.Size * 0.5f, aside(half.x, -half.y);
        fill({landmark.Centre - half, landmark.Centre + aside, landmark.Centre + half, landmark.Centre - aside},
             AsSeen(0x5E6AC8));
    }
    return canvas;
}

}  // namespace cook
