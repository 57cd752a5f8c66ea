// The missions of the day and how far each is, at a glance: ui/contracts/DailyMissions. Nothing is collected here.
#pragma once
#include "engine/ui/Label.h"
#include "model/player/GameData.h"

// One row bound to one mission, and below it the list that makes such rows from a template. The
// list owns the rows and replaces them as a whole, so a row is set up once and never bound to
// another mission.
class DailyMissionProgress final : public Component {
public:
    void Setup(const Ref<Mission>& mission);
    FIELDS(DailyMissionProgress, _missionPrimary, _missionProgress, _visibleWhenComplete, _visibleWhenIncomplete)

private:
    void Show() const;
    Ref<Label> _missionPrimary, _missionProgress;
    std::vector<Ref<SceneObject>> _visibleWhenComplete, _visibleWhenIncomplete;
    Ref<Mission> _boundMission;
    // Its callback uses this row, so it is kept as a member and lasts no longer than the row.
    Subscription _onChange;
};

class DailyMissionProgressList final : public Component {
public:
    void Setup(const GameData& gameData);
    // Ends the listening and removes the rows; Setup can fill the list again.
    void CleanUp();
    FIELDS(DailyMissionProgressList, _dailyMissionProgressTemplate)

private:
    void BuildRows();
    void DestroyRows();
    Ref<DailyMissionProgress> _dailyMissionProgressTemplate;
    // Holds just the copies, never the template, so that DestroyRows leaves the template alone.
    std::vector<Ref<DailyMissionProgress>> _dailyMissionProgressInstances;
    Ref<const GameData> _boundGameData;
    Subscription _onRefreshed;
};
