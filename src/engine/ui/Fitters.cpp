/*
 * Sets the size of a rectangle from its content or from a fixed ratio, width in the horizontal
 * pass and height in the vertical one. ContentSizeFitter asks LayoutWish for the size, while
 * AspectRatioFitter derives one side from the other or both from the parent.
 */
#include "engine/ui/Fitters.h"

#include "engine/ui/LayoutGroup.h"

REGISTER_TYPE(ContentSizeFitter);
REGISTER_TYPE(AspectRatioFitter);

void ContentSizeFitter::OnEnable() { RectTransform::Of(*this).MarkForLayout(); }

void ContentSizeFitter::Fit(int axis) {
    const FitMode mode = axis == 0 ? _horizontalFit : _verticalFit;
    if (mode == FitMode::Unconstrained) return;
    auto& rectangle = RectTransform::Of(*this);
    float wanted = mode == FitMode::MinSize ? LayoutWish::Min(rectangle, axis) : LayoutWish::Preferred(rectangle, axis);
    const auto* around = rectangle.ParentRect();
    const auto* row = around ? around->Owner().GetComponent<LayoutGroup>() : nullptr;
    // The row has a say in this width, so the wish can make it narrower but not wider: a wish of
    // 120 in a place of 80 stays 80.
    if (axis == 0 && row && row->IsActiveAndEnabled() && row->Sizes(rectangle, axis))
        wanted = std::min(wanted, rectangle.Size()[axis]);  // where it is tight, all in a row give way
    const auto* parent = _fillsParent ? rectangle.ParentRect() : nullptr;
    rectangle.SetSize(axis, parent ? std::max(wanted, parent->Size()[axis]) : wanted);
}

void AspectRatioFitter::SetAspectRatio(float widthOverHeight) {
    if (_aspectRatio == widthOverHeight) return;
    _aspectRatio = widthOverHeight;
    RectTransform::Of(*this).MarkForLayout();
}
void AspectRatioFitter::OnEnable() { RectTransform::Of(*this).MarkForLayout(); }

void AspectRatioFitter::PlaceHorizontal() {
    auto& rectangle = RectTransform::Of(*this);
    if (_aspectMode == AspectMode::HeightControlsWidth) rectangle.SetSize(0, rectangle.Size().y * _aspectRatio);
}

void AspectRatioFitter::PlaceVertical() {
    auto& rectangle = RectTransform::Of(*this);
    // The ratio is a divisor below. HeightControlsWidth has done its work in PlaceHorizontal.
    if (_aspectRatio <= 0 || _aspectMode == AspectMode::HeightControlsWidth) return;
    if (_aspectMode == AspectMode::WidthControlsHeight) {
        rectangle.SetSize(1, rectangle.Size().x / _aspectRatio);
        return;
    }
    const auto* parent = rectangle.ParentRect();
    if (!parent) return;
    const Vec2 room = parent->Size();
    // In a room of 200 by 100 with ratio 1, the full width would need a height of 200. FitInParent
    // therefore takes the height and gets 100 by 100; EnvelopeParent takes the width and gets 200
    // by 200.
    const bool takesWidth = (room.x / _aspectRatio < room.y) == (_aspectMode == AspectMode::FitInParent);
    rectangle.SetAnchors(Vec2{0.5f}, Vec2{0.5f});
    rectangle.SetSize(takesWidth ? Vec2{room.x, room.x / _aspectRatio} : Vec2{room.y * _aspectRatio, room.y});
    // Centres the rectangle whatever its pivot: at size 100 by 100, a pivot of (0, 0) goes to
    // (-50, -50).
    rectangle.SetAnchoredPosition((rectangle.Pivot() - Vec2{0.5f}) * rectangle.Size());
}
