#include "races/kinds/MarkerHuntRace.h"

REGISTER_TYPE(MarkerHuntGameplayProcess);

static constexpr float Reach = 7.5f;  // metres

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
            if (HasCollectedMarker(marker) || glm::distance(marker.Position, CarManager().Owner().Position()) >= Reach)
                continue;
            _markersCollected.push_back(&marker);
            _markerMinimapEntries.erase(&marker);
            MarkerCollected();
        }
        co_await NextFrame(ct);
    }
}

// ----------------------------------------------------------------------------------------------------------- the race

Owned<RaceRunner> MarkerHuntGameplayProcess::MakeRunner(CarManager& car, const Ghost& ghost) const {
    const auto& icons = GameDatabase::First<MinimapIconTemplates>();
    return Make<MarkerHuntPlayerRunner, MarkerHuntOpponentReplayRunner>(
        car, ghost, _markersToCollect, ghost ? icons.OpponentMarkerIcon : icons.PlayerMarkerIcon.GetIcon(Color()));
}

void MarkerHuntGameplayProcess::Setup() {
    RaceKind::Setup();
    _markerHuntDecorator->Setup(_markersToCollect, &Player<MarkerHuntRunner>(), Opponent<MarkerHuntRunner>());
}

bool MarkerHuntGameplayProcess::IsPlayerFirst() const {
    const auto* opponent = Opponent<MarkerHuntRunner>();
    return !opponent || Player<MarkerHuntRunner>().MarkerCollectedCount() >= opponent->MarkerCollectedCount();
}

RacePositionDisplayConfig MarkerHuntGameplayProcess::WithScoreOf(const RaceRunner& runner,
                                                                 RacePositionDisplayConfig config) const {
    const auto markers = [&hunter = static_cast<const MarkerHuntRunner&>(runner)] {
        return fmt::format("{}/{} MKS", hunter.MarkerCollectedCount(), hunter.TotalMarkers());
    };
    return std::move(config).WithScore([] { return std::string(); }, markers);
}

void MarkerHuntGameplayProcess::Describe(RaceHudScreenBuilder& hud) const {
    const auto& player = Player<MarkerHuntRunner>();
    hud.WithTimeInfoDisplay([&player] { return player.TimeTaken(); })
        .WithMarkersInfoDisplay([&player] { return player.TotalMarkers() - player.MarkerCollectedCount(); },
                                [&player] { return player.TotalMarkers(); });
}

Subscription MarkerHuntGameplayProcess::Announce(const RaceNotifications& notifications) const {
    auto& player = Player<MarkerHuntRunner>();
    return player.MarkerCollected.Subscribe([notifications, &player] {
        notifications->Raise(RaceNotificationType::MarkerCollected,
                             fmt::format("{}/{}", player.MarkerCollectedCount(), player.TotalMarkers()));
    });
}
