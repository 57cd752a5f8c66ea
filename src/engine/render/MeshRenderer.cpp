#include "engine/render/MeshRenderer.h"

#include <algorithm>

#include "engine/render/DrawList.h"
#include "engine/render/LodGroup.h"

REGISTER_TYPE(MeshRenderer);

Bounds TransformedBounds(const Bounds& bounds, const Mat4& toWorld) {
    if (bounds.IsEmpty()) return {};
    const Vec3 centre(toWorld * Vec4(bounds.Centre(), 1)), half = bounds.Size() * 0.5f;
    Vec3 reach{0};
    for (int axis = 0; axis < 3; ++axis) reach += glm::abs(Vec3(toWorld[axis])) * half[axis];
    return {centre - reach, centre + reach};
}

Bounds MeshRenderer::WorldBounds() const {
    const auto* mesh = Shape.Get();
    return mesh ? TransformedBounds(mesh->GetBounds(), Owner().LocalToWorld()) : Bounds{};
}

void MeshRenderer::AddTo(DrawList& list) {
    const int level = CoarserShapes.empty() ? 0 : LodGroup::LevelOf(*this, list.GetView());
    const auto& shape = level > 0 ? CoarserShapes[std::min(std::size_t(level), CoarserShapes.size()) - 1] : Shape;
    if (const auto* mesh = shape.Get()) list.Add(*this, *mesh, Owner().LocalToWorld());
}
