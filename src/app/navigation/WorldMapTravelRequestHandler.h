// Lets the world map end a cruise: the screen turns black, then the place ends with what the player chose. The map
// closes with the handler.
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
