/*
 * Arranges child rectangles in a row, a column or a grid. The horizontal measuring pass collects
 * the children that take part, and the later passes work on that list, so it has to run first.
 * Measuring stores totals with the padding included; placing compares them with the size the group
 * really got and shares out or aligns what is left. Heights come after the widths are placed,
 * which lets a grid count its rows from its real width.
 */
#include "engine/ui/LayoutGroup.h"

REGISTER_TYPE(LinearLayoutGroup);
REGISTER_TYPE(GridLayoutGroup);

LayoutSizes LayoutSizes::Of(const RectTransform& child, int axis, bool isControlled, bool isExpanded) {
    LayoutSizes sizes;
    // A child whose size isn't controlled keeps the one it has, as minimum and preferred size
    // alike.
    if (isControlled)
        sizes = {LayoutWish::Min(child, axis), LayoutWish::Preferred(child, axis), LayoutWish::Flexible(child, axis)};
    else
        sizes = {child.Size()[axis], child.Size()[axis], 0};
    // Expanding gives even a child without a flexible wish one share of the surplus; larger wishes
    // stay.
    if (isExpanded) sizes.flexible = std::max(sizes.flexible, 1.0f);
    return sizes;
}

RectTransform& LayoutGroup::Rectangle() const { return RectTransform::Of(*this); }
void LayoutGroup::OnEnable() { Rectangle().MarkForLayout(); }
void LayoutGroup::OnDisable() { Rectangle().MarkForLayout(); }
void LayoutGroup::OnChildrenChanged() { Rectangle().MarkForLayout(); }

void LayoutGroup::MeasureHorizontal() {
    // Overrides call this before they measure, or they would work with the children of an earlier
    // layout.
    _children.clear();
    for (auto* child : Owner().Children()) {
        if (!child->ActiveSelf()) continue;
        auto* rectangle = child->GetComponent<RectTransform>();
        const auto* element = child->GetComponent<LayoutElement>();
        // A disabled LayoutElement can't take its child out of the layout.
        if (rectangle && !(element && element->IsActiveAndEnabled() && element->IgnoreLayout()))
            _children.push_back(rectangle);
    }
}

void LayoutGroup::SetTotals(int axis, float min, float preferred, float flexible) {
    _totals[std::size_t(axis)] = {min, preferred, flexible};
}

float LayoutGroup::PaddingOf(int axis) const {
    return float(axis == 0 ? _padding.Left + _padding.Right : _padding.Top + _padding.Bottom);
}

float LayoutGroup::StartOffset(int axis, float requiredWithoutPadding) const {
    // With a size of 200, padding of 10 on both sides and 100 required, 80 are left; centred, the
    // content starts at 10 + 40 = 50. When too little room makes this negative, the content sticks
    // out by the same shares.
    const float surplus = Rectangle().Size()[axis] - requiredWithoutPadding - PaddingOf(axis);
    return float(axis == 0 ? _padding.Left : _padding.Top) + surplus * AlignmentOnAxis(axis);
}

void LayoutGroup::PlaceChild(RectTransform& child, int axis, float position, float scale) {
    PlaceChild(child, axis, position, child.Size()[axis], scale);
}
void LayoutGroup::PlaceChild(RectTransform& child, int axis, float position, float size, float scale) {
    // Positions count from the left or the top edge, so a growing y leads down here.
    child.SetInset(axis == 0 ? RectEdge::Left : RectEdge::Top, position, size, scale);
}

// --------------------------------------------------------------------------------------------------------- row, column

void LinearLayoutGroup::Measure(int axis) {
    const bool isAlong = axis == int(_direction);
    LayoutSizes total;
    for (const auto* child : LayoutChildren()) {
        const auto sizes = LayoutSizes::Of(*child, axis, axis == 0 ? _controlsWidth : _controlsHeight,
                                           axis == 0 ? _expandsWidth : _expandsHeight);
        if (isAlong) {
            // Along the direction sizes add up; across it, below, the largest child decides.
            total.min += sizes.min + _spacing;
            total.preferred += sizes.preferred + _spacing;
            total.flexible += sizes.flexible;
        } else {
            total.min = std::max(total.min, sizes.min);
            total.preferred = std::max(total.preferred, sizes.preferred);
            total.flexible = std::max(total.flexible, sizes.flexible);
        }
    }
    // Each child added a spacing, one more than there are gaps: two of 50 with a spacing of 10 sum
    // to 120 and need 110. Without children there is none to take back.
    const float around = PaddingOf(axis) - (isAlong && !LayoutChildren().empty() ? _spacing : 0);
    SetTotals(axis, total.min + around, std::max(total.min, total.preferred) + around, total.flexible);
}

void LinearLayoutGroup::Place(int axis) {
    const bool isControlled = axis == 0 ? _controlsWidth : _controlsHeight;
    const bool isExpanded = axis == 0 ? _expandsWidth : _expandsHeight;
    const float size = Rectangle().Size()[axis], alignment = AlignmentOnAxis(axis);
    // A child that keeps its own size is aligned inside its room: 40 in a room of 100, centred,
    // starts 30 further on.
    const auto place = [&](RectTransform& child, float position, float room) {
        if (isControlled)
            PlaceChild(child, axis, position, room, 1);
        else
            PlaceChild(child, axis, position + (room - child.Size()[axis]) * alignment);
    };
    if (axis != int(_direction)) {
        const float inner = size - PaddingOf(axis);
        for (auto* child : LayoutChildren()) {
            const auto sizes = LayoutSizes::Of(*child, axis, isControlled, isExpanded);
            const float most = sizes.flexible > 0 ? size : sizes.preferred;
            // No less than the minimum, otherwise up to the preferred size or, if flexible, the
            // whole inner size. With 180 inside, a minimum of 50 and a preferred size of 120 the
            // room is 120, or 180 when flexible; a minimum of 250 overflows.
            const float room = std::min(std::max(inner, sizes.min), std::max(most, sizes.min));
            place(*child, StartOffset(axis, room), room);
        }
        return;
    }
    const float min = Min(axis), preferred = Preferred(axis), flexible = Flexible(axis);
    // As if the content filled the group, so it starts right after the padding; this changes just
    // when there is surplus that no child takes.
    float position = StartOffset(axis, size - PaddingOf(axis)), share = 0;
    if (size > preferred) {
        if (flexible > 0)
            share = (size - preferred) / flexible;
        else
            position = StartOffset(axis, preferred - PaddingOf(axis));
    }
    const float towardsPreferred = LayoutSizes::TowardsPreferred(size, min, preferred);
    for (std::size_t i = 0; i < LayoutChildren().size(); ++i) {
        auto& child = *LayoutChildren()[_isReversed ? LayoutChildren().size() - 1 - i : i];
        // Must ask with the same switches as Measure, or the rooms would not match the totals.
        const float room = LayoutSizes::Of(child, axis, isControlled, isExpanded).At(towardsPreferred, share);
        place(child, position, room);
        position += room + _spacing;
    }
}

void LinearLayoutGroup::MeasureHorizontal() {
    // Fills the list of children that Measure reads.
    LayoutGroup::MeasureHorizontal();
    Measure(0);
}
void LinearLayoutGroup::MeasureVertical() { Measure(1); }
void LinearLayoutGroup::PlaceHorizontal() { Place(0); }
void LinearLayoutGroup::PlaceVertical() { Place(1); }

// ---------------------------------------------------------------------------------------------------------------- grid

// Columns and rows.
IVec2 GridLayoutGroup::CountCells(Vec2 size) const {
    // At least one per line, as the count is divided by it.
    const int count = int(LayoutChildren().size()), fixed = std::max(1, _constraintCount);
    // Rounds up: 7 cells with 3 per line take (7 + 2) / 3 = 3 lines.
    const auto lines = [&](int perLine) { return (count + perLine - 1) / perLine; };
    if (_constraint == Constraint::FixedColumnCount) return {fixed, lines(fixed)};
    if (_constraint == Constraint::FixedRowCount) return {lines(fixed), fixed};
    const auto fitting = [&](int axis) {
        const float cell = _cellSize[axis] + _spacing[axis];
        // Cells that take no room all fit in one line, and nothing is divided by zero.
        if (cell <= 0) return std::max(1, count);
        // One spacing is added because the last cell needs none after it: 320 without padding,
        // cells of 100 and a spacing of 10 give 330 / 110 = 3. The small addition keeps rounding
        // from losing the last cell, and the upper limit stays at 1 for an empty grid.
        return std::clamp(int(std::floor((size[axis] - PaddingOf(axis) + _spacing[axis] + 0.001f) / cell)), 1,
                          std::max(1, count));
    };
    return {fitting(0), fitting(1)};
}

void GridLayoutGroup::MeasureHorizontal() {
    LayoutGroup::MeasureHorizontal();
    const auto width = [&](int columns) {
        return PaddingOf(0) + (_cellSize.x + _spacing.x) * float(columns) - (columns > 0 ? _spacing.x : 0);
    };
    const int count = int(LayoutChildren().size());
    if (_constraint == Constraint::Flexible) {
        // Could do with one column, but prefers a grid about as many cells wide as high: 7
        // children ask for 3 columns.
        const int square = int(std::ceil(std::sqrt(float(count))));
        SetTotals(0, width(std::min(1, count)), width(square), -1);
    } else {
        // A fixed constraint doesn't look at the size, so an empty one will do. Three children
        // under a constraint of five columns ask for the width of three.
        const float fixed = width(std::min(count, CountCells({}).x));
        SetTotals(0, fixed, fixed, -1);
    }
}

void GridLayoutGroup::MeasureVertical() {
    const int count = int(LayoutChildren().size());
    int rows = std::min(count, CountCells({}).y);
    if (_constraint == Constraint::Flexible) {
        // The width is placed by now, so this is the number of columns that will really be used;
        // it is at least 1.
        const int columns = CountCells(Rectangle().Size()).x;
        rows = (count + columns - 1) / columns;
    }
    const float height = PaddingOf(1) + (_cellSize.y + _spacing.y) * float(rows) - (rows > 0 ? _spacing.y : 0);
    SetTotals(1, height, height, -1);
}

void GridLayoutGroup::PlaceHorizontal() {
    // Cells have one size on both axes before anything inside them is measured.
    for (auto* child : LayoutChildren()) {
        // The positions are provisional. PlaceVertical sets both axes, as the final places need
        // the final height too.
        PlaceChild(*child, 0, 0, _cellSize.x, 1);
        PlaceChild(*child, 1, 0, _cellSize.y, 1);
    }
}

void GridLayoutGroup::PlaceVertical() {
    const int count = int(LayoutChildren().size());
    // Without children the range for the clamp below would be upside down.
    if (count == 0) return;
    const IVec2 cells = CountCells(Rectangle().Size());
    const bool fillsRows = _startAxis == Axis::Horizontal;
    const int perLine = std::clamp(fillsRows ? cells.x : cells.y, 1, count), lines = (count + perLine - 1) / perLine;
    // Columns and rows really occupied, so a grid that isn't full is aligned by its content.
    const Vec2 used = fillsRows ? Vec2(perLine, lines) : Vec2(lines, perLine);
    const Vec2 required = used * _cellSize + (used - Vec2{1}) * _spacing;
    const Vec2 start{StartOffset(0, required.x), StartOffset(1, required.y)};
    for (int i = 0; i < count; ++i) {
        // With 3 per line, child 5 goes to column 2 of row 1 when rows fill first, and to column
        // 1, row 2 when columns do.
        const Vec2 cell = fillsRows ? Vec2(i % perLine, i / perLine) : Vec2(i / perLine, i % perLine);
        const Vec2 place = start + cell * (_cellSize + _spacing);
        for (int axis = 0; axis < 2; ++axis)
            PlaceChild(*LayoutChildren()[std::size_t(i)], axis, place[axis], _cellSize[axis], 1);
    }
}
