// What a graphic draws: triangles in the units of its rectangle, which modifiers may change on their way.
#pragma once
#include <cstdint>
#include <vector>

#include "engine/math/Math.h"

// Eight bits for each part, rounded half to even.
struct Colour32 {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;

    Colour32() = default;
    Colour32(const Colour& colour);
    operator Colour() const { return {float(r) / 255, float(g) / 255, float(b) / 255, float(a) / 255}; }
    friend bool operator==(Colour32, Colour32) = default;
};

struct UiVertex {
    Vec3 position{0};
    Colour32 colour;
    Vec4 uv0{0};  // xy: the place in the texture; z: 1 where it has colours, 0 where it only covers
    Vec4 uv1{0};  // for the materials of effects
};

// Fills a convex outline with triangles as large as may be: processors that draw pay for every edge inside.
inline void AddConvex(std::vector<std::uint32_t>& indices, std::uint32_t first, std::uint32_t last) {
    if (last - first < 2) return;
    const std::uint32_t middle = (first + last) / 2;
    indices.insert(indices.end(), {first, middle, last});
    AddConvex(indices, first, middle);
    AddConvex(indices, middle, last);
}

struct UiMesh {
    std::vector<UiVertex> vertices;
    std::vector<std::uint32_t> indices;  // triangles

    void Clear() { vertices.clear(), indices.clear(); }
    std::uint32_t Add(const UiVertex& vertex) {
        vertices.push_back(vertex);
        return std::uint32_t(vertices.size() - 1);
    }
    void AddTriangle(std::uint32_t a, std::uint32_t b, std::uint32_t c) { indices.insert(indices.end(), {a, b, c}); }
    void AddQuad(const Rect& place, const Rect& uv, Colour32 colour);
    void AddPicture(const Rect& place, const Rect& part, Colour32 colour);  // of a texture with colours

    // One vertex for each corner of each triangle.
    std::vector<UiVertex> TriangleStream() const;
    void SetTriangleStream(std::vector<UiVertex> corners);
};
