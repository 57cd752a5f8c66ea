// Moves and zooms a map by fingers, mouse and wheel. The map follows a little late and glides on after the release.
#pragma once
#include "engine/controls/Pointer.h"
#include "engine/core/Event.h"
#include "map/layout/WorldMapTransform.h"

class WorldMapScreenController final : public Component,
                                       public IPointerDownHandler,
                                       public IPointerUpHandler,
                                       public IPotentialDragHandler,
                                       public IBeginDragHandler,
                                       public IDragHandler,
                                       public IEndDragHandler,
                                       public IPointerClickHandler,
                                       public IScrollHandler {
public:
    Ref<::WorldMapTransform> WorldMapTransform;
    std::vector<Ref<SceneObject>> DragThresholdIgnoreParents;  // a press on one of these drags at once
    float PanSpeedMinZoom = 1, PanSpeedMaxZoom = 1;            // focus for a unit of the fingers' way, at both ends
    float ZoomScrollSpeed = 0.1f, ZoomPinchSpeed = 0.002f;
    float SmoothingReleased = 0.2f, SmoothingDragging = 0.05f;  // seconds

    Event<> InteractionStarted, InteractionEnded;

    void OnPointerDown(PointerEvent& pointer) override { Add(pointer); }
    void OnBeginDrag(PointerEvent& pointer) override { Add(pointer); }
    void OnPointerUp(PointerEvent& pointer) override { Remove(pointer); }
    void OnEndDrag(PointerEvent& pointer) override { Remove(pointer); }
    void OnDrag(PointerEvent&) override {}  // movement is measured once a frame, for all fingers together
    void OnPointerClick(PointerEvent&) override { InteractionStarted(), InteractionEnded(); }
    void OnInitializePotentialDrag(PointerEvent& pointer) override;
    void OnScroll(PointerEvent& pointer) override;
    void LateUpdate() override;
    void OnDisable() override;
    FIELDS(WorldMapScreenController, WorldMapTransform, DragThresholdIgnoreParents, PanSpeedMinZoom, PanSpeedMaxZoom,
           ZoomScrollSpeed, ZoomPinchSpeed, SmoothingReleased, SmoothingDragging)

private:
    struct TouchInfo {
        Vec2 centre{0};
        float distance = 0;  // from the centre, on average
    };
    void Add(PointerEvent& pointer);
    void Remove(PointerEvent& pointer);
    void TouchesChanged(bool added);
    TouchInfo GetTouchInfo() const;

    std::vector<Ref<PointerEvent>> _touches;
    TouchInfo _measured;
    Vec2 _focusDelta{0}, _focusVelocity{0};
    float _zoomDelta = 0, _zoomVelocity = 0;
};
