// Makes meshes as the game loads them of a car part's triangles: with normals, and a layout for its livery.
#pragma once
#include <map>

#include "cooker/cars/CarMesh.h"
#include "engine/graphics/MeshData.h"

namespace cook {

std::vector<Vec3> NormalsOf(const CarMesh& mesh);  // one for each corner of each face

// Where the islands of a part lie in its texture: side by side in the unit square. Coarser meshes of the part have the
// same islands, so they share the texture.
struct Atlas {
    struct Place {
        Vec2 low{1e9f}, high{-1e9f};  // metres
        Vec2 corner{0};
    };
    std::map<int, Place> islands;
    float scale = 1;

    Atlas() = default;
    explicit Atlas(const CarMesh& mesh);
    Vec2 Find(int island, Vec2 metres) const;
};

// `light` is one value for each corner of each face, or empty.
MeshData Pack(const CarMesh& mesh, std::span<const float> light, const Atlas& atlas, const std::string& material);

}  // namespace cook
