// A milestone: a goal with several levels, of which each pays.
#pragma once
#include "contracts/missions/CollectableEntry.h"
#include "engine/controls/Slider.h"
#include "model/player/Milestone.h"

class MilestoneEntry final : public CollectableEntry {
public:
    void Setup(const Ref<Milestone>& milestone, ItemDisplayQueryResolverRef queryResolver);
    void RefreshUi() override;
    FIELDS_OF_DERIVED(MilestoneEntry, CollectableEntry, _currentLevelIndexStars, _progress)

protected:
    State CurrentState() const override;
    void Loaded() override;

private:
    std::vector<Ref<SceneObject>> _currentLevelIndexStars;  // for each level the whole row that shows it
    Ref<Slider> _progress;
    Ref<Milestone> _boundMilestone;
    Subscription _onChange;
};
