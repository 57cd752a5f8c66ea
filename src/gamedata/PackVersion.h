// Which content this is. Every pack carries one.
#pragma once
#include "foundation/StringUtility.h"
#include "gamedata/GameDatabaseElement.h"

class PackVersion : public GameDatabaseElement {
public:
    std::string Version;

    static bool ValidateVersionString(std::string_view version) { return StringUtility::IsValidSemVer(version); }
    FIELDS_OF_DERIVED(PackVersion, GameDatabaseElement, Version)
};
