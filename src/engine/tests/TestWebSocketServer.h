// A server of WebSockets on loopback that says what a test tells it to, and keeps what it hears. One game at a time.
#pragma once
#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/http.hpp>
#include <mutex>
#include <thread>

#include "engine/net/WebSocketStream.h"

// Everything about the connection happens on the one thread that runs _context, so _socket needs
// no lock. Calls from the test are posted there. Only the frames and the request head are read
// from outside, and _mutex guards those.
class TestWebSocketServer {
    using tcp = boost::asio::ip::tcp;

public:
    // Gets each frame on the server's thread; bytes come in angle brackets. What it returns is sent back, if anything.
    using Answer = std::function<std::string(const std::string& frame)>;
    // Accept comes first, because run() returns at once when the context has no work.
    explicit TestWebSocketServer(Answer answer) : _answer(std::move(answer)) {
        Accept();
        _thread = std::thread([this] { _context.run(); });
    }
    // No callback can run after the join, so the members may go.
    ~TestWebSocketServer() {
        _context.stop();
        _thread.join();
    }

    std::string Url() const { return "http://127.0.0.1:" + std::to_string(_acceptor.local_endpoint().port()); }
    std::vector<std::string> Frames() {  // since the last question
        const std::scoped_lock lock(_mutex);
        return std::exchange(_frames, {});
    }
    std::string Request() {  // the last one's head
        const std::scoped_lock lock(_mutex);
        return _request;
    }
    void Send(std::string frame, bool isBinary = false) {
        // The frame is copied into the action, which runs later on the server's thread, when the
        // caller's string may be gone.
        Post([=, this] { _socket->Send(std::make_shared<std::string>(frame), isBinary); });
    }
    void Drop() {
        Post([this] { _socket->Abort(); });
    }

private:
    void Post(std::function<void()> action) {
        boost::asio::post(_context, [this, action = std::move(action)] {
            // Asked on the server's thread at the time of the action. Before the first game has
            // connected, the action is dropped without a word.
            if (_socket) action();
        });
    }
    // Takes one connection and then asks for the next. The head is read with a blocking call, so
    // nothing else runs on this thread until it has come. A later game replaces _socket, and Send
    // and Drop then go to that one.
    void Accept() {
        _acceptor.async_accept([this](boost::system::error_code error, tcp::socket socket) {
            if (error) return;
            boost::beast::tcp_stream stream(std::move(socket));
            boost::beast::flat_buffer buffer;
            boost::beast::http::request<boost::beast::http::string_body> request;
            boost::beast::http::read(stream, buffer, request, error);
            {
                const std::scoped_lock lock(_mutex);
                _request = fmt::format("{}", (std::ostringstream() << request).str());
            }
            WebSocketStream::Accept(std::move(stream), request, 1 << 20, [this](std::shared_ptr<WebSocket> socket) {
                _socket = std::move(socket);
                Greet();
            });
            Accept();
        });
    }

    void Greet() {
        const auto hear = [this](std::string_view message, bool isBinary) {
            const auto frame = isBinary ? fmt::format("<{}>", message) : std::string(message);
            {
                const std::scoped_lock lock(_mutex);
                _frames.push_back(frame);
            }
            // The lock is released by now, so the answer may itself call Frames() or Request(). An
            // empty answer sends nothing.
            if (const auto answer = _answer(frame); !answer.empty())
                _socket->Send(std::make_shared<std::string>(answer), false);
        };
        _socket->Start({hear, [] {}});
        // This is the opening packet of Engine.IO: the type 0, then the session's id and the ping
        // times in milliseconds, so 25000 is 25 seconds.
        _socket->Send(std::make_shared<std::string>(R"(0{"sid":"a","pingInterval":25000,"pingTimeout":20000})"), false);
    }

    const Answer _answer;
    std::mutex _mutex;
    std::vector<std::string> _frames;
    std::string _request;
    boost::asio::io_context _context{1};
    // Built from _context, so it has to be declared after it. Port 0 lets the system choose a free
    // one, which Url() reports.
    tcp::acceptor _acceptor{_context, tcp::endpoint(boost::asio::ip::address_v4::loopback(), 0)};
    std::shared_ptr<WebSocket> _socket;
    std::thread _thread;
};
