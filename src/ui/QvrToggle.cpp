/*
 * Keeps an on/off state and plays the animation that belongs to it. A click is reported first and
 * then flips the state, unless code drives it. SetState stores the new state before it raises its
 * events, so listeners already read it from GetState.
 */
#include "ui/QvrToggle.h"

REGISTER_TYPE(QvrToggle);
REGISTER_TYPE(QvrLabelToggle);

static void PlayFor(const Ref<AnimationSequence>& animation, bool instant) {
    if (!animation) return;
    animation->Play();
    if (instant) animation->Complete();
}

void QvrToggle::SetState(bool state, bool instant) {
    // The first call passes even if it asks for false, the default, so that the animation plays
    // and OnInitialize is raised.
    if (state == _state && _initialised) return;
    _state = state;
    if (const auto& other = state ? _toggleInactiveAnimation : _toggleActiveAnimation) other->Kill();
    PlayFor(state ? _toggleActiveAnimation : _toggleInactiveAnimation, instant);
    if (std::exchange(_initialised, true)) {
        OnToggle.Raise(state);
        (instant ? Specialized.OnToggleInstant : Specialized.OnToggleRegular).Raise(state);
    } else {
        Specialized.OnInitialize.Raise(state);
    }
}

void QvrToggle::SetInteractable(bool interactable, bool instant) {
    if (_interactable == interactable) return;
    _interactable = interactable;
    PlayFor(interactable ? _interactableAnimation : _nonInteractableAnimation, instant);
    if (_interactableCanvasGroup) _interactableCanvasGroup->SetInteractable(interactable);
}

void QvrToggle::OnPointerClick(PointerEvent&) {
    if (!_interactable) return;
    OnClick.Raise();
    if (!_codeDrivenState) SetState(!_state, false);
}
