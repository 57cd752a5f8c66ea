// Follows a car along a way, in every physics step: how far it is, which checkpoint comes next, whether it has lost the
// way. Each race, trial or lesson makes its own, on an object of its own.
#pragma once
#include "driving/RacePath.h"

enum class TrackingProblem { None, MissedCheckpoint, OutOfLeashRange, NotProgressing };

class RacePathEntityTracker final : public Component {
public:
    Event<> OnTrackingReset;
    Event<::TrackingProblem> OnTrackingProblemChanged;  // None once it is solved
    Event<int> OnCheckpointPassed;                      // its index; the end of an open way raises the next one instead
    Event<> OpenTrackComplete;
    Event<> ClosedTrackLapComplete;

    void Setup(const Ref<::RacePath>& racePath, const Ref<SceneObject>& trackedEntity);
    void ResetTracking();

    const Ref<::RacePath>& RacePath() const { return _racePath; }
    const Ref<SceneObject>& TrackedEntity() const { return _trackedEntity; }
    float CurrentTargetTrackT() const { return _targetT; }  // a share of the way, like a spline's
    int TargetCheckpointIndex() const { return _targetCheckpointIndex; }
    int ClosedTrackLapCount() const { return _lap; }
    bool IsOpenTrackComplete() const { return _openTrackComplete || _lap > 0; }
    ::TrackingProblem TrackingProblem() const { return _trackingProblem; }
    bool HasTrackingProblem() const { return _trackingProblem != ::TrackingProblem::None; }
    Vec3 WayToTarget() const { return Target().position - _trackedEntity->Position(); }  // to the gate that solves it
    bool MustTurnBack() const { return HasTrackingProblem() && IsBeyondTarget(_trackedEntity->Position()); }
    void ClearTrackingProblem();

    void FixedUpdate() override;

private:
    void StartTrackingProblem(::TrackingProblem problem);
    void LookForProblems(Vec3 last, Vec3 position);
    Spline::Point Target() const;
    bool HasReachedTarget(Vec3 last, Vec3 position) const;
    bool IsBeyondTarget(Vec3 position) const;
    void Advance();
    int CheckpointFrom(float t) const;

    static constexpr float CheckpointWidthBuffer = 4;  // metres

    float _maxTimeBetweenProgress = 2;  // seconds
    float _stepDistance = 0.25f, _leashDistance = 40;
    Ref<::RacePath> _racePath;
    Ref<SceneObject> _trackedEntity;
    std::vector<RacePathCheckpoint> _checkpoints;
    float _targetT = 0;
    bool _targetTIsCheckpoint = false;
    int _targetCheckpointIndex = 1;
    int _lap = 0;
    ::TrackingProblem _trackingProblem = ::TrackingProblem::None;
    bool _openTrackComplete = false;
    Vec3 _lastTrackedEntityPosition{0};
    double _timeLastProgress = 0;
};
