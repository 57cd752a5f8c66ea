// Fingers and mouse buttons on the interface. Of the objects under a press, the nearest one with a handler gets the
// call: the object that was hit, or one above it.
//
// On release the order is: up, click, end of the drag; only then does the press stop counting as dragging. A click
// comes only where the release lies on the object that was pressed, and never once another object has taken the drag.
// Of the mouse's buttons the left one presses; the others only drag.
#pragma once
#include "engine/scene/SceneObject.h"

// One object for the whole press. It stays true while the press lasts; a Ref to it reads as absent afterwards.
class PointerEvent final : public Object {
public:
    static constexpr int Key = -4;
    int id = 0;  // as in Devices: fingers from 0, the mouse's buttons -1 to -3; or a key on the focused control
    bool IsKey() const { return id == Key; }
    bool OnlyDrags() const { return id == -2 || id == -3; }
    Vec2 position{0};
    Vec2 pressPosition{0};
    Vec2 delta{0};  // in this frame
    Vec2 scroll{0};
    bool dragging = false;
    bool useDragThreshold = true;  // a handler of the potential drag may switch it off
    Ref<SceneObject> hit;          // what lies under it now

    // For those who lead it. Each tells the handlers of what lies there.
    void Press();
    void Drag(float threshold);  // after it has moved
    void Release(bool isCancelled);
    void LetGoOf(const SceneObject& view);  // which takes no more presses: nothing in it hears of this one again
    void Scroll();

private:
    Ref<SceneObject> _pressed;  // who took the press
    Ref<SceneObject> _clicked;  // who will get the click, where nothing comes between
    Ref<SceneObject> _dragged;  // who takes the drag
};

class IPointerDownHandler {
public:
    virtual void OnPointerDown(PointerEvent& pointer) = 0;
};
class IPointerUpHandler {
public:
    virtual void OnPointerUp(PointerEvent& pointer) = 0;
};
class IPointerClickHandler {
public:
    virtual void OnPointerClick(PointerEvent& pointer) = 0;
};
class IPotentialDragHandler {  // at the press, before it has moved
public:
    virtual void OnInitializePotentialDrag(PointerEvent& pointer) = 0;
};
class IBeginDragHandler {
public:
    virtual void OnBeginDrag(PointerEvent& pointer) = 0;
};
class IDragHandler {  // who has this one takes drags
public:
    virtual void OnDrag(PointerEvent& pointer) = 0;
};
class IEndDragHandler {
public:
    virtual void OnEndDrag(PointerEvent& pointer) = 0;
};
class IScrollHandler {
public:
    virtual void OnScroll(PointerEvent& pointer) = 0;
};
