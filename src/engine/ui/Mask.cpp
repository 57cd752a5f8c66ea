/*
 * Turns a rectangle or a Plate into a world outline to cut with and a test for pointers, both
 * worked out anew at each call.
 */
#include "engine/ui/Mask.h"

#include "engine/ui/Plate.h"

REGISTER_TYPE(RectMask2D);
REGISTER_TYPE(Mask);

std::vector<Vec2> RectMask2D::ClipOutline() const {
    std::vector<Vec2> outline;
    for (const Vec3& corner : RectTransform::Of(*this).WorldCorners()) outline.emplace_back(corner);
    return outline;
}

bool RectMask2D::IsRaycastLocationValid(Vec2 screenPoint) const {
    const auto& rectangle = RectTransform::Of(*this);
    const auto point = rectangle.ScreenToLocal(screenPoint);
    return point && rectangle.GetRect().Contains(*point);
}

std::vector<Vec2> Mask::ClipOutline() const {
    std::vector<Vec2> outline;
    if (const auto* plate = Owner().GetComponent<Plate>())
        for (const Vec2& point : plate->Outline()) outline.emplace_back(Owner().ToWorld({point, 0}));
    return outline;
}

// Without a Plate the point stays empty, so the test fails and plate is not dereferenced; the
// outline is then empty too.
bool Mask::IsRaycastLocationValid(Vec2 screenPoint) const {
    const auto* plate = Owner().GetComponent<Plate>();
    const auto point = plate ? plate->Rectangle().ScreenToLocal(screenPoint) : std::nullopt;
    return point && plate->IsHit(*point);
}
