/*
 * Takes over a milestone's level and progress and raises events for what differs. Both fields are
 * stored before the first event, so listeners read the new state.
 */
#include "model/player/Milestone.h"

Percent Milestone::LevelProgressAsPercent() const {
    if (AllLevelsComplete()) return Percent::OneHundred;
    // Measures within the current level only: if levels 0 and 1 finish at 100 and 300, a progress
    // of 150 in level 1 is 25 percent.
    return Percent::Between(float(ProgressToFinish(_levelIndex - 1)), float(ProgressToFinish(_levelIndex)),
                            float(_cumulativeProgress));
}

void Milestone::SetData(const MilestoneDto& dto) {
    const bool wasReady = IsReadyToLevelUp();
    const bool isOtherLevel = _levelIndex != dto.LevelIndex;
    const bool isNew = isOtherLevel || _cumulativeProgress != dto.CumulativeProgress;
    _levelIndex = dto.LevelIndex;
    _cumulativeProgress = dto.CumulativeProgress;
    if (isNew) OnChange(this);
    // Raised on the step from not ready to ready, so repeating the same data does not announce it
    // again.
    if (!wasReady && IsReadyToLevelUp()) OnReadyToLevelUp(this);
    if (isOtherLevel) OnLeveledUp(this);
}
