/*
 * Replaces the mesh of a graphic with a grid of four by four vertices between two opposite
 * corners. The inner four keep their colour and the outer ones get an alpha of 0, so the picture
 * fades across Width.
 */
#include "ui/effects/SoftEdges.h"

#include <algorithm>
#include <array>

REGISTER_TYPE(SoftEdges);

// Nine fields in place of one: the alpha runs out in the outer ones.
void SoftEdges::ModifyMesh(UiMesh& mesh) {
    const auto sum = [](const UiVertex& vertex) { return vertex.position.x + vertex.position.y; };
    const auto [lowest, highest] = std::ranges::minmax_element(mesh.vertices, {}, sum);
    // Both are the end in an empty mesh and the same vertex in a mesh of one, so there is nothing
    // to cut.
    if (lowest == highest) return;
    // Copied, because Clear takes away the vertices that the iterators point to.
    const UiVertex low = *lowest, high = *highest;
    // Half at most, so that the fades from two sides meet but do not cross: a width of 40 is 0.4
    // of 100, but 0.5 of 60.
    const Vec2 edge = glm::min(Width / Vec2(high.position - low.position), Vec2{0.5f});
    const std::array across{0.0f, edge.x, 1 - edge.x, 1.0f}, up{0.0f, edge.y, 1 - edge.y, 1.0f};
    mesh.Clear();
    for (std::uint32_t row = 0; row < 4; ++row)
        for (std::uint32_t column = 0; column < 4; ++column) {
            const Vec2 share{across[column], up[row]};
            UiVertex vertex = low;
            vertex.position = Vec3(glm::mix(Vec2(low.position), Vec2(high.position), share), low.position.z);
            vertex.uv0.x = glm::mix(low.uv0.x, high.uv0.x, share.x);
            vertex.uv0.y = glm::mix(low.uv0.y, high.uv0.y, share.y);
            const bool isInside = row % 3 != 0 && column % 3 != 0;
            if (!isInside) vertex.colour.a = 0;
            const auto corner = mesh.Add(vertex);
            if (row == 0 || column == 0) continue;
            const auto left = corner - 1, below = corner - 4, opposite = corner - 5;
            if ((row == 1) == (column == 1))  // cut through the outer corner of the picture
                mesh.AddTriangle(opposite, left, corner), mesh.AddTriangle(opposite, corner, below);
            else
                mesh.AddTriangle(opposite, left, below), mesh.AddTriangle(below, left, corner);
        }
}
