#include "realtime/SessionClients.h"

#include "backend/realtime/SocketIoRealtimeGameServerTransport.h"
#include "foundation/D.h"

Task<Owned<SessionClients>> SessionClients::Create(Ref<::GameServerClient> gameServerClient) {
    const auto access = co_await gameServerClient->GetRealtimeAccess();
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
    _clients.transport = std::move(transport);
    _clients.playerMetadata = MakeOwned<::PlayerMetadataClient>(gameServerClient.Account().Id, _clients.transport);
    _clients.chat = MakeOwned<::ChatClient>(_clients.transport, _clients.playerMetadata);
    _carMeetClient = MakeOwned<::CarMeetClient>(_clients);
    _onlineCruiseClient = MakeOwned<::OnlineCruiseClient>(_clients);
}

SessionClients::~SessionClients() {
    _clients.transport->Dispose();
    _clients.playerMetadata->Dispose();
}

bool SessionClients::RealtimeEnabled() const {
    return _clients.transport->ConnectionState() != RealtimeConnectionState::Disabled;
}
