/*
 * Gives the panels near the shown one more width and opacity. Drags and clicks end in ShowPanel,
 * which stores the index and raises PanelChange. Refresh moves _position towards that index,
 * shifted by the drag, and sets each panel by its distance from there; Update only gathers the
 * drag.
 */
#include "ui/lists/ExpandingPanelList.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "foundation/ComparisonUtility.h"
#include "foundation/MathUtility.h"

REGISTER_TYPE(ExpandingPanel);
REGISTER_TYPE(ExpandingPanelList);

void ExpandingPanelList::ShowPanel(int index, bool instant) {
    // The inner max keeps the upper bound at 0 for an empty list. A swipe beyond either end stays
    // at the outer panel.
    index = std::clamp(index, 0, std::max(0, PanelCount() - 1));
    // While nothing has been shown yet, even the stored index goes through, so that PanelChange is
    // raised for it.
    if (index == _panelBeingShown && _isShowingPanel) return;
    _isShowingPanel = true;
    _panelBeingShown = index;
    PanelChange.Raise(index);
    if (instant) Refresh(true);
}

void ExpandingPanelList::OnBeginDrag(PointerEvent& pointer) {
    // The first finger keeps the drag until it ends; others are ignored.
    if (!_activeTouch) _activeTouch = &pointer;
}

void ExpandingPanelList::Update() {
    if (_activeTouch)
        _dragDelta = std::clamp(_dragDelta + _activeTouch->delta.x * DragSensitivity / _maxWidth, -0.75f, 0.75f);
}

void ExpandingPanelList::OnEndDrag(PointerEvent& pointer) {
    if (_activeTouch != &pointer) return;
    _activeTouch = nullptr;
    const float dragged = std::exchange(_dragDelta, 0.0f);
    // A pull to the left is negative and leads on: -0.3 with a threshold of 0.2 gives 1, the next
    // panel.
    const int change = dragged <= -DragThresholdToTriggerPanelChange  ? 1
                       : dragged >= DragThresholdToTriggerPanelChange ? -1
                                                                      : 0;
    ShowPanel(_panelBeingShown + change, false);
}

void ExpandingPanelList::OnPointerClick(PointerEvent& pointer) {
    if (std::abs(_dragDelta) > DragThresholdToTriggerPanelChange) return;
    const auto& rectangle = RectTransform::Of(*this);
    const auto point = rectangle.ScreenToLocal(pointer.position);
    // The left half leads back, the right half and the exact middle lead on.
    if (point) ShowPanel(_panelBeingShown + (point->x < rectangle.GetRect().Centre().x ? -1 : 1), false);
}

// The expanded width is that of the widest panel, once two frames agree about it.
void ExpandingPanelList::FindWidestPanel() {
    if (_maxWidthSettled) return;
    float widest = 0;
    for (const auto& panel : Panels) widest = std::max(widest, RectTransform::Of(*panel).Size().x);
    // A width of 0 never counts as agreed, so the search goes on until the panels have one.
    if (_maxWidth > 0 && ComparisonUtility::IsApproximately(widest, _maxWidth))
        _maxWidthSettled = true;
    else
        _maxWidth = widest;
}

void ExpandingPanelList::Refresh(bool instant) {
    FindWidestPanel();
    // Subtracted, as a pull to the left leads to higher panels: panel 2 with -0.3 aims at 2.3.
    const float target = float(_panelBeingShown) - _dragDelta;
    _position = instant
                    ? target
                    : MathUtility::LerpOverTime(_position, target, PanelChangeRate, 0.001f, Time::UnscaledDeltaTime());
    const int last = PanelCount() - 1;
    for (int i = 0; i <= last; ++i) {
        const auto& panel = *Panels[std::size_t(i)];
        if (panel.ExpandedWidthReceiver) panel.ExpandedWidthReceiver->SetSize(0, _maxWidth);
        // Falls from 1 to 0 within one panel: at 2.25, panel 2 gets 0.75 and panel 3 gets 0.25.
        const float closeness = 1 - std::min(std::abs(_position - float(i)), 1.0f);
        // Pulled beyond the ends, the outer panels grow.
        float expansion = closeness;
        // At -0.5 the first panel gets 1.5 here, where its closeness is only 0.5. The alphas below
        // still use the closeness.
        if (i == 0 && _position < 0) expansion = std::abs(_position) + 1;
        if (i == last && _position > float(i)) expansion = _position - float(i) + 1;
        panel.LayoutElement->SetFlexible(
            0, BaseFlexibleWidth + expansion * FlexbileWidthPerPanelForShown * float(PanelCount()));
        panel.RootCanvasGroup->SetAlpha(RootAlphaWhenNotShowing +
                                        closeness * (RootAlphaWhenShowing - RootAlphaWhenNotShowing));
        panel.ActiveContentCanvasGroup->SetAlpha(closeness);
    }
}
