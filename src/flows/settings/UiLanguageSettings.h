// The languages of the game. Choosing one asks first: the game begins anew for it.
#pragma once
#include "foundation/LocalizedSprite.h"
#include "foundation/LocalizedString.h"
#include "ui/QvrToggle.h"

class UiLanguageToggle final : public Component {
public:
    const Ref<QvrToggle>& Toggle() const { return _toggle; }
    void Setup(const std::string& languageName, Sprite* languageFlag, bool selected);
    FIELDS(UiLanguageToggle, _toggle, _languageName, _languageFlag)

private:
    Ref<QvrToggle> _toggle;
    Ref<Label> _languageName;
    Ref<Image> _languageFlag;
};

class UiLanguageSettings final : public Component {
public:
    Event<Language> RestartRequiredDueToLanguageChange;
    void Awake() override;
    FIELDS(UiLanguageSettings, _languageNames, _languageFlags, _languageToggle, _confirmLanguageChangeFormat)

private:
    Task<> Choose(Language language);
    const std::string& NameOf(Language language) const { return _languageNames->GetValue(language)->Value; }
    Ref<LocalizedString> _languageNames;  // each in its own language
    Ref<LocalizedSprite> _languageFlags;
    Ref<UiLanguageToggle> _languageToggle;
    Ref<LocalizedString> _confirmLanguageChangeFormat;  // {0} the language's name
};
