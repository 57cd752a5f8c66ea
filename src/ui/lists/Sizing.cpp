/*
 * Small helpers that fit a rectangle to its content, its parent, another rectangle or the number
 * of its children. They work from within the layout or from changes in the scene, and those whose
 * result depends on a setting mark their rectangle for layout when it changes.
 */
#include "ui/lists/Sizing.h"

#include "engine/ui/LayoutGroup.h"
#include "foundation/ComparisonUtility.h"

REGISTER_TYPE(CellsByCount);
REGISTER_TYPE(FillsEnlarged);
REGISTER_TYPE(ShrinksToFit);
REGISTER_TYPE(ContentSizeFitterWithMax);
REGISTER_TYPE(UiLayoutWidthMatchReference);

void ContentSizeFitterWithMax::SetMaxWidth(float width) {
    if (std::exchange(m_MaxWidth, width) != width) RectTransform::Of(*this).MarkForLayout();
}
void ContentSizeFitterWithMax::SetMaxHeight(float height) {
    if (std::exchange(m_MaxHeight, height) != height) RectTransform::Of(*this).MarkForLayout();
}

void ContentSizeFitterWithMax::Fit(int axis) {
    ContentSizeFitter::Fit(axis);
    const float most = axis == 0 ? m_MaxWidth : m_MaxHeight;
    const bool isFitted = (axis == 0 ? HorizontalFit() : VerticalFit()) != FitMode::Unconstrained;
    auto& rectangle = RectTransform::Of(*this);
    // A maximum of zero or less means none, and an axis that is not fitted keeps its size.
    if (isFitted && most > 0 && rectangle.Size()[axis] > most) rectangle.SetSize(axis, most);
}

float UiLayoutWidthMatchReference::Evaluate() const {
    if (!_reference) return -1;
    const float width = _reference->Size().x;
    // A reference 200 wide, with a padding of 10 and a share of 0.1, gives 200 - 10 - 20 = 170.
    return width - _padding - _paddingPercent.Value0To1() * width;
}

void UiLayoutWidthMatchReference::SetLayoutHorizontal() {
    if (!ComparisonUtility::IsApproximately(Evaluate(), _lastEval)) RectTransform::Of(*this).MarkForLayout();
}

void CellsByCount::OnChildrenChanged() {
    auto* grid = Owner().GetComponent<GridLayoutGroup>();
    const auto count = std::ranges::count_if(Owner().Children(), [](const auto* child) { return child->ActiveSelf(); });
    // The first step that matches wins, so they have to stand in rising order, and one with UpTo
    // 0, which takes any count, has to come last.
    const auto step =
        std::ranges::find_if(_steps, [&](const Step& each) { return each.UpTo == 0 || count <= each.UpTo; });
    if (!grid || step == _steps.end()) return;
    grid->SetConstraintMode(GridLayoutGroup::Constraint::FixedRowCount);
    grid->SetConstraintCount(step->Rows);
    grid->SetCellSize(step->CellSize);
}

void ShrinksToFit::PlaceHorizontal() {
    auto& rectangle = RectTransform::Of(*this);
    // Width and scale are remembered the first time only, since both are overwritten below and
    // would shrink further with each layout.
    if (!_place) _place = {rectangle.Size().x, Owner().LocalScale()};
    const float wanted = std::max(_place->Width, LayoutWish::Preferred(rectangle, 0));
    if (rectangle.Size().x != wanted) rectangle.SetSize(0, wanted);
    // A place 100 wide at scale 1.5 whose content wants 200 becomes 200 wide at scale 0.75, and so
    // looks as wide as before.
    Owner().SetLocalScale(_place->Scale * (_place->Width / wanted));
}

void FillsEnlarged::Awake() {
    auto& rectangle = RectTransform::Of(*this);
    // At a Scale of 2 the margin is 0.25: the rectangle takes the middle half of its parent and,
    // enlarged twice about its centre, fills it.
    const Vec2 margin{0.5f - 0.5f / Scale};
    rectangle.SetPivot(Vec2{0.5f});
    rectangle.SetAnchors(margin, Vec2{1} - margin);
    rectangle.SetOffsets(Vec2{0}, Vec2{0});
    Owner().SetLocalScale({Scale, Scale, 1});
}
