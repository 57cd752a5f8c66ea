/*
 * Turns a level index and the total experience into the bounds of the current level and the
 * progress within it.
 */
#include "model/player/LevelInfo.h"

int LevelInfo::LevelXpFrom() const {
    int sum = 0;
    for (const auto& [index, level] : LevelProgressionPathDefinition->IterateLevels())
        if (index < _levelIndex) sum += level.XpToLevelUp;
    return sum;
}

// With levels costing 100, 200 and 300, index 1 runs from 100 to 300, and 150 experience is 25% of
// the way. The final level has no span: both bounds are equal.
int LevelInfo::LevelXpTo() const {
    if (IsAtFinalLevel()) return LevelXpFrom();
    return LevelXpFrom() + LevelProgressionPathDefinition->Levels()[std::size_t(std::max(_levelIndex, 0))].XpToLevelUp;
}

Percent LevelInfo::LevelProgressAsPercent() const {
    if (IsAtFinalLevel()) return Percent::OneHundred;
    return Percent::Between(float(LevelXpFrom()), float(LevelXpTo()), float(_cumulativeXp));
}

void LevelInfo::SetData(const LevelInfoDto& dto) {
    // A jump over several levels raises OnLevelUp once.
    const bool isHigher = dto.LevelIndex > _levelIndex;
    const bool isNew = dto.LevelIndex != _levelIndex || dto.CumulativeXp != _cumulativeXp;
    _levelIndex = dto.LevelIndex;
    _cumulativeXp = dto.CumulativeXp;
    if (isHigher) OnLevelUp(this);
    if (isNew) OnChange(this);
}
