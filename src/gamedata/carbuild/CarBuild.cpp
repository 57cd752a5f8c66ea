#include "gamedata/carbuild/CarBuild.h"

#include <set>

#include "foundation/ListUtility.h"

// A part is on a car once, or a thousand air intakes would make it the fastest of all.
static void TidyUp(auto& parts) {
    ListUtility::ClearNullEngineObjects(parts);
    std::set<const GameDatabaseElement*> known;
    std::erase_if(parts, [&](const auto& part) { return !known.insert(part.Get()).second; });
}

void CarBuild::AfterRead() {
    TidyUp(InstalledModDefinitions);
    TidyUp(InstalledUpgradeDefinitions);
}
