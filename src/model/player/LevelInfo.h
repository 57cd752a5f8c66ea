// How far a car has come on its way from level to level.
#pragma once
#include "engine/core/Event.h"
#include "foundation/Percent.h"
#include "model/wire/CarDto.h"

class LevelInfo final : public Object {
public:
    explicit LevelInfo(Ref<::LevelProgressionPathDefinition> path) : LevelProgressionPathDefinition(path) {}

    Event<Ref<LevelInfo>> OnLevelUp, OnChange;
    const Ref<::LevelProgressionPathDefinition> LevelProgressionPathDefinition;
    int LevelIndex() const { return _levelIndex; }  // 0: the first level
    int CumulativeXp() const { return _cumulativeXp; }

    bool IsAtFinalLevel() const { return _levelIndex >= LevelCount() - 1; }
    int LevelXpFrom() const;  // all experience at the start of the level
    int LevelXpTo() const;    // and at its end
    int XpTillNextLevel() const { return LevelXpTo() - _cumulativeXp; }
    Percent LevelProgressAsPercent() const;
    bool IsReadyToLevelUp() const { return !IsAtFinalLevel() && _cumulativeXp >= LevelXpTo(); }

    void SetData(const LevelInfoDto& dto);

private:
    int LevelCount() const { return int(LevelProgressionPathDefinition->Levels().size()); }
    int _levelIndex = 0, _cumulativeXp = 0;
};
