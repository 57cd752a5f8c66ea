/*
 * Collects markers for one car by distance, checked once per frame, until none is left.
 * Construction puts an icon on the minimap for each marker; collecting one drops its icon, and
 * disposal drops the rest. A marker's address in the race's list is its key throughout.
 */
#include "races/kinds/MarkerHuntRunner.h"

#include "gamedata/activities/MarkerReach.h"

MarkerHuntRunner::MarkerHuntRunner(::CarManager& carManager, const std::vector<Marker>& markersToCollect,
                                   const TemplateReference<MinimapIcon>& icon)
    : RaceRunner(carManager), _markersToCollect(markersToCollect) {
    using Icons = MinimapIconCollection;
    for (const auto& marker : markersToCollect) {
        const auto place = std::make_shared<StaticMinimapIconLocationProvider>(marker.Position, false, marker.Rotation);
        _markerMinimapEntries[&marker] =
            Icons::Instance().AddScope(std::make_shared<Icons::IconEntry>(icon, place, Icons::Visibility::Minimap));
    }
}

void MarkerHuntRunner::Dispose() {
    RaceRunner::Dispose();
    _markerMinimapEntries.clear();
}

bool MarkerHuntRunner::HasCollectedMarker(const Marker& marker) const {
    return std::ranges::find(_markersCollected, &marker) != _markersCollected.end();
}

Task<> MarkerHuntRunner::FollowCourse(CancelToken ct) {
    while (MarkerCollectedCount() < TotalMarkers()) {
        for (const auto& marker : _markersToCollect) {
            const float distance = glm::distance(marker.Position, CarManager().Owner().Position());
            // A distance of exactly MarkerReach is still too far. Several markers within reach are
            // collected in the same frame, each with its own event.
            if (HasCollectedMarker(marker) || distance >= MarkerReach) continue;
            _markersCollected.push_back(&marker);
            _markerMinimapEntries.erase(&marker);
            MarkerCollected();
        }
        // Also waits one frame after the last marker, whereas an empty list ends the drive without
        // waiting.
        co_await NextFrame(ct);
    }
}
