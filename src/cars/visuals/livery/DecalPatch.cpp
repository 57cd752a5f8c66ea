/*
 * Cuts out of a painted mesh the triangles that reach into changed boxes, and for each decal the
 * parts of them it covers, so that a bake draws no more than that. Cover gathers the triangles
 * with Blocks, has FillPlaces mark the tiles of the texture they lie on, then clips them decal by
 * decal with PartIn. FillPlaces must run before the clipped parts are added, since it reads the
 * vertices three by three.
 */
#include "cars/visuals/livery/DecalPatch.h"

#include <algorithm>
#include <bitset>
#include <tuple>

#include "cars/visuals/CarSurface.h"

namespace {

// Triangles that follow each other mostly lie together: where a box passes all of them by, none is looked at.
class Blocks {
public:
    // Only spans are kept: both arrays must outlive the object and must not grow meanwhile.
    Blocks(std::span<const MeshVertex> vertices, std::span<const std::uint32_t> indices)
        : _vertices(vertices), _indices(indices) {
        for (std::size_t first = 0; first < indices.size(); first += Size) {
            Bounds bounds;
            for (const auto index : Of(first)) bounds.Add(vertices[index].position);
            _bounds.push_back(bounds);
        }
    }

    // Where the indices of those triangles begin that may reach into one of the boxes, in their order.
    std::vector<std::size_t> FindIn(const DecalPatch::Boxes& boxes) const {
        std::vector<std::size_t> found;
        // Triangles of a block are tried only against the boxes that its bounds touch. One is
        // found once, however many boxes it reaches.
        std::vector<const Mat4*> near;
        for (std::size_t block = 0; block < _bounds.size(); ++block) {
            near.clear();
            for (const auto& box : boxes)
                if (Touches(box, _bounds[block])) near.push_back(&box);
            if (near.empty()) continue;
            const std::size_t first = block * Size, end = first + Of(first).size();
            for (std::size_t i = first; i < end; i += 3)
                if (std::ranges::any_of(near, [&](const Mat4* box) { return Touches(*box, i); })) found.push_back(i);
        }
        return found;
    }

    // Compares the triangle's extent in the box's own space with -0.5 to 0.5 on each axis. An x
    // from 0.4 to 0.9 passes, one from 0.6 to 0.9 fails. A slanted triangle that just misses a
    // corner may pass as well.
    bool Touches(const Mat4& box, std::size_t triangle) const {
        const auto at = [&](std::size_t corner) {
            return Vec3(box * Vec4(_vertices[_indices[triangle + corner]].position, 1));
        };
        const Vec3 a = at(0), b = at(1), c = at(2);
        const Vec3 low = glm::min(a, glm::min(b, c)), high = glm::max(a, glm::max(b, c));
        return std::max({low.x, low.y, low.z, -high.x, -high.y, -high.z}) <= 0.5f;
    }

private:
    // A multiple of three, so that no triangle is split between blocks. 300 indices give blocks at
    // 0, 144 and 288, and Of cuts the last one to 12.
    static constexpr std::size_t Size = 3 * 48;  // indices

    std::span<const std::uint32_t> Of(std::size_t first) const {
        return _indices.subspan(first, std::min(Size, _indices.size() - first));
    }
    // The absolute columns add up how far the turned bounds reach along each axis of the box; 0.5
    // is the box's own half. Bounds that just miss may pass, which costs only a look at their
    // triangles.
    static bool Touches(const Mat4& box, const Bounds& bounds) {
        const Vec3 half = bounds.Size() * 0.5f, centre = Vec3(box * Vec4(bounds.Centre(), 1));
        const Vec3 reach =
            glm::abs(Vec3(box[0])) * half.x + glm::abs(Vec3(box[1])) * half.y + glm::abs(Vec3(box[2])) * half.z + 0.5f;
        return glm::all(glm::lessThanEqual(glm::abs(centre), reach));
    }
    std::span<const MeshVertex> _vertices;
    std::span<const std::uint32_t> _indices;
    std::vector<Bounds> _bounds;
};

// Where an edge leaves the room. Alike from both ends, so that neighbours keep a common edge.
MeshVertex Between(const MeshVertex& from, const MeshVertex& to, float fromRoom, float toRoom) {
    const auto order = [](const MeshVertex& vertex) {
        return std::tuple(vertex.position.x, vertex.position.y, vertex.position.z, vertex.uv[0], vertex.uv[1]);
    };
    // Two triangles walk their common edge in opposite directions, and rounding would differ.
    // Starting from the smaller end gives both the same point.
    if (order(to) < order(from)) return Between(to, from, toRoom, fromRoom);
    // The ends lie on different sides, so the divisor is not zero. Rooms of 0.3 and -0.1 give 0.3
    // / 0.4, three quarters of the way.
    const float share = fromRoom / (fromRoom - toRoom);
    MeshVertex between = from;
    between.position = glm::mix(from.position, to.position, share);
    const auto mix = [&]<class T>(T a, T b) { return T(std::lround(std::lerp(float(a), float(b), share))); };
    for (int i = 0; i < 3; ++i) between.normal[i] = mix(from.normal[i], to.normal[i]);
    for (int i = 0; i < 2; ++i) between.uv[i] = mix(from.uv[i], to.uv[i]);
    return between;
}

// What of a triangle lies in a box: a small decal on a large panel costs no more than its own size.
std::vector<MeshVertex> PartIn(const Mat4& box, std::vector<MeshVertex> corners) {
    constexpr float reach = 0.55f;  // places on the texture are rounded
    // Cuts the polygon by the six faces in turn, each taking what the last one left. With nothing
    // left, the inner loop does not run and the result is empty.
    for (int axis = 0; axis < 3; ++axis)
        for (const float side : {-1.0f, 1.0f}) {
            // Negative outside: x = 0.7 has 0.55 - 0.7 = -0.15 to the upper face and 1.25 to the
            // lower.
            const auto room = [&](const MeshVertex& vertex) {
                return reach - side * (box * Vec4(vertex.position, 1))[axis];
            };
            std::vector<MeshVertex> kept;
            for (std::size_t i = 0; i < corners.size(); ++i) {
                const auto &here = corners[i], &next = corners[(i + 1) % corners.size()];
                const float a = room(here), b = room(next);
                if (a >= 0) kept.push_back(here);
                if (a >= 0 != b >= 0) kept.push_back(Between(here, next, a, b));
            }
            corners = std::move(kept);
        }
    return corners;
}

}  // namespace

void DecalPatch::Cover(const Mesh& painted, const Boxes& changed, const std::vector<Boxes>& decals, int texels) {
    const auto [vertices, indices] = painted.Triangles();
    MeshData data;
    for (const std::size_t first : Blocks(vertices, indices).FindIn(changed)) {
        if (CarSurface(vertices[indices[first]].layer) > CarSurface::Glass) continue;
        for (const auto index : indices.subspan(first, 3)) {
            // Each corner gets a vertex of its own, even where the mesh shares it, so that three
            // vertices in a row are one triangle.
            data.indices.push_back(std::uint32_t(data.vertices.size()));
            data.vertices.push_back(vertices[index]);
        }
    }
    // A copy, since data.indices grows below while blocks still reads these. The vertices must not
    // grow either until blocks is done, so new ones wait in parts.
    const auto all = data.indices;
    const Blocks blocks(data.vertices, all);
    data.subMeshes = {{"", 0, std::uint32_t(all.size())}};
    FillPlaces(data, texels);
    std::vector<MeshVertex> parts;
    for (const auto& boxes : decals) {
        // A decal that meets nothing still gets its empty sub-mesh, so that decal n, counted from
        // 0, is sub-mesh n + 1.
        const auto first = std::uint32_t(data.indices.size());
        for (const std::size_t triangle : blocks.FindIn(boxes)) {
            const std::uint32_t corners[] = {all[triangle], all[triangle + 1], all[triangle + 2]};
            // Where both sides of a mirrored decal reach, it is painted once.
            const auto near = [&](const Mat4& box) { return blocks.Touches(box, triangle); };
            if (std::ranges::count_if(boxes, near) > 1) {
                data.indices.insert(data.indices.end(), std::begin(corners), std::end(corners));
                continue;
            }
            const auto part = PartIn(*std::ranges::find_if(boxes, near),
                                     {data.vertices[corners[0]], data.vertices[corners[1]], data.vertices[corners[2]]});
            // Where this part will begin once parts is appended. Its corners become a fan about
            // the first: five give 0 1 2, 0 2 3 and 0 3 4, fewer than three give nothing.
            const auto start = std::uint32_t(data.vertices.size() + parts.size());
            for (std::uint32_t i = 2; i < part.size(); ++i)
                data.indices.insert(data.indices.end(), {start, start + i - 1, start + i});
            parts.insert(parts.end(), part.begin(), part.end());
        }
        data.subMeshes.push_back({"", first, std::uint32_t(data.indices.size()) - first});
    }
    data.vertices.insert(data.vertices.end(), parts.begin(), parts.end());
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
        // With 512 texels the room is about 0.012, so a triangle from u 0.25 to 0.3 marks tiles 15
        // to 19. The clamp is for room that leads off the texture.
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
            // A run of marked tiles becomes one rectangle, with x ending one past it.
            const int start = x;
            while (x < Tiles && row[std::size_t(x)]) ++x;
            // These count from the corners present so far, so they must be added before the
            // rectangle's own four.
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
