// A button that can be dragged and flicked anywhere in its container. It springs to the nearest edge, and gives way
// along the edges to the controls of the screens below it.
#pragma once
#include "engine/controls/Pointer.h"
#include "engine/core/Event.h"
#include "engine/ui/Canvas.h"

class DraggableBubble final : public Component,
                              public IPointerDownHandler,
                              public IBeginDragHandler,
                              public IDragHandler,
                              public IEndDragHandler,
                              public IPointerUpHandler,
                              public IPointerClickHandler {
public:
    Event<> OnClick;
    RectTransform& Rectangle() const { return *Owner().GetComponent<RectTransform>(); }

    // To be asked all the time: views come and go below it. False where no place at the edges is free of controls, and
    // until it is at a new one far from the last.
    bool FindsRoom();

    void OnPointerDown(PointerEvent&) override {}
    void OnBeginDrag(PointerEvent& pointer) override;
    void OnDrag(PointerEvent&) override {}
    void OnEndDrag(PointerEvent&) override;
    void OnPointerUp(PointerEvent&) override {}
    void OnPointerClick(PointerEvent&) override;
    void Update() override;
    FIELDS(DraggableBubble, _container, _dragSpeedDampeningRatio, _dragSpeedAngularFreq,
           _dragSpeedDampeningRatioEngaged, _dragSpeedAngularFreqEngaged, _projectForwardOnReleaseMultiplier)

private:
    Rect AllowedArea() const;
    Vec2 Home() const;
    std::optional<Vec2> WayToRoom() const;
    void GiveWay(std::optional<Vec2> way, bool areViewsSettled);
    void StandAt(Vec2 way);  // from where it belongs
    void FollowPointer(float deltaTime);
    void SnapToEdge();

    Ref<RectTransform> _container;
    // Its spring, and the one while it is dragged.
    float _dragSpeedDampeningRatio = 1, _dragSpeedAngularFreq = 1, _dragSpeedDampeningRatioEngaged = 1,
          _dragSpeedAngularFreqEngaged = 1;
    Vec2 _projectForwardOnReleaseMultiplier{1};  // how far a flick throws it

    Vec3 _velocity{0}, _targetPosition{0}, _dragDeltaLowPassFiltered{0};
    double _timeStartedDragging = 0;
    Ref<PointerEvent> _dragEventData;
    bool _firstEngagedHasHappened = false;   // until then it belongs where the screen has put it
    std::optional<Vec2> _home;               // that place, from its anchors
    std::optional<Vec2> _wayGiven{Vec2{0}};  // from where it belongs; none where there is no room
    std::optional<Vec2> _wayFound{Vec2{0}};  // by the last look
    std::vector<const Canvas*> _views;       // below it, only to be compared
    Vec2 _screen{0};
    bool _isOnNewScreen = false;  // of another size, where it has not been seen yet
    bool _hasRoom = false;
    std::int64_t _lastAsked = 0;  // frame
    double _viewsSettle = 0, _nextLook = 0;
};
