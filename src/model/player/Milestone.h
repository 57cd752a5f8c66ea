// How far the player has come with one milestone.
#pragma once
#include "engine/core/Event.h"
#include "foundation/Percent.h"
#include "model/wire/GameDataDto.h"

// Progress runs on through the levels instead of starting again at each one, which is why it is
// compared with cumulative thresholds.
class Milestone final : public Object {
public:
    explicit Milestone(Ref<::MilestoneDefinition> definition) : MilestoneDefinition(definition) {}

    Event<Ref<Milestone>> OnChange, OnReadyToLevelUp, OnLeveledUp;
    const Ref<::MilestoneDefinition> MilestoneDefinition;
    int LevelIndex() const { return _levelIndex; }  // of the level that is being worked on
    int CumulativeProgress() const { return _cumulativeProgress; }

    // With three levels the indexes 0 to 2 are being worked on, and 3 means that all are done.
    bool AllLevelsComplete() const { return _levelIndex >= int(MilestoneDefinition->Levels.size()); }
    int CumulativeProgressForNextLevel() const { return AllLevelsComplete() ? 0 : ProgressToFinish(_levelIndex); }
    bool IsReadyToLevelUp() const {
        // The first test also guards the second, which would otherwise read past the end of
        // Levels.
        return !AllLevelsComplete() && _cumulativeProgress >= ProgressToFinish(_levelIndex);
    }
    Percent LevelProgressAsPercent() const;

    void SetData(const MilestoneDto& dto);

private:
    // Level -1 finishes at 0, which gives LevelProgressAsPercent a start for level 0. The upper
    // end is not checked here, so callers rule out AllLevelsComplete first.
    int ProgressToFinish(int level) const {
        return level < 0 ? 0 : MilestoneDefinition->Levels[std::size_t(level)].CumulativeProgressToFinish;
    }
    int _levelIndex = 0, _cumulativeProgress = 0;
};
