// Answers HTTP requests, one after the other, on the thread that runs it.
//
// Connections cost nobody anything but themselves: one on which nothing moves ends after its time, one that sends no
// HTTP or too much of it gets a refusal, and one machine has only so many. One that asks for a WebSocket is handed over
// to whoever wants it.
#pragma once
#include <functional>
#include <memory>
#include <variant>

#include "engine/net/HttpMessage.h"
#include "engine/net/WebSocket.h"
#include "localserver/http/IncomingFile.h"

struct HttpCall {
    std::string method, path;
    HttpHeaders headers;
    std::string body;
    bool isEncrypted = false;
    std::string machine{};                 // whence it comes
    std::shared_ptr<IncomingFile> file{};  // holds the body, where it goes to the disk and there was room for it
};

struct HttpAnswer {
    HttpStatusCode status = HttpStatusCode::OK;
    std::string body, type = "application/json";
    HttpHeaders headers{};
    std::string file{};  // sent in place of the body

    static HttpAnswer Failure(HttpStatusCode status, const std::string& message);
};

class HttpServer {
public:
    struct Options {
        std::string address = "127.0.0.1";
        int port = 0;             // 0: one that is free
        int mostOfMachine = 100;  // connections
        std::string keyFile;      // key and certificate with which it encrypts for other machines; none: it doesn't
    };
    static constexpr std::size_t LongestMessage = 256 << 10;  // of a WebSocket
    using WebSocketTaker = std::function<void(std::shared_ptr<WebSocket>)>;
    struct Handler {
        std::function<HttpAnswer(HttpCall&)> answer;
        // Before the body is read: how many bytes it may have, and beside which file it goes to the disk, if to any.
        struct Room {
            std::size_t largest = 0;
            std::string file{};
        };
        std::function<Room(const HttpCall&)> roomFor;
        std::function<std::variant<WebSocketTaker, HttpAnswer>(const HttpCall&)>
            webSocket{};               // who takes it, or why not
        std::function<void()> tick{};  // four times a second
    };

    // Listens at once. Throws where the port is taken.
    HttpServer(const Options& options, Handler handler);
    ~HttpServer();

    int Port() const;
    void Run();   // until it is stopped
    void Stop();  // from any thread

private:
    struct State;
    std::unique_ptr<State> _state;
};
