// What the game's captions have in common: a label that shows a text of its own, or one that follows the language.
#pragma once
#include "engine/ui/Label.h"
#include "foundation/ui/TextLocalizer.h"

struct LocalizedText {
    Label* text;
    TextLocalizer* localizer;

    LocalizedString* Localized() const { return localizer ? localizer->GetLocalizedString() : nullptr; }
    // The text of the current language where there is one, else the label's own.
    std::string Read() const {
        if (Localized()) return Localized()->ToString();
        return text ? text->Text() : std::string();
    }
    // Say whether anything changed.
    bool Write(const std::string& value) const {
        if (!text || Read() == value) return false;
        text->SetText(value);
        return true;
    }
    bool Write(LocalizedString* value) const {
        if (!localizer || localizer->GetLocalizedString() == value) return false;
        localizer->SetLocalizedString(value);
        return true;
    }
    bool HasText() const {
        return (text && !StringUtility::IsBlank(text->Text())) ||
               (Localized() && !StringUtility::IsBlank(Localized()->ToString()));
    }
};
