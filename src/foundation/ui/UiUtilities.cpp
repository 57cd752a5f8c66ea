/*
 * Scrolls a ScrollRect so that a child comes to a chosen point of its view. CentreOn starts the
 * coroutine Centre and returns at once. That waits until the layout of the frame is done, lets
 * TargetFor compute the content's position, and either sets it directly or moves there with a
 * tween. A drag, the caller's token or the destruction of the child ends the movement early.
 */
#include "foundation/ui/UiUtilities.h"

#include "foundation/CancelOnDisposeCts.h"
#include "foundation/ui/UiAnimationUtility.h"

// Where the content has to stand, so that the child is at that point of the view.
static Vec2 TargetFor(const ScrollRect& scroll, const RectTransform& child, CentrePoint point) {
    const auto& content = *scroll.Content;
    const Rect bounds = child.RectIn(content);
    // The range is how far the content exceeds the view. An axis with none, or one that does not
    // scroll, keeps its position, and std::clamp needs an upper bound that is not below zero.
    const Vec2 view = scroll.View().Size(), range = content.Size() - view;
    const float share = point == CentrePoint::TopLeft ? 0 : point == CentrePoint::Centre ? 0.5f : 1;
    const Vec2 anchor{bounds.x + bounds.width * share, bounds.Top() - bounds.height * share};

    Vec2 target = content.AnchoredPosition();
    if (scroll.Horizontal && range.x > 0) target.x = -std::clamp(anchor.x - view.x * share, 0.0f, range.x);
    // Content coordinates run downwards from a top of zero into the negative, while scrolling down
    // raises the anchored position. With a view of 400, content of 1000 and a child of height 100
    // whose top is at -500, Centre gives an anchor of -550 and a target of 350. A child too near
    // the end stops at 600.
    if (scroll.Vertical && range.y > 0) target.y = std::clamp(-(anchor.y + view.y * share), 0.0f, range.y);
    return target;
}

static Task<> Centre(Ref<ScrollRect> scroll, Ref<Component> child, CentrePoint point, bool instant, CancelToken ct) {
    const auto scope = CancelOnDisposeCts::Create(ct, child->Owner().DestroyToken());
    // The sizes are read only after this wait, because a child added in this frame has no final
    // place before the layout.
    co_await UiUtilities::ForceUpdateCanvasesOncePerFrame(scope.Token());
    const auto* rectangle = child->Owner().GetComponent<RectTransform>();
    if (!scroll || !scroll->Content || !rectangle) co_return;
    auto& content = *scroll->Content;
    const Vec2 target = TargetFor(*scroll, *rectangle, point);
    if (instant) {
        content.SetAnchoredPosition(target);
        co_return;
    }
    auto tween = Tween::Of(content, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition, target, 0.5f)
                     .SetEase(Ease::OutExpo);
    // Also completes when the scroll view is gone, since nobody could drag it then.
    const auto dragged = WaitUntil([scroll] { return !scroll || scroll->IsDragging(); }, scope.Token());
    const auto played = UiAnimationUtility::PlaySmoothlyAsync(tween, scope.Token());
    co_await WhenAny(played, dragged);
    // WhenAny returns after the first of the two, so after a drag the tween would otherwise keep
    // pulling the content away from the finger.
    tween.Kill();
}

void UiUtilities::CentreOn(ScrollRect& scrollRect, Component& child, CentrePoint centrePoint, bool instant,
                           CancelToken ct) {
    Centre(&scrollRect, &child, centrePoint, instant, std::move(ct)).Forget();
}
