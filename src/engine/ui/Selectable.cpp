#include "engine/ui/Selectable.h"

#include "engine/ui/Focus.h"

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
    if (Focus::Selected() == this) Focus::Select(nullptr);
}

void Selectable::Refresh() {
    if (!IsEnabled()) return;
    const bool isFocused = Focus::Selected() == this && Focus::IsShown();
    _state = !IsInteractable() ? SelectionState::Disabled
             : _isHeld         ? SelectionState::Pressed
             : isFocused       ? SelectionState::Selected
                               : SelectionState::Normal;
    const auto show = [](const std::vector<Ref<SceneObject>>& parts, bool isShown) {
        for (const auto& part : parts)
            if (part) part->SetActive(isShown);
    };
    show(ShownWhilePressed, IsPressed());
    show(HiddenWhilePressed, !IsPressed());
    show(ShownWhileFocused, isFocused && _state != SelectionState::Disabled);
    if (Fader) Fader->SetAlpha(_state == SelectionState::Disabled ? DisabledAlpha : 1);
}

void Button::OnPointerClick(PointerEvent& pointer) {
    if (pointer.id != -2 && pointer.id != -3 && IsActiveAndEnabled() && IsInteractable()) OnClick.Raise();
}
