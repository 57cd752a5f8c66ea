/*
 * Draws a button's caption and icon; the setters store a change and Refresh decides which parts
 * are active.
 */
#include "ui/QvrButton.h"

REGISTER_TYPE(QvrButtonBase);
REGISTER_TYPE(QvrButton);

void QvrButton::SetIcon(Sprite* icon) {
    if (_icon == icon) return;
    _icon = icon;
    Refresh();
}
void QvrButton::SetLocalizedString(::LocalizedString* text) {
    if (Caption().Write(text)) Refresh();
}
void QvrButton::SetText(const std::string& text) {
    if (Caption().Write(text)) Refresh();
}

void QvrButton::Refresh() {
    if (!_textElement || !_textLocalizer || !_smallIcon || !_largeIcon) return;
    const bool hasText = Caption().HasText();
    _smallIcon->SetSprite(_icon.Get());
    _largeIcon->SetSprite(_icon.Get());
    _textElement->Owner().SetActive(hasText);
    // At most one icon is active: the small one with text, the large one without, neither if no
    // icon is set.
    _smallIcon->Owner().SetActive(_icon && hasText);
    _largeIcon->Owner().SetActive(_icon && !hasText);
}
