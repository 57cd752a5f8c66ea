// What makes content and server ready before the client of the game server can exist. Each run does one and disposes of
// it. When it has ended, the game's database is loaded.
#pragma once
#include "app/EnvironmentSetupBackgroundScreen.h"
#include "app/QvrBootstrapperPreferences.h"
#include "foundation/SemVer.h"
#include "gamedata/storage/LocalJsonStorage.h"

class IEnvironmentSetupProcess : public Object {
public:
    struct Output {
        LocalJsonStorage GameServerSpecificStorage;  // of the server that was found
        SemVer BuildVersion, PackVersion;            // what every request to it tells
    };
    // The background is in view; what the player must know is shown over it. A failure ends the run.
    virtual Task<Output> Execute(Ref<EnvironmentSetupBackgroundScreen> backgroundScreen, CancelToken ct) = 0;
};

class EnvironmentSetupProcessFactory {
public:
    virtual ~EnvironmentSetupProcessFactory() = default;
    virtual std::shared_ptr<IEnvironmentSetupProcess> Create(
        const QvrBootstrapperPreferences& bootstrapperPreferences) const = 0;
};
