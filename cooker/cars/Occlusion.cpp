/*
 * Estimates how open the surroundings of each corner are, by casting rays at the triangles of all
 * meshes added before. Add gathers triangles, Prepare sorts them into a tree of boxes, and Of
 * casts the rays through DistanceToHit. Prepare has to run again after a further Add, because the
 * nodes refer to ranges of the triangle list. The tree is one flat list: a left child follows its
 * parent directly, and only the right child's index is stored.
 */
#include "cooker/cars/Occlusion.h"

#include <algorithm>
#include <map>

#include "cooker/Parallel.h"
#include "cooker/cars/MeshPacking.h"

namespace cook {
namespace {

constexpr float Reach = 0.9f;     // what is further away closes nothing in
constexpr float Nearest = 0.03f;  // strips and edges that stand out less would leave stains on coarse panels
constexpr int LeafSize = 6;

Vec3 CentreOf(const auto& triangle) { return triangle.corner + (triangle.a + triangle.b) / 3.0f; }

}  // namespace

void Occlusion::Add(const CarMesh& mesh) {
    for (const auto& face : mesh.faces) {
        // Small things would leave wide stains on the coarse panels around them.
        if (face.finish.surface == CarSurface::Glass || face.finish.surface == CarSurface::Plain) continue;
        const Vec3 corner = face.corners[0].position;
        // One corner and the two edges from it are the form in which the ray test needs a
        // triangle.
        _triangles.push_back({corner, face.corners[1].position - corner, face.corners[2].position - corner});
    }
}

void Occlusion::Prepare() {
    _nodes.clear();
    Split(0, int(_triangles.size()));
}

// Makes the node for a range of triangles, then halves the range at the median centre until at
// most LeafSize are left. It reorders the triangles only within its own range, so ranges of nodes
// already built stay valid.
void Occlusion::Split(int first, int count) {
    // An index, not a reference: the calls below add nodes, which can move the whole list.
    const auto index = _nodes.size();
    _nodes.push_back({{}, first, count});
    Bounds bounds, centres;
    for (int i = first; i < first + count; ++i) {
        const auto& t = _triangles[std::size_t(i)];
        bounds.Add(t.corner), bounds.Add(t.corner + t.a), bounds.Add(t.corner + t.b);
        centres.Add(CentreOf(t));
    }
    _nodes[index].bounds = bounds;
    if (count <= LeafSize) return;
    const Vec3 size = centres.Size();
    // The axis along which the centres are spread widest parts them best.
    const int axis = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
    const auto begin = _triangles.begin() + first;
    std::nth_element(begin, begin + count / 2, begin + count,
                     [&](const auto& a, const auto& b) { return CentreOf(a)[axis] < CentreOf(b)[axis]; });
    // A count of 0 marks an inner node. The right child's index is known only once the whole left
    // half has been added, hence the order of the next steps.
    _nodes[index].count = 0;
    Split(first, count / 2);
    _nodes[index].first = int(_nodes.size());
    Split(first + count / 2, count - count / 2);
}

// Gives the distance to the nearest hit. Each hit shortens the reach, so boxes and triangles
// behind it drop out from then on.
float Occlusion::DistanceToHit(Vec3 origin, Vec3 direction, float reach) const {
    const Vec3 inverse = 1.0f / direction;
    // Each level leaves at most one sibling waiting, and halving an int count gives some thirty
    // levels at most, so 64 places are enough.
    int stack[64], depth = 0;
    stack[depth++] = 0;
    while (depth > 0) {
        const int index = stack[--depth];
        const auto& node = _nodes[std::size_t(index)];
        const Vec3 low = (node.bounds.min - origin) * inverse, high = (node.bounds.max - origin) * inverse;
        const Vec3 near = glm::min(low, high), far = glm::max(low, high);
        // The ray is inside the box between the last entry and the first exit over the three axes,
        // cut to the stretch from 0 to the reach.
        const float enter = std::max({near.x, near.y, near.z, 0.0f}), leave = std::min({far.x, far.y, far.z, reach});
        if (!(enter <= leave)) continue;
        if (node.count == 0) {
            stack[depth++] = node.first;
            stack[depth++] = index + 1;
            continue;
        }
        for (int i = node.first; i < node.first + node.count; ++i) {
            const auto& t = _triangles[std::size_t(i)];
            const Vec3 p = glm::cross(direction, t.b);
            const float determinant = glm::dot(t.a, p);
            // The ray runs along the plane of the triangle, or the triangle has no area. The sign
            // is not looked at, so both sides of a triangle stop a ray.
            if (std::abs(determinant) < 1e-10f) continue;
            const Vec3 from = origin - t.corner, q = glm::cross(from, t.a);
            const float u = glm::dot(from, p) / determinant, v = glm::dot(direction, q) / determinant;
            const float away = glm::dot(t.b, q) / determinant;
            if (u >= 0 && v >= 0 && u + v <= 1 && away > Nearest && away < reach) reach = away;
        }
    }
    return reach;
}

std::vector<float> Occlusion::Of(const CarMesh& mesh, int rays) const {
    const auto normals = NormalsOf(mesh);
    std::vector<float> light(normals.size(), 1.0f);
    if (_nodes.empty()) return light;
    // Each range keeps its own table and writes only its own entries of light, so the ranges can
    // run at once without locks.
    const auto work = [&](std::size_t from, std::size_t to) {
        std::map<std::array<int, 6>, float> known;
        for (std::size_t i = from; i < to; ++i) {
            const Vec3 place = mesh.faces[i / 3].corners[i % 3].position, normal = normals[i];
            // Corners that agree to about 1/2000 in place and 1/12 in normal share one result, so
            // a point used by several faces is traced once.
            const Vec3 cell = glm::round(place * 2000.0f), turn = glm::round(normal * 12.0f);
            const auto [entry, isNew] =
                known.try_emplace({int(cell.x), int(cell.y), int(cell.z), int(turn.x), int(turn.y), int(turn.z)}, 0.0f);
            if (isNew) {
                // The helper axis must not be parallel to the normal, or the cross product would
                // vanish; a steep normal therefore takes Right instead of Up.
                const Vec3 side = glm::normalize(glm::cross(normal, std::abs(normal.y) > 0.8f ? Right : Up));
                const Vec3 other = glm::cross(normal, side), origin = place + normal * 0.006f;
                float closed = 0;
                for (int ray = 0; ray < rays; ++ray) {
                    // Even over the half sphere, more of them near the normal.
                    const float share = (float(ray) + 0.5f) / float(rays), angle = 2.39996f * float(ray);
                    // The root gives equal areas of the disc equally many rays; raising the disc
                    // to the half sphere then weights them by the cosine to the normal.
                    const float away = std::sqrt(share);
                    const Vec3 direction = glm::normalize((side * std::cos(angle) + other * std::sin(angle)) * away +
                                                          normal * std::sqrt(1 - share));
                    // The ground is the plane y = 0 and closes in like a triangle. From a height
                    // of 0.3 with direction.y at -0.5 it is 0.6 away, so free is 0.67 and the ray
                    // adds about 0.56.
                    const float ground = direction.y < 0 ? -origin.y / direction.y : Reach;
                    const float free = DistanceToHit(origin, direction, std::clamp(ground, 0.0f, Reach)) / Reach;
                    // It fades towards the end of its reach, or rows of corners would show as steps.
                    closed += 1 - free * free;
                }
                // If 20 of 40 rays are fully closed, this gives 1 - 1.15 * 0.5 = 0.425. The cap
                // keeps at least 0.08 of the light.
                entry->second = 1 - std::min(1.15f * closed / float(rays), 0.92f);
            }
            light[i] = entry->second;
        }
    };
    // As many parts on every machine: what one knows already depends on where it began.
    constexpr std::size_t parts = 8;
    // A multiple of 3, so no face is split between ranges. 20 faces give 9 corners to a range: the
    // seventh gets the last 6 of 60, and the eighth is empty thanks to the min below.
    const std::size_t share = (mesh.faces.size() / parts + 1) * 3;
    EachAtOnce(parts, [&](std::size_t i) {
        work(std::min(i * share, light.size()), std::min((i + 1) * share, light.size()));
    });
    return light;
}

}  // namespace cook
