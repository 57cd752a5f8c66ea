// A small HTTP server on loopback for tests: a handler answers every request, well or badly.
#pragma once
#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/net/HttpMessage.h"

// One thread accepts, and each connection has a thread of its own that reads and answers its
// requests in turn. The mutex guards the lists and _ends, which those threads share with the test.
// The handler runs on the connections' threads without the lock, so it may ask for Requests(), but
// it can run several times at once.
class TestServer {
public:
    struct Request {
        std::string method, path;
        HttpHeaders headers;
        std::string body;
    };
    // The wishes are looked at in a fixed order: the delay, then isLost, raw, isCutOff and
    // pauseBetween. An earlier one leaves the later ones without effect, except that the delay
    // goes before them all.
    struct Reply {
        int status = 200;
        std::string body{};
        HttpHeaders headers{};
        double delay = 0;         // seconds before it answers
        std::string raw{};        // sent as it is in place of all that
        bool isCutOff = false;    // the connection ends in the middle of the body
        double pauseBetween = 0;  // seconds between single bytes of the body
        bool isLost = false;      // the connection ends without an answer
    };
    using Handler = std::function<Reply(const Request&)>;

    // The port is left at zero, so the system picks a free one, which getsockname then reads back
    // for Url(). The thread starts last, when the socket listens and all members exist.
    explicit TestServer(Handler handler) : _handler(std::move(handler)), _socket(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        if (bind(_socket, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(_socket, 64) != 0)
            throw std::runtime_error("No port for the test server");
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        _port = ntohs(address.sin_port);
        _accepting = std::thread([this] { Accept(); });
    }
    // The order matters. Shutting down the listening socket ends accept, and once that thread is
    // joined no connection or thread can be added. Then _ends stops the waits and the shutdowns
    // stop the reads. The lock is released before the joins, because each connection's thread
    // needs it to finish.
    ~TestServer() {
        shutdown(_socket, SHUT_RDWR);
        _accepting.join();
        close(_socket);
        {
            const std::scoped_lock lock(_mutex);
            _ends = true;
            for (const int connection : _connections) shutdown(connection, SHUT_RDWR);
        }
        for (auto& thread : _threads) thread.join();
    }

    std::string Url(const std::string& path = "") const { return "http://127.0.0.1:" + std::to_string(_port) + path; }
    std::vector<Request> Requests() const {
        const std::scoped_lock lock(_mutex);
        return _requests;
    }
    std::vector<std::string> Paths() const {
        std::vector<std::string> paths;
        for (const auto& request : Requests()) paths.push_back(request.path);
        return paths;
    }

private:
    void Accept() {
        int connection;
        while ((connection = accept(_socket, nullptr, nullptr)) >= 0) {
            const std::scoped_lock lock(_mutex);
            _connections.push_back(connection);
            _threads.emplace_back([this, connection] { Serve(connection); });
        }
    }

    // Bytes read beyond one request stay in the buffer for the next on the same connection. A
    // request is noted before the handler sees it, so a client that has its answer also finds its
    // request in the list.
    void Serve(int connection) {
        std::string read;
        while (true) {
            Request request;
            if (!Receive(connection, read, request)) break;
            {
                const std::scoped_lock lock(_mutex);
                _requests.push_back(request);
            }
            if (!Answer(connection, _handler(request))) break;
        }
        // Taking the descriptor off the list and closing it under one lock keeps the destructor
        // from shutting down a number that the system has already given to something else.
        const std::scoped_lock lock(_mutex);
        std::erase(_connections, connection);
        close(connection);
    }

    // Returns false when the connection ends before a request is complete. In "GET /a HTTP/1.1"
    // the spaces are at 3 and 6, so the path is the 2 characters from 4 on.
    static bool Receive(int connection, std::string& read, Request& request) {
        const auto more = [&] {
            char buffer[65536];
            const auto size = recv(connection, buffer, sizeof buffer, 0);
            if (size > 0) read.append(buffer, std::size_t(size));
            return size > 0;
        };
        std::size_t end;
        while ((end = read.find("\r\n\r\n")) == read.npos)
            if (!more()) return false;
        // The head keeps the line end of its last header, so every line is closed by one and the
        // loop below stops exactly at the head's size. The blank line is dropped from the buffer.
        const auto head = read.substr(0, end + 2);
        read.erase(0, end + 4);
        const auto first = head.find(' '), second = head.find(' ', first + 1);
        request.method = head.substr(0, first);
        request.path = head.substr(first + 1, second - first - 1);
        for (auto line = head.find("\r\n") + 2; line < head.size(); line = head.find("\r\n", line) + 2) {
            const auto colon = head.find(": ", line);
            request.headers.Add(head.substr(line, colon - line),
                                head.substr(colon + 2, head.find("\r\n", line) - colon - 2));
        }
        // The zero in front turns an empty text into 0 and leaves a number as it is, since stoul
        // reads base ten: "012" is 12.
        const std::size_t size = std::stoul("0" + request.headers.Get("Content-Length"));
        while (read.size() < size)
            if (!more()) return false;
        request.body = read.substr(0, size);
        read.erase(0, size);
        return true;
    }

    // Tells whether the connection may carry another request. The comma returns write what they
    // have and still give false, which makes Serve close the connection.
    bool Answer(int connection, const Reply& reply) {
        const auto write = [&](const std::string& text) {
            // With MSG_NOSIGNAL a client that has hung up makes send fail instead of ending the
            // program with SIGPIPE.
            return send(connection, text.data(), text.size(), MSG_NOSIGNAL) == ssize_t(text.size());
        };
        if (!Wait(reply.delay)) return false;
        if (reply.isLost) return false;
        if (!reply.raw.empty()) return write(reply.raw), false;
        auto head = "HTTP/1.1 " + std::to_string(reply.status) +
                    " X\r\nContent-Length: " + std::to_string(reply.body.size()) + "\r\n";
        for (const auto& [name, value] : reply.headers) head += name + ": " + value + "\r\n";
        head += "\r\n";
        // The head has already promised the full length, so of a body of 10 bytes 5 arrive and the
        // client can tell that the rest is missing.
        if (reply.isCutOff) return write(head + reply.body.substr(0, reply.body.size() / 2)), false;
        if (reply.pauseBetween == 0) return write(head + reply.body);
        if (!write(head)) return false;
        for (const char c : reply.body)
            if (!write({c}) || !Wait(reply.pauseBetween)) return false;
        return true;
    }
    // Sleeps in steps of 5 ms, about four for 0.02 seconds, so that a long delay doesn't hold up
    // the destructor. False means the server is ending; zero seconds return true at once.
    bool Wait(double seconds) {
        for (; seconds > 0; seconds -= 0.005) {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            const std::scoped_lock lock(_mutex);
            if (_ends) return false;
        }
        return true;
    }

    Handler _handler;
    int _socket, _port = 0;
    std::thread _accepting;
    mutable std::mutex _mutex;
    std::vector<std::thread> _threads;
    std::vector<int> _connections;
    std::vector<Request> _requests;
    bool _ends = false;
};
