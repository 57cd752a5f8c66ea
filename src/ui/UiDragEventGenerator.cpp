/*
 * Turns the touches on a surface into a drag and a zoom delta per frame. The pointer handlers keep
 * the list of touches; Update measures their centre and their mean distance from it, compares both
 * with the previous measurement and smooths the differences. The flags for started, ended and
 * clicked hold until LateUpdate.
 */
#include "ui/UiDragEventGenerator.h"

#include <algorithm>

#include "engine/controls/EventSystem.h"
#include "engine/controls/Focus.h"
#include "engine/core/Time.h"
#include "engine/input/Devices.h"
#include "foundation/VectorUtility.h"

REGISTER_TYPE(UiDragEventGenerator);

// What lies on the surface keeps a press until it clearly moves.
void UiDragEventGenerator::OnInitializePotentialDrag(PointerEvent& pointer) {
    if (!_waitTillDragThresholdExceeded && pointer.hit == &Owner()) pointer.useDragThreshold = false;
}
// A key that holds what the arrows move is no finger.
void UiDragEventGenerator::OnPointerDown(PointerEvent& pointer) {
    const bool isLedByArrows = pointer.IsKey() && Owner().GetComponent<FocusSteps>();
    if (!_waitTillDragThresholdExceeded && !isLedByArrows) Join(pointer);
}
void UiDragEventGenerator::OnPointerUp(PointerEvent& pointer) {
    if (!_waitTillDragThresholdExceeded) Leave(pointer);
}
void UiDragEventGenerator::OnPointerClick(PointerEvent& pointer) {
    // Measured from press to release, because the drag threshold may have been switched off for
    // this pointer.
    _clicked = glm::distance(pointer.pressPosition, pointer.position) <= float(EventSystem::PixelDragThreshold());
}

void UiDragEventGenerator::Join(PointerEvent& pointer) {
    // A pointer listed twice would pull the centre towards itself.
    if (std::ranges::count(_touches, &pointer) > 0) return;
    _touches.push_back(&pointer);
    if (_touches.size() == 1) _pointerStarted = true;
    TouchesChanged();
}

void UiDragEventGenerator::Leave(PointerEvent& pointer) {
    if (std::erase(_touches, &pointer) > 0) TouchesChanged();
}

void UiDragEventGenerator::TouchesChanged() {
    if (_touches.empty()) {
        _pointerEnded = true;
        return;
    }
    // A new finger moves the centre without any dragging: with one at 0 and another landing at
    // 100, it jumps to 50. Measuring now makes 50 the base for the next Update, so the jump gives
    // no delta.
    Measure();
    _dragCursorStart = _dragCursor;
}

// Needs at least one touch, as it divides by their number. Two fingers at 0 and 100 give a centre
// of 50 and a mean distance of 50; a single finger has a distance of 0 and so causes no zoom.
void UiDragEventGenerator::Measure() {
    Vec2 centre{0};
    for (const auto& touch : _touches) centre += touch->position;
    _dragCursor = centre / float(_touches.size());
    float distance = 0;
    for (const auto& touch : _touches) distance += glm::distance(touch->position, _dragCursor);
    _avgDistanceToCentre = distance / float(_touches.size());
}

void UiDragEventGenerator::Update() {
    // A surface that was switched off while it was held hears of no release.
    if (std::erase_if(_touches, [](const auto& touch) { return !touch; }) > 0) TouchesChanged();
    if (_touches.empty()) {
        _currentDelta = Vec2{0};
        _currentZoomDelta = 0;
        return;
    }
    const Vec2 cursor = _dragCursor;
    const float distance = _avgDistanceToCentre;
    Measure();
    // Screens that do not know their density count as an ordinary one.
    const float density = Devices::DotsPerInch() > 0 ? Devices::DotsPerInch() : 160;

    // Old less new, so the delta runs against the finger: at 160 dots per inch, 16 pixels to the
    // right give -0.1 before the sensitivity.
    const Vec2 wanted = (cursor - _dragCursor) / density * _sensitivityMultiplier;
    _currentDelta = VectorUtility::LerpOverTime(_currentDelta, wanted, _dragSmoothing, Time::DeltaTime());
    // Close to the goal the value jumps onto it, so that the smoothing comes to an end.
    if (!_smoothDrag || glm::distance(_currentDelta, wanted) < 0.001f) _currentDelta = wanted;

    // Positive while the fingers close in: a mean distance that falls from 50 to 34 gives 0.1 at
    // 160 dots per inch, before the sensitivity.
    const float wantedZoom = (distance - _avgDistanceToCentre) / density * _zoomSensitivityMultiplier;
    _currentZoomDelta += (wantedZoom - _currentZoomDelta) * std::clamp(_zoomSmoothing, 0.0f, 1.0f);
    if (!_smoothDrag || std::abs(_currentZoomDelta - wantedZoom) < 0.001f) _currentZoomDelta = wantedZoom;
}

// Whoever reads these flags has to do so before this runs, as they are cleared every frame.
void UiDragEventGenerator::LateUpdate() { _pointerStarted = _pointerEnded = _clicked = false; }
