#include "cars/visuals/livery/DecalPatch.h"

#include <bitset>

#include "cars/visuals/CarSurface.h"

// Of each triangle, whether it may reach into one of the boxes.
static std::vector<bool> FindInBoxes(const DecalPatch::Boxes& boxes, std::span<const MeshVertex> vertices,
                                     std::span<const std::uint32_t> indices) {
    std::vector<bool> isInside(indices.size() / 3);
    std::vector<Vec3> inBox(vertices.size());
    for (const auto& box : boxes) {
        std::ranges::transform(vertices, inBox.begin(),
                               [&](const MeshVertex& vertex) { return Vec3(box * Vec4(vertex.position, 1)); });
        for (std::size_t i = 0; i < isInside.size(); ++i) {
            const Vec3 &a = inBox[indices[i * 3]], &b = inBox[indices[i * 3 + 1]], &c = inBox[indices[i * 3 + 2]];
            const Vec3 low = glm::min(a, glm::min(b, c)), high = glm::max(a, glm::max(b, c));
            if (std::max({low.x, low.y, low.z, -high.x, -high.y, -high.z}) <= 0.5f) isInside[i] = true;
        }
    }
    return isInside;
}

void DecalPatch::Cover(const Mesh& painted, const Boxes& changed, const std::vector<Boxes>& decals, int texels) {
    const auto [vertices, indices] = painted.Triangles();
    const auto isCovered = FindInBoxes(changed, vertices, indices);
    MeshData data;
    for (std::size_t i = 0; i < indices.size(); ++i) {
        if (!isCovered[i / 3] || CarSurface(vertices[indices[i]].layer) > CarSurface::Glass) continue;
        data.indices.push_back(std::uint32_t(data.vertices.size()));
        data.vertices.push_back(vertices[indices[i]]);
    }
    const auto all = data.indices;
    data.subMeshes = {{"", 0, std::uint32_t(all.size())}};
    for (const auto& boxes : decals) {
        const auto first = std::uint32_t(data.indices.size());
        const auto isInside = FindInBoxes(boxes, data.vertices, all);
        for (const std::uint32_t index : all)
            if (isInside[index / 3]) data.indices.push_back(index);
        data.subMeshes.push_back({"", first, std::uint32_t(data.indices.size()) - first});
    }
    FillPlaces(data, texels);
    _triangles->Set(std::move(data));
}

// Whole tiles of the texture. The room is for what is carried beyond the edges of panels.
void DecalPatch::FillPlaces(const MeshData& triangles, int texels) {
    constexpr int Tiles = 64;
    const float room = 6.0f / float(texels);
    std::array<std::bitset<Tiles>, Tiles> isTouched;
    for (std::size_t i = 0; i < triangles.vertices.size(); i += 3) {
        Vec2 low{1}, high{0};
        for (std::size_t corner = i; corner < i + 3; ++corner) {
            const auto& uv = triangles.vertices[corner].uv;
            const Vec2 place = Vec2(uv[0], uv[1]) / 32000.0f;
            low = glm::min(low, place), high = glm::max(high, place);
        }
        const IVec2 first = glm::clamp(IVec2((low - room) * float(Tiles)), 0, Tiles - 1),
                    last = glm::clamp(IVec2((high + room) * float(Tiles)), 0, Tiles - 1);
        for (int y = first.y; y <= last.y; ++y)
            for (int x = first.x; x <= last.x; ++x) isTouched[std::size_t(y)].set(std::size_t(x));
    }
    std::vector<DynamicVertex> corners;
    std::vector<std::uint32_t> indices;
    for (int y = 0; y < Tiles; ++y) {
        const auto& row = isTouched[std::size_t(y)];
        for (int x = 0; x < Tiles; ++x) {
            if (!row[std::size_t(x)]) continue;
            const int start = x;
            while (x < Tiles && row[std::size_t(x)]) ++x;
            for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3})
                indices.push_back(std::uint32_t(corners.size()) + corner);
            for (const IVec2& tile : {IVec2(start, y), IVec2(x, y), IVec2(x, y + 1), IVec2(start, y + 1)}) {
                const Vec2 uv = Vec2(tile) / float(Tiles);
                corners.push_back({.position = {uv.x * 2 - 1, 1 - uv.y * 2, 0}, .uv = uv});
            }
        }
    }
    _places->Set(corners, indices, {Vec3{-1}, Vec3{1}});
}
