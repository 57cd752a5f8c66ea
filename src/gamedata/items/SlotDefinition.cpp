/*
 * Lists the decal categories that are a single flag or none, leaving out combinations.
 */
#include "gamedata/items/SlotDefinition.h"

#include "foundation/EnumUtility.h"

std::vector<DecalCategory> SlotDefinition::GetDecalCategories() {
    return EnumUtility::GetSingleOrZeroBitFlags<DecalCategory>();
}
