// The way into a race of a contract, from its portal and from the result of the last try.
#pragma once
#include "backend/GameServerClient.h"

// Whether the player may race now. Who may not reads why; what money is missing is offered.
Task<bool> AskForRaceEntry(Ref<GameServerClient> client, Ref<ContractRace> race, CancelToken ct);
