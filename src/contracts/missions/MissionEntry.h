// A mission of the day.
#pragma once
#include "contracts/missions/CollectableEntry.h"
#include "model/player/DailyMissions.h"
#include "ui/effects/CircleGraphic.h"

class MissionEntry final : public CollectableEntry {
public:
    void Setup(const Ref<Mission>& mission, ItemDisplayQueryResolverRef queryResolver);
    void RefreshUi() override;
    FIELDS_OF_DERIVED(MissionEntry, CollectableEntry, _progressCircle)

protected:
    // The base asks for this on each Update unless the row is loading, so it should stay a cheap
    // read of the mission.
    State CurrentState() const override;

private:
    Ref<CircleGraphic> _progressCircle;
    Ref<Mission> _boundMission;
    Subscription _onChange;
};
