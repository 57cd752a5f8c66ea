// The way of a race, a trial or a lesson: its line on the ground and the checkpoints along it. The first checkpoint is
// the start, the last one the end of the way.
#pragma once
#include <optional>

#include "engine/data/Spline.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"

class RacePath;

class RacePathCheckpoint {
public:
    enum class PlacementType { NormalizedAlongSpline, DistanceAlongSpline, WorldPositionProjectedToSpline };

    ::RacePathCheckpoint::PlacementType Placement = PlacementType::NormalizedAlongSpline;  // which of the three counts
    float MaxWidth = 20;                                                                   // metres across the road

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

class RacePath final : public Component {
public:
    const Spline* PrimarySpline() const { return _splines.empty() ? nullptr : &_splines.front(); }
    float TotalLength() const { return _splines.empty() ? 0 : _splines.front().Length(); }
    const std::vector<Spline>& Splines() const { return _splines; }
    void SetSplines(std::vector<Spline> splines);
    // In driving order. Who needs them as they are now copies them.
    const std::vector<RacePathCheckpoint>& Checkpoints() const { return _checkpoints; }
    void SetCheckpoints(std::vector<RacePathCheckpoint> checkpoints);
    LayerMask GroundLayers() const { return _groundLayers; }

    RaycastHit TryGetGround(Vec3 position) const;  // converts to false where there is none
    Vec3 SetOnGround(Vec3 position) const;         // the position itself where there is none

    // For whoever lays out a way.
    void GenerateCheckpoints();
    void SortCheckpoints();
    void SyncCheckpointDataWithSpline();
    void SnapAllToGround();

private:
    std::vector<Spline> _splines;
    LayerMask _groundLayers = MaskOf(Layer::Drivable);
    std::vector<RacePathCheckpoint> _checkpoints;
    float _generateCheckpointInterval = 75, _generateCheckpointWidth = 20;  // metres
};
