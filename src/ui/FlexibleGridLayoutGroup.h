// Lines of children that keep their own sizes: a line is filled along the start axis, the next one follows across it.
#pragma once
#include "engine/ui/LayoutGroup.h"

class FlexibleGridLayoutGroup final : public LayoutGroup {
public:
    // The values double as axis indices, 0 for horizontal and 1 for vertical, since IsInLine casts
    // them. Their order has to stay.
    enum class Axis { Horizontal, Vertical };

    Axis StartAxis() const { return _startAxis; }
    void SetStartAxis(Axis axis) { Set(_startAxis, axis); }
    int ConstraintCount() const;  // children in a line; set to 0, one line holds all
    // Negative counts become 0, which means a single line.
    void SetConstraintCount(int count) { Set(_constraintCount, std::max(0, count)); }
    Vec2 Spacing() const { return _spacing; }
    void SetSpacing(Vec2 spacing) { Set(_spacing, spacing); }
    bool ChildForceExpandWidth() const { return _childForceExpandWidth; }
    void SetChildForceExpandWidth(bool expands) { Set(_childForceExpandWidth, expands); }
    bool ChildForceExpandHeight() const { return _childForceExpandHeight; }
    void SetChildForceExpandHeight(bool expands) { Set(_childForceExpandHeight, expands); }
    // When on, the group sets the width of a child to the room it was given. When off, the child
    // keeps its width and is only positioned. The height has the same switch.
    bool ChildControlWidth() const { return _childControlWidth; }
    void SetChildControlWidth(bool controls) { Set(_childControlWidth, controls); }
    bool ChildControlHeight() const { return _childControlHeight; }
    void SetChildControlHeight(bool controls) { Set(_childControlHeight, controls); }
    // Whether the child's local scale counts in measuring and placing: a width of 100 at scale 0.5
    // then takes up 50. When off, the scale is taken as 1.
    bool ChildScaleWidth() const { return _childScaleWidth; }
    void SetChildScaleWidth(bool counts) { Set(_childScaleWidth, counts); }
    bool ChildScaleHeight() const { return _childScaleHeight; }
    void SetChildScaleHeight(bool counts) { Set(_childScaleHeight, counts); }

    void MeasureHorizontal() override;
    void MeasureVertical() override { SetLayoutForAxis(1); }
    // Needs the totals of a preceding measure of the same axis whenever lines are stacked along
    // it.
    void PlaceHorizontal() override { SetChildrenAlongAxis(0); }
    void PlaceVertical() override { SetChildrenAlongAxis(1); }
    FIELDS_OF_DERIVED(FlexibleGridLayoutGroup, LayoutGroup, _startAxis, _constraintCount, _spacing,
                      _childForceExpandWidth, _childForceExpandHeight, _childControlWidth, _childControlHeight,
                      _childScaleWidth, _childScaleHeight)

private:
    bool IsInLine(int axis) const { return axis == int(_startAxis); }
    bool Controls(int axis) const { return axis == 0 ? _childControlWidth : _childControlHeight; }
    float ScaleOf(const RectTransform& child, int axis) const;
    // Min, preferred and flexible before scaling; callers multiply by ScaleOf themselves.
    LayoutSizes GetChildSizes(const RectTransform& child, int axis) const;
    LayoutSizes CalcAlongAxis(int axis, int first, int count) const;  // of neighbours in a line, without padding
    void SetLayoutForAxis(int axis);
    void SetChildrenAlongAxis(int axis);
    // Shares out spare room line by line.
    void PlaceInLine(int axis);
    // Stacks the lines and gives each the thickness of its thickest child.
    void PlaceAcross(int axis);
    // The room is unscaled and the scale is passed beside it.
    void PlaceOne(RectTransform& child, int axis, float position, float room, float scale);

    Axis _startAxis = Axis::Horizontal;
    int _constraintCount = 0;
    Vec2 _spacing{0};
    bool _childForceExpandWidth = true, _childForceExpandHeight = true;
    bool _childControlWidth = true, _childControlHeight = true;
    bool _childScaleWidth = false, _childScaleHeight = false;
};
ENUM_NAMES(FlexibleGridLayoutGroup::Axis, Horizontal, Vertical)

// Lets a grid of equal cells inside it have as many columns, or rows, as there is room for.
class FlexibleGridContainer final : public Component, public ILayoutElement, public ILayoutController {
public:
    int ConstraintMin() const { return _constraintMin; }
    int ConstraintMax() const { return _constraintMax; }

    // These three answer from what Measure stored last. If the container is not ready, Measure
    // leaves the old values standing.
    float Min(int axis) override { return _wishes[std::size_t(axis)].min; }
    float Preferred(int axis) override { return _wishes[std::size_t(axis)].preferred; }
    float Flexible(int axis) override { return _wishes[std::size_t(axis)].flexible; }
    void MeasureHorizontal() override { Measure(0); }
    void MeasureVertical() override { Measure(1); }
    // Both passes do the same work: the axis is taken from the mode of the grid, not from the
    // pass.
    void PlaceHorizontal() override { UpdateConstraint(); }
    void PlaceVertical() override { UpdateConstraint(); }
    bool PlacesItself() const override { return true; }
    FIELDS(FlexibleGridContainer, _constraintMin, _constraintMax, _childGridLayoutGroup, _constrainTo)

private:
    // Not a mere test: it also fills in _constrainTo when that is empty.
    bool TryEnsureReadyToExecute();
    void Measure(int axis);
    void UpdateConstraint();
    // Bounds of the count, both inclusive. A maximum of 0 does not stand for unlimited: where at
    // least the minimum fits, it caps the count at 0.
    int _constraintMin = 0, _constraintMax = 0;
    // Has to lie below this object and be in a fixed column or row mode, otherwise the container
    // does nothing.
    Ref<GridLayoutGroup> _childGridLayoutGroup;
    // The rectangle whose size, less the padding of the grid, is divided into cells.
    Ref<RectTransform> _constrainTo;
    // One entry for each axis, horizontal first.
    std::array<LayoutSizes, 2> _wishes;
};
