/*
 * Follows the progress of the day's missions and notices when the day ends. Records are matched to
 * missions by definition; a changed _endAt marks a new day, for which the old missions are dropped
 * and new objects made. Tick raises the end of the day once, by comparing the clock with
 * _wasReadyToRefresh.
 */
#include "model/player/DailyMissions.h"

#include "foundation/QvrTime.h"

std::string Mission::ToString() const {
    return fmt::format("{} - MissionDefinition: {}", "Mission",
                       MissionDefinition ? MissionDefinition->DisplayName() : "");
}

void Mission::SetData(const MissionDto& dto) {
    const bool isNew = _current != dto.Current || _target != dto.Target || _collected != dto.Collected;
    // Compares old progress with the old target and new progress with the new one: going from 3 of
    // 5 to 5 of 5 completes the mission. A fresh mission stands at 0 of 0, so one that arrives
    // finished raises no OnCompleted.
    const bool isCompleted = _current < _target && dto.Current >= dto.Target;
    const bool isCollected = !_collected && dto.Collected;
    _target = dto.Target;
    _current = dto.Current;
    _collected = dto.Collected;
    _rewards = dto.Rewards;
    if (isNew) OnChange(this);
    if (isCompleted) OnCompleted(this);
    if (isCollected) OnCollected(this);
}

bool DailyMissions::ReadyToRefresh() const { return QvrTime::UtcNow() >= _endAt; }

Ref<Mission> DailyMissions::GetMission(const Ref<MissionDefinition>& definition) const {
    for (const auto& mission : _missions)
        if (mission->MissionDefinition == definition) return mission;
    return {};
}

Mission& DailyMissions::AddMission(const MissionDto& dto) {
    auto& mission = *_allMissions.emplace_back(MakeOwned<Mission>(*this, dto.MissionDefinition));
    // Filled before the handler is attached and the mission listed, so its first data is announced
    // by OnMissionAdded and not as a change. Callers check with GetMission first, as a second
    // mission with the same definition would be added.
    mission.SetData(dto);
    mission.OnChange.Add(this, [this](const Ref<Mission>& changed) {
        if (std::ranges::find(_missions, changed) != _missions.end()) OnAnyMissionChanged(changed);
    });
    _missions.emplace_back(&mission);
    OnMissionAdded(&mission);
    return mission;
}

void DailyMissions::RemoveMission(const Ref<MissionDefinition>& definition) {
    const auto mission = GetMission(definition);
    if (!mission) return;
    std::erase(_missions, mission);
    OnMissionRemoved(mission);
}

void DailyMissions::SetData(const DailyMissionsDto& dto) {
    // While the end stays the same, missions that the record leaves out are kept.
    const bool isRefreshed = _endAt != dto.EndAt;
    _endAt = dto.EndAt;
    while (isRefreshed && !_missions.empty()) RemoveMission(_missions.back()->MissionDefinition);
    for (const auto& record : dto.Missions) {
        if (const auto mission = GetMission(record.MissionDefinition))
            mission->SetData(record);
        else
            AddMission(record);
    }
    if (isRefreshed) OnDailyMissionsRefreshed();
    // Lowers the flag when the new end lies ahead, so that the next end is announced again; if it
    // has already passed, the event may come at once.
    Tick();
}

void DailyMissions::Tick() {
    const bool isReady = ReadyToRefresh();
    const bool hasJustEnded = isReady && !_wasReadyToRefresh;
    _wasReadyToRefresh = isReady;
    if (hasJustEnded) OnDailyMissionsReadyToRefresh();
}
