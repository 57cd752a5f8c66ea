// The control that the keyboard or the gamepad is on.
//
// Arrows, the cross and the left stick move it to any control that a finger could reach, and lists scroll along. Enter
// and the south button press it as a finger would, and so does space while it is no handbrake. When a view comes, it
// begins on the view's main button, which is marked with `TakesFocusFirst`, or else on what is chosen there; when a
// view is free again, it returns to where it was. What lies around the views, below a FocusAside, is reached by the
// arrows alone, where the view has nothing more. Lists with nothing to press are scrolled by them. After a finger or
// the mouse a key presses the main button at once; where there is none, it only shows where the focus is.
//
// While the player steers something with the same keys, they leave the interface alone. Only views with a FocusArea
// take the focus then: those that wait for an answer.
#pragma once
#include "engine/math/Math.h"
#include "engine/scene/Component.h"

class PointerEvent;
class Selectable;

class Focus {
public:
    static Selectable* Selected();
    static void Select(Selectable* control);
    static void LeadTo(Selectable& control);         // for the next key
    static void FollowPointer(Selectable* control);  // a finger pressed there, or nowhere
    static bool Reaches(const Selectable& control);  // whether a finger would, once its list has scrolled there
    static bool IsShown();                           // while keys lead, not fingers
    static PointerEvent* HeldKey();                  // one that presses the control now
    static bool HasKeys();                           // they are the interface's alone, and steer nothing
    static bool TookKey();                           // the one that was let go in this frame: it pressed a control
    static bool IsRepeating();                       // the arrow that leads it is held for longer

    static void Update();
    static void Reset();

private:
    static void GoTo(Selectable& control);
    static void PressKey(Selectable& control);
    static void ReleaseKey(bool isCancelled);
    static void Begin();
    static void TakeSubmit();
    static void TakeArrows();
    static void Lead(const Selectable* from, Vec2 direction);
};

// Held by whoever lets the player steer something.
class SteeringScope {
public:
    SteeringScope();
    SteeringScope(const SteeringScope&) = delete;
    ~SteeringScope();
    bool IsStill = false;  // what he steers stands
};

// The header bar and chat bubbles, which stay while views come and go; in a view, ways out, help and what stands beside
// the things to choose.
class FocusAside final : public Component {
public:
    bool IsHeader = false;  // left and right never lead there from a view
    FIELDS(FocusAside, IsHeader)
};

// Something in a view that the arrows change in place, e.g. which car is shown, before they lead the focus on.
class FocusSteps : public Component {
public:
    virtual bool Take(const Selectable& from, Vec2 direction) = 0;  // whether it did something
};

// A list that the focus enters elsewhere than at the nearest place.
class FocusEntry : public Component {
public:
    virtual Selectable& EntryNear(Selectable& nearest) const = 0;
};

class FocusArea final : public Component {
public:
    bool WaitsForStandstill = false;  // then it takes the focus only once nothing moves, and shares the keys
    void OnEnable() override;
    void OnDisable() override;
    FIELDS(FocusArea, WaitsForStandstill)
};
