/*
 * Watches where the list stands while nobody drags it, and on finding it inside an active zone
 * eases it to the nearer edge. _snapped allows one such move until the next drag begins, which
 * also kills a tween under way. SnapTo runs beside Update and gives way as soon as the player
 * takes hold.
 */
#include "ui/lists/UiScrollDeadZone.h"

#include "engine/core/Waits.h"
#include "foundation/TransformUtilities.h"
#include "foundation/ui/UiAnimationUtility.h"
#include "foundation/ui/UiUtilities.h"

REGISTER_TYPE(UiScrollDeadZone);

void UiScrollDeadZone::OnBeginDrag(PointerEvent&) {
    _snapped = false;
    _activeTweener.Kill();
}

void UiScrollDeadZone::Update() {
    if (_snapped || UiUtilities::IsDragging(*_scrollRect)) return;
    // The content moves left as the list scrolls on: at -260 the offset is 260, in the content's
    // own measure like the zones.
    const float offset = -_scrollRect->Content->AnchoredPosition().x;
    for (const auto& zone : _deadZones) {
        if (!zone || !zone->Owner().ActiveSelf()) continue;
        const Rect range = TransformUtilities::RectRelativeTo(*zone, *_scrollRect->Content);
        if (offset <= range.x || offset >= range.Right()) continue;
        _snapped = true;
        // Otherwise the list's remaining speed would pull against the tween.
        _scrollRect->StopMovement();
        // In a zone from 200 to 400, an offset of 260 goes back to 200 and one of 340 on to 400.
        SnapTo(offset - range.x < range.Right() - offset ? range.x : range.Right()).Forget();
        return;
    }
}

Task<> UiScrollDeadZone::SnapTo(float offset) {
    auto& content = *_scrollRect->Content;
    Tween tween = Tween::Of(content, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition,
                            Vec2{-offset, content.AnchoredPosition().y}, 0.5f)
                      .SetEase(Ease::OutExpo);
    _activeTweener = tween;
    const auto token = DestroyToken();
    co_await WhenAny(UiAnimationUtility::PlaySmoothlyAsync(tween, token),
                     WaitUntil([scroll = _scrollRect] { return !scroll || UiUtilities::IsDragging(*scroll); }, token));
    // If the wait ended through a drag or the loss of the list, the tween is still running.
    tween.Kill();
}
