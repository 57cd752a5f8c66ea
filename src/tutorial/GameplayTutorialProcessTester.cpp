/*
 * Loads the game database if that has not happened yet, then plays the assigned process to its
 * end, handing exceptions to D instead of the caller.
 */
#include "tutorial/GameplayTutorialProcessTester.h"

#include "foundation/D.h"
#include "gamedata/GameDatabase.h"

REGISTER_TYPE(GameplayTutorialProcessTester);

Task<> GameplayTutorialProcessTester::Run() {
    const auto ct = DestroyToken();
    try {
        if (!GameDatabase::IsDatabaseLoadedFromContentPacks()) co_await GameDatabase::LoadDatabaseFromContentPacks(ct);
        co_await GameplayTutorialProcess->Execute(ct);
    } catch (...) {
        D::Exception();
    }
}
