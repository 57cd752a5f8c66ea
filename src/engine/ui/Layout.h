// How rectangles agree on their sizes. A canvas update works out a changed layout in four passes over it: all measure
// their width, from the leaves up; all are placed across, from the top down; then the same for their height.
#pragma once
#include <array>

#include "engine/ui/RectTransform.h"

// Wants a size. Axis 0 is the width, 1 the height; -1 means that it has no wish.
class ILayoutElement {
public:
    virtual float Min(int axis) { return -1; }
    virtual float Preferred(int axis) { return -1; }
    virtual float Flexible(int axis) { return -1; }
    virtual int Priority() { return 0; }  // of several on one object the highest counts, then the largest wish
    virtual void MeasureHorizontal() {}
    virtual void MeasureVertical() {}

protected:
    ~ILayoutElement() = default;
};

// Places its own rectangle or its children.
class ILayoutController {
public:
    virtual void PlaceHorizontal() = 0;
    virtual void PlaceVertical() = 0;
    virtual bool PlacesItself() const { return false; }  // its own rectangle: before the controllers of the children

protected:
    ~ILayoutController() = default;
};

// What the elements on a rectangle want together; 0 where nobody wants anything.
struct LayoutWish {
    static float Min(const RectTransform& rectangle, int axis);
    static float Preferred(const RectTransform& rectangle, int axis);  // at least the minimum
    static float Flexible(const RectTransform& rectangle, int axis);
};

class LayoutElement final : public Component, public ILayoutElement {
public:
    bool IgnoreLayout() const { return _ignoreLayout; }
    void SetIgnoreLayout(bool ignores);
    void SetMin(int axis, float size) { Set(_min[std::size_t(axis)], size); }
    void SetPreferred(int axis, float size) { Set(_preferred[std::size_t(axis)], size); }
    void SetFlexible(int axis, float size) { Set(_flexible[std::size_t(axis)], size); }

    float Min(int axis) override { return _min[std::size_t(axis)]; }
    float Preferred(int axis) override { return _preferred[std::size_t(axis)]; }
    float Flexible(int axis) override { return _flexible[std::size_t(axis)]; }
    int Priority() override { return _priority; }
    void OnEnable() override;
    void OnDisable() override;
    FIELDS(LayoutElement, _ignoreLayout, _min, _preferred, _flexible, _priority)

private:
    void Set(float& value, float wanted);
    bool _ignoreLayout = false;
    std::array<float, 2> _min{-1, -1}, _preferred{-1, -1}, _flexible{-1, -1};
    int _priority = 1;
};

enum class ChildAlignment {
    UpperLeft,
    UpperCentre,
    UpperRight,
    MiddleLeft,
    MiddleCentre,
    MiddleRight,
    LowerLeft,
    LowerCentre,
    LowerRight
};
ENUM_NAMES(ChildAlignment, UpperLeft, UpperCentre, UpperRight, MiddleLeft, MiddleCentre, MiddleRight, LowerLeft,
           LowerCentre, LowerRight)
// 0, 0.5 or 1, from the left and from the top.
inline Vec2 SharesOf(ChildAlignment alignment) { return Vec2(int(alignment) % 3, int(alignment) / 3) / 2.0f; }

struct LayoutPadding {
    int Left = 0, Right = 0, Top = 0, Bottom = 0;
    friend bool operator==(const LayoutPadding&, const LayoutPadding&) = default;
    FIELDS(LayoutPadding, Left, Right, Top, Bottom)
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
    struct Totals {
        float min = 0, preferred = 0, flexible = 0;
    };
    LayoutPadding _padding;
    ChildAlignment _childAlignment = ChildAlignment::UpperLeft;
    std::array<Totals, 2> _totals;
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

// Gives its own rectangle the size that its content wants. One that fills its parent is never smaller than that: in a
// list, it lets a short row stand in the middle.
class ContentSizeFitter : public Component, public ILayoutController {
public:
    enum class FitMode { Unconstrained, MinSize, PreferredSize };
    FitMode HorizontalFit() const { return _horizontalFit; }
    FitMode VerticalFit() const { return _verticalFit; }
    void PlaceHorizontal() override { Fit(0); }
    void PlaceVertical() override { Fit(1); }
    bool PlacesItself() const override { return true; }
    void OnEnable() override;
    FIELDS(ContentSizeFitter, _horizontalFit, _verticalFit, _fillsParent)

protected:
    virtual void Fit(int axis);

private:
    FitMode _horizontalFit = FitMode::Unconstrained, _verticalFit = FitMode::Unconstrained;
    bool _fillsParent = false;
};
ENUM_NAMES(ContentSizeFitter::FitMode, Unconstrained, MinSize, PreferredSize)

// Keeps width and height in a fixed relation.
class AspectRatioFitter final : public Component, public ILayoutController {
public:
    enum class AspectMode { WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent };
    float AspectRatio() const { return _aspectRatio; }
    void SetAspectRatio(float widthOverHeight);
    void PlaceHorizontal() override;
    void PlaceVertical() override;
    bool PlacesItself() const override { return true; }
    void OnEnable() override;
    FIELDS(AspectRatioFitter, _aspectMode, _aspectRatio)

private:
    AspectMode _aspectMode = AspectMode::FitInParent;
    float _aspectRatio = 1;
};
ENUM_NAMES(AspectRatioFitter::AspectMode, WidthControlsHeight, HeightControlsWidth, FitInParent, EnvelopeParent)
