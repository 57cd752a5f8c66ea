// All that a session of the player talks to. It comes with the session; whoever holds it ends it before the session
// does, and with it the realtime connection.
#pragma once
#include "backend/GameServerClient.h"
#include "realtime/CarMeetLobby.h"
#include "realtime/OnlineCruiseLobby.h"

class SessionClients final : public Object {
public:
    // Asks the server whether it has a realtime side, where the player wants one.
    static Task<Owned<SessionClients>> Create(Ref<::GameServerClient> gameServerClient);
    SessionClients(::GameServerClient& gameServerClient, RealtimeTransportRef transport);
    ~SessionClients() override;

    ::PlayerMetadataClient& PlayerMetadataClient() const { return *_clients.playerMetadata; }
    ::ChatClient& ChatClient() const { return *_clients.chat; }
    ::CarMeetClient& CarMeetClient() const { return *_carMeetClient; }
    ::OnlineCruiseClient& OnlineCruiseClient() const { return *_onlineCruiseClient; }
    ::GameServerClient& GameServerClient() const { return *_gameServerClient; }
    bool RealtimeEnabled() const;  // from the start, before the connection opens

    // Fails with the server's refusal when it has ended the session: the player has signed in elsewhere, say.
    Task<> Lost() const { return _lost.Get(); }

private:
    static Task<> AskForSession(Ref<SessionClients> clients);

    LobbyClients _clients;
    Owned<::CarMeetClient> _carMeetClient;
    Owned<::OnlineCruiseClient> _onlineCruiseClient;
    Ref<::GameServerClient> _gameServerClient;
    Completion<> _lost;
};
