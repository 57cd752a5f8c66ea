/*
 * Builds the triangles of a graphic: quads share corners through indices, and the whole mesh can
 * be unrolled into plain triangles for a modifier and taken back.
 */
#include "engine/glyphs/UiMesh.h"

#include <algorithm>

Colour32::Colour32(const Colour& colour) {
    const auto part = [](float share) { return std::uint8_t(std::nearbyint(std::clamp(share, 0.0f, 1.0f) * 255)); };
    r = part(colour.r), g = part(colour.g), b = part(colour.b), a = part(colour.a);
}

void UiMesh::AddQuad(const Rect& place, const Rect& uv, Colour32 colour) {
    const auto first = std::uint32_t(vertices.size());
    // The corners go round the outline, so both triangles share the diagonal from first to first +
    // 2.
    for (const Vec2& corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
        const Vec2 where = place.Min() + place.Size() * corner, in = uv.Min() + uv.Size() * corner;
        vertices.push_back({Vec3(where, 0), colour, Vec4(in, 0, 0)});
    }
    AddTriangle(first, first + 1, first + 2);
    AddTriangle(first, first + 2, first + 3);
}

void UiMesh::AddPicture(const Rect& place, const Rect& part, Colour32 colour) {
    const std::size_t first = vertices.size();
    // A part at y 0.25 with height 0.5 runs from 0.75 back to 0.25.
    AddQuad(place, {part.x, 1 - part.y, part.width, -part.height}, colour);  // a texture's rows run downwards
    for (std::size_t i = first; i < vertices.size(); ++i) vertices[i].uv0.z = 1;
}

std::vector<UiVertex> UiMesh::TriangleStream() const {
    std::vector<UiVertex> corners;
    corners.reserve(indices.size());
    for (const auto index : indices) corners.push_back(vertices[index]);
    return corners;
}

// Corners are not merged again: a quad comes back with six vertices instead of four. Their number
// should be a multiple of three.
void UiMesh::SetTriangleStream(std::vector<UiVertex> corners) {
    vertices = std::move(corners);
    indices.resize(vertices.size());
    for (std::size_t i = 0; i < indices.size(); ++i) indices[i] = std::uint32_t(i);
}
