#include "engine/controls/Selectable.h"

REGISTER_TYPE(Selectable);
REGISTER_TYPE(Button);

void Selectable::SetInteractable(bool isInteractable) {
    if (_interactable == isInteractable) return;
    _interactable = isInteractable;
    Refresh();
}

bool Selectable::IsInteractable() const { return _interactable && CanvasGroup::IsInteractable(Owner()); }

void Selectable::OnPointerDown(PointerEvent& pointer) {
    if (!IsInteractable()) return;
    _isHeld = true;
    Refresh();
}
void Selectable::OnPointerUp(PointerEvent&) {
    _isHeld = false;
    Refresh();
}

void Selectable::OnEnable() { Refresh(); }
void Selectable::OnDisable() {
    _isHeld = false;
    SetFocus(false);
}

void Selectable::SetFocus(bool hasIt, bool isShown) {
    if (_hasFocus == hasIt && _showsFocus == isShown) return;
    _hasFocus = hasIt;
    _showsFocus = isShown;
    Refresh();
}

void Selectable::Refresh() {
    if (!IsEnabled()) return;
    _state = !IsInteractable() ? SelectionState::Disabled
             : _isHeld         ? SelectionState::Pressed
             : _showsFocus     ? SelectionState::Selected
                               : SelectionState::Normal;
    const auto show = [](const std::vector<Ref<SceneObject>>& parts, bool isShown) {
        for (const auto& part : parts)
            if (part) part->SetActive(isShown);
    };
    show(ShownWhilePressed, IsPressed());
    show(HiddenWhilePressed, !IsPressed());
    show(ShownWhileFocused, _showsFocus && _state != SelectionState::Disabled);
    if (Fader) Fader->SetAlpha(_state == SelectionState::Disabled ? DisabledAlpha : 1);
}

void Button::OnPointerClick(PointerEvent&) {
    if (IsActiveAndEnabled() && IsInteractable()) OnClick.Raise();
}
