/*
 * Plays press and release as tweens of the target's scale, and adjusts the touch area of the
 * pressed graphic meanwhile. OnPointerDown remembers the graphic and its padding, Update works
 * from that remembered value, and GiveAreaBack restores it on release, on the next press or on
 * disabling. _lastTweener holds the latest tween, so that the next step can end it first.
 */
#include "ui/QvrTouchFeedback.h"

REGISTER_TYPE(QvrTouchFeedback);
REGISTER_TYPE(QvrTouchFeedbackConfig);

Tween QvrTouchFeedback::ScaleTo(float scale, float seconds, const Easing& ease) const {
    return Tween::Of(Target(), &SceneObject::LocalScale, &SceneObject::SetLocalScale, Vec3{scale}, seconds)
        .SetEase(ease);
}

void QvrTouchFeedback::OnPointerDown(PointerEvent& pointer) {
    if (!Config) return;
    _lastTweener.Complete();
    // Has to come before the padding is read below, or the widened padding of an earlier press
    // would be taken for the original.
    GiveAreaBack();  // a key may press what a finger holds
    _down = true;
    _activePointerGraphic = pointer.hit ? pointer.hit->GetComponent<Graphic>() : nullptr;
    if (_activePointerGraphic) _activePointerGraphicOriginalRaycastPadding = _activePointerGraphic->RaycastPadding();
    _activeAnimationTarget = &Target();
    _lastTweener = ScaleTo(Config->DownScale, Config->DownDuration, Config->DownEase).SetDelay(Config->DownDelay);
    _lastTweener.Play();
}

void QvrTouchFeedback::OnPointerUp(PointerEvent& pointer) {
    if (!Config) return;
    // The finger left before the shrinking began, for example after 0.05 seconds with a delay of
    // 0.1. The release then plays the shrinking first, so that the tap is still seen.
    const bool isQuickTap = !pointer.dragging && _lastTweener.IsPlaying() && _lastTweener.Elapsed() < Config->DownDelay;
    if (isQuickTap || (pointer.dragging && Config->CancelOnDrag))
        _lastTweener.Kill();
    else
        _lastTweener.Complete();
    GiveAreaBack();
    Sequence release;
    if (isQuickTap) release.Append(ScaleTo(Config->DownScale, Config->DownDuration, Config->DownEase));
    release.Append(ScaleTo(1, Config->UpDuration, Config->UpEase));
    release.Play();
    _lastTweener = release;
}

void QvrTouchFeedback::GiveAreaBack() {
    _down = false;
    if (_activePointerGraphic) _activePointerGraphic->SetRaycastPadding(_activePointerGraphicOriginalRaycastPadding);
    _activePointerGraphic = nullptr;
}

// Who is switched off while a finger holds it hears of no release.
void QvrTouchFeedback::OnDisable() {
    if (!_down) return;
    _lastTweener.Kill();
    GiveAreaBack();
    // The killed tween may leave the scale part way, and no release follows to bring it back.
    Target().SetLocalScale(Vec3{1});
}

void QvrTouchFeedback::Update() {
    if (!_down || !_activePointerGraphic || !_activeAnimationTarget) return;
    const Vec2 size = _activePointerGraphic->Rectangle().Size();
    // With a width of 100 and a scale of 0.9, each side has drawn in by 5, so this is -5. Less the
    // additional 20, the padding changes by -25; negative padding reaches outwards.
    const Vec2 taken = size * (Vec2(_activeAnimationTarget->LocalScale()) - Vec2{1}) / 2.0f;
    const Vec2 change = taken - Vec2{AdditionalRaycastPaddingWhenPressed};
    _activePointerGraphic->SetRaycastPadding(_activePointerGraphicOriginalRaycastPadding +
                                             Vec4{change.x, change.y, change.x, change.y});
}
