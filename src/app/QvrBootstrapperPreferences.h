// What a run of the game reads before everything else: which server a tester wants to play on. The transports tell the
// servers; a change holds from the next run on.
#pragma once
#include "engine/services/Build.h"
#include "foundation/EnvironmentType.h"
#include "gamedata/storage/LocalJsonStorage.h"

struct QvrBootstrapperPreferences {
    static constexpr const char* FileName = "QvrBootstrapperPreferences";

    bool HasEnvironmentPreference = Build::IsDevelopment();
    EnvironmentType PreferredEnvironment = EnvironmentType::Development;
    FIELDS(QvrBootstrapperPreferences, HasEnvironmentPreference, PreferredEnvironment)

    static FileHandle<QvrBootstrapperPreferences> Load();
    static Task<> DebugPresentEnvironmentSelect();  // start a new run afterwards
};
