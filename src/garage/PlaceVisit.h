// What the places between drives have in common: how they appear, how a stay ends, and the way out by the map.
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "backend/GameServerClient.h"

// Uncovers a place that is ready, with its sounds, what music plays and the chat's bubble, for as long as the visit
// lasts.
Task<QvrNavigationRequestRef> ShowPlace(std::function<Task<QvrNavigationRequestRef>()> visit, CancelToken ct);

// Shows a place's screens until they ask for the next place, or the map, a link, maintenance or a long absence does.
using PlaceScreens = std::function<Task<QvrNavigationRequestRef>(CancelToken)>;
Task<QvrNavigationRequestRef> UntilCalledAway(Ref<GameServerClient> gameServerClient, PlaceScreens screens,
                                              CancelToken ct);
// The same. After a failure that the player has read, the screens begin again.
Task<QvrNavigationRequestRef> StayAtPlace(Ref<GameServerClient> gameServerClient, PlaceScreens screens, CancelToken ct);

// Opens the world map, and ends where the player closes it again. A choice there ends the stay.
Task<> ShowMap(CancelToken ct);
