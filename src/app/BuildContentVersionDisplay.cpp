/*
 * Rewrites the version line at each update and keeps it hidden while the game database is not
 * loaded.
 */
#include "app/BuildContentVersionDisplay.h"

#include "engine/services/Build.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/packs/PackVersion.h"

REGISTER_TYPE(BuildContentVersionDisplay);

void BuildContentVersionDisplay::Update() {
    Root->SetActive(GameDatabase::IsDatabaseLoaded());
    // The content version is an element of the database, so nothing may ask for it before this
    // point.
    if (!Root->ActiveSelf()) return;
    VersionInfo->SetText("<alpha=#88><size=75%>Build</size>  <color=white>" + Build::Version() +
                         "</color>    <alpha=#88><size=75%>Content</size>  <color=white>" +
                         GameDatabase::First<PackVersion>().Version + "</color>");
}
