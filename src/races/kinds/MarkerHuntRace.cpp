/*
 * Joins the parts of a marker hunt: it makes runners over the race's marker list, gives them and
 * the same list to the decorator, and feeds the displays and notices from the player's runner. The
 * base's Setup has to come first, since the decorator needs the runners.
 */
#include "races/kinds/MarkerHuntRace.h"

REGISTER_TYPE(MarkerHuntGameplayProcess);

Owned<RaceRunner> MarkerHuntGameplayProcess::MakeRunner(CarManager& car, const Ghost& ghost) const {
    const auto& icons = GameDatabase::First<MinimapIconTemplates>();
    // The list passes through Make by reference, so the runner refers to this race's member and
    // not to a copy with other addresses.
    return Make<MarkerHuntPlayerRunner, MarkerHuntOpponentReplayRunner>(
        car, ghost, _markersToCollect, ghost ? icons.OpponentMarkerIcon : icons.PlayerMarkerIcon.GetIcon(Color()));
}

void MarkerHuntGameplayProcess::Setup() {
    RaceKind::Setup();
    _markerHuntDecorator->Setup(_markersToCollect, Color(), &Player<MarkerHuntRunner>(), Opponent<MarkerHuntRunner>());
}

bool MarkerHuntGameplayProcess::IsPlayerFirst() const {
    const auto* opponent = Opponent<MarkerHuntRunner>();
    // A tie favours the player: 3 markers against 3 is first, 3 against 4 is not.
    return !opponent || Player<MarkerHuntRunner>().MarkerCollectedCount() >= opponent->MarkerCollectedCount();
}

RacePositionDisplayConfig MarkerHuntGameplayProcess::WithScoreOf(const RaceRunner& runner,
                                                                 RacePositionDisplayConfig config) const {
    const auto markers = [&hunter = static_cast<const MarkerHuntRunner&>(runner)] {
        return fmt::format("{}/{} MKS", hunter.MarkerCollectedCount(), hunter.TotalMarkers());
    };
    // The count goes where the drift races put their unit, and the points before it stay empty.
    return std::move(config).WithScore([] { return std::string(); }, markers);
}

void MarkerHuntGameplayProcess::Describe(RaceHudScreenBuilder& hud) const {
    const auto& player = Player<MarkerHuntRunner>();
    // The first markers value is what is left: with 3 of 10 collected, the display gets 7 and 10.
    hud.WithTimeInfoDisplay([&player] { return player.TimeTaken(); })
        .WithMarkersInfoDisplay([&player] { return player.TotalMarkers() - player.MarkerCollectedCount(); },
                                [&player] { return player.TotalMarkers(); });
}

Subscription MarkerHuntGameplayProcess::Announce(const RaceNotifications& notifications) const {
    auto& player = Player<MarkerHuntRunner>();
    // The runner records a marker before it raises the event, so the first of ten already reads
    // "1/10".
    return player.MarkerCollected.Subscribe([notifications, &player] {
        notifications->Raise(RaceNotificationType::MarkerCollected,
                             fmt::format("{}/{}", player.MarkerCollectedCount(), player.TotalMarkers()));
    });
}
