/*
 * Shows one of two sets of objects by whether the account is linked, and the hint only while it is
 * and the hint has text.
 */
#include "flows/settings/UiLinkedAccountDisplay.h"

REGISTER_TYPE(UiLinkedAccountDisplay);

void UiLinkedAccountDisplay::SetIsLinked(bool isLinked) {
    // The first call tells how things stand and plays no sheen. It counts even if it changes
    // nothing: false and then true plays it.
    const bool wasSet = std::exchange(_isLinkedSet, true);
    if (isLinked == _isLinked) return;
    _isLinked = isLinked;
    Refresh();
    if (wasSet && Owner().ActiveInHierarchy()) _sheen->Play();
}

void UiLinkedAccountDisplay::SetHint(const std::string& hint) {
    if (hint == _hint) return;
    _hint = hint;
    if (_isLinked) Refresh();
}

void UiLinkedAccountDisplay::Refresh() {
    for (const auto& object : _visibleWhenLinked) object->SetActive(_isLinked);
    for (const auto& object : _visibleWhenNotLinked) object->SetActive(!_isLinked);
    if (!_isLinked) return;
    _accountHint->SetText(Label::Literal(_hint));
    _accountHint->Owner().SetActive(!_hint.empty());
}
