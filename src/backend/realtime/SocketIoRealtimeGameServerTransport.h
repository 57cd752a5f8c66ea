// The realtime connection over Socket.IO. It begins to connect at once, and rests while the app is paused.
#pragma once
#include "backend/realtime/RealtimeGameServerTransport.h"
#include "engine/net/SocketIoClient.h"

class SocketIoRealtimeGameServerTransport final : public RealtimeGameServerTransport {
public:
    // The token travels with the first request: throws where others on the way could read it.
    SocketIoRealtimeGameServerTransport(std::string socketIoUri, const std::string& authToken,
                                        const std::string& sessionId);
    ~SocketIoRealtimeGameServerTransport() override { Dispose(); }

    RealtimeConnectionState ConnectionState() const override;
    void Dispose() override;
    void IntroduceAs(const std::string& authToken, const std::string& sessionId) override;

protected:
    Task<SocketIoArguments> Emit(std::string path, SocketIoPayload payload, bool isAcknowledged) override;
    Subscription Listen(std::string path, std::function<void(const SocketIoEvent&)> handler) override;

private:
    void Disconnected(std::string_view reason);
    Task<> ConnectLater(double seconds);

    std::unique_ptr<SocketIoClient> _socketIo;  // none once it is disposed
    std::vector<Subscription> _lifecycleHooks;
    std::unordered_map<std::string, Event<const SocketIoEvent&>> _eventHandlers;
    int _ioServerDcReconnectAttempts = 0;  // since it was open last
};
