/*
 * Carries realtime events over one Socket.IO client, which the constructor creates and Dispose
 * destroys. Incoming events are looked up by name in _eventHandlers, which Listen fills; outgoing
 * ones pass through Emit, which waits while the client is connecting. Pausing the app disconnects
 * and resuming connects again. An empty _socketIo means disposed, so methods that can run after
 * Dispose test it first.
 */
#include "backend/realtime/SocketIoRealtimeGameServerTransport.h"

#include "engine/core/Waits.h"
#include "engine/frame/App.h"
#include "foundation/D.h"

using State = RealtimeConnectionState;

// Used for the first connection and again by IntroduceAs, so both send the same two headers.
static HttpHeaders Introduction(const std::string& authToken, const std::string& sessionId) {
    return {{"authorization", "Bearer " + authToken}, {"QVR-Active-Session-Id", sessionId}};
}

SocketIoRealtimeGameServerTransport::SocketIoRealtimeGameServerTransport(std::string socketIoUri,
                                                                         const std::string& authToken,
                                                                         const std::string& sessionId) {
    if (socketIoUri.ends_with('/')) socketIoUri.pop_back();
    // Checked before the client exists, so the bearer token is not sent over an unencrypted
    // connection.
    if (!SocketIoClient::IsPrivate(socketIoUri))
        throw std::invalid_argument("The realtime connection to " + socketIoUri + " would not be encrypted");
    SocketIoClient::Options options{.url = std::move(socketIoUri),
                                    .headers = Introduction(authToken, sessionId),
                                    .longestStep = std::chrono::milliseconds(2500)};
    _socketIo = std::make_unique<SocketIoClient>(
        std::move(options), SocketIoClient::Listener{[this] {
                                                         D::Log("SocketIoRealtimeGameServerTransport: connected");
                                                         // A connection that succeeds starts the waiting
                                                         // times over from the shortest.
                                                         _ioServerDcReconnectAttempts = 0;
                                                         OnConnected();
                                                     },
                                                     [this](std::string_view reason) { Disconnected(reason); },
                                                     [this](const SocketIoEvent& event) {
                                                         // Events that nobody has subscribed to are dropped
                                                         // here.
                                                         const auto found = _eventHandlers.find(event.name);
                                                         if (found != _eventHandlers.end()) found->second(event);
                                                     },
                                                     [this] { OnRefused(); }});
    // These hooks use _socketIo without testing it, so Dispose has to clear them before it gives
    // the client up.
    _lifecycleHooks.push_back(
        App::OnPause.Subscribe([this](bool isPaused) { isPaused ? _socketIo->Disconnect() : _socketIo->Connect(); }));
    _lifecycleHooks.push_back(App::OnQuit.Subscribe([this] { _socketIo->Disconnect(); }));
    // Comes last, when the listener and the hooks are in place.
    _socketIo->Connect();
}

// Only a server that closes the connection itself is not asked again at once.
void SocketIoRealtimeGameServerTransport::Disconnected(std::string_view reason) {
    D::Log("SocketIoRealtimeGameServerTransport: disconnected: {}", reason);
    if (reason == "io server disconnect") {
        constexpr int longest = 60'000;
        // The count goes up before the shift, so the waits are 2, 4, 8, 16 and 32 seconds; the
        // sixth would be 64 and is cut to 60. Holding the shift at 10 keeps the product at
        // 1,024,000 at most, so it cannot overflow however often the server hangs up.
        const int delay = std::min(1000 << std::min(++_ioServerDcReconnectAttempts, 10), longest);
        D::Log("SocketIoRealtimeGameServerTransport: IO Server disconnected. Attempting to reconnect in {}ms", delay);
        ConnectLater(delay / 1000.0).Forget();
    }
    OnDisconnected();
}

Task<> SocketIoRealtimeGameServerTransport::ConnectLater(double seconds) {
    co_await Delay(seconds, Clock::Unscaled, DestroyToken());  // the game may stand still meanwhile
    // Dispose may have run during the delay.
    if (_socketIo) _socketIo->Connect();
}

void SocketIoRealtimeGameServerTransport::IntroduceAs(const std::string& authToken, const std::string& sessionId) {
    if (_socketIo) _socketIo->Introduce(Introduction(authToken, sessionId));
}

State SocketIoRealtimeGameServerTransport::ConnectionState() const {
    // The order decides: a disposed transport is Closed, and a client that is neither connected
    // nor connecting is Broken only if it has counted reconnection attempts. Emit waits on
    // Connecting alone and fails in the other states that are not Open.
    if (!_socketIo) return State::Closed;
    if (_socketIo->IsConnected()) return State::Open;
    if (_socketIo->IsConnecting()) return State::Connecting;
    return _socketIo->ReconnectionAttempts() > 0 ? State::Broken : State::Closed;
}

void SocketIoRealtimeGameServerTransport::Dispose() {
    // A second call does nothing.
    if (!_socketIo) return;
    D::Log("Disposing SocketIoRealtimeGameServerTransport");
    _lifecycleHooks.clear();
    // The move empties the member before the client is destroyed at the end of this scope, so
    // whatever asks for the state meanwhile gets Closed.
    const auto closing = std::move(_socketIo);  // whoever still waits for an answer finds it closed
}

Task<SocketIoArguments> SocketIoRealtimeGameServerTransport::Emit(std::string path, SocketIoPayload payload,
                                                                  bool isAcknowledged) {
    if (ConnectionState() == State::Connecting) {
        D::Log("Waiting for connection to be established before sending message...");
        co_await WaitWhile([this] { return ConnectionState() == State::Connecting; });
    }
    // Tested after the wait, which also ends when the transport is disposed or the attempt to
    // connect fails.
    if (!_socketIo) throw std::runtime_error("SocketIoRealtimeGameServerTransport is disposed");
    if (!_socketIo->IsConnected()) throw std::runtime_error("The realtime connection is not open");
    if (!isAcknowledged) {
        _socketIo->Emit(path, payload);
        co_return SocketIoArguments();
    }
    const Completion<SocketIoArguments> answered;
    // The client calls back with the server's arguments, or with nothing if the connection is lost
    // first. The second case becomes an exception for the sender, who would otherwise wait on.
    _socketIo->Emit(path, payload, [answered](std::optional<SocketIoArguments> answer) {
        if (answer)
            answered.TrySet(std::move(*answer));
        else
            answered.TryFail(std::make_exception_ptr(
                std::runtime_error("The realtime connection broke before the server answered")));
    });
    co_return co_await answered.Get();
}

Subscription SocketIoRealtimeGameServerTransport::Listen(std::string path,
                                                         std::function<void(const SocketIoEvent&)> handler) {
    // The first subscription to a path creates its entry. The try sits inside each subscriber's
    // own wrapper, so an exception from one handler does not keep the event from the next.
    return _eventHandlers[path].Subscribe([path, handler = std::move(handler)](const SocketIoEvent& event) {
        try {
            handler(event);
        } catch (const std::exception& error) {  // what cannot be read, say
            D::Error("The realtime event {} is lost: {}", path, error.what());
        }
    });
}
