/*
 * Keeps the mesh and material of a graphic until something they depend on changes. The setters
 * mark what is out of date, and Mesh and MaterialForDrawing make it anew when asked, letting the
 * modifiers on the same object change it in component order.
 */
#include "engine/ui/Graphic.h"

#include "engine/glyphs/Atlas.h"
#include "engine/graphics/Material.h"

RectTransform& Graphic::Rectangle() const { return RectTransform::Of(*this); }

void Graphic::SetColour(Colour colour) {
    if (_colour == colour) return;
    _colour = colour;
    SetVerticesDirty();
}

Rect Graphic::PixelAdjustedRect() const {
    const Rect area = Rectangle().GetRect();
    const auto snap = [this](float length) {
        // Rounds the length and leaves the corner where it is. At 2 pixels per unit, 10.3 becomes
        // 21 pixels or 10.5 units. A thin line keeps at least one pixel, while zero stays zero.
        return std::max(1.0f, std::round(length * _pixelsPerUnit)) / _pixelsPerUnit;
    };
    return {area.x, area.y, area.width > 0 ? snap(area.width) : 0, area.height > 0 ? snap(area.height) : 0};
}

void Graphic::SetRaycastPadding(const Vec4& padding) {
    // Padding can enlarge the area that pointers find, so the reach is out of date, but the mesh
    // is not.
    if (std::exchange(_raycastPadding, padding) != padding) Rectangle().ForgetReach();
}

void Graphic::SetVerticesDirty() {
    _isMeshKnown = false;
    Rectangle().ForgetReach();
    Rectangle().MarkForDrawing();
}

void Graphic::SetMaterialDirty() {
    _isMaterialKnown = false;
    Rectangle().MarkForDrawing();
}

std::optional<Rect> Graphic::DrawnArea() const { return _isMeshKnown ? std::optional(_drawnArea) : std::nullopt; }

const UiMesh& Graphic::Mesh(float pixelsPerUnit) {
    const Rect area = Rectangle().GetRect();
    if (_isMeshKnown && _meshRect == area && _pixelsPerUnit == pixelsPerUnit && _atlasVersion == Atlas::Version())
        return _mesh;
    _pixelsPerUnit = pixelsPerUnit;
    // If the atlas does begin anew, the older number kept here makes the next call fill the mesh
    // again.
    _atlasVersion = Atlas::Version();  // before: the atlas may begin anew in the middle of it
    _mesh.Clear();
    FillMesh(_mesh);
    for (auto* component : Owner().Components()) {
        auto* modifier = component->As<IMeshModifier>();
        if (modifier && component->IsActiveAndEnabled()) modifier->ModifyMesh(_mesh);
    }
    Bounds drawn;
    for (const auto& vertex : _mesh.vertices) drawn.Add(vertex.position);
    // Measured after the modifiers, which may push vertices out of the rectangle. An empty mesh
    // counts as the rectangle itself.
    _drawnArea = drawn.IsEmpty() ? area : Rect{drawn.min.x, drawn.min.y, drawn.Size().x, drawn.Size().y};
    _meshRect = area;
    _isMeshKnown = true;
    return _mesh;
}

Material* Graphic::MaterialForDrawing() {
    if (_isMaterialKnown) return _material.Get();
    // The first modifier gets null, and each later one gets what the one before it returned.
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
    // Left and bottom edges count, right and top do not, so neighbours that touch do not share a
    // point. From 0 to 100, a padding of 10 left and -5 right hits from 10 up to, but not
    // including, 105.
    return localPoint.x >= area.x + _raycastPadding.x && localPoint.x < area.Right() - _raycastPadding.z &&
           localPoint.y >= area.y + _raycastPadding.y && localPoint.y < area.Top() - _raycastPadding.w;
}

void Graphic::OnEnable() { SetVerticesDirty(); }
void Graphic::OnDisable() { Rectangle().MarkForDrawing(); }
