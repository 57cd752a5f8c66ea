#include "cooker/city/Pieces.h"

#include <algorithm>

namespace cook {
namespace {

constexpr std::size_t Largest = 48;  // triangles
constexpr float Apart = 25;          // metres that two sides of a house count as, if they look opposite ways
constexpr float SizesApart = 12;     // and if one is twice as large
constexpr int Directions = 7;

// One triangle, or two that share an edge: the sides of most things.
struct Side {
    IndexRange indices;
    float size;
    std::array<float, Directions> place;  // where it lies, which way it looks and how large it is
};

class Cut {
public:
    Cut(const MeshData& mesh, bool hasBacks) : _mesh(mesh) {
        _result.bounds = mesh.bounds;
        _newPlaces.assign(mesh.vertices.size(), Nowhere);
        std::vector<Side> sides;
        auto thing = mesh.pieces.begin();
        for (std::uint32_t first = 0, count = 3; first < mesh.indices.size(); first += count) {
            if (thing != mesh.pieces.end() && first == thing->indices.first) {
                count = thing->indices.count + thing->coarser.count;
                ++thing;
                continue;
            }
            count = first + 6 <= mesh.indices.size() && mesh.indices[first] == mesh.indices[first + 3] ? 6 : 3;
            sides.push_back(MakeSide({first, count}, hasBacks));
        }
        Divide(sides);
        // Things are pieces already. Those that stand side by side are drawn at once.
        const std::size_t cut = _result.pieces.size();
        for (const auto& whole : mesh.pieces) {
            auto& piece = _result.pieces.emplace_back(MeshPiece{.detail = whole.detail});
            piece.indices = Copy(whole.indices, piece.bounds);
        }
        for (std::size_t i = 0; i < mesh.pieces.size(); ++i) {
            auto& piece = _result.pieces[cut + i];
            piece.coarser = Copy(mesh.pieces[i].coarser, piece.bounds);
        }
        _result.closeUps = mesh.closeUps;
        for (auto& closeUp : _result.closeUps) closeUp.piece += std::uint32_t(cut);
    }
    MeshData Result() && { return std::move(_result); }

private:
    static constexpr std::uint32_t Nowhere = ~0u;

    Side MakeSide(IndexRange indices, bool hasBacks) const {
        const auto corner = [&](std::uint32_t k) { return _mesh.vertices[_mesh.indices[indices.first + k]].position; };
        Bounds bounds;
        for (std::uint32_t k = 0; k < indices.count; ++k) bounds.Add(corner(k));
        const Vec3 centre = bounds.Centre(), across = glm::cross(corner(1) - corner(0), corner(2) - corner(0));
        const Vec3 facing = hasBacks && glm::length(across) > 0 ? glm::normalize(across) * (Apart / 2) : Vec3{0};
        float size = 0.01f;
        for (std::uint32_t k = 0; k < 3; ++k) size = std::max(size, glm::distance(corner(k), corner((k + 1) % 3)));
        // Posts and cables are drawn as thick as they must be.
        if (_mesh.vertices[_mesh.indices[indices.first]].colour[3] != WorldLook::ThinAlpha)
            size = std::max(glm::length(across) / size, 0.01f);
        const float level = std::log2(size) * SizesApart;
        return {indices, size, {centre.x, centre.y, centre.z, facing.x, facing.y, facing.z, level}};
    }

    // In halves, across whatever they differ in most.
    void Divide(std::span<Side> sides) {
        std::size_t triangles = 0;
        std::array<float, Directions> low, high;
        low.fill(INFINITY), high.fill(-INFINITY);
        for (const auto& side : sides) {
            triangles += side.indices.count / 3;
            for (std::size_t k = 0; k < Directions; ++k)
                low[k] = std::min(low[k], side.place[k]), high[k] = std::max(high[k], side.place[k]);
        }
        if (triangles <= Largest) return Take(sides);
        std::size_t widest = 0;
        for (std::size_t k = 1; k < Directions; ++k)
            if (high[k] - low[k] > high[widest] - low[widest]) widest = k;
        const auto middle = sides.begin() + std::ptrdiff_t(sides.size() / 2);
        // Those that lie alike are told apart, too: no library may choose who goes where.
        std::ranges::nth_element(sides, middle, {},
                                 [&](const Side& side) { return std::pair(side.place[widest], side.indices.first); });
        Divide({sides.begin(), middle});
        Divide({middle, sides.end()});
    }

    void Take(std::span<Side> sides) {
        std::ranges::sort(sides, {}, [](const Side& side) { return side.indices.first; });
        MeshPiece piece{.detail = 0, .indices = {.first = std::uint32_t(_result.indices.size())}};
        for (const auto& side : sides) {
            piece.detail = std::max(piece.detail, side.size);
            piece.indices.count += Copy(side.indices, piece.bounds).count;
        }
        _result.pieces.push_back(piece);
    }

    IndexRange Copy(IndexRange indices, Bounds& bounds) {
        const IndexRange copy{std::uint32_t(_result.indices.size()), indices.count};
        for (const auto old : std::span(_mesh.indices).subspan(indices.first, indices.count)) {
            auto& place = _newPlaces[old];
            if (place == Nowhere) {
                place = std::uint32_t(_result.vertices.size());
                _result.vertices.push_back(_mesh.vertices[old]);
            }
            _result.indices.push_back(place);
            bounds.Add(_mesh.vertices[old].position);
        }
        return copy;
    }

    const MeshData& _mesh;
    MeshData _result;
    std::vector<std::uint32_t> _newPlaces;
};

// They spread around their centres, which is all that their corners hold.
void WidenByHalos(MeshData& mesh) {
    for (auto& piece : mesh.pieces) {
        float radius = 0;
        for (std::uint32_t i = 0; i < piece.indices.count; ++i)
            radius = std::max(radius, HaloRadius(mesh.vertices[mesh.indices[piece.indices.first + i]]));
        piece.detail = INFINITY;  // they stay a pixel large
        piece.bounds = {piece.bounds.min - radius, piece.bounds.max + radius};
        mesh.bounds.Add(piece.bounds);
    }
}

}  // namespace

void CutIntoPieces(CityModel& model) {
    for (auto& chunk : model.chunks)
        for (std::size_t part = 0; part < chunk.parts.size(); ++part) {
            auto& mesh = chunk.parts[part];
            mesh.UpdateBounds();
            if (mesh.indices.empty()) continue;
            const bool isAir = Part(part) == Part::Halos || Part(part) == Part::Cones;
            mesh = Cut(mesh, !isAir).Result();
            if (Part(part) == Part::Halos) WidenByHalos(mesh);
        }
}

}  // namespace cook
