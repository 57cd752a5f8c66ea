// The race without a way: who first collects all markers, in any order, wins.
#pragma once
#include "foundation/Percent.h"
#include "races/kinds/Markers.h"
#include "races/kinds/RaceKind.h"

// Collects each marker that its car comes near. What is left stands on the minimap.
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

class MarkerHuntGameplayProcess final : public RaceKind {
public:
    const Marker& StartLocationMarker() const { return _startLocation; }
    const std::vector<Marker>& MarkersToCollect() const { return _markersToCollect; }

    PosAndRot GetSpawnPoint() const override { return {_startLocation.Position, _startLocation.Rotation}; }
    Owned<RaceRunner> MakeRunner(CarManager& car, const Ghost& ghost) const override;
    FIELDS(MarkerHuntGameplayProcess, _markerHuntDecorator, _startLocation, _markersToCollect)

private:
    void Setup() override;
    bool IsPlayerFirst() const override;
    RacePositionDisplayConfig WithScoreOf(const RaceRunner& runner, RacePositionDisplayConfig config) const override;
    void Describe(RaceHudScreenBuilder& hud) const override;
    Subscription Announce(const RaceNotifications& notifications) const override;
    ::ScoreType ScoreType() const override { return ScoreType::Time; }

    Ref<MarkerHuntDecorator> _markerHuntDecorator;
    Marker _startLocation;
    std::vector<Marker> _markersToCollect;
};
