#include "gamedata/carbuild/CarBuild.h"

#include "foundation/ListUtility.h"

void CarBuild::AfterRead() {
    ListUtility::ClearNullEngineObjects(InstalledModDefinitions);
    ListUtility::ClearNullEngineObjects(InstalledUpgradeDefinitions);
}
