/*
 * Collects the pressed pointers and turns their common movement into changes of the map's focus
 * and zoom. Pointer events only alter the list; LateUpdate compares the fingers with the last
 * measurement, smooths the difference and applies it. The wheel goes straight to the zoom, and
 * only while nothing is pressed.
 */
#include "map/layout/WorldMapScreenController.h"

#include "engine/core/Time.h"
#include "foundation/MathUtility.h"
#include "foundation/SpringUtility.h"

REGISTER_TYPE(WorldMapScreenController);

void WorldMapScreenController::Add(PointerEvent& pointer) {
    // A press and the drag that grows from it both arrive here, so the second must not count as
    // another finger.
    if (std::ranges::find(_touches, &pointer) != _touches.end()) return;
    _touches.emplace_back(&pointer);
    TouchesChanged(true);
}

void WorldMapScreenController::Remove(PointerEvent& pointer) {
    if (std::erase(_touches, &pointer)) TouchesChanged(false);
}

void WorldMapScreenController::TouchesChanged(bool added) {
    if (_touches.empty()) return InteractionEnded();
    // Further fingers join the interaction that is already running.
    if (added && _touches.size() == 1) InteractionStarted();
    _measured = GetTouchInfo();  // a finger that comes or goes is no movement
}

WorldMapScreenController::TouchInfo WorldMapScreenController::GetTouchInfo() const {
    const auto& rectangle = *Owner().GetComponent<RectTransform>();
    std::vector<Vec2> points;
    for (const auto& touch : _touches)
        if (const auto point = rectangle.ScreenToLocal(touch->position)) points.push_back(*point);
    // Two fingers at (0, 0) and (100, 0) give the centre (50, 0) and the distance 50. A single
    // finger has distance 0 and so never zooms; without points both loops are skipped and nothing
    // is divided by zero.
    TouchInfo info;
    for (const Vec2& point : points) info.centre += point / float(points.size());
    for (const Vec2& point : points) info.distance += glm::distance(point, info.centre) / float(points.size());
    return info;
}

void WorldMapScreenController::OnInitializePotentialDrag(PointerEvent& pointer) {
    for (const auto& parent : DragThresholdIgnoreParents)
        if (pointer.hit && parent && pointer.hit->IsChildOf(*parent)) pointer.useDragThreshold = false;
}

void WorldMapScreenController::OnScroll(PointerEvent& pointer) {
    if (WorldMapTransform && _touches.empty())
        WorldMapTransform->SetZoom(WorldMapTransform->Zoom() + pointer.scroll.y * ZoomScrollSpeed);
}

void WorldMapScreenController::LateUpdate() {
    std::erase_if(_touches, [](const auto& touch) { return !touch; });  // a press that ended elsewhere
    Vec2 focusTarget{0};
    float zoomTarget = 0;
    if (!_touches.empty()) {
        const auto before = std::exchange(_measured, GetTouchInfo());
        const float speed = glm::mix(PanSpeedMinZoom, PanSpeedMaxZoom, WorldMapTransform->Zoom());
        // The focus applies before the map is turned, so the fingers' way is turned back first.
        // Otherwise a turned map would slide off sideways.
        const Quat back = glm::angleAxis(glm::radians(-WorldMapTransform->Rotation()), Forward);
        focusTarget = Vec2(back * Vec3(before.centre - _measured.centre, 0)) * speed;
        zoomTarget = (_measured.distance - before.distance) * ZoomPinchSpeed;
    }
    // After the release the targets are zero, and the deltas fade towards them with the longer
    // smoothing: that is the glide.
    const float smoothing = _touches.empty() ? SmoothingReleased : SmoothingDragging, dt = Time::UnscaledDeltaTime();
    const auto follow = [&](float& value, float target, float& velocity) {
        value = SpringUtility::SmoothDamp(value, target, velocity, smoothing, INFINITY, dt);
    };
    follow(_focusDelta.x, focusTarget.x, _focusVelocity.x);
    follow(_focusDelta.y, focusTarget.y, _focusVelocity.y);
    follow(_zoomDelta, zoomTarget, _zoomVelocity);
    // This compares the squared length, so steps shorter than about 0.03 units are dropped and the
    // glide comes to rest.
    if (glm::dot(_focusDelta, _focusDelta) > 0.001f)
        WorldMapTransform->SetFocus(WorldMapTransform->Focus() - _focusDelta);
    if (std::abs(_zoomDelta) > 0.001f) WorldMapTransform->SetZoom(WorldMapTransform->Zoom() + _zoomDelta);
}

void WorldMapScreenController::OnDisable() {
    _touches.clear();
    // Without this, the rest of a glide would move the map when it is enabled again.
    _focusDelta = _focusVelocity = Vec2{0};
    _zoomDelta = _zoomVelocity = 0;
}
