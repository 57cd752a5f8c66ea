// Starts a contract for the car that is being driven: asks whether the player can pay, then the server. The world map
// plays what follows.
#pragma once
#include "backend/GameServerClient.h"
#include "model/ContractOffer.h"

class ContractActivation {
public:
    Ref<GameServerClient> Client;
    ContractOffer Offer;
    bool StartsAfterTopUp = true;  // otherwise the player presses again once the missing money was bought
    std::function<Task<Ref<Contract>>(Ref<Car> car)> Start;
    std::function<void()> OnStarted;

    // The player is told of failures. A press while another start is on its way does nothing.
    Task<> RunOrTell(CancelToken ct) const;

private:
    static Task<> Run(ContractActivation activation, CancelToken ct);
};
