// Who a call comes from, as its handler sees it.
#pragma once
#include "localserver/Service.h"

// Anybody: no token was asked for.
struct Visitor {
    Service& service;
    const HttpCall& http;
    const DateTime now;  // for all that the call does

    // What falls due is asked for by the game's clock, which may be a little ahead.
    DateTime LatestNow() const { return now + std::chrono::seconds(1); }

    std::string Token() const;    // none where the call brought no bearer token
    std::string BaseUri() const;  // how the caller reaches this server
};

// The owner of the call's token. Nothing in a path or a body says whose progress is meant.
struct Caller : Visitor {
    AccountRecord record;
    Progress& progress;

    const Uuid& Id() const { return record.account.Id; }
    // Throw where the player has no such car.
    const CarDto& Owned(const Ref<CarDefinition>& car) const;
    const Car& Model(const Ref<CarDefinition>& car) const;
    const Wallet& Purse() const { return progress.Model().Wallet(); }
};
