/*
 * Turns loose triangles into an indexed mesh of compact vertices. NormalsOf smooths normals over
 * neighbouring faces; Pack fits the livery islands into the unit square with LayOut, rounds every
 * corner to a MeshVertex and merges equal ones. Normals and light are flat lists in the order of
 * the faces, where entry i * 3 + k belongs to corner k of face i, so the faces must not be
 * reordered between computing and packing them.
 */
#include <algorithm>
#include <array>
#include <map>
#include <unordered_map>

#include "cooker/cars/CarMesh.h"

namespace cook {
namespace {

constexpr float SharpEdge = 0.72f;  // cosine of 44 degrees

// Rounding lets corners meet that differ only by small errors: 0.10001 and 0.10003 both become
// 500. The group keeps faces of different smoothing apart even at the same place.
std::array<int, 4> PlaceKey(Vec3 place, int group) {
    const Vec3 cell = glm::round(place * 5000.0f);
    return {int(cell.x), int(cell.y), int(cell.z), group};
}

// Islands side by side, tall ones first, in rows; as large as the unit square lets them be.
std::vector<Vec2> LayOut(const std::vector<Vec2>& sizes, float& scale) {
    // Indices are sorted rather than the sizes, so that places[i] still belongs to sizes[i].
    std::vector<std::size_t> order(sizes.size());
    for (std::size_t i = 0; i < order.size(); ++i) order[i] = i;
    std::ranges::stable_sort(order, std::greater{}, [&](std::size_t i) { return sizes[i].y; });
    constexpr float Margin = 0.004f;
    std::vector<Vec2> places(sizes.size());
    // Tries one scale and writes the places as it goes, so a failed try leaves them half
    // overwritten.
    const auto fits = [&](float size) {
        float x = Margin, y = Margin, row = 0;
        for (const auto i : order) {
            const Vec2 extent = sizes[i] * size;
            if (x + extent.x + Margin > 1) x = Margin, y += row + Margin, row = 0;
            // Asked again after the change of row, since an island can be too wide even for an
            // empty one.
            if (x + extent.x + Margin > 1 || y + extent.y + Margin > 1) return false;
            places[i] = {x, y};
            x += extent.x + Margin, row = std::max(row, extent.y);
        }
        return true;
    };
    // Halves the interval 24 times, down to about 0.000001. low moves only to scales that fitted,
    // high only to ones that did not.
    float low = 0, high = 20;
    for (int i = 0; i < 24; ++i) (fits((low + high) / 2) ? low : high) = (low + high) / 2;
    // The last try may have been a failed one or another scale; this run fills the places for the
    // scale that is returned.
    fits(scale = low);
    return places;
}

}  // namespace

std::vector<Vec3> NormalsOf(const CarMesh& mesh) {
    std::map<std::array<int, 4>, std::vector<std::pair<Vec3, float>>> around;
    std::vector<Vec3> normals;
    for (const auto& face : mesh.faces) {
        const auto& c = face.corners;
        // Its length is twice the area. As it only serves as a weight, the factor does not matter.
        const Vec3 normal = glm::cross(c[1].position - c[0].position, c[2].position - c[0].position);
        const float area = glm::length(normal);
        for (const auto& corner : c) {
            // A corner that brings its own normal neither takes part in the smoothing nor is
            // changed by it, apart from being brought to length 1.
            if (corner.normal == Vec3{0})
                around[PlaceKey(corner.position, face.smoothing)].push_back({normal / area, area});
        }
    }
    for (const auto& face : mesh.faces) {
        const auto& c = face.corners;
        const Vec3 own = glm::normalize(glm::cross(c[1].position - c[0].position, c[2].position - c[0].position));
        for (const auto& corner : c) {
            Vec3 normal = corner.normal;
            // Large faces pull more, and only those within 44 degrees of this face count: a
            // neighbour turned by 30 degrees (cosine 0.87) blends in, one turned by 60 (0.5)
            // leaves a sharp edge.
            if (normal == Vec3{0}) {
                for (const auto& [other, area] : around[PlaceKey(corner.position, face.smoothing)])
                    if (glm::dot(other, own) > SharpEdge) normal += other * area;
            }
            normals.push_back(glm::normalize(normal + own * 1e-9f));
        }
    }
    return normals;
}

MeshData Pack(const CarMesh& mesh, std::span<const float> light, const std::string& material) {
    std::map<int, int> islands;
    std::vector<Vec2> low, high;
    // Other faces keep their metres as uv, cut to 0 to 1 below, and take no room in the layout.
    const auto hasLivery = [](const Face& face) {
        return face.island >= 0 &&
               (face.finish.surface == CarSurface::Paint || face.finish.surface == CarSurface::Glass);
    };
    for (const auto& face : mesh.faces) {
        if (!hasLivery(face)) continue;
        // Numbers the islands afresh in the order they appear, so 7 and then 3 become 0 and 1, and
        // low, high, sizes and places share that index.
        const auto [entry, isNew] = islands.try_emplace(face.island, int(low.size()));
        if (isNew) low.push_back(Vec2{1e9f}), high.push_back(Vec2{-1e9f});
        for (const auto& corner : face.corners) {
            low[entry->second] = glm::min(low[entry->second], corner.metres);
            high[entry->second] = glm::max(high[entry->second], corner.metres);
        }
    }
    std::vector<Vec2> sizes;
    for (std::size_t i = 0; i < low.size(); ++i) sizes.push_back(high[i] - low[i]);
    float scale = 1;
    const auto places = LayOut(sizes, scale);

    const auto normals = NormalsOf(mesh);
    MeshData data;
    std::map<std::array<std::uint8_t, sizeof(MeshVertex)>, std::uint32_t> known;
    for (std::size_t i = 0; i < mesh.faces.size(); ++i) {
        const auto& face = mesh.faces[i];
        // The root gives dark shades more of the 256 steps: 0.04 is stored as 51 rather than 10.
        // Whoever reads the vertex has to square it.
        const Vec3 colour = glm::sqrt(glm::clamp(face.finish.colour, 0.0f, 1.0f));
        for (std::size_t k = 0; k < 3; ++k) {
            const auto& corner = face.corners[k];
            // Starts from zeros because vertices are compared by their bytes: a field left unset
            // would keep equal ones apart.
            MeshVertex vertex{};
            vertex.position = corner.position;
            for (int axis = 0; axis < 3; ++axis) {
                vertex.normal[axis] = std::int8_t(std::lround(normals[i * 3 + k][axis] * 127));
                vertex.colour[axis] = std::uint8_t(std::lround(colour[axis] * 255));
            }
            vertex.layer = std::int8_t(face.finish.surface);
            Vec2 uv = corner.metres;
            if (hasLivery(face)) {
                const int island = islands.at(face.island);
                uv = places[island] + (corner.metres - low[island]) * scale;
            }
            // The unit square is spread over 0 to 32000, which stays within a signed 16-bit
            // number.
            uv = glm::clamp(uv, 0.0f, 1.0f) * 32000.0f;
            vertex.uv[0] = std::int16_t(std::lround(uv.x)), vertex.uv[1] = std::int16_t(std::lround(uv.y));
            const float open = light.empty() ? 1 : light[i * 3 + k];
            vertex.colour[3] = std::uint8_t(std::lround(std::clamp(open * corner.light, 0.0f, 1.0f) * 255));
            std::array<std::uint8_t, sizeof(MeshVertex)> bytes;
            std::memcpy(bytes.data(), &vertex, sizeof vertex);
            // Corners merge only if every stored field agrees after rounding. A flat quad of one
            // colour and light then needs 4 vertices for its 6 indices, while a sharp edge keeps
            // separate ones.
            const auto [entry, isNew] = known.try_emplace(bytes, std::uint32_t(data.vertices.size()));
            if (isNew) data.vertices.push_back(vertex);
            data.indices.push_back(entry->second);
        }
    }
    data.subMeshes = {{material, 0, std::uint32_t(data.indices.size())}};
    data.UpdateBounds();
    return data;
}

}  // namespace cook
