/*
 * Arranges children in lines of ConstraintCount and, in a second component, fits the count of a
 * grid to the room. The layout group measures an axis by combining the children of each line and
 * then the lines into totals. Placing works along the line or across the lines: across, it reads
 * those totals, so the axis has to be measured first; along, it measures each line again. The
 * container changes only the constraint count of its GridLayoutGroup and leaves the placing of
 * cells to that grid.
 */
#include "ui/FlexibleGridLayoutGroup.h"

#include <algorithm>

REGISTER_TYPE(FlexibleGridLayoutGroup);
REGISTER_TYPE(FlexibleGridContainer);

int FlexibleGridLayoutGroup::ConstraintCount() const {
    // Zero comes out only when there are no children. The loops that step by this count or take a
    // remainder by it then do not run.
    return _constraintCount > 0 ? _constraintCount : int(LayoutChildren().size());
}

float FlexibleGridLayoutGroup::ScaleOf(const RectTransform& child, int axis) const {
    return (axis == 0 ? _childScaleWidth : _childScaleHeight) ? child.Owner().LocalScale()[axis] : 1;
}

LayoutSizes FlexibleGridLayoutGroup::GetChildSizes(const RectTransform& child, int axis) const {
    return LayoutSizes::Of(child, axis, Controls(axis), axis == 0 ? _childForceExpandWidth : _childForceExpandHeight);
}

// Along the line sizes add up with spacing; across it the largest child decides. Widths 100 and 50
// with spacing 10 give 110 + 60 = 170, and taking off the one surplus spacing leaves 160.
LayoutSizes FlexibleGridLayoutGroup::CalcAlongAxis(int axis, int first, int count) const {
    LayoutSizes total;
    for (int i = first; i < first + count; ++i) {
        const auto& child = *LayoutChildren()[std::size_t(i)];
        const auto sizes = GetChildSizes(child, axis);
        const float scale = ScaleOf(child, axis);
        if (IsInLine(axis)) {
            total.min += sizes.min * scale + _spacing[axis];
            total.preferred += sizes.preferred * scale + _spacing[axis];
            total.flexible += sizes.flexible * scale;
        } else {
            total.min = std::max(total.min, sizes.min * scale);
            total.preferred = std::max(total.preferred, sizes.preferred * scale);
            total.flexible = std::max(total.flexible, sizes.flexible * scale);
        }
    }
    if (IsInLine(axis) && !LayoutChildren().empty()) total.min -= _spacing[axis], total.preferred -= _spacing[axis];
    // Keeps preferred from falling below min, which the placing relies on when it chooses a size
    // between the two.
    total.preferred = std::max(total.min, total.preferred);
    return total;
}

void FlexibleGridLayoutGroup::MeasureHorizontal() {
    LayoutGroup::MeasureHorizontal();
    SetLayoutForAxis(0);
}

void FlexibleGridLayoutGroup::SetLayoutForAxis(int axis) {
    const float padding = PaddingOf(axis);
    LayoutSizes total{padding, padding, 0};
    const int count = int(LayoutChildren().size()), inLine = ConstraintCount();
    // The last line may be shorter: 7 children at 3 in a line make lines of 3, 3 and 1.
    for (int first = 0; first < count; first += inLine) {
        const auto line = CalcAlongAxis(axis, first, std::min(inLine, count - first));
        // Along the lines the longest one decides, so padding is added to each candidate. Across
        // them the lines add up, and the padding that total began with counts once.
        if (IsInLine(axis)) {
            total.min = std::max(total.min, line.min + padding);
            total.preferred = std::max(total.preferred, line.preferred + padding);
            total.flexible = std::max(total.flexible, line.flexible);
        } else {
            total.min += line.min + _spacing[axis];
            total.preferred += line.preferred + _spacing[axis];
            total.flexible += line.flexible;
        }
    }
    if (!IsInLine(axis) && count > 0) total.min -= _spacing[axis], total.preferred -= _spacing[axis];
    SetTotals(axis, total.min, std::max(total.min, total.preferred), total.flexible);
}

void FlexibleGridLayoutGroup::SetChildrenAlongAxis(int axis) {
    if (IsInLine(axis))
        PlaceInLine(axis);
    else
        PlaceAcross(axis);
}

// On a controlled axis the child is resized to the room. Otherwise it keeps its size and is
// aligned within the room: a child of 60 in a room of 100 with alignment 0.5 moves on by 20.
void FlexibleGridLayoutGroup::PlaceOne(RectTransform& child, int axis, float position, float room, float scale) {
    if (Controls(axis))
        PlaceChild(child, axis, position, room, scale);
    else
        PlaceChild(child, axis, position + AlignmentOnAxis(axis) * (room - child.Size()[axis]), scale);
}

// Each line gets its own start, share and fraction between min and preferred, because lines differ
// in content. With size 300, no padding, a preferred length of 200 and flexible 2, the spare 100
// gives a share of 50 for each unit of flexible.
void FlexibleGridLayoutGroup::PlaceInLine(int axis) {
    const float size = Rectangle().Size()[axis], padding = PaddingOf(axis);
    const int count = int(LayoutChildren().size()), inLine = ConstraintCount();
    float cursor = 0, share = 0, towardsPreferred = 0;
    for (int i = 0; i < count; ++i) {
        if (i % inLine == 0) {
            const auto line = CalcAlongAxis(axis, i, std::min(inLine, count - i));
            const float spare = size - (line.preferred + padding);
            cursor = StartOffset(axis, size - padding);
            share = 0;
            if (spare > 0 && line.flexible > 0) share = spare / line.flexible;
            // Nothing in the line grows, so its own preferred length is what gets aligned. In the
            // other cases the line is taken to fill the whole inner size.
            if (spare > 0 && line.flexible == 0) cursor = StartOffset(axis, line.preferred);
            towardsPreferred = LayoutSizes::TowardsPreferred(size, line.min + padding, line.preferred + padding);
        }
        auto& child = *LayoutChildren()[std::size_t(i)];
        const float room = GetChildSizes(child, axis).At(towardsPreferred, share), scale = ScaleOf(child, axis);
        PlaceOne(child, axis, cursor, room, scale);
        // Advances by the scaled room, as CalcAlongAxis counted it; the two must agree or lines
        // would miss their measured length.
        cursor += _spacing[axis] + scale * room;
    }
}

// Works from the totals of the whole group, so one share and one fraction hold for all lines.
void FlexibleGridLayoutGroup::PlaceAcross(int axis) {
    const float size = Rectangle().Size()[axis], padding = PaddingOf(axis);
    const float min = Min(axis), preferred = Preferred(axis), flexible = Flexible(axis);
    const float start = StartOffset(axis, size - padding);
    float share = 0, lineOffset = 0, thickness = 0;
    // Spare room either grows the lines or moves them as a block. Size 500 against a preferred 400
    // with flexible 2 gives a share of 50; with flexible 0 the first line is shifted by the
    // alignment instead.
    if (size > preferred) {
        if (flexible > 0)
            share = (size - preferred) / flexible;
        else
            lineOffset = StartOffset(axis, preferred - padding) - start;
    }
    const float towardsPreferred = LayoutSizes::TowardsPreferred(size, min, preferred);
    const int count = int(LayoutChildren().size()), inLine = ConstraintCount();
    for (int i = 0; i < count; ++i) {
        auto& child = *LayoutChildren()[std::size_t(i)];
        const float room = GetChildSizes(child, axis).At(towardsPreferred, share), scale = ScaleOf(child, axis);
        if (i % inLine == 0) {
            // The thickness is still that of the previous line here, so this step must come before
            // it is computed anew.
            if (i > 0) lineOffset += _spacing[axis] + thickness;
            // The first child is measured already, so the rest begins one later and counts one
            // less; for a line of one child that is no children at all.
            const auto rest = CalcAlongAxis(axis, i + 1, std::min(inLine, count - i) - 1);
            thickness = std::max(scale * room, rest.At(towardsPreferred, share));
        }
        // A child thinner than its line is aligned within it: thickness 80, child 50 and alignment
        // 0.5 put it 15 further on.
        PlaceOne(child, axis, lineOffset + start + (thickness - scale * room) * AlignmentOnAxis(axis), room, scale);
    }
}

// ----------------------------------------------------------------------------------------------------------- container

bool FlexibleGridContainer::TryEnsureReadyToExecute() {
    // Without a rectangle of its own to measure, the container takes that of its object and keeps
    // it. A grid whose mode fixes neither columns nor rows has no count to set and is refused, as
    // is one that does not lie below this object.
    if (!_constrainTo) _constrainTo = Owner().GetComponent<RectTransform>();
    return _constrainTo && _childGridLayoutGroup &&
           _childGridLayoutGroup->ConstraintMode() != GridLayoutGroup::Constraint::Flexible &&
           _childGridLayoutGroup->Owner().IsChildOf(Owner());
}

void FlexibleGridContainer::Measure(int axis) {
    if (!TryEnsureReadyToExecute()) return;
    const auto grows =
        axis == 0 ? GridLayoutGroup::Constraint::FixedColumnCount : GridLayoutGroup::Constraint::FixedRowCount;
    // Flexible is 1 only along the axis in which the count can grow, so that a surrounding layout
    // may hand out spare room there.
    _wishes[std::size_t(axis)] = {-1, -1, _childGridLayoutGroup->ConstraintMode() == grows ? 1.0f : 0.0f};
}

void FlexibleGridContainer::UpdateConstraint() {
    if (!TryEnsureReadyToExecute()) return;
    auto& grid = *_childGridLayoutGroup;
    const bool isColumns = grid.ConstraintMode() == GridLayoutGroup::Constraint::FixedColumnCount;
    const int axis = isColumns ? 0 : 1;
    const auto& padding = grid.Padding();
    const float room =
        _constrainTo->Size()[axis] - float(isColumns ? padding.Left + padding.Right : padding.Top + padding.Bottom);
    // Each cell is counted together with one spacing: a room of 350 with cells of 90 and spacing
    // 10 fits 3.
    const float cell = grid.CellSize()[axis] + grid.Spacing()[axis];
    int most = _constraintMax;
    // Columns are also limited by the children that take part in the layout, so that no empty
    // columns are made. Rows are limited by _constraintMax alone.
    if (isColumns) {
        const int children = int(std::ranges::count_if(grid.Owner().Children(), [](const SceneObject* child) {
            const auto* element = child->GetComponent<LayoutElement>();
            return child->ActiveSelf() && !(element && element->IgnoreLayout());
        }));
        most = std::min(most, children);
    }
    // Cells without a size fit any number of times: the least that is allowed is taken.
    const float fitting = cell > 0 ? std::floor(room / cell) : -1;
    // Clamped before the conversion, because a float outside the range of int has no defined
    // result. With a minimum of 2 and a limit of 5, room for 7 gives 5 and room for 1 gives 2.
    const int count = int(std::clamp(fitting, -1.0f, 1e6f));
    grid.SetConstraintCount(count < _constraintMin ? _constraintMin : std::min(count, most));
}
