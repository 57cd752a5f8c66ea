// Drivers who collect markers, places in the world, in any order. What is left stands on the minimap.
#pragma once
#include "races/kinds/RaceRunner.h"

// Told apart by who they are: runners and decorations share those of their race.
struct Marker {
    Vec3 Position{0};
    Quat Rotation = NoRotation;
    FIELDS(Marker, Position, Rotation)
};

// Collects each marker that its car comes near.
class MarkerHuntRunner : public RaceRunner {
public:
    Event<> MarkerCollected;
    int MarkerCollectedCount() const { return int(_markersCollected.size()); }
    int TotalMarkers() const { return int(_markersToCollect.size()); }
    bool HasCollectedMarker(const Marker& marker) const;
    float ScoringValue() const override { return float(TotalSeconds(TimeTaken())); }
    void Dispose() override;

protected:
    MarkerHuntRunner(::CarManager& carManager, const std::vector<Marker>& markersToCollect,
                     const TemplateReference<MinimapIcon>& icon);
    Task<> FollowCourse(CancelToken ct) override;

private:
    const std::vector<Marker>& _markersToCollect;
    std::vector<const Marker*> _markersCollected;  // the first one first
    std::map<const Marker*, RuntimeDisposeCallback> _markerMinimapEntries;
};
using MarkerHuntPlayerRunner = PlayerRunner<MarkerHuntRunner>;
using MarkerHuntOpponentReplayRunner = OpponentReplayRunner<MarkerHuntRunner>;
