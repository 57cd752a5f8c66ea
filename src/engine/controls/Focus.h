// The control that the keyboard or the gamepad is on.
//
// Arrows, the cross and the left stick move it to any control that a finger could reach, and lists scroll along. Enter
// and the south button press it as a finger would. It leaves what a dialog covers and returns there afterwards; where
// it has nowhere to return to, it goes to the first control that is marked with `TakesFocusFirst`.
//
// While the player steers something with the same keys, they leave the interface alone. Only views with a FocusArea
// take the focus then: those that wait for an answer.
#pragma once
#include "engine/scene/Component.h"

class PointerEvent;
class Selectable;

class Focus {
public:
    static Selectable* Selected();
    static void Select(Selectable* control);
    static void LeadTo(Selectable& control);         // for the next key
    static void FollowPointer(Selectable* control);  // a finger pressed there, or nowhere
    static bool IsShown();                           // while keys lead, not fingers
    static PointerEvent* HeldKey();                  // one that presses the control now
    static bool HasKeys();                           // they are the interface's alone, and steer nothing
    static bool TookKey();                           // the one that was let go in this frame: it pressed a control

    static void Update();
    static void Reset();

private:
    static void GoTo(Selectable& control);
    static void PressKey(Selectable& control);
    static void ReleaseKey(bool isCancelled);
    static void Recover();
    static void TakeSubmit();
    static void TakeArrows();
};

// Held by whoever lets the player steer something.
class SteeringScope {
public:
    SteeringScope();
    SteeringScope(const SteeringScope&) = delete;
    ~SteeringScope();
    bool IsStill = false;  // what he steers stands
};

class FocusArea final : public Component {
public:
    bool WaitsForStandstill = false;  // then it takes the focus only once nothing moves, and shares the keys
    void OnEnable() override;
    void OnDisable() override;
    FIELDS(FocusArea, WaitsForStandstill)
};
