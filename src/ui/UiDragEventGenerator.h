// An invisible surface for fingers: how their centre moves and how they spread, in inches of the screen, and what began
// or ended in this frame.
//
// A move points against the fingers, as a picture under them would have to be looked at; spreading them is negative.
// The centre starts anew whenever a finger comes or goes, so that it never jumps.
#pragma once
#include "engine/controls/Pointer.h"

class UiDragEventGenerator final : public Component,
                                   public IBeginDragHandler,
                                   public IDragHandler,
                                   public IEndDragHandler,
                                   public IPotentialDragHandler,
                                   public IPointerDownHandler,
                                   public IPointerUpHandler,
                                   public IPointerClickHandler {
public:
    Vec2 GetDeltaInches() const { return _currentDelta; }
    float GetZoomDeltaInches() const { return _currentZoomDelta; }
    Vec2 GetScreenPosition() const { return _dragCursor; }
    Vec2 GetScreenStartPosition() const { return _dragCursorStart; }
    bool IsDown() const { return !_touches.empty(); }
    bool IsDragging() const { return !_touches.empty(); }
    // For one frame each.
    bool IsNewPointerStarted() const { return _pointerStarted; }
    bool PointerEnded() const { return _pointerEnded; }
    bool IsClicked() const { return _clicked; }
    // Then fingers count only from the moment at which they drag.
    bool SetWaitTillDragThresholdExceeded(bool waits) { return _waitTillDragThresholdExceeded = waits; }

    void OnBeginDrag(PointerEvent& pointer) override { Join(pointer); }
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent& pointer) override { Leave(pointer); }
    void OnInitializePotentialDrag(PointerEvent& pointer) override;
    void OnPointerDown(PointerEvent& pointer) override;
    void OnPointerUp(PointerEvent& pointer) override;
    void OnPointerClick(PointerEvent& pointer) override;
    void Update() override;
    void LateUpdate() override;
    FIELDS(UiDragEventGenerator, _waitTillDragThresholdExceeded, _smoothDrag, _dragSmoothing, _sensitivityMultiplier,
           _zoomSmoothing, _zoomSensitivityMultiplier)

private:
    void Join(PointerEvent& pointer);
    void Leave(PointerEvent& pointer);
    void TouchesChanged();
    void Measure();

    Vec2 _currentDelta{0};
    float _currentZoomDelta = 0;
    bool _pointerStarted = false, _pointerEnded = false, _clicked = false;
    bool _waitTillDragThresholdExceeded = false;
    bool _smoothDrag = false;
    float _dragSmoothing = 0.1f, _sensitivityMultiplier = 1, _zoomSmoothing = 0.1f, _zoomSensitivityMultiplier = 1;
    std::vector<Ref<PointerEvent>> _touches;
    Vec2 _dragCursor{0}, _dragCursorStart{0};
    float _avgDistanceToCentre = 0;
};
