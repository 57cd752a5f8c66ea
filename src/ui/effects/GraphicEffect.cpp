/*
 * Gives a graphic a material copy of its own with another shader, and marks the graphic for
 * rebuilding when the effect comes or goes.
 */
#include "ui/effects/GraphicEffect.h"

#include <fmt/format.h>

void GraphicEffect::OnEnable() {
    if (auto* graphic = Graphic()) graphic->SetVerticesDirty(), graphic->SetMaterialDirty();
}
void GraphicEffect::OnDisable() {
    GraphicEffect::OnEnable();
    _material.reset();
}

Material* GraphicEffect::DrawWith(const Ref<Shader>& shader, Material* base, std::string_view name) {
    if (!shader) return base;
    static const Owned<Material>& plain = *new Owned<Material>(MakeOwned<Material>("Interface"));
    if (!base) base = plain.get();
    // A copy, so that others drawing with the base are unaffected. It replaces the previous copy,
    // and the effect owns it until OnDisable.
    _material = MakeOwned<Material>(std::as_const(*base));
    _material->SetShader(*shader);
    _material->SetName(fmt::format("{}  ({})", name, base->DisplayName()));
    UpdateValues();
    return _material.get();
}

void GraphicEffect::WritePlaces(UiMesh& mesh, Vec2 corner, Vec2 unit) {
    if (unit.x == 0) unit.x = 1;
    if (unit.y == 0) unit.y = 1;
    for (auto& vertex : mesh.vertices) vertex.uv1 = Vec4((Vec2(vertex.position) - corner) / unit, 0, 0);
}
