// On or off. The first state that it is given only initialises it: listeners for changes do not hear of that one.
#pragma once
#include "engine/controls/Pointer.h"
#include "engine/core/Event.h"
#include "engine/tween/AnimationSequence.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/QvrControls.h"

// Clicks and code both change the state through SetState, so the animations and events are the
// same for either.
class QvrToggle final : public Component,
                        public IPointerClickHandler,
                        public IPointerDownHandler,
                        public IPointerUpHandler,
                        public IFocusChoice {
public:
    // OnInitialize is raised alone, for the first state. Each later change raises OnToggle and
    // then one of the other two, depending on whether it was instant.
    struct SpecializedEvents {
        Event<bool> OnInitialize, OnToggleRegular, OnToggleInstant;
    };
    Event<bool> OnToggle;
    SpecializedEvents Specialized;
    Event<> OnClick;

    // Once initialised, asking for the present state does nothing and raises nothing.
    void SetState(bool state, bool instant);
    bool GetState() const { return _state; }
    bool IsChosen() const override { return _state; }
    // Stops clicks only: code can still call SetState. No event tells of the change.
    void SetInteractable(bool interactable, bool instant);
    bool Interactable() const { return _interactable; }
    // Then a click is only reported: its owner sets the state.
    void SetIfWillBeDrivenByCode(bool codeDriven) { _codeDrivenState = codeDriven; }

    void OnPointerClick(PointerEvent&) override;
    // Empty, as the toggle acts on the click alone.
    void OnPointerDown(PointerEvent&) override {}
    void OnPointerUp(PointerEvent&) override {}
    FIELDS(QvrToggle, _toggleActiveAnimation, _toggleInactiveAnimation, _interactableCanvasGroup,
           _interactableAnimation, _nonInteractableAnimation, _codeDrivenState)

private:
    // Each of these may be left unset; it is then skipped.
    Ref<AnimationSequence> _toggleActiveAnimation, _toggleInactiveAnimation;
    Ref<CanvasGroup> _interactableCanvasGroup;
    Ref<AnimationSequence> _interactableAnimation, _nonInteractableAnimation;
    bool _codeDrivenState = false;
    // _state is false before the first SetState too, so GetState alone does not tell "off" from
    // "not yet set".
    bool _interactable = true, _initialised = false, _state = false;
};

// Gives access to a toggle and its label through one component, without behaviour of its own.
class QvrLabelToggle final : public Component {
public:
    Ref<QvrToggle> Toggle;
    Ref<QvrLabel> Label;
    FIELDS(QvrLabelToggle, Toggle, Label)
};
