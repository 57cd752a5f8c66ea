// One run of the game, from before the sign-in until the player quits or everything begins anew. Whoever starts it
// holds it; flows and screens get it, or its client, by reference. The player's session comes and goes inside it, with
// the client's StartSession and ClearSession.
//
// When it ends, its tasks are cancelled and every PerRun value is as at the beginning. Other statics survive on
// purpose: the language, links that nobody took yet, the event's car.
#pragma once
#include "backend/GameServerClient.h"
#include "foundation/CancelOnDisposeCts.h"

class GameRun {
public:
    explicit GameRun(const CancelToken& quit) : _tasks(CancelOnDisposeCts::Create(quit)) {}
    ~GameRun();

    CancelToken Token() const { return _tasks.Token(); }  // for all that goes on in the background

    // Once it is known which server to play on and where its files lie; and its data, if they are on this machine.
    GameServerClient& Connect(std::shared_ptr<GameServerTransport> transport, LocalJsonStorage storage,
                              const std::string& serverData = "");
    GameServerClient& Client() const { return *_client; }
    bool AnyRequestsInFlight() const { return _client && _client->AnyRequestsInFlight(); }

private:
    CancelOnDisposeCts _tasks;
    Owned<GameServerClient> _client;
};
