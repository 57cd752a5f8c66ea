// The language of the game. It follows the device until the player, or the player's account, chooses one; then it stays
// with that choice. One for all servers.
#pragma once
#include <optional>

#include "foundation/LocalizedValue.h"
#include "gamedata/storage/LocalJsonStorage.h"

class QvrLocalizationController {
public:
    struct Settings {
        bool UseSystemLanguage = true;
        Language UserLanguage = Language::English;
        FIELDS(Settings, UseSystemLanguage, UserLanguage)
    };

    static void Setup();  // once; later calls change nothing
    static void Forget();
    static void SetUserLanguage(Language language);
    static Language ActiveLanguage() { return LocalizedValueSettings::DefaultLanguageForGetValue(); }

private:
    static void Apply();
    static inline std::optional<FileHandle<Settings>> _settingsFile;
};
