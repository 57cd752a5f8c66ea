/*
 * Readies the game from content at hand, without a save file or a choice of address. The blackout
 * is hidden first, then the database is loaded unless it already is, and the advertising follows.
 * The pack's version is read from the database, so loading must come before the output is made.
 */
#include "start/setup/UnalteredEnvironmentSetupProcess.h"

#include "engine/services/Build.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/packs/PackVersion.h"
#include "model/QvrAdvertising.h"
#include "ui/BlackoutScreen.h"

LocalJsonStorage UnalteredEnvironmentSetupProcess::Storage() {
    return LocalJsonStorage::GetRootStorage().GetSubStorage("Unaltered");
}

Task<IEnvironmentSetupProcess::Output> UnalteredEnvironmentSetupProcess::Execute(Ref<EnvironmentSetupBackgroundScreen>,
                                                                                 CancelToken ct) {
    return WithScopes([ct](this auto, AsyncScopes& scopes) -> Task<Output> {
        scopes.Add(co_await BlackoutScreen::Instance()->HideScopeAsync());
        if (!GameDatabase::IsDatabaseLoadedFromContentPacks()) co_await GameDatabase::LoadDatabaseFromContentPacks(ct);
        co_await QvrAdvertising::InitAndLoad(ct);
        co_return Output{Storage(), SemVer(Build::Version()), SemVer(GameDatabase::First<PackVersion>().Version)};
    });
}
