#include "engine/ui/Graphic.h"

#include "engine/ui/Atlas.h"
#include "engine/ui/Canvas.h"

RectTransform& Graphic::Rectangle() const { return Owner().GetOrAddComponent<RectTransform>(); }

void Graphic::SetColour(Colour colour) {
    if (_colour == colour) return;
    _colour = colour;
    SetVerticesDirty();
}

Rect Graphic::PixelAdjustedRect() const {
    const Rect area = Rectangle().GetRect();
    const auto snap = [this](float length) {
        return std::max(1.0f, std::round(length * _pixelsPerUnit)) / _pixelsPerUnit;
    };
    return {area.x, area.y, area.width > 0 ? snap(area.width) : 0, area.height > 0 ? snap(area.height) : 0};
}

void Graphic::SetVerticesDirty() {
    _isMeshKnown = false;
    if (auto* canvas = GetCanvas()) canvas->MarkDirty();
}

void Graphic::SetMaterialDirty() {
    _isMaterialKnown = false;
    if (auto* canvas = GetCanvas()) canvas->MarkDirty();
}

const UiMesh& Graphic::Mesh(float pixelsPerUnit) {
    const Rect area = Rectangle().GetRect();
    if (_isMeshKnown && _meshRect == area && _pixelsPerUnit == pixelsPerUnit && _atlasVersion == Atlas::Version())
        return _mesh;
    _pixelsPerUnit = pixelsPerUnit;
    _atlasVersion = Atlas::Version();  // before: the atlas may begin anew in the middle of it
    _mesh.Clear();
    FillMesh(_mesh);
    for (auto* component : Owner().Components()) {
        auto* modifier = component->As<IMeshModifier>();
        if (modifier && component->IsActiveAndEnabled()) modifier->ModifyMesh(_mesh);
    }
    _meshRect = area;
    _isMeshKnown = true;
    return _mesh;
}

Material* Graphic::MaterialForDrawing() {
    if (_isMaterialKnown) return _material;
    Material* material = nullptr;
    for (auto* component : Owner().Components()) {
        auto* modifier = component->As<IMaterialModifier>();
        if (modifier && component->IsActiveAndEnabled()) material = modifier->ModifiedMaterial(material);
    }
    _material = material;
    _isMaterialKnown = true;
    return material;
}

bool Graphic::IsHit(Vec2 localPoint) const {
    const Rect area = Rectangle().GetRect();
    return localPoint.x >= area.x + RaycastPadding.x && localPoint.x < area.Right() - RaycastPadding.z &&
           localPoint.y >= area.y + RaycastPadding.y && localPoint.y < area.Top() - RaycastPadding.w;
}

void Graphic::OnEnable() { SetVerticesDirty(); }
void Graphic::OnDisable() {
    if (auto* canvas = GetCanvas()) canvas->MarkDirty();
}
