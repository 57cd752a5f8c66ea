/*
 * Sets up the foundation first, then the override for content requests.
 */
#include "SetUp.h"

#include "gamedata/packs/CacheCatalogAndHash.h"

void SetUpGamedata() {
    SetUpFoundation();
    ContentWebRequestOverride::Init();
}
