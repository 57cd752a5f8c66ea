// Tells who an account is. Each is asked for once in a session, the player's own again after a change.
#pragma once
#include "backend/realtime/RealtimeGameServerTransport.h"
#include "foundation/CancelOnDisposeCts.h"

class PlayerMetadataClient final : public Object {
public:
    PlayerMetadataClient(Uuid localAccountId, RealtimeTransportRef transport);
    void Dispose() { _cts.Dispose(); }  // ends the waits for a connection

    const Uuid& LocalAccountId() const { return _localAccountId; }
    RealtimeConnectionState ConnectionState() const { return _transport->ConnectionState(); }

    // Waits for the connection where it is not open. Takes a frame at least.
    Task<PlayerMetadata> Get(Uuid accountId);
    void ForgetLocalAccount() { _cache.erase(_localAccountId); }  // it has changed

private:
    Task<PlayerMetadata> LookUp(Uuid accountId);

    std::unordered_map<std::string, PlayerMetadata> _cache;
    const RealtimeTransportRef _transport;
    const Uuid _localAccountId;
    std::set<std::string> _lookupsInProgress;
    CancelOnDisposeCts _cts = CancelOnDisposeCts::Create();
};
using PlayerMetadataClientRef = std::shared_ptr<PlayerMetadataClient>;
