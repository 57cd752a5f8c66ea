// The levels of a car, and the experience that each takes. Texts count levels from 1, indexes from 0.
#pragma once
#include <ranges>

#include "gamedata/GameDatabaseElement.h"

class LevelProgressionPathDefinition : public GameDatabaseElement {
public:
    struct Level {
        std::int32_t XpToLevelUp = 0;  // to leave it
        FIELDS(Level, XpToLevelUp)
    };
    struct IndexedLevel {
        int LevelIndex;
        const Level& Details;
    };

    const std::vector<Level>& Levels() const { return _levels; }
    auto IterateLevels() const {
        return std::views::iota(0, int(_levels.size())) |
               std::views::transform([this](int index) { return IndexedLevel{index, _levels[std::size_t(index)]}; });
    }
    // The last level for all experience beyond the path; -1 on an empty path.
    int DetermineLevelIndexForCumulativeXp(std::int32_t xp) const;
    FIELDS_OF_DERIVED(LevelProgressionPathDefinition, GameDatabaseElement, _levels)

private:
    std::vector<Level> _levels;
};
