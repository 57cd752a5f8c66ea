#include "localserver/progress/Trackables.h"

#include "gamedata/GameDatabase.h"

static std::int32_t Sum(std::int32_t a, int b, std::int32_t most) {
    return std::int32_t(std::min<std::int64_t>(std::int64_t(a) + b, most));
}

void Trackables::Count(Progress& progress, const Ref<TrackableDefinition>& trackable, int times) {
    if (times <= 0) return;
    for (const auto& milestone : GameDatabase::First<MilestoneTypes>())
        if (milestone && milestone->Trackable == trackable) {
            auto& record = progress.ChangeMilestone(milestone);
            record.CumulativeProgress = Sum(record.CumulativeProgress, times, std::numeric_limits<std::int32_t>::max());
        }
    for (const auto& mission : progress.Data().DailyMissions.Missions)
        if (mission.MissionDefinition->Trackable == trackable && mission.Current < mission.Target) {
            auto& record = *progress.ChangeMission(mission.MissionDefinition);
            record.Current = Sum(record.Current, times, record.Target);
        }
}
