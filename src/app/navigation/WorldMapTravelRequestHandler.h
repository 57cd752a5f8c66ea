// Lets the world map end a place: the screen turns black, then the place ends with what the player chose. The map
// closes with the handler. Every place holds one, whoever opens the map there. It does nothing before there is a map.
#pragma once
#include "app/navigation/IWorldMap.h"

class WorldMapTravelRequestHandler {
public:
    explicit WorldMapTravelRequestHandler(ProceedTcs completionSource);
    ~WorldMapTravelRequestHandler();

private:
    static Task<> Travel(ProceedTcs completionSource, QvrNavigationRequestRef travelRequest);
    Subscription _subscription;
};
