// The missions of the day. When it ends the server sends others.
#pragma once
#include "engine/core/Event.h"
#include "foundation/Percent.h"
#include "model/player/MetagameObjectTicker.h"
#include "model/wire/GameDataDto.h"

// Declared ahead because Mission keeps a reference to its owner, whose class in turn holds
// missions.
class DailyMissions;

// Progress on one mission. The definition and the owner are fixed; the rest comes from SetData, so
// it stands at 0 of 0 until the first record.
class Mission final : public Object {
public:
    Mission(::DailyMissions& dailyMissions, Ref<::MissionDefinition> definition)
        : DailyMissions(&dailyMissions), MissionDefinition(definition) {}

    Event<Ref<Mission>> OnCompleted, OnCollected, OnChange;
    // The member has the same name as its type, so inside this class the type needs the leading
    // colons.
    const Ref<::DailyMissions> DailyMissions;
    const Ref<::MissionDefinition> MissionDefinition;
    int Current() const { return _current; }
    int Target() const { return _target; }
    bool Collected() const { return _collected; }
    const RewardList& Rewards() const { return _rewards; }

    // Derived from the two numbers and not stored, so it can become false again if the target
    // rises. 0 of 0 counts as completed.
    bool Completed() const { return _current >= _target; }
    Percent CompletionPercentage() const { return Percent::OfTotal(float(_current), float(_target)); }
    bool AnyRewards() const { return !_rewards.empty(); }
    std::string ToString() const;

    void SetData(const MissionDto& dto);

private:
    int _current = 0, _target = 0;
    bool _collected = false;
    RewardList _rewards;
};

// Owns the missions and watches the clock for the end of the day.
class DailyMissions final : public Object, public IMetaTickable {
public:
    // Registers for ticks at once, before any data has come.
    DailyMissions() { MetagameObjectTicker::Register(*this); }

    Event<> OnDailyMissionsReadyToRefresh;  // the day is over: the server has new ones
    Event<> OnDailyMissionsRefreshed;
    Event<Ref<Mission>> OnAnyMissionChanged, OnMissionAdded, OnMissionRemoved;
    const std::vector<Ref<Mission>>& Missions() const { return _missions; }
    DateTime EndAt() const { return _endAt; }

    bool ReadyToRefresh() const;
    Ref<Mission> GetMission(const Ref<MissionDefinition>& definition) const;

    void SetData(const DailyMissionsDto& dto);
    Mission& AddMission(const MissionDto& dto);
    void RemoveMission(const Ref<MissionDefinition>& definition);
    void Tick() override;

private:
    // The current missions, pointing into _allMissions; an entry is dropped here without
    // destroying the mission.
    std::vector<Ref<Mission>> _missions;
    std::vector<Owned<Mission>> _allMissions;  // removed ones too, for who still shows one
    DateTime _endAt = NoDate;
    // The answer of ReadyToRefresh at the last tick; the event is raised only when it turns from
    // false to true.
    bool _wasReadyToRefresh = false;
};
