// Speaks Socket.IO (protocol 5 on Engine.IO 4) over a WebSocket, for clients and servers alike: packets with their
// bytes, and the heartbeat. What a connection means is decided by who holds it.
//
// It lives on the thread of its WebSocket, and as long as that does. Whoever does not keep to the protocol is cut off.
#pragma once
#include <boost/asio/steady_timer.hpp>
#include <optional>

#include "engine/net/SocketIoArguments.h"
#include "engine/net/WebSocket.h"

struct SocketIoPacket : SocketIoArguments {
    enum class Type { Connect, Disconnect, Event, Acknowledgement, ConnectError };
    Type type = Type::Connect;
    std::string name{};                  // of an event
    std::optional<std::int64_t> number;  // of an event that wants an answer, and of the answer
    std::size_t size = 0;                // bytes on the wire
};

// A packet as it travels. One can go to any number of connections.
class SocketIoFrames {
public:
    static SocketIoFrames Event(std::string_view name, const SocketIoPayload& payload,
                                std::optional<std::int64_t> number = {});
    static SocketIoFrames Acknowledgement(std::int64_t number, const SocketIoPayload& payload);
    static SocketIoFrames Connect(std::string_view data);  // JSON, or nothing
    static SocketIoFrames Disconnect();

    std::size_t Size() const;  // bytes on the wire

private:
    friend class SocketIoConnection;
    SocketIoFrames(char type, const SocketIoPayload& payload, std::optional<std::int64_t> number,
                   std::string_view name);
    explicit SocketIoFrames(std::string text);

    WebSocket::Message _text;
    std::vector<WebSocket::Message> _attachments;
};

class SocketIoConnection final : public std::enable_shared_from_this<SocketIoConnection> {
public:
    static constexpr std::string_view Path = "/socket.io/";
    struct Heartbeat {
        std::chrono::milliseconds interval{25'000}, longestSilence{20'000};
    };
    enum class Side { Client, Server };
    struct Listener {
        std::function<void(std::string_view data)> opened;  // a client's, when the server has introduced itself
        std::function<void(SocketIoPacket)> received;
        std::function<void(std::string_view reason)> ended;  // once, in the words of the protocol: "ping timeout"
    };

    static std::shared_ptr<SocketIoConnection> Over(const std::shared_ptr<WebSocket>& socket, Side side,
                                                    Listener listener);
    SocketIoConnection(Side side, const boost::asio::any_io_executor& executor, Listener listener);  // see Over
    void Beat(Heartbeat heartbeat);                                                                  // from now on

    void SendHandshake(std::string_view json);  // a server's first words
    void Send(const SocketIoFrames& frames);
    void Close(std::string_view reason);  // behind what was sent
    void Abort(std::string_view reason);
    void Drop() const;            // the listener hears of it in a moment, not at once
    std::size_t Waiting() const;  // bytes that the other side has not taken yet

private:
    // What waits for its bytes takes room: there is one piece of them, and few words beside it.
    static constexpr std::size_t MostAttachments = 1, LongestTextBeside = 4 << 10;

    void Text(std::string_view text);
    void Bytes(std::string_view bytes);
    void Packet(std::string_view text);
    void HandOver(SocketIoPacket packet);
    void AwaitHeartbeat();
    void SendPings();
    void End(std::string_view reason);

    void Write(const WebSocket::Message& message, bool isBinary) const;

    std::weak_ptr<WebSocket> _socket;  // which holds this
    std::shared_ptr<Listener> _listener;
    boost::asio::steady_timer _pause, _silence;
    const Side _side;
    Heartbeat _heartbeat;
    std::optional<SocketIoPacket> _incomplete;  // waits for its bytes
    std::size_t _missing = 0;
};
