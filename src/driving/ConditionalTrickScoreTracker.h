// Counts the points of a car's tricks, of those that a condition lets pass: the score of every drift.
#pragma once
#include <unordered_map>

#include "cars/CarManager.h"
#include "foundation/CancelOnDisposeCts.h"
#include "foundation/Scopes.h"

class ConditionalTrickScoreTracker {
public:
    using TrackPredicate = std::function<bool(const TrickState&)>;

    ConditionalTrickScoreTracker(const Ref<CarManager>& carManager, TrackPredicate trackPredicate)
        : _carManager(carManager), _trackPredicate(std::move(trackPredicate)) {}
    ConditionalTrickScoreTracker(const ConditionalTrickScoreTracker&) = delete;

    bool IsTracking() const { return _tracking; }
    float Score() const { return _score; }                  // banked
    float PendingScore() const { return _pendingScore; }    // of tricks that still go on
    int CountedEntries() const { return _countedEntries; }  // tricks that have ended
    int CancelledEntries() const { return _cancelledEntries; }

    // Scores add up over any number of stops and starts.
    void StartTracking();
    void StopTracking(bool gainAnyPending);
    // Ends before the tracker does.
    RuntimeDisposeCallback TrackScope(bool gainAnyPendingOnEnd);
    void ClearScore();

private:
    Task<> Track(CancelToken ct);
    void Count();

    Ref<CarManager> _carManager;
    TrackPredicate _trackPredicate;
    std::unordered_map<int, float> _scoresOnTrackStart;  // by the trick's id
    std::vector<TrickState> _trickStates;                // of this step; a member, so that its memory is reused
    bool _tracking = false;
    float _score = 0, _pendingScore = 0;
    int _countedEntries = 0, _cancelledEntries = 0;
    CancelOnDisposeCts _trackingCts;
};
