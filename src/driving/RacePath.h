// The way of a race, a trial or a lesson: its line on the ground and the checkpoints along it. The first checkpoint is
// the start, the last one the end of the way.
#pragma once
#include <optional>

#include "engine/data/Spline.h"
#include "engine/physics/Physics.h"
#include "engine/scene/LayerSet.h"
#include "world/Course.h"

class RacePath;

class RacePathCheckpoint {
public:
    enum class PlacementType { NormalizedAlongSpline, DistanceAlongSpline, WorldPositionProjectedToSpline };

    ::RacePathCheckpoint::PlacementType Placement = PlacementType::NormalizedAlongSpline;  // which of the three counts
    float MaxWidth = 0;                                                                    // metres across the road

    float GetNormalizedPosition(const RacePath& racePath) const;
    void GetWorldPosition(const RacePath& racePath, Vec3& position, Vec3& tangent) const;
    void SetFromNormalizedPosition(const RacePath& racePath, float t);  // all three placements
    void ClearCachedData() { _cachedNormalizedPositionForWorldPositionProjectedToSpline.reset(); }
    FIELDS(RacePathCheckpoint, Placement, MaxWidth, _placementNormalizedAlongSpline, _placementDistanceAlongSpline,
           _placementWorldPosition)

private:
    float _placementNormalizedAlongSpline = 0, _placementDistanceAlongSpline = 0;
    Vec3 _placementWorldPosition{0};
    mutable std::optional<float> _cachedNormalizedPositionForWorldPositionProjectedToSpline;
};

ENUM_NAMES(RacePathCheckpoint::PlacementType, NormalizedAlongSpline, DistanceAlongSpline,
           WorldPositionProjectedToSpline)

class RacePath final : public Component {
public:
    Event<> Changed;  // another line

    const Spline* PrimarySpline() const { return _splines.empty() ? nullptr : &_splines.front(); }
    float TotalLength() const { return _splines.empty() ? 0 : _splines.front().Length(); }
    const std::vector<Spline>& Splines() const { return _splines; }
    void SetSplines(std::vector<Spline> splines);
    // In driving order. Who needs them as they are now copies them.
    const std::vector<RacePathCheckpoint>& Checkpoints() const { return _checkpoints; }
    void SetCheckpoints(std::vector<RacePathCheckpoint> checkpoints);
    // For those who look one checkpoint ahead or back: -1 where there is none. On a closed way, whose first and last
    // are one place, it goes round, and only one of the two is ever meant.
    int CheckpointAt(int index) const;
    LayerMask GroundLayers() const { return _groundLayers; }

    RaycastHit TryGetGround(Vec3 position) const;  // converts to false where there is none
    Vec3 SetOnGround(Vec3 position) const;         // the position itself where there is none

    // For whoever lays out a way.
    static constexpr float CheckpointInterval = 75;  // metres
    static std::vector<float> SpreadCheckpoints(float length, int count, float interval = CheckpointInterval);
    void Follow(const Course& course);
    void GenerateCheckpoints(int count = 0);  // 0: as many as its interval gives
    void SortCheckpoints();
    void SyncCheckpointDataWithSpline();
    void SnapAllToGround();
    FIELDS(RacePath, _splines, _groundLayers, _checkpoints, _generateCheckpointInterval, _generateCheckpointWidth)

private:
    void PinEnds();

    std::vector<Spline> _splines;
    LayerSet _groundLayers = MaskOf(Layer::Drivable);
    std::vector<RacePathCheckpoint> _checkpoints;
    float _generateCheckpointInterval = CheckpointInterval, _generateCheckpointWidth = 20;  // metres
};
