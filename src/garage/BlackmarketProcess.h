// Undertow: rare parts, tried on the car before they are bought. It ends with a request for the next place.
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "realtime/SessionClients.h"

class BlackmarketProcess {
public:
    static Task<QvrNavigationRequestRef> Run(Ref<SessionClients> sessionClients, CancelToken ct);
};
