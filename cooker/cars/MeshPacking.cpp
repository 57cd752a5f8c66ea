/*
 * Turns a car's triangles into indexed vertices ready for drawing. The Atlas first gives each
 * island of the livery a rectangle in the unit square; Pack then works out the normals, squeezes
 * each corner into a small vertex and merges equal ones. Normals, light and corners are matched by
 * position, three to a face in the mesh's order, so the faces must not be reordered between these
 * steps.
 */
#include "cooker/cars/MeshPacking.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <unordered_map>

namespace cook {
namespace {

constexpr float SharpEdge = 0.72f;  // cosine of 44 degrees

std::array<int, 4> PlaceKey(Vec3 place, int group) {
    // Cells of 0.2 mm, so that corners differing only by rounding share their normals.
    const Vec3 cell = glm::round(place * 5000.0f);
    return {int(cell.x), int(cell.y), int(cell.z), group};
}

}  // namespace

std::vector<Vec3> NormalsOf(const CarMesh& mesh) {
    std::map<std::array<int, 4>, std::vector<std::pair<Vec3, float>>> around;
    std::vector<Vec3> normals;
    for (const auto& face : mesh.faces) {
        const auto& c = face.corners;
        const Vec3 normal = glm::cross(c[1].position - c[0].position, c[2].position - c[0].position);
        const float area = glm::length(normal);
        for (const auto& corner : c) {
            if (corner.normal == Vec3{0})
                around[PlaceKey(corner.position, face.smoothing)].push_back({normal / area, area});
        }
    }
    for (const auto& face : mesh.faces) {
        const auto& c = face.corners;
        const Vec3 own = glm::normalize(glm::cross(c[1].position - c[0].position, c[2].position - c[0].position));
        for (const auto& corner : c) {
            Vec3 normal = corner.normal;
            if (normal == Vec3{0}) {
                // Larger triangles weigh more, and those bent away by more than the limit are left
                // out: a bend of 30 degrees (cosine 0.87) is smoothed, one of 90 (cosine 0) stays
                // an edge. Corners that bring a normal of their own keep it.
                for (const auto& [other, area] : around[PlaceKey(corner.position, face.smoothing)])
                    if (glm::dot(other, own) > SharpEdge) normal += other * area;
            }
            normals.push_back(glm::normalize(normal + own * 1e-9f));
        }
    }
    return normals;
}

// Tall ones first, in rows; as large as the unit square lets them be.
Atlas::Atlas(const CarMesh& mesh) {
    for (const auto& face : mesh.faces) {
        if (face.island < 0) continue;
        auto& place = islands[face.island];
        for (const auto& corner : face.corners)
            place.low = glm::min(place.low, corner.metres), place.high = glm::max(place.high, corner.metres);
    }
    std::vector<Place*> order;
    for (auto& [island, place] : islands) order.push_back(&place);
    std::ranges::stable_sort(order, std::greater{}, [](const Place* place) { return place->high.y - place->low.y; });
    constexpr float Margin = 0.004f;
    // Tries one scale and writes the corners as it goes. A full row starts the next one above its
    // tallest island; the trial fails when an island is wider than the square or a row passes its
    // top.
    const auto fits = [&](float size) {
        float x = Margin, y = Margin, row = 0;
        for (auto* place : order) {
            const Vec2 extent = (place->high - place->low) * size;
            if (x + extent.x + Margin > 1) x = Margin, y += row + Margin, row = 0;
            if (x + extent.x + Margin > 1 || y + extent.y + Margin > 1) return false;
            place->corner = {x, y};
            x += extent.x + Margin, row = std::max(row, extent.y);
        }
        return true;
    };
    float low = 0, high = 20;
    for (int i = 0; i < 24; ++i) (fits((low + high) / 2) ? low : high) = (low + high) / 2;
    // The last trial may have failed halfway and left corners of another scale, so the best one is
    // laid out once more.
    fits(scale = low);
}

Vec2 Atlas::Find(int island, Vec2 metres) const {
    const auto found = islands.find(island);
    if (found == islands.end()) return {0, 0};
    const auto& place = found->second;
    // The clamp keeps a point from reaching into a neighbour's rectangle.
    return place.corner + (glm::clamp(metres, place.low, place.high) - place.low) * scale;
}

MeshData Pack(const CarMesh& mesh, std::span<const float> light, const Atlas& atlas, const std::string& material) {
    const auto normals = NormalsOf(mesh);
    MeshData data;
    std::map<std::array<std::uint8_t, sizeof(MeshVertex)>, std::uint32_t> known;
    for (std::size_t i = 0; i < mesh.faces.size(); ++i) {
        const auto& face = mesh.faces[i];
        // Square roots spend more of the 8 bits on dark colours: 0.004 is stored as 16 instead of
        // 1. Whoever reads them has to square them again.
        const Vec3 colour = glm::sqrt(glm::clamp(face.finish.colour, 0.0f, 1.0f));
        for (std::size_t k = 0; k < 3; ++k) {
            const auto& corner = face.corners[k];
            MeshVertex vertex{};
            vertex.position = corner.position;
            // A component of 0.3 becomes 38.1, split into 38 and a remainder of 0.1, which is
            // stored as 0.6 in the colour. Reading takes (38 + 0.6 - 0.5) / 127 and has 0.3 again.
            const Vec3 normal = normals[i * 3 + k] * 127.0f, whole = glm::round(normal);
            // Paint mirrors every kink. It has no colour of its own, so that holds the finer part of the normal.
            const Vec3 shown = face.finish.surface == CarSurface::Paint ? normal - whole + 0.5f : colour;
            for (int axis = 0; axis < 3; ++axis) {
                vertex.normal[axis] = std::int8_t(whole[axis]);
                vertex.colour[axis] = std::uint8_t(std::lround(shown[axis] * 255));
            }
            vertex.layer = std::int8_t(face.finish.surface);
            const Vec2 place = face.finish.HasLivery() ? atlas.Find(face.island, corner.metres) : corner.metres;
            for (int axis = 0; axis < 2; ++axis)
                vertex.uv[axis] = std::int16_t(std::lround(std::clamp(place[axis], 0.0f, 1.0f) * CarUvScale));
            const float open = light.empty() ? 1 : light[i * 3 + k];
            vertex.colour[3] = std::uint8_t(std::lround(std::clamp(open * corner.light, 0.0f, 1.0f) * 255));
            std::array<std::uint8_t, sizeof(MeshVertex)> bytes;
            std::memcpy(bytes.data(), &vertex, sizeof vertex);
            // Corners share a vertex only if all their bytes agree, so a sharp edge or a change of
            // finish keeps separate ones.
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
