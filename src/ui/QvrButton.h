// The game's buttons.
#pragma once
#include "engine/controls/Selectable.h"
#include "engine/ui/Image.h"
#include "ui/texts/LocalizedText.h"

class QvrButtonBase : public Component {
public:
    Ref<Button> WrappedButton;

    Event<>& OnClick() const { return WrappedButton->OnClick; }
    bool Interactable() const { return WrappedButton->Interactable(); }
    void SetInteractable(bool isInteractable) { WrappedButton->SetInteractable(isInteractable); }
    FIELDS(QvrButtonBase, WrappedButton)
};

// With a caption and an icon: small beside the caption, large where it stands alone.
class QvrButton final : public QvrButtonBase {
public:
    Sprite* Icon() const { return _icon.Get(); }
    void SetIcon(Sprite* icon);
    ::LocalizedString* LocalizedString() const { return Caption().Localized(); }
    void SetLocalizedString(::LocalizedString* text);
    std::string Text() const { return Caption().Read(); }
    void SetText(const std::string& text);  // not seen while a localized string is set

    void Awake() override { Refresh(); }
    FIELDS_OF_DERIVED(QvrButton, QvrButtonBase, _textElement, _textLocalizer, _smallIcon, _largeIcon, _icon)

private:
    LocalizedText Caption() const { return {_textElement.Get(), _textLocalizer.Get()}; }
    void Refresh();
    Ref<Label> _textElement;
    Ref<TextLocalizer> _textLocalizer;
    Ref<Image> _smallIcon, _largeIcon;
    Ref<Sprite> _icon;
};
