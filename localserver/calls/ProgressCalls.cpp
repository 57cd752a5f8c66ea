/*
 * Missions, milestones, counted trackables, tutorial steps and race passes move forward here.
 * Collecting compares stored progress with its target, marks the step as paid and then gives the
 * rewards. Finished missions are also paid when their day ends, because RefreshMissions sends them
 * through CollectMission before it draws new ones. The two calls for an advertisement share a key
 * in the notes: the first makes it, the second spends it.
 */
#include "localserver/calls/Calls.h"
#include "localserver/progress/NewPlayer.h"
#include "localserver/progress/Payments.h"
#include "localserver/progress/Rewards.h"
#include "localserver/progress/Trackables.h"

// A request that comes twice pays once: the second one only hears how things stand.
static void CollectMission(Caller& caller, const Ref<MissionDefinition>& definition) {
    auto* mission = caller.progress.ChangeMission(definition);
    if (!mission) {  // one of yesterday, which was paid as the day ended
        caller.progress.ReplaceMissions();
        return;
    }
    if (mission->Collected) return;
    if (mission->Current < mission->Target) throw Refused({Refusal::RequirementsNotMet});
    mission->Collected = true;
    Rewards::Give(caller, caller.progress.Data().Player.ActiveCarDefinition, RewardList(mission->Rewards));
    Trackables::Count(caller.progress, GameDatabase::First<TrackableTypes>().MissionComplete);
}

static void RefreshMissions(Caller& caller) {
    if (caller.LatestNow() < caller.progress.Data().DailyMissions.EndAt) return;
    // The loop goes over a copy, because collecting changes the progress that the list is part of.
    // Missions already collected are passed over by CollectMission itself.
    for (const auto& mission : std::vector(caller.progress.Data().DailyMissions.Missions))
        if (mission.Current >= mission.Target) CollectMission(caller, mission.MissionDefinition);
    caller.progress.ReplaceMissions() = DrawDailyMissions(caller.progress.Data(), caller.LatestNow());
}

static void CollectMilestone(Caller& caller, const Ref<MilestoneDefinition>& definition) {
    auto& milestone = caller.progress.ChangeMilestone(definition);
    const auto& levels = definition->Levels;
    const auto level = std::size_t(milestone.LevelIndex);
    // An index past the last level means that all are paid. That and missing progress end quietly,
    // without a refusal.
    if (level >= levels.size() || milestone.CumulativeProgress < levels[level].CumulativeProgressToFinish) return;
    // Each call pays one level, and progress is not reset, as the thresholds are cumulative. With
    // levels at 10 and 30 and a progress of 35, two calls pay and a third does nothing.
    ++milestone.LevelIndex;
    Rewards::Give(caller, caller.progress.Data().Player.ActiveCarDefinition, levels[level].Rewards);
}

// What the server sees for itself it counts itself.
static void CountForClient(Caller& caller, const Requests::Trackables& request) {
    constexpr std::int64_t mostAtOnce = 1000;
    std::int64_t sum = 0;
    for (const auto& [trackable, progress] : request.Entries) {
        // The sum is checked after each entry, so many small entries cannot pass the limit
        // together.
        sum += progress;
        if (!trackable || !trackable->TrackedByClient || progress < 0 || sum > mostAtOnce)
            throw BadCall("That is not for games to count.");
    }
    auto& until = caller.progress.ChangeNotes().CountedUntil;
    constexpr std::chrono::milliseconds eachTakes{250};
    constexpr std::chrono::seconds tolerance{30};
    // No report is accepted that ends further ahead than the tolerance, so a stored time beyond it
    // means that the clock was ahead then. Counting starts afresh in that case.
    const bool wasClockAhead = until > caller.now + tolerance;
    // Each count uses up 250 ms, and a pause saves up one day at most. From a stored time of now,
    // 100 counts reach 25 seconds ahead and pass; another 100 at once would reach 50 and be turned
    // down.
    until = std::max(wasClockAhead ? NoDate : until, caller.now - std::chrono::days(1)) + sum * eachTakes;
    if (until > caller.now + tolerance) throw BadCall("Nobody does so much so soon.");
    // Counting waits until the whole request has passed both checks.
    for (const auto& [trackable, progress] : request.Entries) Trackables::Count(caller.progress, trackable, progress);
}

void AddProgressCalls(CallTable& table) {
    table.Add(Operations::CollectMission, CollectMission);
    table.Add(Operations::CollectMilestone, CollectMilestone);
    table.Add(Operations::ReportTrackablesProgress, CountForClient);
    table.Add(Operations::RefreshDailyMissions, RefreshMissions);
    table.Add(Operations::RefreshRacePasses,
              [](Caller& caller) { Payments::RegeneratePasses(caller.progress, caller.LatestNow()); });
    table.Add(Operations::CompleteTutorialStep, [](Caller& caller, const Ref<TutorialStepDefinition>& step) {
        auto& steps = caller.progress.ChangeTutorial().CompleteStepDefinitions;
        // A step reported twice is kept once.
        if (ListUtility::IndexOf(steps, step) < 0) steps.push_back(step);
    });

    // An advertisement brings the next race pass at once, where one is missing. Its key pays once.
    table.Add(Operations::StartSkipRacePassTimerAd, [](Caller& caller) {
        auto& notes = caller.progress.ChangeNotes();
        notes.WatchedSince = caller.now;
        StartTopUpRacePassesRewardedAdResponse response;
        // A new start replaces the key of the one before, which then no longer pays.
        response.WatchKey = notes.WatchKey = Accounts::Secret().substr(0, 32);
        return response;
    });
    table.Add(Operations::EndSkipRacePassTimerAd, [](Caller& caller, const Requests::WatchKey& watched) {
        const auto& notes = caller.progress.Notes();
        if (watched.WatchKey.empty() || watched.WatchKey != notes.WatchKey) {
            // The key spent last is answered quietly, without a second pass. Any other that does
            // not match is refused, and so is a request without a key.
            if (watched.WatchKey.empty() || watched.WatchKey != notes.UsedWatchKey)
                throw Refused({Refusal::InvalidCode});
            return;
        }
        constexpr std::chrono::seconds shortest{10};
        // Nine seconds are too soon, ten are enough. A clock that now stands before the start does
        // not count as too soon.
        if (caller.now >= notes.WatchedSince && caller.now < notes.WatchedSince + shortest) throw Refused({TooSoon});
        auto& changed = caller.progress.ChangeNotes();
        // The key is spent before the wallet is looked at, so it is used up even where no pass is
        // missing.
        changed.UsedWatchKey = std::exchange(changed.WatchKey, "");
        if (Payments::MissingPasses(caller.progress.Data().Wallet) <= 0) return;
        Rewards::GiveCurrency(caller, GameDatabase::First<CurrencyTypes>().RacePasses->CreateBundle(1));
        caller.progress.ChangeWallet().RacePassLastRefreshedAt = caller.now;
    });
}
