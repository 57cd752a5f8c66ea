/*
 * Holds the language settings in memory and passes their language on to the localized values and
 * the culture. Setup loads and corrects them, SetUserLanguage replaces them, and both end in
 * Apply. After Forget the next Setup reads the file again.
 */
#include "app/QvrLocalizationController.h"

#include "engine/services/Device.h"
#include "foundation/Culture.h"

// The device says "pt-BR", or "zh-Hant" for one of several Chinese ones.
static Language SystemLanguage() {
    const auto system = Device::SystemLanguage();
    // "pt-BR" is looked up as "pt". The place in LanguageCodes becomes the enum value, so both
    // must keep the same order.
    const auto found = std::ranges::find(LanguageCodes, system.substr(0, system.find_first_of("-_")));
    return found == LanguageCodes.end() ? Language::English : Language(found - LanguageCodes.begin());
}

void QvrLocalizationController::Setup() {
    if (_settingsFile) return;
    _settingsFile = LocalJsonStorage::GetRootStorage().LoadOrCreate<Settings>("LocalizationSettings");
    auto& settings = _settingsFile->Data;
    // A stored number outside the enum would index past LanguageRegions in Apply, so it gives way
    // to the device's language.
    settings.UseSystemLanguage |= int(settings.UserLanguage) < 0 || int(settings.UserLanguage) >= LanguageCount;
    if (settings.UseSystemLanguage && settings.UserLanguage != SystemLanguage()) {
        settings.UserLanguage = SystemLanguage();
        _settingsFile->Save();
    }
    Apply();
}

void QvrLocalizationController::Forget() { _settingsFile.reset(); }

void QvrLocalizationController::SetUserLanguage(Language language) {
    Setup();
    _settingsFile->Data = {false, language};
    _settingsFile->Save();
    Apply();
}

void QvrLocalizationController::Apply() {
    const auto language = _settingsFile->Data.UserLanguage;
    LocalizedValueSettings::SetDefaultLanguageForGetValue(language);
    Culture::SetCurrent(Culture(std::string(LanguageRegions[std::size_t(language)])));
}
