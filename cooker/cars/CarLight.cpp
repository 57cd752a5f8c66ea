/*
 * Builds the light around a car as meshes: flat pieces on the road at height 0, and squares at the
 * lamps. The road makers lay out corners in x and z and pass them through OnRoad, while the glare
 * finds its places in the car's own glass. Uv and layer, and in the glare the normal too, carry
 * sizes and kinds instead of their usual meaning. Finished comes last in each maker, once the
 * indices are in.
 */
#include "cooker/cars/CarLight.h"

#include <array>

#include "cars/simulation/CarTuning.h"
#include "engine/render/WorldLook.h"

namespace cook {
namespace {

constexpr float Reach = 1.7f;    // beyond the car
// Sixteen bits hold up to 32767 / 8000, about 4.09 m, and half a car's length has to stay under
// that.
constexpr float UvScale = 8000;  // as the shader of the road under cars has it

MeshData Finished(MeshData data) {
    data.subMeshes = {{"", 0, std::uint32_t(data.indices.size())}};
    data.UpdateBounds();
    return data;
}

MeshVertex OnRoad(const CarSize& car, Vec2 place, bool isFromNose) {
    MeshVertex vertex{};
    vertex.position = {place.x, 0, place.y};
    vertex.normal[1] = 127;
    vertex.layer = isFromNose ? 1 : 0;
    // Not the vertex's own place but half the car's size, alike on all corners: a length of 4.4 m
    // gives 17600.
    vertex.uv[0] = std::int16_t(car.Width / 2 * UvScale);
    vertex.uv[1] = std::int16_t(car.Length / 2 * UvScale);
    return vertex;
}

// ------------------------------------------------------------------ glare

struct Glow {
    float radius, strength;
    WorldLook::HaloKind kind;
};

// The middle of all glass of a kind on one side of the car; none where it has no such lamps.
std::optional<Vec3> MiddleOf(std::span<const CarMesh* const> parts, CarSurface glass) {
    Vec3 sum{0};
    float area = 0;
    for (const auto* part : parts) {
        for (const auto& face : part->faces) {
            if (face.finish.surface != glass) continue;
            const Vec3 a = face.corners[0].position, b = face.corners[1].position, c = face.corners[2].position;
            const float size = glm::length(glm::cross(b - a, c - a));
            const Vec3 middle = (a + b + c) / 3.0f;
            // Both sides are folded onto positive x, or lamps at 0.7 and -0.7 would average to the
            // middle of the car. The size is twice the area, which cancels out in the division.
            sum += Vec3(std::abs(middle.x), middle.y, middle.z) * size;
            area += size;
        }
    }
    return area > 0 ? std::optional(sum / area) : std::nullopt;
}

// A square that its shader turns to who looks.
void AddGlow(MeshData& data, Vec3 place, Vec3 light, float facing, const Glow& glow) {
    const auto first = std::uint32_t(data.vertices.size());
    for (const auto& [x, y] : {std::pair{-1, -1}, {-1, 1}, {1, 1}, {1, -1}}) {
        MeshVertex vertex{};
        // All four corners share one place, and the normal tells them apart.
        vertex.position = place;
        vertex.normal[0] = std::int8_t(127 * x), vertex.normal[1] = std::int8_t(127 * y);
        vertex.layer = glow.kind;
        vertex.uv[0] = std::int16_t(glow.radius * 1000), vertex.uv[1] = std::int16_t(facing);
        for (int k = 0; k < 3; ++k) vertex.colour[k] = WorldLook::PackLight(light[k] * glow.strength);
        data.vertices.push_back(vertex);
    }
    for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3}) data.indices.push_back(first + corner);
}

}  // namespace

MeshData MakeRoadPiece(const CarSize& car, RoadPiece piece) {
    // For a car of 1.8 by 4.4 m, x is 2.6, z 3.9 and ridge 1.3: the edge from (2.6, 3.9) to (0,
    // 1.3) runs at 45 degrees, and ends and sides meet along it.
    const float x = car.Width / 2 + Reach, z = car.Length / 2 + Reach, ridge = z - x;
    const bool isEnd = piece == RoadPiece::Front || piece == RoadPiece::Rear;
    const auto corners = isEnd ? std::vector<Vec2>{{-x, z}, {x, z}, {0, ridge}}
                               : std::vector<Vec2>{{x, z}, {x, -z}, {0, -ridge}, {0, ridge}};
    // Half a turn makes the rear of the front and keeps its triangles facing up; a mirror would
    // turn them over.
    const float side = piece == RoadPiece::Rear || piece == RoadPiece::Left ? -1.0f : 1.0f;
    MeshData data;
    for (const Vec2& corner : corners) data.vertices.push_back(OnRoad(car, corner * side, false));
    for (std::uint32_t i = 2; i < corners.size(); ++i) data.indices.insert(data.indices.end(), {0, i - 1, i});
    return Finished(std::move(data));
}

MeshData MakeBeams(const CarSize& car) {
    // Here z counts from the nose, so the tail is at -Length. Both strips start 0.3 m inside the
    // edge of the road pieces and overlap them.
    const float front = Reach - 0.3f, rear = -car.Length - front, x = car.Width / 2 + Reach;
    MeshData data;
    for (const Vec2& corner : {Vec2{-x, front},
                               {x, front},
                               {6, 30},
                               {-6, 30},
                               {x + 1, rear},
                               {-x - 1, rear},
                               {-x - 1, rear - 3.3f},
                               {x + 1, rear - 3.3f}})
        data.vertices.push_back(OnRoad(car, corner, true));
    data.indices = {0, 3, 2, 0, 2, 1, 4, 7, 6, 4, 6, 5};
    return Finished(std::move(data));
}

MeshData MakeGlare(std::span<const CarMesh* const> parts) {
    MeshData data;
    const auto add = [&](CarSurface glass, Vec3 light, float facing, const std::array<Glow, 2>& glows) {
        const auto middle = MiddleOf(parts, glass);
        if (!middle) return;
        for (const float side : {1.0f, -1.0f})
            for (const auto& glow : glows) AddGlow(data, *middle * Vec3{side, 1, 1}, light, facing, glow);
    };
    add(CarSurface::Headlight, {1, 0.93f, 0.82f}, 1,
        {{{0.75f, 0.8f, WorldLook::Lamp}, {2.3f, 0.16f, WorldLook::Glow}}});
    add(CarSurface::Taillight, {1, 0.05f, 0.06f}, -1,
        {{{0.62f, 0.55f, WorldLook::Lamp}, {1.7f, 0.13f, WorldLook::Glow}}});
    return Finished(std::move(data));
}

}  // namespace cook
