// A mesh in memory, as generators make it, packs hold it and the renderer uploads it.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/math/Math.h"

// The vertex of everything that is cooked: 24 bytes.
// Halos use it too: centre, corner in the normal, size in u, colour.
struct MeshVertex {
    Vec3 position;
    std::int8_t normal[3];
    std::int8_t layer;   // city: layer of the texture array; car: material
    std::int16_t uv[2];  // in units that the material gives
    // City: baked light as sqrt(light / 4), and how much of the texture's own glow shines (255 for lit windows; 0 where
    // the light is the glow, as on signs). Car: albedo as sqrt(colour), and how open the place is to the light; on
    // paint not the albedo but the normal's finer part, from -0.5 to 0.5 of a step.
    std::uint8_t colour[4];
};
static_assert(sizeof(MeshVertex) == 24);

struct SubMesh {
    std::string material;  // key of the material asset
    std::uint32_t firstIndex = 0;
    std::uint32_t indexCount = 0;
};

struct IndexRange {
    std::uint32_t first = 0, count = 0;
};

// Triangles that are seen together: whoever draws a large mesh leaves out the pieces that nobody sees.
struct MeshPiece {
    Bounds bounds;
    float detail = INFINITY;  // metres: nothing in it is thicker, so that it vanishes from afar
    IndexRange indices;
    IndexRange coarser;  // what stands there then; often nothing
};

// What stands in a piece's place for whoever looks from near: a shape that many share, in colours of its own. Shapes
// have a CloseShapes, which the mesh's renderer names.
struct CloseUp {
    static constexpr int Paints = 5;

    std::uint32_t piece = 0;  // whose place it takes
    std::uint32_t shape = 0;  // its number among them
    Vec3 place{0};
    Vec2 forward{0, 1};  // where its z looks
    float size = 1;
    float detail = 0;                // metres: the piece returns where this is smaller than a pixel
    std::uint32_t paints[Paints]{};  // 0xRRGGBB
    Vec2 slope{0};                   // how much the ground rises there to the east and to the north
    std::uint32_t stepsAside = 0;    // 1 for people, out of the way of cars
};

struct MeshData {
    std::vector<MeshVertex> vertices;
    std::vector<std::uint32_t> indices;  // triangles, clockwise seen from the front
    std::vector<SubMesh> subMeshes;
    std::vector<MeshPiece> pieces;  // none: it is drawn whole
    std::vector<CloseUp> closeUps;  // in the order of their pieces
    Bounds bounds;

    void UpdateBounds() {
        bounds = {};
        for (const auto& vertex : vertices) bounds.Add(vertex.position);
    }
};
