#include "engine/ui/Mask.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Plate.h"

REGISTER_TYPE(RectMask2D);
REGISTER_TYPE(Mask);

static void MarkCanvas(const Component& component) {
    component.Owner().GetOrAddComponent<RectTransform>().MarkForDrawing();
}

std::vector<Vec2> RectMask2D::ClipOutline() const {
    std::vector<Vec2> outline;
    for (const Vec3& corner : Owner().GetOrAddComponent<RectTransform>().WorldCorners()) outline.emplace_back(corner);
    return outline;
}

bool RectMask2D::IsRaycastLocationValid(Vec2 screenPoint) const {
    const auto& rectangle = Owner().GetOrAddComponent<RectTransform>();
    const auto point = rectangle.ScreenToLocal(screenPoint);
    return point && rectangle.GetRect().Contains(*point);
}

void RectMask2D::OnEnable() { MarkCanvas(*this); }
void RectMask2D::OnDisable() { MarkCanvas(*this); }

std::vector<Vec2> Mask::ClipOutline() const {
    std::vector<Vec2> outline;
    if (const auto* plate = Owner().GetComponent<Plate>())
        for (const Vec2& point : plate->Outline()) outline.emplace_back(Owner().ToWorld({point, 0}));
    return outline;
}

bool Mask::IsRaycastLocationValid(Vec2 screenPoint) const {
    const auto* plate = Owner().GetComponent<Plate>();
    const auto point = plate ? plate->Rectangle().ScreenToLocal(screenPoint) : std::nullopt;
    return point && plate->IsHit(*point);
}

void Mask::OnEnable() { MarkCanvas(*this); }
void Mask::OnDisable() { MarkCanvas(*this); }
