/*
 * Adds up the points that tricks gain while tracking runs. StartTracking notes the scores already
 * there, and Track then calls Count after each physics step. Count holds the gains of ongoing
 * tricks as pending and banks those of completed ones; StopTracking banks or drops what is still
 * pending.
 */
#include "driving/ConditionalTrickScoreTracker.h"

#include "engine/core/Waits.h"

void ConditionalTrickScoreTracker::StartTracking() {
    if (_tracking || !_carManager) return;
    _tracking = true;
    _scoresOnTrackStart.clear();
    _carManager->GetTrickStates(_trickStates);
    // Points from before the start do not count: a trick at 300 now that completes at 450 brings
    // 150.
    for (const auto& trick : _trickStates) _scoresOnTrackStart.emplace(trick.Id, trick.Score);
    Track(CtsUtility::CreateCt(_trackingCts)).Forget();
}

void ConditionalTrickScoreTracker::StopTracking(bool gainAnyPending) {
    // A second stop does nothing, so pending points cannot be banked twice.
    if (!std::exchange(_tracking, false)) return;
    if (gainAnyPending && _pendingScore > 0) {
        _score += _pendingScore;
        ++_countedEntries;
    }
    _pendingScore = 0;
    CtsUtility::CancelDisposeAndNullify(_trackingCts);
}

RuntimeDisposeCallback ConditionalTrickScoreTracker::TrackScope(bool gainAnyPendingOnEnd) {
    StartTracking();
    return RuntimeDisposeCallback([this, gainAnyPendingOnEnd] { StopTracking(gainAnyPendingOnEnd); });
}

void ConditionalTrickScoreTracker::ClearScore() {
    _score = _pendingScore = 0;
    _countedEntries = 0;
}

Task<> ConditionalTrickScoreTracker::Track(CancelToken ct) {
    while (true) {
        co_await NextPhysicsStep(ct);
        if (_carManager) Count();
    }
}

void ConditionalTrickScoreTracker::Count() {
    // Worked out afresh at each step, because a trick's score is a running total and adding it
    // again would count it repeatedly.
    _pendingScore = 0;
    _carManager->GetTrickStates(_trickStates);
    for (const auto& trick : _trickStates) {
        if (!_trackPredicate(trick)) continue;
        const auto before = _scoresOnTrackStart.find(trick.Id);
        const float points = trick.Score - (before == _scoresOnTrackStart.end() ? 0 : before->second);
        if (trick.Phase == TrickPhase::Ongoing) _pendingScore += points;
        // A cancelled trick goes on from here too: it counts as an entry but brings no points.
        if (trick.Phase != TrickPhase::Completed && trick.Phase != TrickPhase::Cancelled) continue;
        if (before != _scoresOnTrackStart.end()) _scoresOnTrackStart.erase(before);
        ++_countedEntries;
        if (trick.Phase == TrickPhase::Completed)
            _score += points;
        else
            ++_cancelledEntries;
    }
}
