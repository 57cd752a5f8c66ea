#include "cars/CarTrackablesTicker.h"

#include <algorithm>

#include "cars/CarManager.h"
#include "engine/core/Waits.h"
#include "foundation/D.h"
#include "foundation/ObjectPool.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/tricks/TrickTypes.h"

void CarTrackablesTicker::Counts::Add(const TrackableProgress& progress) {
    const auto known =
        std::ranges::find(entries, progress.TrackableDefinition, &TrackableProgress::TrackableDefinition);
    if (known == entries.end())
        entries.push_back(progress);
    else
        known->Progress += progress.Progress;
}
int CarTrackablesTicker::Counts::Of(const Ref<TrackableDefinition>& trackable) const {
    const auto known = std::ranges::find(entries, trackable, &TrackableProgress::TrackableDefinition);
    return known == entries.end() ? 0 : known->Progress;
}

CarTrackablesTicker::CarTrackablesTicker(ITrackablesServer& gameServerClient, const ICarProvider& carProvider,
                                         Event<>& onWorldMapOpened, CancelToken ct)
    : _gameServerClient(gameServerClient),
      _carProvider(carProvider),
      _cts(CancelOnDisposeCts::Create(ct)),
      _onWorldMapOpened(onWorldMapOpened.Subscribe([this] { TryPostAccumulatedProgress().Forget(); })) {
    UpdateLoop(_cts.Token()).Forget();
}

void CarTrackablesTicker::Dispose() {
    if (std::exchange(_isDisposed, true)) return;
    _accumulatedProgress->isPosting = false;  // nobody is left to send it after a report that is under way
    TryPostAccumulatedProgress().Forget();
    _cts.Dispose();
    _onWorldMapOpened.End();
}

Task<> CarTrackablesTicker::UpdateLoop(CancelToken ct) {
    while (true) {
        co_await NextPhysicsStep(ct);
        try {
            CountTricks();
        } catch (...) {
            D::Exception();
        }
    }
}

void CarTrackablesTicker::CountTricks() {
    if (!_carProvider.HasActiveCar()) return;
    const auto& tricks = GameDatabase::First<TrickTypes>();
    const auto& trackables = GameDatabase::First<TrackableTypes>();
    const std::pair<const TrickDefinition*, Ref<TrackableDefinition>> counted[] = {
        {tricks.Drift.Get(), trackables.DriftPerformed},
        {tricks.BigDrift.Get(), trackables.BigDriftPerformed},
        {tricks.HighSpeed.Get(), trackables.HighSpeedPerformed},
        {tricks.JumpTrick.Get(), trackables.JumpPerformed}};

    // A trick stays completed for one step, and this runs once after each.
    const auto states = ListPool<TrickState>::Get();
    _carProvider.ActiveCar().GetTrickStates(*states);
    bool isAnyNew = false;
    for (const auto& [trick, trackable] : counted) {
        const auto count = std::ranges::count_if(*states, [trick](const TrickState& state) {
            return state.Phase == TrickPhase::Completed && state.TrickDefinition == trick;
        });
        if (count == 0) continue;
        _accumulatedProgress->Add({trackable, std::int32_t(count)});
        isAnyNew = true;
    }
    if (isAnyNew && WillAccumulatedProgressTriggerChange()) TryPostAccumulatedProgress().Forget();
}

bool CarTrackablesTicker::WillAccumulatedProgressTriggerChange() const {
    const auto& game = _gameServerClient.GameData();
    for (const auto& mission : game.DailyMissions().Missions()) {
        const int added = _accumulatedProgress->Of(mission->MissionDefinition->Trackable);
        if (added == 0 || mission->Completed() || mission->Current() + added < mission->Target()) continue;
        D::Log("Detected that accumulated trackable progress will trigger change for mission {}",
               mission->MissionDefinition->GetId());
        return true;
    }
    for (const auto& milestone : game.Milestones()) {
        const int added = _accumulatedProgress->Of(milestone->MilestoneDefinition->Trackable);
        if (added == 0 || milestone->AllLevelsComplete() || milestone->IsReadyToLevelUp() ||
            milestone->CumulativeProgress() + added < milestone->CumulativeProgressForNextLevel())
            continue;
        D::Log("Detected that accumulated trackable progress will trigger change for milestone {}",
               milestone->MilestoneDefinition->GetId());
        return true;
    }
    return false;
}

bool CarTrackablesTicker::IsAnythingInterestedInTrackableProgress(
    const Ref<TrackableDefinition>& trackableDefinition) const {
    const auto& game = _gameServerClient.GameData();
    return std::ranges::any_of(
               game.DailyMissions().Missions(),
               [&](const auto& mission) { return mission->MissionDefinition->Trackable == trackableDefinition; }) ||
           std::ranges::any_of(game.Milestones(), [&](const auto& milestone) {
               return milestone->MilestoneDefinition->Trackable == trackableDefinition;
           });
}

Task<> CarTrackablesTicker::TryPostAccumulatedProgress() {
    if (_accumulatedProgress->isPosting) return Finished();
    // What comes from here on waits for the next report.
    auto report = std::exchange(_accumulatedProgress->entries, {});
    std::erase_if(report, [&](const TrackableProgress& progress) {
        return !IsAnythingInterestedInTrackableProgress(progress.TrackableDefinition);
    });
    if (report.empty()) return Finished();
    D::Log("Posting accumulated trackable progress...");
    _accumulatedProgress->isPosting = true;
    return Post(_accumulatedProgress, report, _gameServerClient.ReportTrackablesProgress(report), _cts.Token());
}

Task<> CarTrackablesTicker::Post(std::shared_ptr<Counts> counts, std::vector<TrackableProgress> report, Task<> answer,
                                 CancelToken ct) {
    const DisposeCallback posted([counts] { counts->isPosting = false; });
    const bool hasEnded = co_await answer.EndedBefore(std::move(ct));
    if (hasEnded && answer.HasFailed())
        for (const auto& progress : report) counts->Add(progress);
    if (hasEnded) co_await answer;
}
