/*
 * Carries out the state changes of the small controls. Setters compare the new state or text with
 * the old one and touch animations and objects only where something differs or the control is
 * being initialised. The slider's text follows its event, and the fading panel compares its alpha
 * with the last frame's.
 */
#include "ui/QvrControls.h"

#include <cfloat>

#include "foundation/ComparisonUtility.h"
#include "ui/texts/PercentText.h"

REGISTER_TYPE(QvrSelectable);
REGISTER_TYPE(QvrTab);
REGISTER_TYPE(QvrLabel);
REGISTER_TYPE(QvrValueSlider);
REGISTER_TYPE(ToggleablePip);
REGISTER_TYPE(InteractableBasedOnAlphaDelta);

void QvrSelectable::SetSelectionState(bool selected, bool initialising) {
    if (selected != _selected || initialising) {
        _selected = selected;
        (selected ? _deselectAnimation : _selectAnimation)->Complete();
        (selected ? _selectAnimation : _deselectAnimation)->Play();
    }
    if (!initialising) return;
    // While initialising, nothing may be left playing, so the state is there at once.
    _selectAnimation->Complete();
    _deselectAnimation->Complete();
}

void QvrTab::SetSelected(bool selected) {
    if (_selected == selected) return;
    _selected = selected;
    Refresh();
}

void QvrTab::Refresh() {
    // All four parts are needed, even if just one caption is used; otherwise the objects for the
    // selected state aren't switched either.
    if (!_primaryTextElement || !_primaryTextLocalizer || !_secondaryTextElement || !_secondaryTextLocalizer) return;
    _primaryTextElement->Owner().SetActive(Primary().HasText());
    _secondaryTextElement->Owner().SetActive(Secondary().HasText());
    for (const auto& object : _activateWhenSelected)
        if (object) object->SetActive(_selected);
}

void QvrLabel::SetText(const std::string& text) {
    if (Content().Write(text)) Refresh();
}
void QvrLabel::SetLocalizedString(::LocalizedString* text) {
    if (Content().Write(text)) Refresh();
}
void QvrLabel::Refresh() {
    if (_textElement && _textLocalizer)
        _textElement->Owner().SetActive(!_disableTextElementIfEmpty || Content().HasText());
}

void QvrValueSlider::Awake() {
    _wrappedSliders->OnValueChanged.Add(this, [this](float value) { Show(value); });
    // The value it starts with is printed here, without waiting for a change.
    Show(_wrappedSliders->Value());
}
void QvrValueSlider::Show(float value) { _valueText->SetText(PercentText(value)); }

void ToggleablePip::SetState(bool isOn, bool initialising) {
    if (_onRoot) _onRoot->SetActive(isOn);
    if (_backingRoot) _backingRoot->SetActive(!isOn);
    // Must run before _on is overwritten, or no change would ever be seen.
    if (_punchAnim && isOn != _on && !initialising) _punchAnim->Play();
    _on = isOn;
}

void InteractableBasedOnAlphaDelta::Awake() {
    _canvasGroup = Owner().GetComponent<CanvasGroup>();
    // Set before the first LateUpdate, so that one sees a difference of 0 and decides only for a
    // panel at 0 or 1.
    _lastAlpha = _canvasGroup->Alpha();
    LateUpdate();
}

void InteractableBasedOnAlphaDelta::LateUpdate() {
    const float alpha = _canvasGroup->Alpha(), delta = alpha - std::exchange(_lastAlpha, alpha);
    bool isEnabled = _canvasGroup->Interactable();
    // From 0.5 to 0.6 input is let in, from 0.6 to 0.5 it is shut out. Resting at 0.6 keeps what
    // was set before.
    if (!ComparisonUtility::IsApproximately(delta, 0))
        isEnabled = delta >= 0;
    else if (ComparisonUtility::IsApproximately(alpha, 0))
        isEnabled = false;
    else if (ComparisonUtility::IsApproximately(alpha, 1))
        isEnabled = true;
    else
        return;
    _canvasGroup->SetInteractable(isEnabled);
    _canvasGroup->SetBlocksRaycasts(isEnabled);
}
