/*
 * Loads the tester's choice of server from the root storage and lets a dialog change it. The
 * dialog remembers which environment belongs to each option it makes, and the answer goes straight
 * into the loaded data and is saved.
 */
#include "app/QvrBootstrapperPreferences.h"

#include "foundation/EnumUtility.h"
#include "ui/Dialog.h"

FileHandle<QvrBootstrapperPreferences> QvrBootstrapperPreferences::Load() {
    return LocalJsonStorage::GetRootStorage().LoadOrCreate<QvrBootstrapperPreferences>(FileName);
}

Task<> QvrBootstrapperPreferences::DebugPresentEnvironmentSelect() {
    auto file = Load();
    auto& preferences = file.Data;
    const auto none = DialogOption::Create("No Preference");
    auto dialog = DialogBuilder::Create().WithTitle("Environment Preference").AddOption(none);
    dialog.WithBody("Which environment do you prefer to connect to?\n\nCurrent Preferences: " +
                    (preferences.HasEnvironmentPreference
                         ? std::string(EnumUtility::NameOf(preferences.PreferredEnvironment))
                         : none->Text));
    std::map<DialogOptionRef, EnvironmentType> environments;
    for (const auto environment : {EnvironmentType::Development, EnvironmentType::Staging, EnvironmentType::Production})
        dialog.AddOption(
            environments.emplace(DialogOption::Create(std::string(EnumUtility::NameOf(environment))), environment)
                .first->first);

    // The "No Preference" option is not in the map, so choosing it finds nothing and clears the
    // flag. PreferredEnvironment then keeps its old value, which means nothing while the flag is
    // false.
    const auto chosen = environments.find(co_await dialog.Show());
    preferences.HasEnvironmentPreference = chosen != environments.end();
    if (preferences.HasEnvironmentPreference) preferences.PreferredEnvironment = chosen->second;
    file.Save();
}
