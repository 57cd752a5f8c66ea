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

    // One of them in every frame, by the screen that it belongs to: while it is away it is switched off.
    void GiveWay();  // to what the views below it show
    void Leave();    // nobody wants it now
    bool HasRoom() const { return _state == State::Shown || _dragEventData; }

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
    enum class State {
        Shown,    // it slides to its place
        Away,     // it fades where it was, and comes back once there is room
        Resized,  // the same in a window of another size: it stands where it belongs there
    };

    Rect AllowedArea() const;
    Vec2 Home() const;
    void Stand();
    void FollowPointer(float deltaTime);
    void SnapToEdge();
    std::optional<Vec2> WayToRoom() const;
    void LookForRoom(bool areViewsSettled);

    Ref<RectTransform> _container;
    // Its spring, and the one while it is dragged.
    float _dragSpeedDampeningRatio = 1, _dragSpeedAngularFreq = 1, _dragSpeedDampeningRatioEngaged = 1,
          _dragSpeedAngularFreqEngaged = 1;
    Vec2 _projectForwardOnReleaseMultiplier{1};  // how far a flick throws it

    Vec3 _velocity{0}, _targetPosition{0}, _dragDeltaLowPassFiltered{0};
    double _timeStartedDragging = 0;
    Ref<PointerEvent> _dragEventData;
    bool _firstEngagedHasHappened = false;  // until then it belongs where the screen has put it
    std::optional<Vec2> _home;              // that place, from its anchors

    State _state = State::Away;
    std::optional<Vec2> _way{Vec2{0}};    // from where it belongs to where it is; none where there is no room
    std::optional<Vec2> _wayFound{_way};  // by the last look
    std::vector<const Canvas*> _views;    // below it, only to be compared
    Vec2 _screen{0};
    double _viewsSettle = 0, _nextLook = 0;
};
