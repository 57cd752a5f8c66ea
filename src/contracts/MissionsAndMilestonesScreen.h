// The missions of the day and the milestones, with what is ready to be collected.
#pragma once
#include "backend/GameServerClient.h"
#include "engine/ui/Label.h"
#include "ui/AnimatedScreen.h"

// Declares a screen that lists milestones and missions from two templates and lets the player
// collect from them. Both kinds of entry share one way to collect, which knows them only as
// CollectableEntry. The entry types are merely named here, since the header holds no more than
// references to them.
class CollectableEntry;
class MilestoneEntry;
class MissionEntry;

class MissionsAndMilestonesScreen final : public AnimatedScreen {
public:
    static Task<> Show(Ref<::GameServerClient> gameServerClient, CancelToken ct = {});  // until the player goes back

    Event<> OnBackClick;
    Task<> PreDisposeDestroyAsync() override;
    void Update() override;
    FIELDS_OF_DERIVED(MissionsAndMilestonesScreen, AnimatedScreen, _milestoneEntryTemplate, _missionEntryTemplate,
                      _dailyMissionsResetsIn)

private:
    void Setup(::GameServerClient& gameServerClient);
    void ListMilestones();
    void ListMissions();
    // The grant comes as a function and not as a running task, so nothing is granted until Collect
    // calls it.
    Task<> Collect(Ref<CollectableEntry> entry, RewardList rewards, std::function<Task<>()> grant);
    Ref<MilestoneEntry> _milestoneEntryTemplate;
    Ref<MissionEntry> _missionEntryTemplate;
    Ref<Label> _dailyMissionsResetsIn;
    Ref<::GameServerClient> _gameServerClient;
    // Only the mission entries are kept in a list; there is none for the milestones.
    std::vector<Ref<MissionEntry>> _missionEntryInstances;
    Subscription _onMissionsRefreshed;
    Scope _headerShowRequest;
};
