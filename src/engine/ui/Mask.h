// Parts of the interface that cut off what lies outside them.
#pragma once
#include "engine/ui/Clip.h"
#include "engine/ui/HitTest.h"
#include "engine/ui/RectTransform.h"

class MaskBase : public Component, public IRaycastFilter, public IClipper {
public:
    void OnEnable() override { RectTransform::Of(*this).MarkForDrawing(); }
    void OnDisable() override { RectTransform::Of(*this).MarkForDrawing(); }
};

// Cuts what is below it at its rectangle, for the eye and for pointers.
class RectMask2D : public MaskBase {
public:
    std::vector<Vec2> ClipOutline() const override;
    bool IsRaycastLocationValid(Vec2 screenPoint) const override;
    FIELDS(RectMask2D)
};

// Cuts what is below it at the outline of the Plate on the same object.
class Mask final : public MaskBase {
public:
    std::vector<Vec2> ClipOutline() const override;
    bool IsRaycastLocationValid(Vec2 screenPoint) const override;
    FIELDS(Mask)
};
