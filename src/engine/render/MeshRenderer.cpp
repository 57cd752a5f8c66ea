#include "engine/render/MeshRenderer.h"

#include "engine/render/DrawList.h"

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
    if (const auto* mesh = Shape.Get()) list.Add(*this, *mesh, Owner().LocalToWorld());
}
