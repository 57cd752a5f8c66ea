/*
 * Switches the language that GetValue() reads, tells the fonts, then raises OnLanguageChanged; the
 * same language again does nothing.
 */
#include "foundation/LocalizedValue.h"

#include "engine/glyphs/Font.h"

void LocalizedValueSettings::SetDefaultLanguageForGetValue(Language language) {
    if (language == _currentLanguage) return;
    _currentLanguage = language;
    Fonts::SetLanguage(std::string(LanguageCodes[std::size_t(language)]));
    OnLanguageChanged.Raise();
}
