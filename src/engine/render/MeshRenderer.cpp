/*
 * Adds its mesh to the draw list at its object's place, or a coarser one when its LodGroup asks
 * for it.
 */
#include "engine/render/MeshRenderer.h"

#include <algorithm>

#include "engine/render/DrawList.h"
#include "engine/render/LodGroup.h"

REGISTER_TYPE(MeshRenderer);

Bounds MeshRenderer::WorldBounds() const {
    const auto* mesh = Shape.Get();
    return mesh ? TransformedBounds(mesh->GetBounds(), Owner().LocalToWorld()) : Bounds{};
}

void MeshRenderer::AddTo(DrawList& list) {
    const int level = CoarserShapes.empty() ? 0 : LodGroup::LevelOf(*this, list.GetView());
    // With two coarser shapes, level 1 takes entry 0 and level 5 stays at entry 1.
    const auto& shape = level > 0 ? CoarserShapes[std::min(std::size_t(level), CoarserShapes.size()) - 1] : Shape;
    if (const auto* mesh = shape.Get()) list.Add(*this, *mesh, Owner().LocalToWorld());
}
