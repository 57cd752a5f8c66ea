// The points of an attempt at drifting: banked ones, and those of the drift that still goes on.
#pragma once
#include "challenges/ChallengeGameplayProcess.h"
#include "driving/ConditionalTrickScoreTracker.h"
#include "gamedata/GameDatabase.h"
#include "gamedata/tricks/TrickTypes.h"

// Only banked points count as achieved; PendingScore is kept apart and does not enter
// AchievedValue.
struct DriftAttempt : ChallengeAttemptBase {
    DriftAttempt(float targetScore, const Ref<::ChallengeDefinition>& challengeDefinition)
        : ChallengeAttemptBase(challengeDefinition), TargetScore(targetScore) {}
    float TargetScore;
    float Score = 0, PendingScore = 0;
    float AchievedValue() const override { return Score; }
    float TargetValue() const override { return TargetScore; }

    // Overwrites both values with the tracker's current ones, so calling it at every step adds
    // nothing up.
    void Read(const ConditionalTrickScoreTracker& tracker) {
        Score = tracker.Score();
        PendingScore = tracker.PendingScore();
    }
    // Once nothing is pending any more.
    void Finish(const ConditionalTrickScoreTracker& tracker) {
        Read(tracker);
        // A failure found while driving is kept. Otherwise the score must reach the target: where
        // 5000 is wanted, 5000 passes and 4999 becomes ScoreTooLow.
        if (!FailureType && Score < TargetScore) FailureType = GameDatabase::First<ChallengeFailureTypes>().ScoreTooLow;
        IsFinished = true;
    }
};

using DriftScoreTracker = std::shared_ptr<ConditionalTrickScoreTracker>;

inline DriftScoreTracker TrackDrifts(const Ref<CarManager>& car) {
    const Ref<TrickDefinition> drift = GameDatabase::First<TrickTypes>().Drift;
    // The tracker's condition lets through only tricks whose definition is the drift looked up
    // above.
    return std::make_shared<ConditionalTrickScoreTracker>(
        car, [drift](const TrickState& state) { return state.TrickDefinition == drift; });
}

// Shows banked and pending points as one sum, 800 and 150 as 950, while Finish judges the banked
// ones alone. The lambdas share ownership of the tracker, so it lives as long as they do.
inline DriftZoneAttemptScreen& ShowDriftScore(const DriftScoreTracker& tracker, float targetScore) {
    return DriftZoneAttemptScreen::Instantiate([tracker] { return tracker->Score() + tracker->PendingScore(); },
                                               [tracker] { return tracker->PendingScore() > 0; }, targetScore);
}
