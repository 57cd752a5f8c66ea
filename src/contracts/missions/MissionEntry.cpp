/*
 * Binds a row to one mission: rewards are drawn once in Setup, while progress and goal are redrawn
 * on each change unless the row is loading.
 */
#include "contracts/missions/MissionEntry.h"

REGISTER_TYPE(MissionEntry);

void MissionEntry::Setup(const Ref<Mission>& mission, ItemDisplayQueryResolverRef queryResolver) {
    _boundMission = mission;
    _onChange = mission->OnChange.Subscribe([this](const auto&) { RefreshUi(); });
    Enter(std::move(queryResolver), mission->Collected());
    ShowRewards(mission->Rewards());
    RefreshUi();
}

void MissionEntry::RefreshUi() {
    if (IsLoading()) return;
    const auto& definition = *_boundMission->MissionDefinition;
    _progressCircle->SetFill(_boundMission->CompletionPercentage());
    ShowGoal({definition.Title, definition.Icon, _boundMission->Current(), _boundMission->Target()});
}

CollectableEntry::State MissionEntry::CurrentState() const {
    // Collected is asked first, so a mission that is both completed and collected does not offer
    // its button again.
    return _boundMission->Collected()   ? State::Complete
           : _boundMission->Completed() ? State::ReadyToCollect
                                        : State::Incomplete;
}
