/*
 * Keeps the view as focus, zoom and rotation, and moves, turns and scales the pan targets to
 * match. The setters and tweens end in SyncMapWithState, which also runs in every frame and adds
 * the temporary offsets. The functions that look for a focus work backwards from the state last
 * shown, so they need a sync before them.
 */
#include "map/layout/WorldMapTransform.h"

#include "foundation/MathUtility.h"

REGISTER_TYPE(WorldMapTransform);

static Vec2 Turned(Vec2 point, float degrees) {
    return Vec2(glm::angleAxis(glm::radians(degrees), Forward) * Vec3(point, 0));
}

void WorldMapTransform::Set(Vec2 focus, float zoom, float rotation) {
    _focus = focus, _zoom = std::clamp(zoom, 0.0f, 1.0f), _rotation = rotation;
    SyncMapWithState();
}

// Interpolates between the logarithms, so both limits must be above zero. With limits 1 and 4,
// zoom 0.5 gives scale 2, not 2.5.
float WorldMapTransform::CalcScaleForZoom(float zoom) const {
    const float least = std::log(_zoomActualMin);
    return std::exp(least + (std::log(_zoomActualMax) - least) * zoom);
}

// The inverse of CalcScaleForZoom, without clamping: with limits 1 and 4, scale 8 gives 1.5.
float WorldMapTransform::CalcZoomForScale(float scale) const {
    return MathUtility::InverseLerpUnclamped(std::log(_zoomActualMin), std::log(_zoomActualMax), std::log(scale));
}

Vec2 WorldMapTransform::KeptInBounds(Vec2 focus) const {
    if (!_focusBounds) return focus;
    const Rect area = _focusBounds->GetRect();
    const Vec2 place(_focusBounds->Owner().LocalPosition());
    // For bounds from -100 to 100 placed at x = 20, the focus runs from -120 to 80, and the place
    // in the middle from -80 to 120.
    return glm::max(glm::min(focus, area.Max() - place), area.Min() - place);
}

void WorldMapTransform::SyncMapWithState() {
    WorldMapTransformPostModification added;
    for (const auto& modification : _postModifications) {
        added.FocusOffset += modification->FocusOffset;
        added.ZoomOffset += modification->ZoomOffset;
        added.RotationOffset += modification->RotationOffset;
    }
    // The limit is stored in the focus itself, while the offsets come after it and may lead beyond
    // the bounds.
    _focus = KeptInBounds(_focus);
    _shownFocus = _focus + added.FocusOffset;
    _scaleForZoom = CalcScaleForZoom(_zoom + added.ZoomOffset);
    for (const auto& target : _panTargets) {
        auto& object = target->Owner();
        const Vec3 angles = ToEuler(object.LocalRotation());
        // The focus is scaled along with the artwork: at scale 2 and without a turn, focus (-10,
        // 0) moves it to (-20, 0), which brings its point (10, 0) into the middle.
        target->SetAnchoredPosition(Turned(_shownFocus, _rotation + added.RotationOffset) * _scaleForZoom);
        object.SetLocalRotation(FromEuler({angles.x, angles.y, _rotation}));
        object.SetLocalScale(Vec3{_scaleForZoom});
    }
    for (const auto& target : _tiltTargets) {
        const Vec3 angles = ToEuler(target->Owner().LocalRotation());
        target->Owner().SetLocalRotation(FromEuler({_tilt, angles.y, angles.z}));
    }
}

Vec2 WorldMapTransform::GetFocusPositionForTarget(Vec3 worldPosition) const {
    const Vec2 fromMiddle(_visualsContainer->Owner().ToLocal(worldPosition));
    // Undoes turn and scale to find how far the point lies from the middle in the artwork's units.
    // At scale 2, a point 6 to the right changes a focus of -10 to -13.
    return _shownFocus - Turned(fromMiddle, -_rotation) / _scaleForZoom;
}

WorldMapTransform::Framing WorldMapTransform::GetFramingFocusForTarget(Vec3 worldPosMin, Vec3 worldPosMax) const {
    const Vec2 min = GetFocusPositionForTarget(glm::min(worldPosMin, worldPosMax)),
               max = GetFocusPositionForTarget(glm::max(worldPosMin, worldPosMax));
    const float height = _visualsContainer->Size().y;
    // The height alone decides the scale: 600 units for a span of 280 with a padding of 20 give
    // scale 2.
    return {(min + max) * 0.5f, CalcZoomForScale(height / (std::abs(max.y - min.y) + _framingPadding))};
}

void WorldMapTransform::TweenToFocusPosition(Vec2 focusPosition, float duration, const Easing& ease,
                                             std::optional<float> targetZoom) {
    // Two running tweens would pull at the same focus and zoom.
    KillTweens();
    _activeTween = GenerateTweenSequence(focusPosition, targetZoom.value_or(_zoom), duration, ease);
    _activeTween.Play();
}

// The caller owns the sequence and plays it. KillTweens reaches it only if it was started through
// TweenToFocusPosition.
Sequence WorldMapTransform::GenerateTweenSequence(Vec2 targetFocusPosition, float targetZoom, float duration,
                                                  const Easing& ease) {
    Sequence sequence;
    sequence.Append(
        Tween::Of(*this, &WorldMapTransform::Focus, &WorldMapTransform::SetFocus, targetFocusPosition, duration)
            .SetEase(ease));
    sequence.Join(
        Tween::Of(*this, &WorldMapTransform::Zoom, &WorldMapTransform::SetZoom, targetZoom, duration).SetEase(ease));
    return sequence;
}

void WorldMapTransform::KillTweens() {
    _activeTween.Kill();
    _activeTween = {};
}
