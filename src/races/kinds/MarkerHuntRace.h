// The race without a way: who first collects all markers, in any order, wins.
#pragma once
#include "races/RaceKind.h"
#include "races/kinds/MarkerDecorators.h"

// Owns the markers and lends them by reference to the runners and the decorator, which must not
// use them after this component is gone.
class MarkerHuntGameplayProcess final : public RaceKind {
public:
    const Marker& StartLocationMarker() const { return _startLocation; }
    const std::vector<Marker>& MarkersToCollect() const { return _markersToCollect; }

    // Takes the pose as stored, without looking for the ground as races along a path do.
    PosAndRot GetSpawnPoint() const override { return {_startLocation.Position, _startLocation.Rotation}; }
    Owned<RaceRunner> MakeRunner(CarManager& car, const Ghost& ghost) const override;
    FIELDS(MarkerHuntGameplayProcess, _markerHuntDecorator, _startLocation, _markersToCollect)

private:
    void Setup() override;
    bool IsPlayerFirst() const override;
    RacePositionDisplayConfig WithScoreOf(const RaceRunner& runner, RacePositionDisplayConfig config) const override;
    void Describe(RaceHudScreenBuilder& hud) const override;
    Subscription Announce(const RaceNotifications& notifications) const override;

    Ref<MarkerHuntDecorator> _markerHuntDecorator;
    Marker _startLocation;
    // Must not be resized or reordered during a race: pointers to its elements would dangle or
    // name another marker.
    std::vector<Marker> _markersToCollect;
};
