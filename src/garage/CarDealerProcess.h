// A dealer, with every car that it sells under its lights. It ends with a request for the next place.
#pragma once
#include "app/navigation/QvrNavigationRequest.h"
#include "realtime/SessionClients.h"

class CarDealerProcess {
public:
    static Task<QvrNavigationRequestRef> Run(Ref<SessionClients> sessionClients, Ref<CarDealerDefinition> dealer,
                                             Ref<CarDefinition> deepLinkedCar, CancelToken ct);
};
