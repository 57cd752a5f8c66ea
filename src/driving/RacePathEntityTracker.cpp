#include "driving/RacePathEntityTracker.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "foundation/D.h"
#include "foundation/VectorUtility.h"

REGISTER_TYPE(RacePathEntityTracker);

void RacePathEntityTracker::Setup(const Ref<::RacePath>& racePath, const Ref<SceneObject>& trackedEntity) {
    _racePath = racePath;
    _trackedEntity = trackedEntity;
    ResetTracking();
}

void RacePathEntityTracker::ResetTracking() {
    if (!_racePath || !_trackedEntity) return;
    _checkpoints = _racePath->Checkpoints();
    _targetT = 0;
    _targetTIsCheckpoint = false;
    _targetCheckpointIndex = 1;
    _lap = 0;
    _trackingProblem = ::TrackingProblem::None;
    _openTrackComplete = false;
    _lastTrackedEntityPosition = _trackedEntity->Position();
    OnTrackingReset();
    _timeLastProgress = Time::Now();
}

void RacePathEntityTracker::ClearTrackingProblem() {
    if (!HasTrackingProblem()) return;
    _trackingProblem = ::TrackingProblem::None;
    OnTrackingProblemChanged(::TrackingProblem::None);
}

void RacePathEntityTracker::StartTrackingProblem(::TrackingProblem problem) {
    _trackingProblem = problem;
    _targetT = _checkpoints[std::size_t(_targetCheckpointIndex)].GetNormalizedPosition(*_racePath);
    _targetTIsCheckpoint = true;
    OnTrackingProblemChanged(problem);
}

void RacePathEntityTracker::FixedUpdate() {
    if (!_racePath || !_trackedEntity || _checkpoints.size() < 2 || _openTrackComplete) return;
    if (_racePath->TotalLength() <= 0) return;
    const Vec3 position = _trackedEntity->Position();
    const Vec3 last = std::exchange(_lastTrackedEntityPosition, position);
    if (!HasTrackingProblem()) LookForProblems(last, position);
    while (HasReachedTarget(last, position)) {
        Advance();
        if (_openTrackComplete) return;
    }
    if (_targetTIsCheckpoint && !HasTrackingProblem() && IsBeyondTarget(position))
        StartTrackingProblem(::TrackingProblem::MissedCheckpoint);
}

void RacePathEntityTracker::LookForProblems(Vec3 last, Vec3 position) {
    constexpr float slow = 20 / 3.6f;
    if (glm::distance(position, Target().position) >= _leashDistance) {
        StartTrackingProblem(::TrackingProblem::OutOfLeashRange);
        return;
    }
    if (glm::distance(last, position) < slow * float(Time::FixedStep)) _timeLastProgress = Time::Now();
    if (Time::Now() - _timeLastProgress >= _maxTimeBetweenProgress)
        StartTrackingProblem(::TrackingProblem::NotProgressing);
}

Spline::Point RacePathEntityTracker::Target() const { return _racePath->PrimarySpline()->Evaluate(_targetT); }

// A checkpoint must be crossed in this very step, anywhere else it is enough to be ahead.
bool RacePathEntityTracker::HasReachedTarget(Vec3 last, Vec3 position) const {
    const auto target = Target();
    const Vec3 start = _targetTIsCheckpoint ? last : target.position - target.tangent;
    const float width = _targetTIsCheckpoint
                            ? _checkpoints[std::size_t(_targetCheckpointIndex)].MaxWidth + CheckpointWidthBuffer
                            : 2 * _leashDistance;
    return VectorUtility::DetectCrossOver(start, position, target.position, target.tangent, width) ==
           CrossOverType::Forward;
}

bool RacePathEntityTracker::IsBeyondTarget(Vec3 position) const {
    const auto target = Target();
    return glm::dot(VectorUtility::ZeroY(target.tangent),
                    VectorUtility::Normalised(VectorUtility::ZeroY(position - target.position))) >= 0;
}

void RacePathEntityTracker::Advance() {
    const bool isClosed = _racePath->PrimarySpline()->IsClosed();
    const float step = _stepDistance / _racePath->TotalLength();
    _timeLastProgress = Time::Now();
    _targetT = isClosed ? std::fmod(_targetT + step, 1.0f) : std::min(_targetT + step, 1.0f);
    const int passed = std::exchange(_targetCheckpointIndex, CheckpointFrom(_targetT));
    const bool hasPassed = passed != _targetCheckpointIndex;
    _targetTIsCheckpoint =
        !hasPassed && (_targetT + step >= 1 || CheckpointFrom(_targetT + step) != _targetCheckpointIndex);
    ClearTrackingProblem();
    if (hasPassed) OnCheckpointPassed(passed);
    if (!isClosed && _targetT >= 1) {
        _openTrackComplete = true;
        D::Log("Open track complete!");
        OpenTrackComplete();
    } else if (isClosed && hasPassed && passed == int(_checkpoints.size()) - 1) {
        ++_lap;
        D::Log("Closed Track lap complete! Laps: {}", _lap);
        ClosedTrackLapComplete();
    }
}

// The first one that does not lie before this share of the way. The start is no target.
int RacePathEntityTracker::CheckpointFrom(float t) const {
    const auto found = std::ranges::find_if(
        _checkpoints, [&](const auto& checkpoint) { return checkpoint.GetNormalizedPosition(*_racePath) >= t; });
    return found == _checkpoints.end() ? _targetCheckpointIndex : std::max(int(found - _checkpoints.begin()), 1);
}
