/*
 * Measures how far an item is from a band in the middle of the canvas and focuses it accordingly.
 * An item alone does this in Start and Update; once a group has called UpdateStateGrouped, it
 * leaves its state to the group, which focuses the nearest one.
 */
#include "ui/lists/CenterFocusAnimation.h"

#include "engine/ui/Canvas.h"
#include "foundation/TransformUtilities.h"

REGISTER_TYPE(CenterFocusAnimation);
REGISTER_TYPE(CenterFocusAnimationGroup);

std::pair<float, bool> CenterFocusAnimation::GetSignedDistanceToNearestEdge() const {
    const auto* canvas = Root ? Canvas::Of(*Root) : nullptr;
    if (!canvas) return {0.0f, false};
    const Bounds item = TransformUtilities::GetWorldBounds(*Root),
                 screen = TransformUtilities::GetWorldBounds(canvas->Rectangle());
    // Half the band: a share of 0.2 on a width of 1000 reaches 100 to each side.
    const float reach = screen.Size().x * ScreenCentreFocusAreaWidth / 2;
    const float left = screen.Centre().x - reach, right = screen.Centre().x + reach;
    if (item.max.x > left && item.min.x < right) return {0.0f, true};
    // The item lies wholly on one side here, so the smaller value is the gap; the other also spans
    // the item and the band.
    return {std::min(std::abs(item.min.x - right), std::abs(item.max.x - left)), false};
}

void CenterFocusAnimation::UpdateStateGrouped(bool state, CenterFocusAnimationGroup& group, bool instant) {
    _group = &group;
    if (instant)
        FocusAnimationState.InitToState(state);
    else
        FocusAnimationState.SetState(state);
}

void CenterFocusAnimation::Start() {
    if (!DrivenByGroup()) FocusAnimationState.InitToState(GetSignedDistanceToNearestEdge().second);
}
void CenterFocusAnimation::Update() {
    if (!DrivenByGroup()) FocusAnimationState.SetState(GetSignedDistanceToNearestEdge().second);
}

void CenterFocusAnimationGroup::Start() {
    BaseComponentGroup::Start();
    UpdateTargets(true);
}

void CenterFocusAnimationGroup::UpdateTargets(bool instant) {
    const CenterFocusAnimation* nearest = nullptr;
    float least = INFINITY;
    for (const auto& target : GroupTargets()) {
        if (!target || !target->Owner().ActiveInHierarchy()) continue;
        const float distance = target->GetSignedDistanceToNearestEdge().first;
        // Of several at the same distance the first one is kept, so two items in the band are not
        // both focused.
        if (distance < least) least = distance, nearest = target.Get();
    }
    // Inactive targets cannot be the nearest but are told so too, so they do not stay focused.
    for (const auto& target : GroupTargets())
        if (target) target->UpdateStateGrouped(target == nearest, *this, instant);
}
