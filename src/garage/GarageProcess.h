// The player's own cars: to look at, to change, to leave for the street. It ends with a request for the next place.
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "realtime/SessionClients.h"

class GarageProcess {
public:
    static Task<QvrNavigationRequestRef> Run(Ref<GameServerClient> client, bool firstLocation,
                                             std::string buildShareIdToLoad, std::string lobbyCodeToJoin,
                                             CancelToken ct);
};
