/*
 * Builds the clients that one game session shares and keeps their connection introduced. Create
 * asks for access and picks a transport, and the constructor hands that one transport to the
 * metadata, chat, meet and cruise clients. When the transport is refused, AskForSession fetches
 * new access and introduces it again, or fails _lost if the refusal requires a reboot.
 */
#include "realtime/SessionClients.h"

#include "backend/QvrRestApiException.h"
#include "backend/realtime/SocketIoRealtimeGameServerTransport.h"
#include "foundation/D.h"

Task<Owned<SessionClients>> SessionClients::Create(Ref<::GameServerClient> gameServerClient) {
    const auto access = co_await gameServerClient->GetRealtimeAccess();
    // Stays in place when access is not enabled or the address is rejected, so the clients get a
    // transport either way.
    RealtimeTransportRef transport = MakeOwned<DisabledGameServerTransport>();
    try {
        if (access.Enabled)
            transport =
                MakeOwned<SocketIoRealtimeGameServerTransport>(access.SocketIoUrl, access.AuthToken, access.SessionId);
    } catch (const std::invalid_argument&) {  // an address that nobody should be sent to
        D::Exception();
    }
    co_return MakeOwned<SessionClients>(*gameServerClient, std::move(transport));
}

SessionClients::SessionClients(::GameServerClient& gameServerClient, RealtimeTransportRef transport)
    : _gameServerClient(&gameServerClient) {
    // The order matters: chat takes the transport and the metadata client, and the meet and cruise
    // clients take _clients once it is filled.
    _clients.transport = std::move(transport);
    _clients.playerMetadata = MakeOwned<::PlayerMetadataClient>(gameServerClient.Account().Id, _clients.transport);
    _clients.chat = MakeOwned<::ChatClient>(_clients.transport, _clients.playerMetadata);
    _carMeetClient = MakeOwned<::CarMeetClient>(_clients);
    _onlineCruiseClient = MakeOwned<::OnlineCruiseClient>(_clients);
    _clients.transport->OnRefused.Add(this, [this] { AskForSession(this).Forget(); });
    gameServerClient.Account().OnChange.Add(this,
                                            [this](const auto&) { _clients.playerMetadata->ForgetLocalAccount(); });
}

// The login may be another one since an e-mail was linked. Or the session is over, which the player should hear before
// driving on for nothing.
Task<> SessionClients::AskForSession(Ref<SessionClients> clients) {
    const auto asked = clients->_gameServerClient->GetRealtimeAccess();
    co_await asked.Ended();
    asked.MarkObserved();
    // The clients may have gone during the wait. The outcome is looked at only after this, since
    // acting on it touches them.
    if (!clients) co_return;
    try {
        const auto access = asked.Result();
        clients->_clients.transport->IntroduceAs(access.AuthToken, access.SessionId);
    } catch (const QvrRestApiException& refusal) {
        if (refusal.RequiresReboot) clients->_lost.TryFail(asked.Failure());
    } catch (const std::exception&) {  // no answer: the next refusal asks again
    }
}

SessionClients::~SessionClients() {
    _lost.TryCancel();
    _clients.transport->Dispose();
    _clients.playerMetadata->Dispose();
}

bool SessionClients::RealtimeEnabled() const {
    return _clients.transport->ConnectionState() != RealtimeConnectionState::Disabled;
}
