#include "driving/RacePath.h"

#include <algorithm>

REGISTER_TYPE(RacePath);

float RacePathCheckpoint::GetNormalizedPosition(const RacePath& racePath) const {
    switch (Placement) {
        case PlacementType::NormalizedAlongSpline:
            return _placementNormalizedAlongSpline;
        case PlacementType::DistanceAlongSpline: {
            const float t = _placementDistanceAlongSpline / racePath.TotalLength();
            return std::isnormal(t) ? t : 0;
        }
        case PlacementType::WorldPositionProjectedToSpline:
            if (!_cachedNormalizedPositionForWorldPositionProjectedToSpline)
                _cachedNormalizedPositionForWorldPositionProjectedToSpline =
                    racePath.PrimarySpline()->FindNearest(_placementWorldPosition).t;
            return *_cachedNormalizedPositionForWorldPositionProjectedToSpline;
    }
    throw std::out_of_range("A checkpoint has no such placement");
}

void RacePathCheckpoint::GetWorldPosition(const RacePath& racePath, Vec3& position, Vec3& tangent) const {
    const auto point = racePath.PrimarySpline()->Evaluate(GetNormalizedPosition(racePath));
    position = point.position;
    tangent = point.tangent;
}

void RacePathCheckpoint::SetFromNormalizedPosition(const RacePath& racePath, float t) {
    if (const auto* spline = racePath.PrimarySpline()) {
        _placementWorldPosition = spline->Evaluate(t).position;
        _placementDistanceAlongSpline = spline->Length() * t;
    }
    _placementNormalizedAlongSpline = t;
    _cachedNormalizedPositionForWorldPositionProjectedToSpline = t;
}

// ---------------------------------------------------------------------------------------------------------------------

void RacePath::SetSplines(std::vector<Spline> splines) {
    _splines = std::move(splines);
    Changed();
}

void RacePath::SetCheckpoints(std::vector<RacePathCheckpoint> checkpoints) { _checkpoints = std::move(checkpoints); }

int RacePath::CheckpointAt(int index) const {
    const int last = int(_checkpoints.size()) - 1;
    if (!PrimarySpline() || !PrimarySpline()->IsClosed()) return index < 0 || index > last ? -1 : index;
    if (index >= last) return index - last;
    return index > 0 ? index : last + index;
}

RaycastHit RacePath::TryGetGround(Vec3 position) const {
    constexpr float raised = 5, reach = 100;
    auto hit = Physics::Raycast(position + Up * raised, -Up, reach, _groundLayers);
    if (hit) hit.distance -= raised;
    return hit;
}

Vec3 RacePath::SetOnGround(Vec3 position) const {
    const auto ground = TryGetGround(position);
    return ground ? ground.point : position;
}

void RacePath::Follow(const Course& course) {
    SetSplines({course.ToSpline()});
    _checkpoints.clear();
    for (const float t : course.Checkpoints) {
        auto& checkpoint = _checkpoints.emplace_back();
        checkpoint.MaxWidth = course.CheckpointWidth;
        checkpoint.SetFromNormalizedPosition(*this, t);
    }
    PinEnds();
}

void RacePath::PinEnds() {
    if (_checkpoints.size() < 2) _checkpoints.resize(2);
    _checkpoints.front().Placement = _checkpoints.back().Placement =
        RacePathCheckpoint::PlacementType::NormalizedAlongSpline;
    _checkpoints.front().SetFromNormalizedPosition(*this, 0);
    _checkpoints.back().SetFromNormalizedPosition(*this, 1);
}

std::vector<float> RacePath::SpreadCheckpoints(float length, int count, float interval) {
    const int pieces = std::max(count > 0 ? count - 1 : int(length / interval), 1);
    std::vector<float> places;
    for (int i = 0; i <= pieces; ++i) places.push_back(float(i) / float(pieces));
    return places;
}

void RacePath::GenerateCheckpoints(int count) {
    _checkpoints.clear();
    for (const float t : SpreadCheckpoints(TotalLength(), count, _generateCheckpointInterval)) {
        auto& checkpoint = _checkpoints.emplace_back();
        checkpoint.Placement = RacePathCheckpoint::PlacementType::WorldPositionProjectedToSpline;
        checkpoint.MaxWidth = _generateCheckpointWidth;
        checkpoint.SetFromNormalizedPosition(*this, t);
    }
    PinEnds();
    SortCheckpoints();
}

void RacePath::SortCheckpoints() {
    std::ranges::stable_sort(_checkpoints, {},
                             [this](const auto& checkpoint) { return checkpoint.GetNormalizedPosition(*this); });
}

void RacePath::SyncCheckpointDataWithSpline() {
    PinEnds();
    for (auto& checkpoint : _checkpoints) {
        checkpoint.ClearCachedData();
        checkpoint.SetFromNormalizedPosition(*this, checkpoint.GetNormalizedPosition(*this));
    }
}

void RacePath::SnapAllToGround() {
    if (_splines.empty()) return;
    auto knots = _splines.front().Knots();
    for (auto& knot : knots) knot.Position = SetOnGround(knot.Position);
    _splines.front().SetKnots(std::move(knots), _splines.front().IsClosed());
    Changed();
}
