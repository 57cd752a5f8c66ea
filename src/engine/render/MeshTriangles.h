// What a cooked mesh consists of, for code that asks where its triangles lie.
#pragma once
#include <span>

#include "engine/render/Mesh.h"

struct MeshTriangles {
    std::span<const MeshVertex> vertices;
    std::span<const std::uint32_t> indices;

    static MeshTriangles Of(const Mesh& mesh);  // nothing where its vertices are others
};
