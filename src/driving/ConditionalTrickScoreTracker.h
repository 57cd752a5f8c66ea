// Counts the points of a car's tricks, of those that a condition lets pass: the score of every drift.
#pragma once
#include "cars/CarManager.h"
#include "foundation/Scopes.h"

class ConditionalTrickScoreTracker {
public:
    using TrackPredicate = std::function<bool(const TrickState&)>;

    ConditionalTrickScoreTracker(const Ref<CarManager>& carManager, TrackPredicate trackPredicate);
    ConditionalTrickScoreTracker(const ConditionalTrickScoreTracker&) = delete;
    ~ConditionalTrickScoreTracker();

    bool IsTracking() const;
    float Score() const;         // banked
    float PendingScore() const;  // of tricks that still go on
    int CountedEntries() const;  // tricks that have ended
    int CancelledEntries() const;

    // Scores add up over any number of stops and starts.
    void StartTracking();
    void StopTracking(bool gainAnyPending);
    RuntimeDisposeCallback TrackScope(bool gainAnyPendingOnEnd);
    void ClearScore();

private:
    struct State;
    std::shared_ptr<State> _state;
};
