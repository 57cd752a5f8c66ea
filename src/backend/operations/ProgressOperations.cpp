/*
 * Tells the server what the player has chosen, seen, collected and completed. Requests that would
 * change nothing, such as activating the active car or completing a completed step, end before
 * anything is sent. The other methods await Send and pass its failure on, except for the cheat
 * report, which nobody waits for.
 */
#include "backend/GameServerClient.h"

Task<> GameServerClient::SetCarAsActive(Ref<Car> car, CancelToken ct) {
    if (car == GameData().ActiveCar()) co_return;
    co_await Send(Operations::SetCarAsActive(car->CarDefinition), ct);
}

Task<> GameServerClient::UpdateCarBuild(Ref<Car> car, CarBuild carBuild, CancelToken ct) {
    co_await Send(Operations::UpdateCarBuild(car->CarDefinition, {std::move(carBuild)}), ct);
}

Task<> GameServerClient::ReportTrackablesProgress(Ref<TrackableDefinition> trackable, int progress, CancelToken ct) {
    return ReportTrackablesProgress({{trackable, progress}}, ct);
}

// Hidden at once, and for the rest of the session whatever the server answers.
Task<> GameServerClient::MarkAsSeen(Ref<Car> car, std::vector<Ref<EarnableDefinition>> earnables, CancelToken ct) {
    auto& alerts = *car->CarNewAlerts;
    // An empty list ends here too, since none_of holds for it.
    if (std::ranges::none_of(earnables, [&](const auto& earnable) { return alerts.IsNewEarnable(earnable); }))
        co_return;
    // This has to come before the send, which moves the list away.
    alerts.SuppressNewAlertsForEarnables(earnables);
    co_await Send(Operations::ClearCarNewAlerts(car->CarDefinition, {std::move(earnables)}), ct);
}
Task<> GameServerClient::MarkEarnableAsSeen(Ref<Car> car, Ref<EarnableDefinition> earnable, CancelToken ct) {
    return MarkAsSeen(car, {earnable}, ct);
}

Task<> GameServerClient::CollectMilestone(Ref<Milestone> milestone, CancelToken ct) {
    co_await Send(Operations::CollectMilestone(milestone->MilestoneDefinition), ct);
}
Task<> GameServerClient::CollectMission(Ref<Mission> mission, CancelToken ct) {
    co_await Send(Operations::CollectMission(mission->MissionDefinition), ct);
}

Task<> GameServerClient::CompleteTutorialStep(Ref<TutorialStepDefinition> step, CancelToken ct) {
    const auto& completed = GameData().Tutorial().CompletedSteps();
    if (std::ranges::find(completed, step) != completed.end()) co_return;
    // The new call is compared by path with this player's unanswered reports, and a match hands
    // its id over before the send.
    auto call = Operations::CompleteTutorialStep(step);
    // Nobody learns anything twice: a second report of it is the first one again.
    for (const auto& report : _unanswered.Reports(PlayerId()))
        if (report.Path == call.path) call.id = report.Id;
    co_await Send(std::move(call), ct);
}

void GameServerClient::ReportCheater(const Uuid& accountId, bool automaticReport, CheatReportContext context,
                                     const std::string& contextId) {
    // With an empty token and a forgotten task, the caller can neither cancel the report nor learn
    // that it failed.
    Send(Operations::ReportCheater({accountId, automaticReport, context, contextId}), {}).Forget();
}
