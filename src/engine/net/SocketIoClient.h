// A client of a Socket.IO server, over WebSocket alone. It lives on the main thread and calls back there, each frame,
// in the order in which things happened; the network has a thread of its own.
//
// It connects again by itself when the connection breaks or an attempt fails, after growing pauses, but not when the
// server has sent it away.
#pragma once
#include <chrono>

#include "engine/net/HttpMessage.h"
#include "engine/net/SocketIoArguments.h"

class SocketIoClient {
public:
    struct Options {
        std::string url;                                // of the server: "https://192.168.1.20:7700"
        HttpHeaders headers;                            // with which it introduces itself
        std::chrono::milliseconds longestStep{20'000};  // of an attempt: reaching the server, each greeting
        std::chrono::milliseconds firstPause{1000}, longestPause{5000};  // between attempts, give or take a half
    };
    struct Listener {
        std::function<void()> connected;
        std::function<void(std::string_view reason)> disconnected;  // "io server disconnect", "ping timeout"...
        std::function<void(const SocketIoEvent&)> received;
        std::function<void()> refused{};  // the server is there and does not let it in: each time
    };
    // Without arguments where the connection broke before the answer came.
    using Answer = std::function<void(std::optional<SocketIoArguments>)>;

    SocketIoClient(Options options, Listener listener);
    SocketIoClient(const SocketIoClient&) = delete;
    ~SocketIoClient();  // says goodbye; nothing is heard any more

    void Introduce(HttpHeaders headers);  // from the next attempt on
    void Connect();
    void Disconnect();
    bool IsConnected() const;
    bool IsConnecting() const;
    int ReconnectionAttempts() const;  // since it was connected last

    // Lost where it is not connected. An answer is asked for where somebody waits for it.
    void Emit(std::string_view name, const SocketIoPayload& payload, Answer answer = {});

    // Whether what is sent to the address can be read by nobody on the way.
    static bool IsPrivate(const std::string& url);

private:
    struct Front;
    class Link;
    const std::shared_ptr<Front> _front;  // what the main thread knows
    const std::shared_ptr<Link> _link;    // what the network does
};
