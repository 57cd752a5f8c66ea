/*
 * Binds a row to a milestone and redraws it on each change, except while a collect is loading;
 * Loaded then catches up.
 */
#include "contracts/missions/MilestoneEntry.h"

REGISTER_TYPE(MilestoneEntry);

void MilestoneEntry::Setup(const Ref<Milestone>& milestone, ItemDisplayQueryResolverRef queryResolver) {
    _boundMilestone = milestone;
    _onChange = milestone->OnChange.Subscribe([this](const auto&) { RefreshUi(); });
    Enter(std::move(queryResolver), milestone->AllLevelsComplete());
    RefreshUi();
}

void MilestoneEntry::RefreshUi() {
    if (IsLoading()) return;
    const auto& definition = *_boundMilestone->MilestoneDefinition;
    const int level = _boundMilestone->LevelIndex();
    // LevelIndex is used as an index only while levels remain; a finished milestone gets an empty
    // list instead.
    ShowRewards(_boundMilestone->AllLevelsComplete() ? RewardList() : definition.Levels[std::size_t(level)].Rewards);
    _progress->SetValue(_boundMilestone->LevelProgressAsPercent().Value0To1());
    // One star object is active at a time, with the index capped: of five, level 2 activates index
    // 2 and level 7 index 4.
    for (int i = 0; i < int(_currentLevelIndexStars.size()); ++i)
        _currentLevelIndexStars[std::size_t(i)]->SetActive(i ==
                                                           std::min(level, int(_currentLevelIndexStars.size()) - 1));
    ShowGoal({definition.Title, definition.Icon, _boundMilestone->CumulativeProgress(),
              _boundMilestone->CumulativeProgressForNextLevel()});
}

CollectableEntry::State MilestoneEntry::CurrentState() const {
    return _boundMilestone->AllLevelsComplete()  ? State::Complete
           : _boundMilestone->IsReadyToLevelUp() ? State::ReadyToCollect
                                                 : State::Incomplete;
}

// The next level may be reached already.
void MilestoneEntry::Loaded() {
    // Read before RefreshUi, which can change the look. If it is ready before and after,
    // FollowState saw no difference and played no sheen, so the next level gets its own here.
    const bool wasReady = ShowingState() == State::ReadyToCollect;
    RefreshUi();
    if (wasReady && ShowingState() == State::ReadyToCollect) PlaySheen();
}
