/*
 * Finds the level for a total of experience by subtracting each level's cost in turn.
 */
#include "gamedata/progression/LevelProgressionPathDefinition.h"

int LevelProgressionPathDefinition::DetermineLevelIndexForCumulativeXp(std::int32_t xp) const {
    std::int64_t rest = xp;
    // With costs of 100 and 200, 99 gives index 0 and 100 gives index 1.
    for (const auto& [index, level] : IterateLevels())
        if ((rest -= level.XpToLevelUp) < 0) return index;
    return int(_levels.size()) - 1;
}
