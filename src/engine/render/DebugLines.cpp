#include "engine/render/DebugLines.h"

#include <vector>

#include "engine/graphics/Graphics.h"

bool DebugLines::AreVisible = false;
Colour DebugLines::Tint;

namespace {
struct Line {
    Vec3 from, to;
    Colour colour;
};
std::vector<Line>& Lines() {
    static auto& lines = *new std::vector<Line>;
    return lines;
}
}  // namespace

void DebugLines::Draw(Vec3 from, Vec3 to) {
    if (AreVisible) Lines().push_back({from, to, Tint});
}
void DebugLines::EndFrame() { Lines().clear(); }

void DebugLines::DrawAll(Vec3 eye) {
    if (Lines().empty()) return;
    static auto& mesh = *Object::New<Mesh>();
    static auto& material = *Object::New<Material>("Line");
    std::vector<DynamicVertex> vertices;
    std::vector<std::uint32_t> indices;
    for (const auto& [from, to, colour] : Lines()) {
        const auto first = std::uint32_t(vertices.size());
        for (const Vec3& end : {from, to}) {
            // A pixel or two wide, wherever it is.
            const Vec3 across = glm::cross(to - from, eye - end);
            const Vec3 side = across * (glm::distance(eye, end) * 0.0012f / std::max(glm::length(across), 1e-6f));
            vertices.push_back({end - side, {}, colour.ToVec4()});
            vertices.push_back({end + side, {}, colour.ToVec4()});
        }
        for (const std::uint32_t corner : {0, 1, 2, 1, 3, 2}) indices.push_back(first + corner);
    }
    mesh.Set(vertices, indices, {});
    Graphics::DrawMesh(mesh, Mat4{1}, material);
}
