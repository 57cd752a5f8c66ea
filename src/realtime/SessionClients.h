// All that a session of the player talks to. It comes with the session; whoever holds it ends it before the session
// does.
#pragma once
#include "backend/GameServerClient.h"

class SessionClients final : public Object {
public:
    static Task<Owned<SessionClients>> Create(Ref<::GameServerClient> gameServerClient) {
        co_return MakeOwned<SessionClients>(*gameServerClient);
    }
    explicit SessionClients(::GameServerClient& gameServerClient) : _gameServerClient(&gameServerClient) {}

    ::GameServerClient& GameServerClient() const { return *_gameServerClient; }

private:
    Ref<::GameServerClient> _gameServerClient;
};
