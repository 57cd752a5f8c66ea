// Rows, columns and grids of rectangles.
#pragma once
#include <algorithm>

#include "engine/ui/Layout.h"

struct LayoutPadding {
    int Left = 0, Right = 0, Top = 0, Bottom = 0;
    friend bool operator==(const LayoutPadding&, const LayoutPadding&) = default;
    FIELDS(LayoutPadding, Left, Right, Top, Bottom)
};

// What a rectangle wants in one direction, and what it gets of the room.
struct LayoutSizes {
    float min = 0, preferred = 0, flexible = 0;

    // Of a child. One that its group does not control keeps its size; one that expands takes its share of spare room.
    static LayoutSizes Of(const RectTransform& child, int axis, bool isControlled, bool isExpanded);
    // How far between the smallest and the preferred sizes a group of this size lies, from 0 to 1.
    static float TowardsPreferred(float size, float min, float preferred) {
        return preferred > min ? std::clamp((size - min) / (preferred - min), 0.0f, 1.0f) : 0;
    }
    float At(float towardsPreferred, float share) const {
        return min + (preferred - min) * towardsPreferred + flexible * share;
    }
};

// Places its active children that do not ignore it. They hang on its top left corner while it does.
class LayoutGroup : public Component, public ILayoutElement, public ILayoutController {
public:
    const LayoutPadding& Padding() const { return _padding; }
    void SetPadding(const LayoutPadding& padding) { Set(_padding, padding); }
    ChildAlignment Alignment() const { return _childAlignment; }
    void SetAlignment(ChildAlignment alignment) { Set(_childAlignment, alignment); }

    float Min(int axis) override { return _totals[std::size_t(axis)].min; }
    float Preferred(int axis) override { return _totals[std::size_t(axis)].preferred; }
    float Flexible(int axis) override { return _totals[std::size_t(axis)].flexible; }
    // Whether it decides about the size of one of its children.
    virtual bool Sizes(const RectTransform& child, int axis) const { return std::ranges::count(_children, &child) > 0; }
    void MeasureHorizontal() override;  // gathers the children; classes call it first
    void OnEnable() override;
    void OnDisable() override;
    void OnChildrenChanged() override;
    FIELDS(LayoutGroup, _padding, _childAlignment)

protected:
    RectTransform& Rectangle() const;
    const std::vector<RectTransform*>& LayoutChildren() const { return _children; }
    void SetTotals(int axis, float min, float preferred, float flexible);
    float PaddingOf(int axis) const;  // both sides
    float AlignmentOnAxis(int axis) const { return SharesOf(_childAlignment)[axis]; }
    float StartOffset(int axis, float requiredWithoutPadding) const;
    // From the left or from the top. With a size it sets that too; the scale counts for the place alone.
    void PlaceChild(RectTransform& child, int axis, float position, float scale = 1);
    void PlaceChild(RectTransform& child, int axis, float position, float size, float scale);

    template<class Value>
    void Set(Value& value, const Value& wanted) {
        if (value == wanted) return;
        value = wanted;
        Rectangle().MarkForLayout();
    }

private:
    LayoutPadding _padding;
    ChildAlignment _childAlignment = ChildAlignment::UpperLeft;
    std::array<LayoutSizes, 2> _totals;
    std::vector<RectTransform*> _children;
};

// In a row, or in a column.
class LinearLayoutGroup final : public LayoutGroup {
public:
    enum class Axis { Horizontal, Vertical };
    Axis Direction() const { return _direction; }
    float Spacing() const { return _spacing; }
    void SetSpacing(float spacing) { Set(_spacing, spacing); }

    void MeasureHorizontal() override;
    void MeasureVertical() override;
    void PlaceHorizontal() override;
    void PlaceVertical() override;
    bool Sizes(const RectTransform& child, int axis) const override {
        return (axis == 0 ? _controlsWidth : _controlsHeight) && LayoutGroup::Sizes(child, axis);
    }
    FIELDS_OF_DERIVED(LinearLayoutGroup, LayoutGroup, _direction, _spacing, _controlsWidth, _controlsHeight,
                      _expandsWidth, _expandsHeight, _isReversed)

private:
    void Measure(int axis);
    void Place(int axis);
    Axis _direction = Axis::Horizontal;
    float _spacing = 0;
    bool _controlsWidth = true, _controlsHeight = true;  // else the children keep their sizes
    bool _expandsWidth = false, _expandsHeight = false;  // spare room goes to all children alike
    bool _isReversed = false;
};
ENUM_NAMES(LinearLayoutGroup::Axis, Horizontal, Vertical)

// Cells of one size.
class GridLayoutGroup final : public LayoutGroup {
public:
    enum class Constraint { Flexible, FixedColumnCount, FixedRowCount };
    enum class Axis { Horizontal, Vertical };
    Vec2 CellSize() const { return _cellSize; }
    void SetCellSize(Vec2 size) { Set(_cellSize, size); }
    Vec2 Spacing() const { return _spacing; }
    void SetSpacing(Vec2 spacing) { Set(_spacing, spacing); }
    Constraint ConstraintMode() const { return _constraint; }
    void SetConstraintMode(Constraint constraint) { Set(_constraint, constraint); }
    int ConstraintCount() const { return _constraintCount; }
    void SetConstraintCount(int count) { Set(_constraintCount, std::max(0, count)); }

    void MeasureHorizontal() override;
    void MeasureVertical() override;
    void PlaceHorizontal() override;
    void PlaceVertical() override;
    FIELDS_OF_DERIVED(GridLayoutGroup, LayoutGroup, _cellSize, _spacing, _startAxis, _constraint, _constraintCount)

private:
    IVec2 CountCells(Vec2 size) const;
    Vec2 _cellSize{100}, _spacing{0};
    Axis _startAxis = Axis::Horizontal;
    Constraint _constraint = Constraint::Flexible;
    int _constraintCount = 2;
};
ENUM_NAMES(GridLayoutGroup::Constraint, Flexible, FixedColumnCount, FixedRowCount)
ENUM_NAMES(GridLayoutGroup::Axis, Horizontal, Vertical)
