// A race of a contract, from the moment at which the player chose it to the request for what comes next: an opponent is
// found, both cars are introduced, the race is driven, and the game server hears of the result.
#pragma once
#include "app/navigation/DistrictNavReqs.h"
#include "backend/GameServerClient.h"
#include "cars/ICarProvider.h"

class RaceProcess {
public:
    static Task<QvrNavigationRequestRef> Execute(Ref<ContractRace> contractRace, Ref<GameServerClient> gameServerClient,
                                                 std::shared_ptr<const ICarProvider> playerCarProvider, CancelToken ct);
};
