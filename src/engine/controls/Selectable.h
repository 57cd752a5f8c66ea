// A control that can be pressed, focused and switched off. Its looks are parts of its template: objects that show only
// while it is pressed or focused, and a group that fades while it is disabled.
//
// On its own it makes whatever takes clicks on the same object a control: a key presses what a finger would.
#pragma once
#include "engine/controls/Pointer.h"
#include "engine/core/Event.h"
#include "engine/ui/CanvasGroup.h"

enum class SelectionState { Normal, Highlighted, Pressed, Selected, Disabled };
ENUM_NAMES(SelectionState, Normal, Highlighted, Pressed, Selected, Disabled)

// On the object of a control that is one of several: the focus begins on the chosen one, where a view has no main
// button.
class IFocusChoice {
public:
    virtual bool IsChosen() const = 0;

protected:
    ~IFocusChoice() = default;
};

class Selectable : public Component, public IGroupMember, public IPointerDownHandler, public IPointerUpHandler {
public:
    bool Interactable() const { return _interactable; }  // its own flag
    void SetInteractable(bool isInteractable);
    bool IsInteractable() const;  // with the groups above it
    SelectionState State() const { return _state; }
    bool IsPressed() const { return _state == SelectionState::Pressed; }

    std::vector<Ref<SceneObject>> ShownWhilePressed, HiddenWhilePressed, ShownWhileFocused;
    Ref<CanvasGroup> Fader;
    float DisabledAlpha = 0.38f;
    bool TakesFocus = true;
    bool TakesFocusFirst = false;  // the focus begins there when its view comes

    void OnPointerDown(PointerEvent& pointer) override;
    void OnPointerUp(PointerEvent& pointer) override;
    void OnEnable() override;
    void OnDisable() override;
    // The arrows, in the direction given: a slider takes them for itself.
    virtual bool OnMove(Vec2 direction) { return false; }
    virtual bool TakesKeys() const { return false; }  // while the player writes in it
    void Refresh() override;

    // For the focus (Focus.h), which leaves a control that is switched off.
    void SetFocus(bool hasIt, bool isShown = false);
    bool HasFocus() const { return _hasFocus; }
    FIELDS(Selectable, _interactable, ShownWhilePressed, HiddenWhilePressed, ShownWhileFocused, Fader, DisabledAlpha,
           TakesFocus, TakesFocusFirst)

private:
    bool _interactable = true;
    bool _isHeld = false;
    bool _hasFocus = false, _showsFocus = false;
    SelectionState _state = SelectionState::Normal;
};

class Button : public Selectable, public IPointerClickHandler {
public:
    Event<> OnClick;  // may be raised from code
    void OnPointerClick(PointerEvent& pointer) override;
    FIELDS_OF_DERIVED(Button, Selectable)
};
