// What a player who cannot pay is offered: the missing money for credits.
#pragma once
#include "backend/GameServerClient.h"
#include "model/metagame/CurrencyOffer.h"
#include "store/transactions/OfferScreenBuilder.h"

class OfferRoad {
public:
    // None where the player's credits do not reach, or where credits are what is missing.
    static std::optional<CurrencyOffer> Find(const CurrencyBundle& wanted, const CurrencyBundle& wallet);
    // Whether the player accepts. Nothing is bought yet.
    static Task<bool> Ask(OfferScreenBuilder screen, const CurrencyOffer& offer, CancelToken ct);
    static Task<> Buy(Ref<GameServerClient> client, CurrencyOffer offer, CancelToken ct);
    // Race passes come back by themselves: who lacks some hears how.
    static Task<> ExplainRacePasses(Ref<GameServerClient> client, CurrencyBundle shortfall, CancelToken ct);
};
